/*
 * Draws buildings from the front: walls, windows, doors, roofs and the traces of weather on them.
 * A material is a function from a place to a colour; front() and the roofs decide where it is
 * asked and add light and shade. Chance comes from speck and hills, fed with a place and a seed,
 * so that windows, stains and damage follow from the seed. block() puts a whole house together,
 * and its order counts: wall, roof, ivy, windows, weather, and then what stands before the wall at
 * street level. Several steps read what is already on the canvas, such as which pixels are filled.
 */
#include "masonry.h"

#include "growth.h"
#include "rooftops.h"
#include "weathering.h"
#include "winter.h"

// This and most surfaces below keep a reference to the ramp, which must outlive them. x and y must
// not be negative here, or the remainder would point outside the array.
surface_of logs(const ramp& colours, std::uint32_t seed)
{
    return [&colours, seed](int x, int y) {
        const int beam = y / 5, inside = y % 5;
        // Light from above: a beam is brightest in its top row, and its fifth is the dark joint.
        const int step = std::array{4, 3, 3, 2, 1}[std::size_t(inside)];
        const bool crack = inside == 2 && speck(x / 5, beam, seed) < 0.3;
        // A crack lies in row 2 of a beam, where the step is 3, so the darkest case is the joint
        // of a dark beam: 1 - 0 - 1 = 0, still within the ramp.
        return colours[step - crack - (speck(0, beam, seed + 1) < 0.3)];
    };
}

surface_of planks(const ramp& colours, std::uint32_t seed)
{
    return [&colours, seed](int x, int y) {
        const int board = x / 5, inside = x % 5;
        // Boards are 4 px wide with a gap of one, and are butted every 31 rows. Each board is
        // moved by its own 0 to 29 rows, so that the butts don't line up.
        if (inside == 4 || (y + int(speck(board, 0, seed) * 30)) % 31 == 0)
            return colours[1];
        // Reaches 2 only from about 0.91 upwards, so roughly one board in eleven is a step darker.
        const int tone = int(speck(board, 1, seed) * 2.2);
        return colours[3 - (tone == 2) + (inside == 0) - (speck(x, y / 4, seed + 1) < 0.12)];
    };
}

surface_of bricks(const ramp& colours, std::uint32_t seed)
{
    return [&colours, seed](int x, int y) {
        // Courses of 3 px with every other one moved by 3, half a brick. The upright joint is at x
        // = 5 in row 0 and at x = 2 in row 1, where 2 + 3 = 5.
        const int row = y / 3, shifted = x + row % 2 * 3;
        if (y % 3 == 2 || shifted % 6 == 5)
            return colours[2];
        const double tone = speck(shifted / 6, row, seed);
        return colours[tone < 0.12 ? 2 : tone > 0.86 ? 4 : 3];
    };
}

surface_of plaster(const ramp& colours, const ramp& below, std::uint32_t seed)
{
    // The wall below is a surface of its own, made once and kept here. It too refers to its ramp.
    return [&colours, seed, under = bricks(below, seed)](int x, int y) {
        // It has come off in few large pieces, where the damp sits.
        const double sound =
            0.6 * hills(x, y, 24, seed) + 0.5 * hills(x, y, 9, seed + 2) + 0.2 * (hills(x, y, 3, seed + 1) - 0.5);
        // Large, middling and small noise added up. With both larger ones at 0.2 and the small one
        // at 0.5 the sum is 0.22, and bricks show; with all at 0.5 it is 0.55, and the plaster
        // holds. From 0.27 to 0.31 it is the darker edge of the break.
        if (sound < 0.27)
            return under(x, y);
        return sound < 0.31 ? colours[2] : speck(x / 3, y / 6, seed) < 0.05 ? colours[3] : colours[4];
    };
}

surface_of sheet_metal(const ramp& colours, std::uint32_t seed)
{
    constexpr int sheet = 20;  // px from one row of bolts to the next, from which rust runs down
    return [&colours, seed](int x, int y) {
        const int inside = x % 4;
        if (x % 24 == 23)
            return colours[1];
        // The 400 keeps the remainder positive for rows above the start, down to -400. Ribs are 4
        // px wide, lit on the left and dark on the right.
        const int seam = (y + 400) / sheet, down = (y + 400) % sheet, step = inside == 0 ? 4 : inside == 3 ? 2 : 3;
        // How far rust runs down from the bolts in this column. It depends on x and the seam but
        // not on the row, so the streaks are straight. Noise 0.88 with speck 0.5 gives 0.3 * 70 *
        // 0.65, about 14 px of the sheet's 20; noise up to 0.58 gives none.
        const double wet = hills(x, seam * 50, 7, seed) - 0.58, run = wet * 70 * (0.15 + speck((x + seam) / 2, seam, seed + 1));
        const rgba rib = mix(colours[down ? step : step - 1], colours[3], 0.45);
        // Some sheets have been replaced by others, and some have rusted all over.
        const double fate = speck(x / 24, seam, seed + 5);
        const rgba coat = fate < 0.13 ? mix(rib, rust[step], 0.6)
            : fate < 0.23             ? mix(rib, paint[step], 0.5)
                                      : mix(rib, stone[step + 1], hills(x, y, 14, seed + 2) > 0.5 ? 0.22 : 0.08);
        if (run < 3 || down > run)
            return coat;
        // The streak fades in three parts: strongest in the first two rows, then down to half its
        // length, then the rest.
        return mix(coat, rust[down < 2 ? step - 1 : step], down < 2 ? 0.9 : down < run / 2 ? 0.65 : 0.35);
    };
}

