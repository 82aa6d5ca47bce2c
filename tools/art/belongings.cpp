/*
 * Paints a scarf, a rifle, a helmet and a guitar onto the caller's canvas, with one independent
 * function for each. The rifle and the guitar are described in lengths of their own along a line
 * between two points, so those points set both size and direction. The helmet is a fixed picture,
 * and the scarf is worked out in pixels from sines and tables of folds. The colours of all but the
 * scarf are mixed with those of the mood. What is painted later covers what came before, but in
 * the guitar the first test that fits a pixel decides.
 */
#include "belongings.h"

#include "contours.h"

#include <algorithm>

namespace {

// It drifts to the left while a sine sways it. Column 0 keeps step 5, and the other folds move one
// column to the left every six rows: step 5 is in column 4 at row 0 and in column 3 at row 6.
void hanging_end(canvas& c, int x, int y)
{
    constexpr int length = 24, fringe = 3;
    constexpr std::size_t folds[] = {5, 4, 4, 2};
    for (int j = 0; j < length; ++j) {
        const int left = x - int(std::lround(j * 0.12 + std::sin(j * 0.35)));
        for (int i = 0; i < 7; ++i)
            if (j < length - fringe || i % 2 == 0)
                c.set(left + i, y + j, lamp[folds[i ? (i + j / 6) % 4 : 0]]);
    }
}

}

void scarf(canvas& c, int x, int y, int half, short_end other, int flying)
{
    // `lit` is 3 or 4 and `fold` shifts it by one at most, so the steps used are 2 to 5.
    const auto end = [&](double from, int length, double fall, double phase, int lit) {  // it flies in waves that grow
        for (int i = 0; i < length; ++i) {
            const double along = double(i) / length, turn = 8 * along + phase;
            // The sine is multiplied by `i`, so the cloth is still at the knot and swings by up to
            // 0.11 * 47, about 5 px, at the tip of an end 48 px long.
            const double top = from + fall * along - 0.11 * i * std::sin(turn);
            // Both ends are narrower: with 28 px the factor is 0.45 at the knot, 1 in the middle
            // and about 0.48 at the tip.
            const double width =
                (7.5 - 1.5 * along + std::sin(turn * 1.4)) * std::min({1.0, 0.4 + (length - i) / 13.0, 0.45 + i / 16.0});
            for (int j = 0; j < std::lround(width); ++j) {
                if (length - i < 4 && j % 2)
                    continue;  // its fringe
                const double slope = std::cos(turn + 0.9 - 0.22 * j);
                const int fold = j == 0 ? 1 : slope > 0.55 ? -1 : slope < -0.75 ? 1 : 0;
                c.set(x - half + 2 - i, int(std::lround(top)) + j, lamp[std::size_t(lit + fold)]);
            }
        }
    };
    // The ends come first, so that the wound part and the knot cover where they begin.
    if (other == short_end::hangs)
        hanging_end(c, x - half - 1, y + 6);
    else if (other == short_end::flies)
        end(y + 4, 28, 14, 0.9, 3);
    end(y + 1, flying, 0, 0, 4);
    constexpr int folds[] = {5, 4, 4, 2, 5, 4, 3, 3, 2};
    for (int i = -half - 1; i <= half + 1; ++i) {  // it lies around, aslant, and turns away on the right
        // The 1.6 keeps the root's argument above 0 even at `i` = `half` + 1. The last three
        // columns are one step darker.
        const int round = int(std::lround(2.4 * std::sqrt(1 - std::pow(i / (half + 1.6), 2)))), turned = i > half - 2;
        for (int j = 0; j < 7 + round; ++j) {
            // The index grows by one every five columns, which makes the folds climb to the right.
            const int fold = folds[std::clamp(j - round / 2 + (i + half) / 5, 0, 8)];
            c.set(x + i, y - 1 + j, lamp[std::max(1, fold - turned)]);
        }
    }
    c.box(x - half - 2, y + 1, 5, 8, lamp[3]);  // the knot
    c.box(x - half - 1, y, 4, 2, lamp[5]);
    c.box(x - half + 3, y, 1, 9, lamp[1]);
}

