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

}

void homecomer(canvas& c, const mood& m)
{
    constexpr int neck = hilltop - 73, left = standpoint - 11;
    canvas figure(wide, tall);
    wanderer(figure, standpoint, hilltop + 4, 86, m.dark, m.rim, false);
    for (int y = 0; y < hilltop; ++y)  // the sun is behind him, so both his sides are lit
        for (int x = standpoint - 30; x < standpoint; ++x)
            if (figure.filled(x, y)) {
                figure.set(x, y, mix(m.dark, m.rim, 0.7));
                break;
            }
    c.draw(figure, 0, 0);
    const rgba canvas_cloth = mix(olive[3], m.dark, 0.45), roll = mix(khaki[4], m.dark, 0.4);
    canvas load(wide, tall);
    const canvas pack =
        picture({{"o", canvas_cloth}, {"O", mix(canvas_cloth, m.rim, 0.22)}, {"d", mix(canvas_cloth, m.dark, 0.5)}, {"r", roll},
                    {"R", mix(roll, m.rim, 0.35)}, {"q", mix(roll, m.dark, 0.5)}},
            R"(
..RRRRdRRRRRRRRRdRRRR..
.RrrrrdrrrrrrrrrdrrrrR.
RrrrrrdrrrrrrrrrdrrrrrR
qrrrrrdrrrrrrrrrdrrrrrq
.qqqqqdqqqqqqqqqdqqqqq.
..OOOOdOOOOOOOOOdOOOO..
.OooooodooooooodooooOO.
.OooooodooooooodooooOd.
.OooooodooooooodooooOd.
.OoooooRoooooooRoooodd.
.Odddddddddddddddddddd.
.Ooooooooooooooooooodd.
.OooOOOOOOOOOOOOOooodd.
.OooOoooooooooooodoodd.
.OooOoooooooooooodoodd.
.OooOoooooooooooodoodd.
.OooOoooooooooooodoodd.
.OooOoooooooooooodoodd.
.OooOoooooooooooodoodd.
.OooOoooooooooooodoodd.
.OooOoooooooooooodoodd.
.OooOoooooooooooodoodd.
.OooOoooooooooooodoodd.
.OooOoooooooooooodoodd.
.OooOoooooooooooodoodd.
.Oooodddddddddddddoodd.
.Ooooooooooooooooooodd.
.doooooooooooooooooddd.
..ddddddddddddddddddd..)");
    load.draw(pack, left, neck + 6);
    for (const auto& [aside, from, to] : {std::tuple{-13, 40, 14}, {-5, 36, 15}, {4, 38, 14}, {11, 42, 17}})  // folds of the coat
        c.line(standpoint + aside * 0.8, hilltop - from, standpoint + aside, hilltop - to, mix(m.dark, m.haze, 0.2));
    against_light(load, m, 0.55);
    c.draw(load, 0, 0);
    rifle(c, m, {standpoint + 17, hilltop - 28}, {standpoint - 15, hilltop - 92});
    scarf(c, standpoint, neck, 9, 15);
}

// A helmet on a cross of two planks, and a scarf that still flies; somebody has lit a candle.
void grave(canvas& c, const mood& m)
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
    constexpr int top = hilltop - 66, arms = top + 18;
    beam(standpoint - 4, top, 9, 68);
    beam(standpoint - 22, arms, 45, 8);
    cross.box(standpoint - 17, arms + 3, 9, 1, shade);
    cross.box(standpoint + 9, arms + 4, 8, 1, shade);
    const rgba shell = mix(olive[4], m.dark, 0.25);
    cross.draw(picture({{"o", shell}, {"O", mix(shell, m.rim, 0.6)}, {"d", mix(shell, m.dark, 0.45)}, {"k", m.dark}}, R"(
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
        standpoint - 12, top - 9);
    against_light(cross, m, 0.5);
    c.draw(cross, 0, 0);
    rifle(c, m, {standpoint + 25, hilltop + 1}, {standpoint + 7, hilltop - 56});
    scarf(c, standpoint, arms + 9, 5, 26);
    struct stone {
        double x, y, wide, high;
    };
    for (const stone& one :
        {stone{-10, -4, 9, 6}, {7, -5, 10, 7}, {-20, 1, 10, 7}, {21, 1, 10, 7}, {-2, 1, 11, 7}, {11, 2, 8, 6}}) {
        const double x = standpoint + one.x, y = hilltop + one.y;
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
    constexpr int candle_x = standpoint - 34, foot = hilltop + 5;
    fire_light(c, candle_x, foot - 10, 40, fire[4]);
    c.box(candle_x - 2, foot - 8, 5, 8, linen[5]);
    c.box(candle_x + 1, foot - 8, 2, 8, linen[3]);
    c.box(candle_x, foot - 15, 1, 7, fire[5]);
    c.box(candle_x - 1, foot - 13, 3, 4, fire[5]);
    c.box(candle_x, foot - 12, 1, 3, fire[6]);
}