surface_of shingles(const ramp& colours, std::uint32_t seed)
{
    return [&colours, seed](int x, int y) {
        const int row = y / 4, inside = y % 4, shifted = x + row % 2 * 3, one = shifted / 6;
        const double tone = speck(one, row, seed), grown = hills(x, y, 12, seed + 2);
        // Asked before the joints, so a missing shingle is dark over its whole height.
        if (tone < 0.025)
            return colours[0];
        if (inside == 3)
            return colours[1];
        // Moss begins at 0.74 with a fifth of the 2 px patches and grows denser, until from 0.9 on
        // it covers them all.
        if (grown > 0.74 && speck(x / 2, y / 2, seed + 3) < (grown - 0.7) * 5)
            return moss[inside == 0 ? 4 : 3];
        return colours[(inside == 0 ? 4 : 3) - (shifted % 6 == 5) - (tone > 0.78)];
    };
}

surface_of tar_paper(const ramp& colours, std::uint32_t seed)
{
    // The ramp is mixed once and kept by value, so this surface doesn't depend on the one passed
    // in.
    return [tar = faded(faded(colours, rust, 0.42), earth, 0.58), seed](int x, int y) {
        constexpr int sheet = 26, length = 47;
        const int strip = x / sheet, along = y + int(speck(strip, 0, seed) * 40);
        // y is stretched before the noise is asked, which makes the patches wider than high, as
        // puddles look from a slant. The tests below go down from the wettest: water above 0.77, a
        // wet rim above 0.74, moss above 0.58. Each relies on those before it.
        const double low = 0.72 * hills(x, y * 1.8, 38, seed) + 0.28 * hills(x, y * 1.8, 11, seed + 1);  // where rain gathers
        if (low > 0.77)                                                                                  // the sky lies in it
            return hills(x - 2 * y, y * 6, 16, seed + 4) > 0.74 ? mix(steel[4], tar[2], 0.4) : mix(steel[2], tar[2], 0.35);
        if (low > 0.74)
            return mix(tar[1], tar[2], low > 0.755 ? 0.1 : 0.5);
        const double newer = speck(strip, along / length, seed + 2), gravel = hills(x, y * 1.5, 17, seed + 3);
        const rgba colour = mix(tar[2], tar[3], newer < 0.2 ? 0.1 : 0.35 + 0.3 * newer);
        if (x % sheet == 0 || along % length == 0)
            return mix(tar[1], colour, 0.2);
        if (x % sheet == 1 || along % length == 1)  // the edge of the sheet that overlaps
            return mix(colour, tar[4], 0.25);
        // It comes after the seams, which therefore stay visible through the moss.
        if (low > 0.58)  // moss has settled around it, thickest at the water
            return mix(tar[2], moss[low > 0.68 ? (speck(x / 3, y / 2, seed + 7) < 0.3 ? 4 : 3) : 3], low > 0.63 ? 0.75 : 0.45);
        const double pebble = speck(x / 2, y / 2, seed + 6);
        return gravel > 0.68 && pebble < 0.25 ? mix(colour, pebble < 0.1 ? tar[1] : tar[4], 0.25) : colour;
    };
}

namespace {

// No two panes hang at the same angle, and behind some of them the curtains are still drawn.
void mirror_the_sky(canvas& c, int x, int y, int width, int height)
{
    // One number decides the whole pane: below 0.3 a broad glint, below 0.55 a narrow one, from
    // 0.72 a curtain. A curtain and a glint therefore don't meet.
    const double fate = speck(x, y, c.seed() + 71);
    const int glint = int(speck(x, y, c.seed() + 72) * (width + height)), broad = fate < 0.3 ? 5 : 3;
    c.each(x, y, width, height, [&](int i, int j) {
        // The same along a diagonal, so the glint slants. Glass before it is lighter than glass
        // behind it, and the top row is dark from the frame.
        const int across = i - x + (j - y);
        return old_glass[j == y ? 0 : fate < 0.55 && across >= glint && across < glint + broad ? 4 : across < glint ? 2 : 1];
    });
    if (fate < 0.72)
        return;
    static constexpr ramp cloths[] = {faded(linen, stone, 0.4), faded(flesh, stone, 0.4), faded(brass, stone, 0.5), olive};
    const ramp& cloth = cloths[int(speck(x, y, c.seed() + 73) * 4)];
    // Drawn over a third, a half, or all but 2 px: in a pane 6 px wide 2, 3 or 4 px.
    const int drawn = fate < 0.82 ? width / 3 : fate < 0.92 ? width / 2 : width - 2;
    c.each(x, y + 1, drawn, height - 1, [&](int i, int) { return cloth[(i - x) % 3 == 2 ? 2 : 3]; });
}

}

