#include "after_raids.h"

#include "flames.h"
#include "growth.h"
#include "horizons.h"
#include "ruined_town.h"
#include "wayside.h"
#include "weathering.h"

#include <algorithm>

namespace {

constexpr int standpoint = 66;  // of the player

mood at_dusk_of_blood(const mood& m)
{
    constexpr std::array<rgba, 5> red{hex(0x0b0810), hex(0x1e0e18), hex(0x44161f), hex(0x862c28), hex(0xd0603e)};
    mood dying{
        .sky = {}, .haze = mix(m.haze, hex(0x4c1c24), 0.72), .dark = mix(m.dark, hex(0x0a060b), 0.6), .rim = hex(0xf2906a)};
    for (std::size_t i = 0; i < red.size(); ++i)
        dying.sky[i] = mix(m.sky[i], red[i], 0.8);
    return dying;
}

// The scarf that the player alone wears. Its two ends fly to the left.
void scarf(canvas& c, double x, double y, double length)
{
    const auto tail = [&](double from, double reach, double rise, double phase, int lit) {
        for (int i = 0; i < int(reach); ++i) {
            const double along = i / reach, wave = 3.2 * along * std::sin(i * 0.24 + phase);
            const int top = int(std::lround(from + rise * along + wave)), high = along < 0.55 ? 4 : along < 0.9 ? 3 : 2;
            c.box(int(x) - i, top, 1, high, lamp[lit]);
            c.set(int(x) - i, top, lamp[lit + 1]);
            c.set(int(x) - i, top + high - 1, lamp[lit - 1]);
        }
    };
    tail(y + 1, length * 0.72, 8, 2.4, 2);
    tail(y, length, 1, 0.4, 4);
}

void homecomer(canvas& c, const mood& m)
{
    constexpr int neck = lookout - 54;
    outcrop(c, m, standpoint, 24);
    wanderer(c, standpoint, lookout, 62, m.dark, mix(m.rim, m.dark, 0.1));
    scarf(c, standpoint - 4, neck, 30);
    c.box(standpoint - 7, neck, 15, 4, lamp[3]);
    c.box(standpoint - 6, neck, 13, 1, lamp[4]);
    c.box(standpoint + 5, neck, 3, 2, lamp[5]);
}

// A rifle stands on its muzzle between stones, a helmet on its stock, and a candle burns beside it.
void grave(canvas& c, const mood& m)
{
    outcrop(c, m, standpoint, 24);
    fire_light(c, standpoint + 17, lookout - 4, 46, fire[4]);
    const rgba stock = mix(wood[4], m.dark, 0.25), iron = mix(steel[3], m.dark, 0.35);
    const canvas rifle = picture({{"w", stock}, {"d", mix(stock, m.rim, 0.55)}, {"W", mix(stock, m.dark, 0.5)}, {"s", iron},
                                     {"D", mix(iron, m.rim, 0.45)}, {"S", mix(iron, m.dark, 0.5)}},
        R"(
..dwwwwwWW..
..dwwwwwwW..
..ddwwwwwW..
...dwwwwwW..
...dwwwwW...
...ddwwwW...
....dwwwW...
....dwwW....
....dwwW....
....dwwW....
....dwwW....
..d.DsssS...
.dwwDsssS...
..wwwsssS...
...wDsssS...
....DsssS...
...DDsssS...
..DssssS....
.DsssDsS....
DsssDDsS....
DssD.DsS....
DsD..DsS....
DD..dwwW....
....dwwW....
....dwwW....
....dwwW....
....dwwW....
....dwwW....
.....DS.....
.....DS.....
.....DS.....
.....DS.....
.....DS.....
....DDS.....
.....DS.....
.....DS.....
.....DS.....
.....DS.....
.....DS.....
.....DS.....
.....DS.....
.....DS.....
.....DS.....
.....DS.....)");
    c.draw(rifle, standpoint - 5, lookout + 1 - rifle.height(), true);
    const rgba shell = mix(olive[3], m.dark, 0.35);
    const canvas helmet = picture({{"o", shell}, {"O", mix(shell, m.rim, 0.6)}, {"d", mix(shell, m.dark, 0.6)}}, R"(
.....ooOOO....
...oooooooOO..
..oooooooooOO.
.doooooooooooO
.doooooooooooO
ddooooooooooooO
dddddddddddddd.
.dd.........d..)");
    c.draw(helmet, standpoint - 7, lookout - rifle.height() - 3);
    scarf(c, standpoint - 2, lookout - 32, 34);
    c.box(standpoint - 3, lookout - 32, 7, 4, lamp[3]);
    c.box(standpoint - 2, lookout - 32, 6, 1, lamp[5]);
    c.box(standpoint + 2, lookout - 31, 2, 2, lamp[4]);
    struct heap_stone {
        int x, y, wide, high;
    };
    for (const heap_stone& one : {heap_stone{-9, -4, 8, 4}, {1, -4, 9, 4}, {-14, 0, 10, 5}, {-4, -1, 9, 6}, {5, 0, 10, 5}}) {
        const int left = standpoint + one.x, top = lookout - 3 + one.y;
        const rgba face = mix(mix(m.dark, m.haze, 0.4), fire[4], 0.05);
        c.box(left, top + 1, one.wide, one.high - 1, m.dark);
        c.box(left + 1, top, one.wide - 2, one.high, m.dark);
        c.box(left + 1, top + 1, one.wide - 2, one.high - 2, face);
        c.box(left + 2, top, one.wide - 3, 1, mix(face, m.rim, 0.4));
    }
    constexpr int candle_x = standpoint + 19;
    c.box(candle_x, lookout - 5, 3, 5, linen[5]);
    c.box(candle_x, lookout - 5, 1, 5, linen[3]);
    c.box(candle_x + 1, lookout - 11, 1, 6, fire[5]);
    c.box(candle_x, lookout - 9, 3, 3, fire[5]);
    c.box(candle_x + 1, lookout - 8, 1, 2, fire[6]);
}

// What grows beside crystals has an edge of their light on the side that faces them.
void fir_in_crystal_light(canvas& c, const mood& m, int x, int foot, double size, int crystals)
{
    const auto seed = std::uint32_t(x);
    fir(c, x + (crystals > x ? 1.3 : -1.3), foot, size, mix(m.dark, violet[4], 0.6), seed);
    fir(c, x, foot, size, m.dark, seed);
    c.box(x - 2, foot, 5, 7, m.dark);
    const int half = int(size * 0.21);
    for (int i = -half; i <= half; ++i)  // the lowest boughs hang in fringes
        c.box(x + i, foot, 1, int(speck(i / 2, x, 78) * 6 * (1.2 - std::abs(i) / double(half))), m.dark);
    c.disk(x, foot + 7, size * 0.2, 3, with_alpha(m.dark, 150));
    for (int i = -int(size * 0.22); i < size * 0.22; i += 4 + int(speck(i, x, 77) * 4))
        lit_tuft(
            c, x + i, foot + 8 + int(speck(i, x, 80) * 3), 4 + int(speck(i, x, 79) * 4), m.dark, mix(m.dark, violet[5], 0.4));
}

void shine_on_ground(canvas& c, const mood& m, int x, int foot, int reach)
{
    c.each(x - reach, foot - reach / 2, 2 * reach, reach, [=](int i, int j) {
        const double far = std::hypot(i - x, (j - foot) * 2.6) / reach;
        return veil(violet[5], 150, 1 - far, i, j);
    });
    for (int i = -reach; i < reach; i += 3 + int(speck(i, x, 81) * 3)) {
        const double near = 1 - std::abs(i) / double(reach);
        lit_tuft(c, x + i, foot + 2 + int(speck(i, x, 82) * 4), 4 + int(speck(i, x, 83) * 4),
            mix(mix(m.dark, m.haze, 0.2), violet[3], near * 0.8), mix(m.dark, violet[6], 0.25 + 0.6 * near));
    }
}

void forest_land(canvas& c, const mood& m)
{
    constexpr int crystals = 412, foot = 222;
    far_hills(c, m, 150);
    forest(c, 196, 64, mix(m.haze, m.dark, 0.82), 15, 2.6);
    near_meadow(c, m, near_ground, {wrecked_car, 302, 231});
    fir(c, 4, 226, 130, m.dark, 4);
    fire_light(c, crystals, foot - 12, 62, violet[4]);
    fir_in_crystal_light(c, m, 374, foot, 120, crystals);
    fir_in_crystal_light(c, m, 460, foot + 6, 190, crystals);
    crystal_cluster(c, crystals, foot + 1, 38);
    shine_on_ground(c, m, crystals, foot, 46);
}

void camp_land(canvas& c, const mood& m)
{
    far_hills(c, m, 150);
    forest(c, 200, 64, mix(m.haze, m.dark, 0.82), 15, 2.6);
    lattice_mast(c, 426, 212, 160, mix(m.haze, m.dark, 0.7));
    for (int i = 0; i < 4; ++i)
        lit_block(c, 330 + i * 40, 214, 36, 24 + i % 3 * 9, mix(m.dark, m.haze, 0.3), mix(m.dark, m.rim, 0.5), fire[5],
            20 + std::uint32_t(i));
    near_meadow(c, m, near_ground, {wrecked_car, 302, 231});
    constexpr int hearth = 402, foot = 217;
    fire_light(c, hearth, foot - 3, 46, fire[4]);
    for (const int side : {-1, 1})
        wanderer(c, hearth + side * 12, foot + 1, 17, m.dark, fire[5], false, side > 0);
    c.polygon({{hearth - 3.0, foot + 1.0}, {hearth + 0.0, foot - 8.0}, {hearth + 3.0, foot + 1.0}}, fire[4]);
    c.box(hearth - 1, foot - 4, 2, 4, fire[6]);
    c.box(hearth - 4, foot, 8, 1, m.dark);
}

// Round and banded, with a plinth at its foot.
void chimney(canvas& c, const mood& m, int x, int foot, int height)
{
    const rgba wall = mix(m.haze, m.dark, 0.62), edge = mix(m.haze, m.rim, 0.45);
    for (int up = 0; up < height; ++up) {
        const int half = 4 + (height - up) / 45, y = foot - up;
        const bool band = up > height - 22 && (height - up) / 6 % 2 == 0;
        const rgba face = band ? mix(wall, crimson[4], 0.35) : wall;
        c.box(x - half, y, 2 * half, 1, face);
        c.box(x - half, y, 2, 1, mix(face, edge, 0.7));
        c.box(x + half - 3, y, 3, 1, mix(face, m.dark, 0.45));
    }
    c.box(x - 10, foot - 10, 20, 12, wall);
    c.box(x - 10, foot - 10, 20, 1, edge);
}

// Halls whose roofs are like the teeth of a saw.
void works_hall(canvas& c, const mood& m, int x, int foot, int teeth)
{
    const rgba wall = mix(m.haze, m.dark, 0.78), edge = mix(wall, m.rim, 0.5);
    for (int i = 0; i < teeth * 16; ++i) {
        const int top = foot - 18 - (15 - i % 16) / 2;
        c.box(x + i, top, 1, foot - top, wall);
        c.set(x + i, top, edge);
        if (i % 8 > 1 && i % 8 < 7)
            c.box(x + i, foot - 13, 1, 5, speck(i / 8, x, 84) < 0.2 ? fire[4] : m.dark);
    }
}

void works_land(canvas& c, const mood& m)
{
    far_hills(c, m, 160);
    forest(c, 204, 50, mix(m.haze, m.dark, 0.5), 15, 2.6);
    for (const auto& [x, high] : {std::pair{368, 124}, {392, 150}}) {
        smoke(c, x, 212 - high, 6, mix(m.haze, m.sky[1], 0.5), std::uint32_t(x));
        chimney(c, m, x, 212, high);
    }
    cooling_tower(c, 444, 214, 104, mix(m.haze, m.dark, 0.6), mix(m.haze, m.rim, 0.4));
    works_hall(c, m, 336, 214, 5);
    near_meadow(c, m, near_ground, {wrecked_car, 302, 231});
}

void swamp_land(canvas& c, const mood& m)
{
    constexpr int shore = 172, tower = 416, rocks = 182;
    far_hills(c, m, 150);
    c.each(0, shore, wide, tall - shore, [&](int x, int y) {
        const bool shine = hills(x * 0.25, y * 2.5, 7, 21) > 0.66;
        return shine ? mix(m.haze, m.sky[4], 0.3) : mix(mix(water[2], m.haze, 0.2), m.dark, (y - shore) / 130.0);
    });
    lighthouse(c, m, tower);
    fog(c, 150, 188, m.haze, 22);
    c.each(tower - 40, rocks, 80, 50, [&](int x, int y) {  // what stands above the water stands in it upside down
        const int aside = int(std::lround(2.4 * std::sin(y * 1.3) + (y - rocks) * 0.06 * std::sin(y * 0.7)));
        const bool inside = std::abs(x + aside - tower) < 13 - (y - rocks) / 12;
        return inside && y % 4 != 3 ? with_alpha(mix(c.get(tower - 4, 2 * rocks - y - 8), m.dark, 0.3), 150 - (y - rocks) * 2)
                                    : clear;
    });
    for (int x = tower - 34; x < tower + 36; ++x) {
        const double high =
            15 * std::sqrt(std::max(0.0, 1 - std::pow((x - tower) / 36.0, 2))) * (0.55 + 0.7 * hills(x, 0, 8, 85));
        c.each(x, rocks - int(high), 1, int(high) + 2, [&](int, int y) {
            const facet f = facet_at(x, y, 9, 6, 86);
            const double lit = y == rocks - int(high) ? 0.55 : f.edge > 0.1 && f.dy < -0.1 ? 0.25 : 0.04;
            return mix(mix(m.dark, m.haze, 0.25), m.rim, lit);
        });
        if (speck(x, 0, 87) < 0.7)
            c.set(x, rocks + 2, mix(m.haze, m.rim, 0.5));  // foam
    }
    near_meadow(c, m, 226, {stranded_boat, 300, 236});
}

void city_land(canvas& c, const mood& m)
{
    tower_crane(c, m, 368, 214, 158);
    ruined_towers(c, m, 84, standpoint);
    near_meadow(c, m, near_ground, {wrecked_car, 302, 231});
}

void mall_land(canvas& c, const mood& m)
{
    ruined_towers(c, m, 34, standpoint);
    ruined_mall(c, m, 350, 214);
    near_meadow(c, m, near_ground, {wrecked_car, 302, 231});
    wrecked_car(c, m, 366, 222);
    wrecked_car(c, m, 428, 226);
}

void reactor_hall(canvas& c, const mood& m, int x, int foot)
{
    const rgba wall = mix(m.haze, m.dark, 0.72), edge = mix(wall, m.rim, 0.5), rib = mix(wall, m.dark, 0.5);
    struct part {
        int x, wide, high;
    };
    for (const part& one : {part{30, 5, 92}, {20, 26, 62}, {0, 96, 34}, {46, 40, 48}}) {
        const int left = x + one.x, top = foot - one.high;
        c.box(left, top, one.wide, one.high, wall);
        for (int i = 4; i < one.wide; i += 6)
            c.box(left + i, top + 5, 1, one.high - 5, rib);
        c.box(left, top, one.wide, 1, edge);
        c.box(left, top, 1, one.high, mix(wall, edge, 0.5));
    }
    for (const int up : {90, 80, 70})  // the stack has bands and a light on its top
        c.box(x + 30, foot - up, 5, 4, mix(wall, crimson[4], 0.4));
    c.box(x + 32, foot - 94, 1, 2, crimson[5]);
}

void plant_land(canvas& c, const mood& m)
{
    constexpr int middle = 412, foot = 224;
    far_hills(c, m, 160);
    crystal_beam(c, middle, 196);
    const rgba wall = mix(m.haze, m.dark, 0.55), edge = mix(m.haze, m.rim, 0.4);
    cooling_tower(c, 456, 212, 98, wall, edge);
    reactor_hall(c, m, 338, 212);
    near_meadow(c, m, near_ground, {wrecked_car, 302, 231});
    fire_light(c, middle, foot - 30, 92, violet[4]);
    fir_in_crystal_light(c, m, 362, foot, 74, middle);
    fir_in_crystal_light(c, m, 466, foot + 4, 96, middle);
    for (const int x : {388, 434, middle})
        crystal(c, x, foot + 2, x == middle ? 112 : 66, x == middle ? 18 : 11, (x - middle) * 0.25, amethyst, 0.4);
    shine_on_ground(c, m, middle, foot, 62);
}

// The result is written here. The dark has no edge: it thins out to all sides, and ends before the moon.
void calm_the_middle(canvas& c, const mood& m)
{
    constexpr double half = 132, core = 48, centre = 112, reach = 190;
    constexpr int steps = 14, most = 158;
    c.each(0, 0, wide, tall, [&](int x, int y) {
        const double slope = std::abs(y - centre) / reach, aside = std::abs(x - wide / 2.0 + 0.5) / half;
        const double out = std::sqrt(aside * aside + slope * slope),
                     inwards = std::clamp((1 - out) / (1 - core / half), 0.0, 1.0);
        const double strength = inwards * inwards * (3 - 2 * inwards);
        return with_alpha(mix(m.dark, ink, 0.4), int(most * std::floor(strength * steps + dither(x, y)) / steps));
    });
}

void mist_at_the_rock(canvas& c, const mood& m)
{
    constexpr int top = 212, end = 300;
    c.each(0, top, end, tall - top, [&](int x, int y) {
        const double thick = std::sin((y - top) * 3.1416 / (tall - top)) * (0.25 + 0.9 * hills(x * 0.3, y, 18, 53));
        return veil(mix(m.haze, m.sky[4], 0.15), 125, (thick - 0.1) * std::min(1.0, (end - x) / 110.0), x, y);
    });
}

struct view {
    std::string_view place;
    const mood& air;
    spot light;
    double size;
    void (*paint)(canvas& c, const mood& m);
};
const view views[] = {
    {"forest", poisoned, {82, 66}, 20, forest_land},
    {"makeshift_camp", burnt, {82, 74}, 24, camp_land},
    {"industrial_area", burnt, {82, 58}, 17, works_land},
    {"swamp", cold, {82, 56}, 15, swamp_land},
    {"mall", cold, {82, 64}, 18, mall_land},
    {"city", dusk, {82, 62}, 20, city_land},
    {"npp", violet_night, {82, 60}, 16, plant_land},
};

}

canvas view_after_raid(std::string_view place, bool survived)
{
    const view& shown = *std::ranges::find(views, place, &view::place);
    const mood air = survived ? shown.air : at_dusk_of_blood(shown.air);
    canvas c(wide, tall);
    sky(c, air, shown.light.x, shown.light.y, shown.size, survived ? mix(air.rim, linen[6], 0.5) : hex(0xf08a5c));
    shown.paint(c, air);
    calm_the_middle(c, air);
    fire_light(c, standpoint + 2, lookout - 34, 58, mix(air.haze, air.sky[4], 0.5));  // haze, so that a dark figure stands out
    if (survived)
        homecomer(c, air);
    else
        grave(c, air);
    mist_at_the_rock(c, air);
    nearest_grass(c, air);
    darken_corners(c);
    return c;
}
