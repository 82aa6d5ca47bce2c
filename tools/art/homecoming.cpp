#include "homecoming.h"

#include "backlight.h"

#include <algorithm>
#include <tuple>

namespace {

// The scarf that the player alone wears, wound around what is `half` as wide. Its two ends fly to the left in waves that grow,
// and their folds lie aslant; the shorter one sinks by `droop`.
void scarf(canvas& c, int x, int y, int half, double droop)
{
    const auto end = [&](double from, int length, double fall, double phase, int lit) {
        for (int i = 0; i < length; ++i) {
            const double along = double(i) / length, turn = 8 * along + phase;
            const double top = from + fall * along - 0.11 * i * std::sin(turn);
            const double width =
                (7.5 - 2 * along + std::sin(turn * 1.4)) * std::min({1.0, 0.15 + (length - i) / 13.0, 0.45 + i / 16.0});
            for (int j = 0; j < std::lround(width); ++j) {
                const double slope = std::cos(turn + 0.9 - 0.22 * j);
                const int fold = j == 0 ? 1 : slope > 0.55 ? -1 : slope < -0.75 ? 1 : 0;
                c.set(x - half + 2 - i, int(std::lround(top)) + j, lamp[std::size_t(lit + fold)]);
            }
        }
    };
    end(y + 3, 26, droop, 0.9, 2);
    end(y + 1, 48, 0, 0, 3);
    c.box(x - half, y + 1, 2 * half + 1, 5, lamp[2]);
    c.box(x - half + 1, y, 2 * half - 1, 7, lamp[2]);
    c.box(x - half + 1, y, 2 * half - 2, 1, lamp[4]);
    c.line(x - half + 1, y + 5, x + half - 1, y + 3, lamp[1]);  // one turn lies over the other
}

void rifle(canvas& c, const mood& m, spot butt, spot muzzle)
{
    const double length = std::hypot(muzzle.x - butt.x, muzzle.y - butt.y);
    const auto at = [&](double along, double aside) {
        const double u = (muzzle.x - butt.x) / length, v = (muzzle.y - butt.y) / length;
        return spot{butt.x + u * along * length - v * aside, butt.y + v * along * length + u * aside};
    };
    const auto part = [&](double from, double to, rgba colour, int thick) {
        c.line(at(from, 0).x, at(from, 0).y, at(to, 0).x, at(to, 0).y, colour, thick);
    };
    const rgba stock = mix(wood[3], m.dark, 0.3), iron = mix(steel[3], m.dark, 0.3);
    c.polygon({at(0.4, 0), at(0.36, 9), at(0.42, 9), at(0.5, 0)}, iron);
    part(0.68, 1, mix(iron, m.rim, 0.25), 2);
    part(0.26, 0.52, iron, 4);
    part(0.52, 0.7, stock, 3);
    c.polygon({at(0, -3.5), at(0, 3.5), at(0.28, 2), at(0.28, -2)}, stock);
    c.line(at(0, -3).x, at(0, -3).y, at(0.28, -1.5).x, at(0.28, -1.5).y, mix(stock, m.rim, 0.45));
}

struct part {
    double tone;
    std::vector<spot> corners;  // `y` is the height above the feet
};

// Each part keeps a little light on its own edges; the whole has the bright rim of what stands before the sun.
void assemble(canvas& c, const mood& m, spot at, const std::vector<part>& parts)
{
    canvas figure(wide, tall);
    for (const part& one : parts) {
        canvas piece(wide, tall);
        std::vector<spot> spots;
        for (const spot& corner : one.corners)
            spots.push_back({at.x + corner.x, at.y - corner.y});
        piece.polygon(spots, mix(m.dark, m.haze, one.tone));
        piece.rim(mix(m.dark, m.haze, one.tone * 2 + 0.08), m.dark, 0.7);
        figure.draw(piece, 0, 0);
    }
    const canvas shape = figure;
    figure.each(0, 0, wide, tall, [&](int x, int y) {
        const bool edge = !shape.filled(x - 1, y) || !shape.filled(x + 1, y) || !shape.filled(x, y - 1);
        return shape.filled(x, y) && edge ? mix(m.dark, m.rim, 0.55) : clear;
    });
    c.draw(figure, 0, 0);
}

// From behind, his weight on the left leg, the tail of his coat in the wind. He holds the rifle in the right hand.
void stand(canvas& c, const mood& m, spot at, const part& right_arm)
{
    const double legs = 0.02, coat = 0.09, pack = 0.24;
    assemble(c, m, at,
        {
            {legs, {{3, 46}, {14, 44}, {17, 29}, {15, 13}, {8, 13}, {7, 27}}},
            {coat, {{8, 15}, {16, 15}, {16, 6}, {22, 3}, {23, 0}, {8, 0}}},
            {legs, {{-13, 46}, {2, 46}, {0, 30}, {-3, 13}, {-12, 13}, {-15, 29}}},
            {coat, {{-13, 15}, {-3, 15}, {-3, 6}, {0, 3}, {0, 0}, {-15, 0}, {-14, 6}}},
            {coat,
                {{-14, 73}, {13, 73}, {18, 64}, {14, 48}, {17, 35}, {18, 25}, {10, 28}, {4, 23}, {-3, 29}, {-11, 22}, {-21, 25},
                    {-31, 30}, {-21, 37}, {-14, 48}, {-18, 64}}},
            {0, {{-1, 46}, {1, 46}, {-3, 30}, {-10, 24}}},
            {0, {{9, 44}, {11, 44}, {12, 29}, {10, 29}}},
            {coat, {{-10, 73}, {-17, 71}, {-24, 56}, {-22, 43}, {-17, 42}, {-17, 55}, {-10, 63}}},
            right_arm,
            {pack, {{-11, 69}, {10, 69}, {12, 64}, {12, 44}, {-13, 44}, {-13, 64}}},
            {pack + 0.1, {{-12, 69}, {11, 69}, {13, 58}, {-14, 58}}},
            {pack + 0.05, {{-7, 55}, {7, 55}, {7, 46}, {-7, 46}}},
            {pack + 0.14, {{-14, 45}, {13, 45}, {15, 41}, {13, 37}, {-14, 37}, {-16, 41}}},
            {0, {{-8, 59}, {-6, 59}, {-6, 37}, {-8, 37}}},
            {0, {{5, 59}, {7, 59}, {7, 37}, {5, 37}}},
            {0, {{-7, 82}, {7, 82}, {7, 74}, {-7, 74}}},
            {coat + 0.08, {{-10, 80}, {-9, 85}, {-6, 89}, {-2, 91}, {3, 91}, {7, 88}, {9, 84}, {11, 80}, {8, 79}}},
            {0, {{-10, 82}, {10, 82}, {11, 80}, {-10, 80}}},
        });
    scarf(c, int(at.x), int(at.y) - 79, 8, 15);
}

// `x` is its middle, and `y` its top.
void helmet(canvas& c, const mood& m, int x, int y)
{
    const rgba shell = mix(olive[4], m.dark, 0.25);
    c.draw(picture({{"o", shell}, {"O", mix(shell, m.rim, 0.6)}, {"d", mix(shell, m.dark, 0.45)}, {"k", m.dark}}, R"(
........OOOOOOOO........
......OOOOoooooooo......
....OOOOooooooooooo.....
...OOOooooooooooooood...
...OOoooooooooooooood...
..OOooooooooooooooooodd.
..OOooooooooooooooooodd.
..Oooooooooooooooooooddd
.OOoooooooooooooooooodd.
.Oooooooooooooooooooddd.
OOOOOOOOOoooooooooddddd.
dddddddddddddddddddddddd
..kk................kkk.)"),
        x - 12, y);
}

// They lie around what stands at `at`, and somebody has lit a candle.
void stones_and_candle(canvas& c, const mood& m, spot at)
{
    struct stone {
        double x, y, wide, high;
    };
    for (const stone& one :
        {stone{-10, -4, 9, 6}, {7, -5, 10, 7}, {-20, 1, 10, 7}, {21, 1, 10, 7}, {-2, 1, 11, 7}, {11, 2, 8, 6}}) {
        const double x = at.x + one.x, y = at.y - 5 + one.y;
        const rgba face = mix(m.dark, m.haze, 0.5);
        const auto facet = [&](std::initializer_list<spot> corners, rgba colour) {
            std::vector<spot> spots;
            for (const spot& corner : corners)
                spots.push_back({x + corner.x * one.wide, y + corner.y * one.high});
            c.polygon(spots, colour);
        };
        facet({{-1.1, 0.3}, {-0.8, -0.8}, {0.1, -1.15}, {0.9, -0.75}, {1.1, 0.3}, {0.7, 1}, {-0.8, 1}}, m.dark);
        facet({{-0.95, 0.3}, {-0.7, -0.65}, {0.1, -1}, {0.8, -0.6}, {0.95, 0.3}, {0.6, 0.85}, {-0.7, 0.85}}, face);
        facet({{-0.7, -0.65}, {0.1, -1}, {0.8, -0.6}, {0.3, -0.3}, {-0.5, -0.1}}, mix(face, m.haze, 0.8));
        c.line(x - 0.7 * one.wide, y - 0.65 * one.high, x + 0.1 * one.wide, y - one.high, mix(face, m.rim, 0.6));
    }
    const int x = int(at.x) - 33, foot = int(at.y);
    fire_light(c, x, foot - 10, 40, fire[4]);
    c.box(x - 2, foot - 8, 5, 8, linen[5]);
    c.box(x + 1, foot - 8, 2, 8, linen[3]);
    c.box(x, foot - 15, 1, 7, fire[5]);
    c.box(x - 1, foot - 13, 3, 4, fire[5]);
    c.box(x, foot - 12, 1, 3, fire[6]);
}

}