void window(canvas& c, int x, int y, int width, int height, const ramp& frame, pane look)
{
    c.box(x, y, width, height, frame[4]);
    c.box(x, y + height - 1, width, 1, frame[5]);
    // The opening is dark first. Broken panes leave it so and add two shards; between boards it
    // shows through the gaps.
    c.box(x + 1, y + 1, width - 2, height - 2, ink);
    const int left = x + 1, top = y + 1, w = width - 2, h = height - 2;
    switch (look) {
    case pane::warm:
    case pane::cold: {
        const ramp& light = look == pane::warm ? fire : lamp;
        c.each(left, top, w, h, [&](int i, int j) { return light[j - top < h / 2 ? 5 : 4 - (i == left + w - 1)]; });
        break;
    }
    case pane::boarded:
        // Boards two rows thick, every third row, rising one pixel to the right and nailed onto
        // the frame on the left. The return after them leaves out the glazing bars, which would
        // lie over the wood.
        for (int j = 0; j < h; j += 3) {
            c.line(left - 1, top + j + 1, left + w, top + j, wood[3], 1);
            c.line(left - 1, top + j + 2, left + w, top + j + 1, wood[2], 1);
        }
        return;
    case pane::broken:
        c.line(left, top + 2, left + 2, top, lamp[2], 1);
        c.set(left + w - 1, top + h - 1, lamp[3]);
        break;
    case pane::lamplit:
        c.each(left, top, w, h, [&](int i, int j) {
            const double far = std::hypot(i + 0.5 - left - w * 0.4, j + 0.5 - top - h * 0.7);
            return candle[(far < 2 ? 5 : far < 5 ? 4 : 3) - ((i - left) % 3 == 2)];
        });
        break;
    case pane::dark: mirror_the_sky(c, left, top, w, h); break;
    }
    // Bars go over the glass, so they come after the switch. The crossbar needs more than 6 px of
    // glass, thus a window at least 9 px high.
    c.box(x + width / 2, top, 1, h, frame[3]);
    if (h > 6)
        c.box(left, y + height / 2, w, 1, frame[3]);
}

pane pane_of(double fate, const window_fates& shares)
{
    if (fate < shares.boarded)
        return pane::boarded;
    if (fate < shares.boarded + shares.broken)
        return pane::broken;
    return fate > 1 - shares.lit ? pane::lamplit : pane::dark;
}

void door(canvas& c, int x, int foot, const ramp& colours, bool open, int width, int height)
{
    const int top = foot - height;
    c.box(x, top, width, height, colours[1]);
    c.box(x, top, width, 1, colours[4]);
    c.box(x, top, 1, height, colours[4]);
    if (open) {
        // An open door shows the dark inside, and a strip of 3 px on the left is the leaf itself.
        c.box(x + 2, top + 2, width - 4, height - 2, ink);
        c.box(x + 2, top + 2, 3, height - 3, colours[2]);
        return;
    }
    c.each(x + 2, top + 2, width - 4, height - 3, [&](int i, int j) {
        return colours[(i - x) % 4 == 1 ? 1 : j < top + 4 ? 2 : 3];
    });
    c.box(x + width - 5, foot - height / 2, 1, 2, brass[5]);
}

void entrance(canvas& c, int x, int foot, const ramp& colours)
{
    // The glow is first, so that frame, door and canopy lie over it. Its middle is the lamp drawn
    // at the end, and filled() keeps it from shining on empty air beside the house.
    c.each(x - 10, foot - 34, 36, 34, [&](int i, int j) {  // the lamp's light on the wall
        const double far = std::hypot((i - x - 7.5) / 18, (j - foot + 24) / 22.0);
        return far < 1 && c.filled(i, j) ? with_alpha(fire[5], far < 0.6 ? 70 : 34) : clear;
    });
    c.box(x - 1, foot - 24, 18, 24, linen[4]);
    door(c, x + 1, foot, colours);
    c.box(x - 7, foot - 30, 30, 3, linen[5]);
    c.box(x - 7, foot - 27, 30, 2, colours[3]);
    c.box(x - 7, foot - 25, 30, 1, with_alpha(ink, 120));
    c.box(x + 6, foot - 25, 4, 2, fire[6]);
}