void rifle(canvas& c, const mood& m, spot butt, spot muzzle, int belly)
{
    constexpr double parts = 64;  // how long it is in the numbers below
    const spot along{(muzzle.x - butt.x) / parts, (muzzle.y - butt.y) / parts};
    // `aside` is measured across the barrel. From (10, 20) to (74, 20), the corner {26, 9} lands
    // on (36, 29), or on (36, 11) if `belly` is -1.
    const auto at = [&](double far, double aside) {
        return spot{butt.x + along.x * far - along.y * aside * belly, butt.y + along.y * far + along.x * aside * belly};
    };
    const auto piece = [&](const std::vector<spot>& corners, rgba colour) {
        std::vector<spot> spots;
        for (const spot& corner : corners)
            spots.push_back(at(corner.x, corner.y));
        c.polygon(spots, colour);
    };
    const rgba stock = mix(wood[3], m.dark, 0.2), iron = mix(steel[3], m.dark, 0.35), light = mix(iron, m.rim, 0.45);
    // This piece and the next start under the iron body, which is painted later and hides their
    // upper ends.
    piece({{24, 1}, {26, 9}, {30, 13}, {35, 11}, {32, 7}, {31, 1}}, mix(iron, m.dark, 0.3));
    piece({{19, 2}, {15, 9}, {19, 10}, {23, 2}}, mix(stock, m.dark, 0.4));
    piece({{44, -1.5}, {44, 1}, {64, 1}, {64, -1.5}}, iron);
    piece({{58, -4}, {58, 0}, {61, 0}, {60, -4}}, iron);
    piece({{0, -3.5}, {0, 5}, {17, 3}, {17, -2.5}}, stock);
    piece({{0, 2}, {0, 5}, {17, 3}, {17, 1}}, mix(stock, m.dark, 0.4));
    piece({{16, -3.5}, {16, 3}, {34, 3}, {34, -3.5}}, iron);
    piece({{34, -3.5}, {34, 2.5}, {46, 2}, {46, -3}}, stock);
    piece({{34, 0.5}, {34, 2.5}, {46, 2}, {46, 0.5}}, mix(stock, m.dark, 0.4));
    piece({{16, -3.5}, {16, -2}, {33, -2}, {33, -3.5}}, light);
    piece({{2, -3.5}, {2, -2}, {15, -1.5}, {15, -3}}, mix(stock, m.rim, 0.4));
}

void helmet(canvas& c, const mood& m, int x, int y)
{
    const rgba shell = mix(olive[4], m.dark, 0.25);
    // The light letters are on the right, so the rim light falls from there whatever the mood. The
    // picture has 24 columns, hence the 12 taken from `x`.
    c.draw(picture({{"L", mix(shell, m.rim, 0.6)}, {"O", mix(shell, m.rim, 0.22)}, {"o", shell}, {"d", mix(shell, m.dark, 0.4)},
                       {"k", mix(shell, m.dark, 0.75)}},
               R"(
.........OOLLLLL........
......OOOOOOOOLLLL......
....oOOOOOOOOOOOLLL.....
...ooooOOOOOOOOOOLLL....
...oooooOOOOOOOOOOLL....
..ddooooooOOOOOOOOOLL...
..ddoooooooOOOOOOOOOL...
..dddoooooooooOOOOOOO...
.kdddoooooooooooOOOOOO..
.kddddooooooooooooOOOO..
kkkdddddddoooooooooOOLLL
kkkkkkkkkddddddddddooooo
..kk................kkk.)"),
        x - 12, y);
}

void guitar(canvas& c, const mood& m, spot end, spot head)
{
    // The two points must differ, because `length` is a divisor here.
    const double length = std::hypot(head.x - end.x, head.y - end.y), u = (head.x - end.x) / length,
                 v = (head.y - end.y) / length;
    const double scale = length / 60;  // how long it is in the numbers below
    const rgba top = mix(wood[5], m.dark, 0.1), side = mix(wood[2], m.dark, 0.3), neck = mix(wood[1], m.dark, 0.3);
    // Half the width of the body. Between bends it eases with a slope of 0 at each, so the outline
    // has no corners there: at 13.75, midway from 12 to 8.4, it is 10.2.
    const auto half_at = [](double along) {
        constexpr spot bends[] = {{9, 12}, {18.5, 8.4}, {25, 9.4}};
        const auto rounded = [](double off) { return std::pow(std::max(0.0, 1 - off * off), 0.42); };
        if (along < bends[0].x)
            return bends[0].y * rounded(1 - along / bends[0].x);
        if (along > bends[2].x)
            return bends[2].y * rounded((along - bends[2].x) / 6);
        const spot* const bend = along < bends[1].x ? bends : bends + 1;
        const double way = (along - bend->x) / (bend[1].x - bend->x);
        return bend->y + (bend[1].y - bend->y) * way * way * (3 - 2 * way);
    };
    c.each(0, 0, wide, tall, [&](int x, int y) {
        const double px = x + 0.5 - end.x, py = y + 0.5 - end.y;
        const double along = (px * u + py * v) / scale, across = (py * u - px * v) / scale, aside = std::abs(across);
        // The head and the neck are tested before the body, so the neck stays visible where it
        // runs over the body from 23 to 31.
        if (along > 50 && along < 60 && aside < 2.4 + 0.06 * (along - 50))
            return side;
        // Three pairs, at 51, 54 and 57. The head was tested first, so just the parts that stick
        // out beyond it get this colour.
        if (along > 51 && along < 59 && aside < 4.4 && int(along - 51) % 3 == 0)
            return mix(brass[5], m.dark, 0.2);  // its pegs
        if (along > 23 && along < 51 && aside < 1.5)
            return int(along) % 4 == 0 ? mix(neck, brass[5], 0.3) : neck;
        if (along < 0 || along > 31 || aside > half_at(along))
            return clear;
        if (along < 1.2 || along > 29.8 || aside > half_at(along) - 1.2)
            return side;
        const double hole = std::hypot(along - 20, across);
        if (hole < 3.3 || (std::abs(along - 7.5) < 1 && aside < 4.5))
            return neck;
        return hole < 4.4 ? mix(top, neck, 0.45) : across > 4 && along < 19 ? mix(top, side, 0.3) : top;
    });
}