void homecomer(canvas& c, const mood& m, spot at)
{
    stand(c, m, at, {0.09, {{9, 73}, {16, 71}, {24, 55}, {24, 44}, {19, 43}, {17, 53}, {9, 62}}});
    rifle(c, m, {at.x + 13, at.y - 56}, {at.x + 48, at.y - 20});
    assemble(c, m, at, {{0.2, {{21, 49}, {26, 47}, {27, 42}, {23, 40}, {19, 43}}}});  // his glove
}

void armed_homecomer(canvas& c, const mood& m, spot at)
{
    rifle(c, m, {at.x + 8, at.y - 54}, {at.x + 31, at.y - 107});
    stand(c, m, at, {0.09, {{9, 73}, {16, 72}, {26, 58}, {24, 53}, {16, 54}, {9, 60}}});
}

void resting_homecomer(canvas& c, const mood& m, spot at)
{
    const double legs = 0.04, coat = 0.1, pack = 0.24;
    const spot seat{at.x + 14, at.y};
    assemble(c, m, seat,
        {
            {pack, {{-35, 0}, {-37, 8}, {-34, 21}, {-20, 22}, {-17, 12}, {-17, 0}}},
            {pack + 0.12, {{-37, 21}, {-34, 27}, {-20, 28}, {-16, 23}, {-20, 19}, {-34, 18}}},
            {0, {{-36, 12}, {-18, 13}, {-18, 11}, {-36, 10}}},
            {legs, {{0, 11}, {22, 11}, {26, 6}, {29, -17}, {22, -18}, {18, 0}, {0, 1}}},
            {coat, {{22, -15}, {29, -14}, {31, -19}, {38, -21}, {38, -25}, {21, -25}}},
            {coat, {{-11, 0}, {-14, 10}, {-14, 24}, {-11, 33}, {-5, 38}, {5, 38}, {9, 32}, {10, 18}, {12, 8}, {9, 0}}},
            {legs, {{-4, 12}, {17, 13}, {21, 8}, {21, -15}, {14, -16}, {13, 1}, {-4, 0}}},
            {coat, {{13, -12}, {21, -12}, {22, -18}, {29, -20}, {29, -24}, {13, -24}}},
            {coat + 0.06, {{-7, 34}, {-1, 35}, {3, 22}, {16, 17}, {16, 12}, {-1, 15}, {-6, 21}}},
            {0, {{-4, 48}, {9, 48}, {12, 43}, {9, 38}, {-4, 38}}},
            {coat + 0.08, {{-9, 45}, {-9, 50}, {-6, 55}, {-1, 58}, {4, 58}, {9, 55}, {12, 50}, {14, 47}, {8, 46}, {-5, 44}}},
        });
    rifle(c, m, {seat.x - 9, seat.y - 10}, {seat.x + 45, seat.y - 22});
    scarf(c, int(seat.x), int(seat.y) - 43, 8, 12);
}