void chimney(canvas& c, int x, int y, const ramp& colours)
{
    c.each(x, y, 9, 15, [&, wall = bricks(colours, 5)](int i, int j) { return i > x + 6 ? colours[1] : wall(i, j); });
    c.box(x - 1, y, 11, 2, colours[4]);
    c.box(x + 1, y, 7, 1, ink);
}

void sill(canvas& c, int x, int y, int width, const ramp& colours)
{
    c.each(x, y, width, 4, [&](int i, int j) {
        // Stones 6 px wide in courses of 2 px; j / 2 * 3 moves each course by half a stone.
        const int stone_number = (i + j / 2 * 3) / 6;
        return colours[(i + j / 2 * 3) % 6 == 5 || j == y + 3 ? 1 : 2 + (speck(stone_number, j / 2, 6) < 0.5)];
    });
}

void ivy(canvas& c, int x, int y, int width, int height, const ramp& colours, double thick)
{
    c.each(x, y, width, height, [&](int i, int j) {
        if (!c.filled(i, j))
            return clear;
        // Thicker near the top, with broad bare stretches where the slow noise is below 0.55. With
        // all noise at 0.5, thick = 1 gives 0.955 at the top and 0.605 at the foot, so the ivy
        // ends at about two thirds of the way down; thick = 0 gives 0.455, and nothing grows.
        const double grown = hills(i, j, 6, c.seed() + 11) + 0.3 * (hills(i, j, 2, c.seed() + 13) - 0.5) + 0.5 * thick
            - 0.35 * double(j - y) / height - 0.9 * std::max(0.0, 0.55 - hills(i, 0, 30, c.seed() + 14));
        if (grown < 0.72)
            return clear;
        const double leaf = speck(i / 2, j / 2, c.seed() + 12);
        return colours[leaf < 0.3 ? 2 : leaf > 0.8 ? 4 : 3];
    });
}

void field_stone(canvas& c, const ramp& stones, double x, double y, double rx, double ry, double shade)
{
    // 1 on the outline. The power 2.6 instead of 2 makes the stone squarer than an ellipse.
    const auto out = [&](double i, double j) {
        return std::pow(std::abs(i - x) / rx, 2.6) + std::pow(std::abs(j - y) / ry, 2.6);
    };
    c.each(int(x - rx) - 1, int(y - ry) - 1, int(2 * rx) + 4, int(2 * ry) + 4, [&](int i, int j) {
        // A pixel outside whose upper left neighbour is inside becomes the dark line along the
        // lower right.
        if (out(i + 0.5, j + 0.5) > 1)
            return out(i - 0.5, j - 0.5) <= 1 ? stones[1] : clear;
        const double u = (i + 0.5 - x) / rx, v = (j + 0.5 - y) / ry, light = -0.6 * u - 0.8 * v;
        // shade needn't be whole: 4 - 0.5 = 3.5 mixes steps 3 and 4 evenly. It should stay between
        // 0 and 3, so that both indices remain in the ramp.
        const double step = (light > 0.45 ? 5 : light > -0.45 ? 4 : 3) - shade;
        return mix(stones[int(step)], stones[int(step) + 1], step - int(step));
    });
}

void side_box(canvas& c, int x, int y, int width, int height, const ramp& colours)
{
    c.each(x, y, width, height, [&](int i, int j) {
        return colours[i == x ? 5 : j >= y + height - 2 || i == x + width - 1 ? 2 : i > x + width * 2 / 3 ? 3 : 4];
    });
}

void front(canvas& c, int x, int y, int width, int height, const surface_of& wall)
{
    c.each(x, y, width, height, [&](int i, int j) {
        // Asked from the wall's own corner, so the pattern starts there wherever the wall stands.
        const rgba colour = wall(i - x, j - y);
        if (j - y < 3)
            return mix(colour, ink, 0.55);  // the eaves' shadow
        return i - x >= width - 2 ? mix(colour, ink, 0.35) : j >= y + height - 2 ? mix(colour, ink, 0.3) : colour;
    });
}

