#include "after_raids.h"

#include "flames.h"
#include "growth.h"
#include "horizons.h"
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

void forest_land(canvas& c, const mood& m)
{
    far_hills(c, m, 150);
    near_trees(c, m, 196);
    crystal_cluster(c, 408, 206, 30);
    for (const auto& [x, size] : {std::pair{372, 120.0}, {458, 190.0}, {4, 130.0}})
        fir(c, x, 224, size, m.dark, std::uint32_t(x));
}

void camp_land(canvas& c, const mood& m)
{
    far_hills(c, m, 150);
    lattice_mast(c, 426, 190, 138, mix(m.haze, m.dark, 0.6));
    near_trees(c, m, 204);
    for (int i = 0; i < 4; ++i)
        lit_block(c, 330 + i * 40, 214, 36, 24 + i % 3 * 9, mix(m.dark, m.haze, 0.18), mix(m.dark, m.rim, 0.4), fire[5],
            20 + std::uint32_t(i));
    ground(c, 214, m.dark, mix(m.dark, m.rim, 0.45), 17);
}

void works_land(canvas& c, const mood& m)
{
    far_hills(c, m, 160);
    const rgba wall = mix(m.haze, m.dark, 0.6), edge = mix(m.haze, m.rim, 0.4);
    for (const auto& [x, high] : {std::pair{366, 118}, {386, 142}}) {
        c.box(x, 204 - high, 9, high, wall);
        c.box(x, 204 - high, 1, high, edge);
        smoke(c, x + 4, 202 - high, 6, mix(m.haze, m.sky[1], 0.5), std::uint32_t(x));
    }
    cooling_tower(c, 438, 206, 96, wall, edge);
    near_trees(c, m, 212);
}

void swamp_land(canvas& c, const mood& m)
{
    far_hills(c, m, 150);
    c.each(0, 172, wide, tall - 172, [&](int x, int y) {
        const bool shine = hills(x * 0.25, y * 2.5, 7, 21) > 0.66;
        return shine ? mix(m.haze, m.sky[4], 0.3) : mix(mix(water[2], m.haze, 0.2), m.dark, (y - 172) / 130.0);
    });
    lighthouse(c, m, 416);
    fog(c, 150, 200, m.haze, 22);
    ground(c, 232, m.dark, mix(m.dark, m.rim, 0.4), 23);
}

void town_land(canvas& c, const mood& m, double tallest)
{
    skyline(c, m, tallest);
    ground(c, 214, m.dark, mix(m.dark, m.rim, 0.4), 36);
}

void mall_land(canvas& c, const mood& m)
{
    skyline(c, m, 34);
    c.box(352, 168, 128, 50, mix(m.dark, m.haze, 0.2));
    c.box(352, 168, 128, 2, mix(m.dark, m.rim, 0.6));
    c.box(392, 174, 70, 8, mix(crimson[4], m.dark, 0.2));
    c.box(400, 186, 54, 32, m.dark);
    ground(c, 214, m.dark, mix(m.dark, m.rim, 0.4), 36);
}

void plant_land(canvas& c, const mood& m)
{
    far_hills(c, m, 160);
    crystal_beam(c, 412, 196);
    const rgba wall = mix(m.haze, m.dark, 0.55), edge = mix(m.haze, m.rim, 0.4);
    cooling_tower(c, 456, 206, 92, wall, edge);
    lit_block(c, 344, 208, 96, 40, wall, edge, violet[6], 41);
    for (const int x : {388, 412, 434})
        crystal(c, x, 238, x == 412 ? 118 : 74, x == 412 ? 18 : 11, (x - 412) * 0.25, amethyst, 0.4);
    near_trees(c, m, 222);
}

// The result is written here, and one still sees the land behind it.
void calm_the_middle(canvas& c, const mood& m)
{
    constexpr double half = 106, soft = 44;
    c.each(0, 0, wide, tall, [&](int x, int y) {
        const double inwards = std::clamp((half + soft - std::abs(x - wide / 2.0 + 0.5)) / soft, 0.0, 1.0);
        return with_alpha(mix(m.dark, ink, 0.4), int(200 * inwards * inwards * (3 - 2 * inwards) + 4 * dither(x, y)));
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
    {"forest", poisoned, {88, 66}, 20, forest_land},
    {"makeshift_camp", burnt, {86, 74}, 24, camp_land},
    {"industrial_area", burnt, {88, 58}, 17, works_land},
    {"swamp", cold, {88, 56}, 15, swamp_land},
    {"mall", cold, {86, 64}, 18, mall_land},
    {"city", dusk, {88, 62}, 20, [](canvas& c, const mood& m) { town_land(c, m, 84); }},
    {"npp", violet_night, {88, 60}, 16, plant_land},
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
    darken_corners(c);
    return c;
}