void grave(canvas& c, const mood& m, spot at)
{
    const rgba plank = mix(wood[3], m.dark, 0.25), shade = mix(plank, m.dark, 0.5), light = mix(plank, m.rim, 0.6);
    canvas cross(wide, tall);
    const auto beam = [&](int x, int y, int width, int height) {
        cross.box(x, y, width, height, plank);
        cross.box(x + 1, y + height - 2, width - 1, 2, shade);
        cross.box(x + width - 2, y + 1, 2, height - 1, shade);
        cross.box(x, y, width, 1, light);
        cross.box(x, y, 1, height, light);
    };
    const int x = int(at.x), top = int(at.y) - 63, arms = top + 15;
    beam(x - 4, top, 9, 60);
    beam(x - 19, arms, 39, 8);
    cross.box(x - 15, arms + 3, 8, 1, shade);
    cross.box(x + 9, arms + 4, 8, 1, shade);
    helmet(cross, m, x, top - 9);
    against_light(cross, m, 0.5);
    c.draw(cross, 0, 0);
    rifle(c, m, {at.x + 27, at.y - 5}, {at.x + 16, at.y - 61});
    scarf(c, x, arms + 9, 5, 26);
    stones_and_candle(c, m, at);
}

void grave_without_earth(canvas& c, const mood& m, spot at)
{
    rifle(c, m, {at.x, at.y - 62}, {at.x + 1, at.y - 4});
    canvas shell(wide, tall);
    helmet(shell, m, int(at.x), int(at.y) - 72);
    against_light(shell, m, 0.5);
    c.draw(shell, 0, 0);
    scarf(c, int(at.x), int(at.y) - 54, 5, 20);
    stones_and_candle(c, m, at);
    const rgba leather_coat = mix(leather[4], m.dark, 0.35);
    const canvas boot = picture(
        {{"o", leather_coat}, {"O", mix(leather_coat, m.rim, 0.4)}, {"d", mix(leather_coat, m.dark, 0.5)}, {"k", m.dark}}, R"(
kkkkkkk.....
kOOOOdk.....
kkkkkkk.....
kOooodk.....
kOokkdk.....
kOooodk.....
kOokkdk.....
kOooodkk....
kOokkooOkk..
kOoooooooOk.
kOooooooood.
kddddddddddk
kkkkkkkkkkkk)");
    for (const int x : {0, 12})
        c.draw(boot, int(at.x) + x, int(at.y) - boot.height() + 2);
}