void light_front(canvas& c, int eaves, int foot)
{
    const int w = c.width(), height = foot - eaves;
    // The neighbour's shadow begins at 60 to 76 % of the width; the second number is the height at
    // which its chimney juts out.
    const double edge = w * (0.6 + 0.16 * speck(0, 7, c.seed() + 81)),
                 chimney = height * (0.2 + 0.3 * speck(0, 8, c.seed() + 81));
    c.each(0, eaves, w, height, [&](int x, int y) {
        if (!c.filled(x, y) || keeps_its_light(c.get(x, y)))
            return clear;
        const int down = y - eaves;
        // Positive inside the shadow, whose edge slants. On a wall 80 px high it lies 16 px right
        // of edge at the eaves and 28 px left of it at the foot. The chimney's shadow reaches 14
        // px further left, 16 rows high.
        const double beyond = x - edge + 0.55 * down - 0.2 * height;
        const bool in_shade = beyond > 0 || (beyond > -14 && down > chimney && down < chimney + 16);
        const rgba there = c.get(x, y);  // panes stay cool
        // Sunlight goes on pixels at least as red as they are blue and not too dark, which leaves
        // cool glass alone. Windows must therefore be drawn before this is called.
        return in_shade ? with_alpha(blue[0], 92) : there.r >= there.b && there.r > 80 ? with_alpha(brass[5], 30) : clear;
    });
}

void weather_front(canvas& c, int eaves, int foot)
{
    const int w = c.width(), height = foot - eaves;
    const std::uint32_t seed = c.seed() + 81;
    c.each(0, eaves, w, height, [&](int x, int y) {
        if (!c.filled(x, y) || keeps_its_light(c.get(x, y)))
            return clear;
        if (x < 2)
            return with_alpha(linen[6], 60);
        // Dirt grows with the square of the way down. With noise 0.5 it is 0.12 at the eaves,
        // which shows nothing, and 0.62 at the foot, the darker of two coats. Dividing y by 1.6
        // draws the stains out lengthwise.
        const double down = double(y - eaves) / height, dirt = 0.5 * down * down + 0.6 * (hills(x, y / 1.6, 44, seed) - 0.3);
        return dirt > 0.45 ? with_alpha(ink, 78) : dirt > 0.28 ? with_alpha(ink, 44) : clear;
    });
    light_front(c, eaves, foot);
    // Where the gutter has rusted through, water has run down for years.
    for (int x = 9; x < w - 8; x += 19)
        if (const double fate = speck(x, 0, seed); fate < 0.42) {
            // fate, below 0.42 here, sets both measures: 0.2 gives a streak 68 px long and 3 px to
            // either side, unless three quarters of the wall are less.
            const int length = int(std::min(height * 0.75, 30 + 190 * fate)), half = 2 + int(8 * fate);
            c.each(x - half, eaves + 2, 2 * half, length, [&](int i, int j) {
                const double down = double(j - eaves) / length, aside = std::abs(i - x + 0.5) / half;
                // Strongest at the top of the middle, weaker down and outwards, and frayed by
                // noise. Above 0.7 the streak is mossy and dense, below 0.3 it ends.
                const double thick = 1.1 - 0.7 * down - 0.6 * aside + 0.6 * (speck(i, j / 14, seed + 1) - 0.5);
                return thick < 0.3 ? clear : with_alpha(thick > 0.7 ? mix(ink, moss[1], 0.6) : ink, thick > 0.7 ? 112 : 70);
            });
        }
}

void ridge_roof(canvas& c, int x, int y, int width, int height, const surface_of& roof, const ramp& trim)
{
    const int back = std::max(5, height / 4);  // of the far slope one sees this much
    const std::uint32_t seed = c.seed() + 21;
    // Something breaks the outline: a gable across the ridge, or a part that has fallen in and shows its rafters.
    const bool gabled = height > 34 && speck(0, 3, seed) < 0.55;
    // With a gable, -99 puts the hole far off to the left, where it reaches no column; so a roof
    // has one or the other.
    const double fallen = gabled ? -99 : width * 0.5 * speck(0, 0, seed), gap = std::min(15.0, width * 0.2);
    for (int i = 0; i < width; ++i) {
        const int from_end = std::min(i, width - 1 - i);
        // The ridge sags by up to 2.6 px in the middle. At both ends the far slope is cut off
        // slantwise, by back px at the very end and by none from 6 px inwards.
        const int ridge = back + int(2.6 * std::sin(3.1416 * i / width)), top = std::max(0, (6 - from_end) * back / 6);
        const int eaves = height - (speck(i / 5, 1, seed) < 0.25);
        // A parabola, back + 7 deep in the middle and 0 at gap px to either side, with a ragged
        // edge of about 2 px. Outside it is negative, and the roof stays whole.
        const double hole = (back + 7) * (1 - std::pow((i - fallen) / gap, 2)) + 4 * (speck(i / 3, 2, seed) - 0.5);
        c.each(x + i, y + top, 1, eaves - top + 2, [&](int, int row) {
            const int j = row - y;
            // In the hole two columns of six are rafters. Between them one sees the sky down to
            // the ridge, and the dark attic below it.
            if (j < hole)
                return i % 6 < 2 && j > 2 ? trim[3 - i % 6] : j > back ? ink : clear;
            // The eaves' shadow falls only on what is already there, so the wall has to be drawn
            // before the roof.
            if (j >= eaves)
                return c.filled(x + i, row) ? with_alpha(ink, 130) : clear;
            if (j >= eaves - 2 || from_end < 2)
                return trim[j == eaves - 1 || i > width - 3 ? 2 : 4];
            // On the far slope two rows of the material go into one, since one sees it at a
            // flatter angle.
            if (j < ridge)
                return snow_on_roof(mix(roof(i, j * 2), linen[5], 0.2), i, j, seed);
            if (j < ridge + 3)
                return trim[j == ridge ? 5 : j == ridge + 1 && i % 9 ? 3 : 1];
            return snow_on_roof(mix(roof(i, j), ink, 0.3 * (1 - double(j - ridge) / (height - ridge))), i, j, seed);
        });
    }
    if (gabled) {
        const int left = x + int(width * (0.1 + 0.15 * speck(0, 4, seed))), foot = y + height - 8;
        // The gable house, 26 px wide, then covers half of this shadow; 2 px of it remain to its
        // right.
        c.box(left + 24, y + back + 4, 4, foot - y - back - 4, with_alpha(ink, 100));
        // Wall and rise take 18 px above foot, so a depth of at most foot - 19 keeps the ridge
        // within the picture.
        gable_house(c, left, foot, 26, 9, 9, std::min(height - 22, foot - 19), planks(trim, seed), roof, trim);
        window(c, left + 9, foot - 11, 8, 9, trim, pane::dark);
    }
}

void gable_house(canvas& c, int x, int foot, int width, int wall, int rise, int depth, const surface_of& front_wall,
    const surface_of& roof, const ramp& trim)
{
    const int eaves = foot - wall, middle = width / 2;
    const auto slope = [&](int i) { return rise * std::abs(i + 0.5 - middle) / middle; };  // how far the roof has come down
    // Back to front: both slopes, then the gable under their edge.
    for (int i = 0; i < width; ++i) {
        const int top = eaves - rise + int(slope(i)) - depth;
        const bool lit = i < middle;
        c.each(x + i, top, 1, depth + 3, [&](int, int j) {
            const int along = lit ? middle - i : i - middle;
            // The material is turned: its rows count the distance from the ridge, which here runs
            // away from the viewer. The right slope lies in shade.
            return mix(roof(j - top, along), ink, lit ? 0 : 0.38);
        });
        c.each(x + i, top + depth, 1, foot - top - depth, [&](int, int j) {
            if (j - top - depth < 2)
                return trim[lit ? 5 : 3];
            // The outer three columns on each side have roof but no wall: the roof juts out.
            if (i < 3 || i >= width - 3)
                return clear;
            // The gable reaches above the eaves, where j - eaves is negative; 100 more keeps the
            // material's remainders positive.
            const rgba colour = front_wall(i, j - eaves + 100);
            return mix(colour, ink, j - top - depth < 5 ? 0.5 : i > width - 6 ? 0.35 : 0);
        });
        c.set(x + i, top, trim[lit ? 4 : 2]);
    }
    for (int j = 0; j < depth; ++j)
        c.set(x + middle, eaves - rise - depth + j, trim[4]);
}

void flat_roof(canvas& c, int x, int y, int width, int height, const surface_of& roof, const ramp& trim)
{
    constexpr int coping = 3, face = 4, shadow = 5;
    const ramp edge = faded(trim, linen, 0.5);
    // From the bottom up: the roof, the shadow on it, then the parapets, which hide the rest.
    c.each(x, y, width, height, [&](int i, int j) { return snow_on_roof(roof(i - x, j - y), i, j, c.seed()); });
    // The parapets on the left and at the far edge stand between the roof and the light.
    c.each(x + coping, y + coping + face, width - 2 * coping, height - 2 * coping - face, [&](int i, int j) {
        const int from_left = i - x - coping, from_far = j - y - coping - face;
        return from_left < shadow || from_far < shadow ? with_alpha(ink, 110) : clear;
    });
    // The inner face of the far parapet, which one sees from the front; the shadow starts below
    // it.
    c.box(x, y + coping, width, face, edge[2]);
    c.box(x, y + coping + face - 1, width, 1, edge[1]);
    c.box(x, y, width, coping, edge[5]);
    c.box(x, y, width, 1, edge[6]);
    c.box(x, y, coping, height, edge[5]);
    c.box(x, y, 1, height, edge[6]);
    c.box(x + width - coping, y + 1, coping, height - 1, edge[2]);
    c.box(x + width - coping - 1, y + coping, 1, height - coping, edge[1]);
    c.box(x, y + height - 4, width, 3, edge[4]);
    c.box(x, y + height - 4, width, 1, edge[5]);
    c.box(x, y + height - 1, width, 1, edge[2]);
    for (int i = x + 23; i < x + width - coping; i += 24)  // between two slabs of the coping
        for (const int j : {y, y + height - 4})
            c.box(i, j, 1, coping, edge[2]);
}

void rolling_gate(canvas& c, int x, int foot, int width, int height, const ramp& colours)
{
    c.each(x, foot - height, width, height, [&](int, int j) {
        // Slats of 4 rows, counted from the gate's upper edge: a light one, two plain ones, a dark
        // joint.
        return colours[(j - foot + height) % 4 == 3 ? 1 : (j - foot + height) % 4 == 0 ? 4 : 3];
    });
    c.frame(x - 1, foot - height - 1, width + 2, height + 1, colours[1]);
    c.box(x, foot - 3, width, 1, brass[4]);
}

namespace {

// A far corner of a flat roof has broken off, down to its bars.
void broken_corner(canvas& c, int width, int depth, const ramp& colours)
{
    const bool right = speck(0, 1, c.seed()) < 0.5;
    for (int i = 0; i < width; ++i) {
        // The break goes in steps of 3 columns, from 70 to 100 % of depth at the corner to nothing
        // at width. At depth 22 the first step is 15 to 22 px.
        const int x = right ? c.width() - 1 - i : i,
                  gone = int(depth * (1 - double(i / 3 * 3) / width) * (0.7 + 0.3 * speck(i / 3, 2, c.seed())));
        // Setting clear takes the roof away. In one column of five the last 5 px become a rusty
        // bar that sticks out of the break.
        for (int y = 0; y < gone; ++y)
            c.set(x, y, i % 5 == 2 && y > gone - 6 ? rust[3] : clear);
        c.box(x, gone, 1, 2, colours[4]);
        c.box(x, gone + 2, 1, 1, colours[1]);
    }
}

// One tooth of a saw roof has fallen in, down to its rafters, and a flue stands on another.
void fallen_tooth(canvas& c, int tooth, int depth, const ramp& colours)
{
    // Whole teeth are counted, at least one, so the fallen one isn't the piece cut off at the
    // right unless there is no other.
    const int teeth = std::max(c.width() / tooth, 1), fallen = int(speck(0, 3, c.seed()) * teeth), x = fallen * tooth;
    for (int i = 5; i < tooth - 2; ++i) {
        // From nearly 0 at the sides to 1 in the middle. The hole takes about a quarter of the
        // depth at the sides and at most 70 % in the middle.
        const double bow = std::sin(3.1416 * (i - 4) / (tooth - 6));
        const int gone = int(depth * (0.25 + 0.45 * bow * (0.6 + 0.4 * speck(i / 4, 4, c.seed()))));
        // Rafters are asked first, two rows of eleven, lower by a pixel for each four columns to
        // the left. Otherwise the upper 16 rows are sky and the rest the dark hall.
        for (int y = 0; y < gone; ++y)
            c.set(x + i, y, y > 8 && (y + i / 4) % 11 < 2 ? rust[2] : y < 16 ? clear : stone[y < 22 ? 1 : 0]);
        c.box(x + i, gone, 1, 1, colours[4]);
    }
    // The tooth after the fallen one, and from the last back to the first; with a single tooth it
    // is the same one.
    const int flue = (fallen + 1) % teeth * tooth + 8;
    c.tube(flue, 2, 7, 26, rust, 1, 4);
    c.box(flue - 1, 1, 9, 2, steel[4]);
}

void saw_roof(canvas& c, int eaves, const block_look& look)
{
    constexpr int tooth = 40, rise = 14, glazed = 9;
    const int w = c.width();
    for (int x = 0; x < w; x += tooth) {
        const int span = std::min(tooth, w - x);
        c.each(x, 0, span, eaves + 2, [&](int i, int j) {
            const int across = i - x;
            // The outline climbs from row 14 at the tooth's left to row 1 at its right, where the
            // next tooth starts low again.
            if (j < rise - across * rise / tooth)
                return clear;
            // The first 9 columns are glass between bars. Panes are 9 rows high, and about one in
            // five is out.
            if (across < glazed)
                return across == 0 || across == glazed - 1 || j % 9 == 0 ? steel[across ? 2 : 5]
                    : speck(x, j / 9, c.seed() + 6) < 0.2                ? ink
                                                          : old_glass[hills(x, j + 2 * across, 17, c.seed()) > 0.5 ? 4 : 2];
            // The tooth on the left stands between its neighbour's foot and the light.
            const double shade = across < glazed + 8 ? 0.55 : across < glazed + 11 ? 0.35 : 0.16 - 0.16 * across / tooth;
            const rgba sheet =
                across > tooth - 5 ? mix(look.roof(across, j), linen[5], 0.18) : mix(look.roof(across, j), ink, shade);
            return snow_on_roof(sheet, i, j, c.seed());
        });
        c.box(x + span - 2, 2, 2, eaves, look.trim[1]);
    }
    // After all teeth, whose pixels it removes, and before the eaves, which stay whole.
    fallen_tooth(c, tooth, eaves, look.trim);
    c.box(0, eaves - 1, w, 2, look.trim[4]);
    c.box(0, eaves + 1, w, 2, look.trim[1]);
}

void block_roof(canvas& c, int eaves, const block_look& look)
{
    // A deep flat roof leaves its upper part to a skyline: a third of the depth but at most 27 px,
    // so 20 of 60 and 27 of 90. A shallow one starts at the top and loses a corner instead.
    if (look.top == roof_kind::flat && eaves > 40) {
        const int far = std::min(eaves / 3, 27);
        cluttered_roof(c, far, eaves, look.roof, look.trim);
        return skyline(c, 0, c.width(), far, look.trim);
    }
    const int w = c.width();
    switch (look.top) {
    case roof_kind::flat:
        cluttered_roof(c, 0, eaves, look.roof, look.trim);
        return broken_corner(c, std::min(w / 4, 34), std::min(eaves / 2, 22), look.trim);
    // Starts 4 px below the headroom and is as high as what remains, so it hangs 4 px over the
    // front.
    case roof_kind::ridge: return ridge_roof(c, 0, 4 + look.headroom, w, eaves - look.headroom, look.roof, look.trim);
    case roof_kind::saw: return saw_roof(c, eaves, look);
    }
}

// `taken(x, width)` says where a door or a gate leaves no room on the ground floor.
template <typename Taken> void block_windows(canvas& c, int eaves, const block_look& look, Taken taken)
{
    const window_rows& rows = look.windows;
    const int w = c.width(), h = c.height();
    const std::uint32_t seed = c.seed();
    for (int y = eaves + 8, storey = 0; y + rows.height + 4 < h; y += rows.storey, ++storey) {
        // The ground floor is the last storey that fits: this is the loop's own condition, asked
        // for the next y.
        const bool ground = y + rows.storey + rows.height + 4 >= h, shop = ground && look.shop;
        const int width = shop ? rows.across * 2 - 6 : rows.width, step = shop ? rows.across * 2 : rows.across;
        // The row is centred without the gap after its last window. w = 100, windows of 10 every
        // 16: 5 of them, and the margin (100 - 80 + 6) / 2 = 13 is the same on both sides.
        const int count = (w - 8) / step, margin = (w - count * step + step - width) / 2;
        for (int i = 0; i < count; ++i) {
            const int x = margin + i * step;
            if (ground && taken(x, width))
                continue;
            window(c, x, y, width, rows.height, look.frame, pane_of(speck(i, storey, seed + 5), look.fates));
        }
        if (!ground)
            c.box(0, y + rows.height + 4, w, 1, look.trim[2]);
    }
}

void awnings(canvas& c, const ramp& trim)
{
    for (int x = 4; x < c.width() - 4; ++x)
        c.box(x, c.height() - 30, 1, 5, x / 6 % 2 ? trim[4] : linen[5]);
}

}

// Door and gate are given by their left edge, and a negative number means that there is none.
void block(canvas& c, const block_look& look, int door_at, int gate_at, int gate_width)
{
    const int w = c.width(), h = c.height(), eaves = h - look.front;
    front(c, 0, eaves, w, look.front, look.wall);
    block_roof(c, eaves, look);
    // Ivy reaches 6 px over the eaves onto the roof, and comes before the windows, which therefore
    // stay free of leaves.
    ivy(c, 0, eaves - 6, w, look.front + 6, ivy_leaves, look.overgrown);
    block_windows(c, eaves, look, [&](int x, int width) {
        // The frame and canopy are wider than the door, so windows keep off from 2 px left of
        // door_at to 18 px right of it.
        return (door_at >= 0 && x + width > door_at - 2 && x < door_at + 18)
            || (gate_at >= 0 && x + width > gate_at - 2 && x < gate_at + gate_width + 2);
    });
    // Dirt and light need the windows in place, to spare lit ones. Awnings, sill, gate and door
    // follow and stay free of both.
    weather_front(c, eaves + 3, h);
    if (look.shop)
        awnings(c, look.trim);
    sill(c, 0, h - 4, w, stone);
    // At least 12 px of the front remain above the gate.
    if (gate_at >= 0)
        rolling_gate(c, gate_at, h, gate_width, std::min(34, look.front - 12), look.trim);
    if (door_at < 0)
        return;
    if (look.lamp)
        return entrance(c, door_at, h, look.frame);
    c.box(door_at - 2, h - 28, 20, 3, look.trim[5]);
    c.box(door_at - 2, h - 25, 20, 1, look.trim[1]);
    door(c, door_at + 1, h, look.frame);
}
