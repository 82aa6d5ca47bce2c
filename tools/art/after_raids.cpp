#include "after_raids.h"

#include "backlight.h"
#include "homecoming.h"
#include "landmarks.h"
#include "wayside.h"

#include <algorithm>
#include <tuple>

namespace {

// The sun, or the moon after a death.
struct disk_of_light {
    double x, y, size;
};

struct cloud {
    int x, y, half, high;
};

// The ground before the water: how far the hill reaches, and how uneven it is over which distance.
struct foreground {
    double reach, rough, size;
    double grass;
    int stones;
};

struct view {
    std::string_view place;
    const mood& air;
    rgba night;  // the haze in moonlight
    disk_of_light sun;
    std::vector<cloud> clouds;
    double trees;  // how high they are at the far shore
    foreground ground;
    lights_over_water (*landmark)(canvas& c, const mood& m, bool night);
    void (*nearby)(canvas& c, const mood& m, int x, int foot);
};

// The same place in moonlight, which only the haze tints.
mood by_night(const mood& m, rgba haze)
{
    const rgba moonlight = mix(haze, hex(0xf0f4f0), 0.8);
    return {.sky = {hex(0x060a18), mix(haze, hex(0x060a1c), 0.76), mix(haze, hex(0x0c1838), 0.4), mix(haze, moonlight, 0.25),
                moonlight},
        .haze = mix(haze, hex(0x0a1228), 0.25),
        .dark = mix(m.dark, hex(0x050914), 0.6),
        .rim = moonlight};
}

// Few bands with edges that no ruler drew: bright around the light and over the horizon, dark where one reads.
void calm_sky(canvas& c, const mood& m, const disk_of_light& sun, bool day)
{
    const auto seed = std::uint32_t(sun.x * sun.y);
    c.each(0, 0, wide, valley, [&](int x, int y) {
        const double u = x - sun.x, v = y - sun.y, waver = hills(x, y * 6, 90, seed) + 0.4 * hills(x, y * 5, 26, seed + 1) - 0.7;
        const double glow = 1.7 * std::exp(-std::max(0.0, std::hypot(u * 0.85, v) - sun.size) / 17);
        const double horizon = std::pow(double(y) / valley, 2.4) * (1 + (day ? 2.1 : 1.3) / (1 + std::pow(u / 170, 4)));
        constexpr double bands = 3;
        const double step = std::clamp(
            std::floor((0.35 + std::max(glow, horizon) + 0.3 * std::min(glow, horizon) + 0.45 * waver) * bands) / bands, 0.0,
            3.6);
        const auto low = std::size_t(step);
        return mix(m.sky[low], m.sky[low + 1], step - double(low));
    });
}

void sun_or_moon(canvas& c, const mood& m, const disk_of_light& sun, bool moon)
{
    const rgba disk = moon ? mix(m.rim, linen[6], 0.5) : mix(m.rim, m.sky[4], 0.3);
    c.disk(sun.x, sun.y, sun.size + 4, sun.size + 4, with_alpha(m.sky[4], 90));
    c.disk(sun.x, sun.y, sun.size, sun.size, disk);
    if (!moon)
        return;
    c.each(0, 0, 200, valley, [&](int x, int y) {
        const double u = x + 0.5 - sun.x, v = y + 0.5 - sun.y, out = std::hypot(u, v) / sun.size;
        if (out > 1)
            return clear;
        const double sea = hills(u + 90, v + 90, 17, 71) + 0.4 * hills(u + 90, v + 90, 6, 72) - 0.3 * out;
        return with_alpha(m.haze, sea > 0.82 ? 62 : sea > 0.68 ? 36 : out > 0.93 && u + v > 0 ? 30 : 0);
    });
}

// What is near the light glows, and the rest is hardly brighter than the sky.
void draw_cloud(canvas& c, const mood& m, const disk_of_light& sun, const cloud& one)
{
    std::vector<clump> lumps;
    for (int i = -one.half; i <= one.half; i += 2 + one.high / 3) {
        const double along = double(i) / one.half, thick = std::sqrt(1 - along * along) * (0.35 + 0.65 * speck(i, one.x, 61));
        lumps.push_back(
            {double(one.x + i), one.y - one.high * thick * 0.35, 3 + one.high * thick * 1.1, 1.5 + one.high * thick * 0.8});
    }
    const double lit = std::clamp(1.25 - std::hypot(one.x - sun.x, one.y - sun.y) / 250, 0.15, 1.0);
    const rgba body = mix(m.sky[1], m.sky[2], 0.2 + 0.6 * lit);
    billows(c, lumps, {sun.x, one.y - 50.0},
        {body, mix(body, m.sky[2], 0.6), mix(body, m.sky[3], 0.15 + 0.5 * lit), mix(body, m.sky[4], 0.15 + 0.75 * lit)}, one.y);
}

void birds(canvas& c, const mood& m, const disk_of_light& sun)
{
    for (const auto& [x, y, wing] : {std::tuple{-26, -44, 5}, {-12, -51, 6}, {3, -45, 5}, {-37, -36, 4}, {17, -38, 4}})
        for (int i = -wing; i <= wing; ++i)
            c.set(int(sun.x) + x + i, int(sun.y) + y - std::min(std::abs(i), 2) + (std::abs(i) == wing), m.dark);
}

void stars(canvas& c, const mood& m)
{
    for (int i = 0; i < 60; ++i) {
        const int x = 3 + int(speck(i, 1, 93) * (wide - 6)), y = int(speck(i, 2, 93) * 100);
        const bool bright = i % 9 == 0;
        if (std::abs(x - wide / 2) < 120)
            continue;  // one reads there
        c.blend(x, y, with_alpha(m.rim, bright ? 255 : 110));
        for (const auto& [u, v] : {std::pair{-1, 0}, {1, 0}, {0, -1}, {0, 1}})
            if (bright)
                c.blend(x + u, y + v, with_alpha(m.rim, 90));
    }
}

// Still water shows what stands behind it, and draws lights out into long broken streaks.
void water_before(canvas& c, const mood& m, const lights_over_water& lights)
{
    const canvas above = c;
    c.each(0, valley, wide, tall - valley, [&](int x, int y) {
        const int deep = y - valley, aside = int(std::lround(std::sin(y * 1.9) * (0.6 + deep * 0.08)));
        const rgba seen = mix(above.get(std::clamp(x + aside, 0, wide - 1), valley - 3 - deep),
            above.get(std::clamp(x + aside + 1, 0, wide - 1), valley - 3 - deep), 0.5);
        const bool ripple = hills(x * 0.17, y * 3.1, 7, 21) > 0.76;
        return ripple ? mix(seen, m.sky[3], 0.22) : mix(seen, m.dark, 0.25 + deep * 0.008);
    });
    for (const light_over_water& one : lights)
        for (int y = valley + 2; y < tall; ++y) {
            const double reach = one.half * (0.2 + 1.3 * std::pow(speck(y, int(one.x), 22), 2));
            if (speck(y, int(one.x), 23) < 0.62)
                c.box(int(one.x - reach + 3 * speck(y, 1, 24)), y, int(2 * reach), 1,
                    with_alpha(one.colour, 200 - (y - valley) * 2));
        }
}

// Land at the foot of what stands behind the water, with stones and reeds.
void shore(canvas& c, const mood& m)
{
    for (int x = 340; x < wide; ++x) {
        const double land = std::min(1.0, (x - 340) / 26.0);
        const int top = valley - int(land * (2 + 5 * hills(x, 0, 15, 27))),
                  foot = valley + int(land * (1 + 5 * hills(x, 0, 9, 28)));
        const rgba face = mix(m.haze, m.dark, 0.72);
        c.box(x, top, 1, foot - top, face);
        c.set(x, top, mix(face, m.rim, 0.4 * hills(x, 0, 6, 29)));
        c.set(x, foot, mix(face, m.sky[3], 0.4));
        if (speck(x, 0, 30) < 0.3)
            c.box(x, top - int(5 * speck(x, 1, 30)), 1, 5, face);
    }
}

// The hill on which he stands runs out before the water.
int near_edge(const foreground& g, int x)
{
    const double aside = std::abs(x - standpoint), down = std::clamp((x - standpoint - 24) / g.reach, 0.0, 1.0);
    const double uneven = g.rough * (hills(x, 0, g.size, 24) - 0.5) * std::min(1.0, aside / 60);
    return hilltop + 2 + int(54 * down * down * (3 - 2 * down) + uneven - 12 * std::clamp((x - 370) / 90.0, 0.0, 1.0));
}

// How much light falls on the ground: it comes from behind, and whoever stands before it throws a long shadow.
double light_on_ground(int x, int y, bool of_cross)
{
    const double near = double(y - hilltop) / (tall - hilltop), aside = x - standpoint + 30 * near * near;
    const double body = of_cross ? (near > 0.42 && near < 0.56 ? 26 : 6) : 8 + 12 * near;
    const double glow = std::exp(-aside * aside / (5200 + 6000 * near)) * (1 - 0.75 * near);
    return std::abs(aside) < body ? glow * 0.12 : glow * (0.45 + 0.75 * hills(x, y * 2, 24, 95));
}

void ground(canvas& c, const mood& m, const foreground& g, bool of_cross)
{
    for (int x = 0; x < wide; ++x) {
        const int top = near_edge(g, x);
        c.box(x, top, 1, tall - top, mix(m.dark, m.haze, 0.05));
        c.set(x, top, mix(m.dark, m.rim, 0.15 + 0.6 * light_on_ground(x, hilltop, false)));
    }
    for (int y = hilltop; y < tall + 10; y += 2)  // blades of grass, the nearest last
        for (int x = y % 3; x < wide; x += 2) {
            const int root = y + int(3 * speck(x, y, 97)), top = near_edge(g, x);
            if (root < top + 1 || speck(x, y, 98) > g.grass * (0.4 + hills(x, y * 2, 15, 99)))
                continue;
            const double lit = light_on_ground(x, root, of_cross);
            const int height = 2 + int(3 * speck(x, y, 100) + (root - hilltop) * 0.04);
            for (int up = 0; up < height; ++up)
                c.set(x + (up > 2 && speck(x, y, 101) < 0.5), root - up,
                    mix(m.dark, m.haze, 0.07 + lit * (0.25 + 0.5 * up / height)));
        }
    for (int i = 0; i < g.stones; ++i) {  // half of each is in the ground
        const int x = 10 + int(speck(i, 1, 96) * (wide - 20)), half = 2 + int(7 * std::pow(speck(i, 2, 96), 2));
        const int y = near_edge(g, x) + 2 + int(46 * std::pow(speck(i, 3, 96), 2));
        const double lit = light_on_ground(x, y, of_cross);
        for (int u = -half; u <= half && std::abs(x - standpoint) > 44; ++u) {
            const int high = int((0.6 + 0.3 * speck(i, u / 3, 96)) * std::sqrt(half * half - u * u + half));
            c.box(x + u, y - high, 1, high + int(2 * speck(i, u, 96)),
                mix(m.dark, m.haze, (u < half / 3 ? 0.24 : 0.14) + 0.25 * lit));
            c.set(x + u, y - high, mix(m.dark, m.rim, (u < half / 2 ? 0.22 : 0.1) + 0.5 * lit));
        }
    }
}

// Tall grass at the edge of the hill, against the light.
void tall_grass(canvas& c, const mood& m, const foreground& g)
{
    for (int x = 0; x < wide; ++x) {
        const double thick = hills(x, 0, 26, 50), lean = speck(x, 4, 52) * 1.4 - 1;
        if (thick < 1 - 0.75 * g.grass || speck(x, 2, 49) < 0.4 || std::abs(x - standpoint) < 44)
            continue;
        const int foot = near_edge(g, x) + 2, height = 4 + int(18 * (thick - 0.4) * (0.4 + speck(x, 3, 51)));
        for (int up = 0; up < height; ++up)
            c.set(x + int(lean * up * up / height), foot - up, mix(m.dark, m.rim, up > height * 0.6 ? 0.45 : 0.12));
    }
}

const mood golden_morning{
    {hex(0x0b1f22), hex(0x143a38), hex(0x3c6448), hex(0xc0a04c), hex(0xffe08c)}, hex(0x54785a), hex(0x07120f), hex(0xffeba0)};
const mood red_evening{
    {hex(0x1d1530), hex(0x41204a), hex(0x8a3a4c), hex(0xdb7546), hex(0xffcb74)}, hex(0x8c4a4c), hex(0x120b16), hex(0xffd890)};
const mood copper_evening{
    {hex(0x0b1a22), hex(0x17323c), hex(0x47604f), hex(0xcc963e), hex(0xffe07c)}, hex(0x5f6e54), hex(0x08110f), hex(0xffe49a)};
const mood pale_morning{
    {hex(0x0c1822), hex(0x1b3040), hex(0x40606c), hex(0xa0a88c), hex(0xf4eab4)}, hex(0x587078), hex(0x08111a), hex(0xfaf2c8)};
const mood rose_evening{
    {hex(0x15142e), hex(0x322350), hex(0x70386a), hex(0xcf6a78), hex(0xffbc94)}, hex(0x6c4468), hex(0x0e0a18), hex(0xffccaa)};
const mood blue_evening{
    {hex(0x0c1730), hex(0x1a3158), hex(0x43588a), hex(0xc88a88), hex(0xffcc94)}, hex(0x50667e), hex(0x090e1a), hex(0xffdcaa)};
const mood violet_evening{
    {hex(0x0e0a22), hex(0x231648), hex(0x4c2c7c), hex(0x9a58a8), hex(0xf0b0d0)}, hex(0x543a7c), hex(0x0a0716), hex(0xf8c8ec)};

const view views[] = {
    {"forest", golden_morning, hex(0x2c6470), {76, 118, 36}, {{2, 90, 44, 8}, {452, 62, 46, 8}}, 16, {130, 8, 24, 0.9, 8},
        great_firs, signpost},
    {"makeshift_camp", red_evening, hex(0x5c4080), {80, 136, 42}, {{20, 84, 54, 17}, {408, 56, 40, 13}}, 12,
        {90, 12, 40, 0.6, 22}, camp_of_tents, barbed_wire},
    {"industrial_area", copper_evening, hex(0x4c6848), {74, 114, 33}, {{2, 176, 40, 7}, {94, 68, 28, 9}, {470, 92, 30, 7}}, 11,
        {165, 14, 13, 0.5, 22}, smoking_works, drums},
    {"swamp", pale_morning, hex(0x246888), {79, 111, 30}, {{20, 66, 50, 6}, {4, 178, 40, 7}, {380, 96, 30, 5}, {470, 124, 32, 6}},
        12, {76, 18, 32, 1, 5}, lighthouse_rock, cattails},
    {"mall", rose_evening, hex(0x6c3c78), {74, 124, 39}, {{0, 108, 44, 22}, {440, 62, 56, 18}}, 11, {82, 18, 26, 0.45, 14},
        empty_mall, trolley},
    {"city", blue_evening, hex(0x305284), {78, 130, 35}, {{50, 82, 64, 7}, {2, 174, 38, 7}, {414, 40, 50, 8}}, 12,
        {110, 20, 15, 0.4, 34}, tower_blocks, traffic_light},
    {"npp", violet_evening, hex(0x443a94), {75, 112, 37}, {{10, 76, 46, 12}, {6, 178, 40, 8}, {420, 46, 58, 15}}, 13,
        {140, 20, 22, 0.55, 30}, power_plant, warning_sign},
};

}

canvas view_after_raid(std::string_view place, bool survived)
{
    const view& shown = *std::ranges::find(views, place, &view::place);
    const mood air = survived ? shown.air : by_night(shown.air, shown.night);
    canvas c(wide, tall);
    calm_sky(c, air, shown.sun, survived);
    if (!survived)
        stars(c, air);
    sun_or_moon(c, air, shown.sun, !survived);
    for (const cloud& one : shown.clouds)
        draw_cloud(c, air, shown.sun, one);
    if (survived)
        birds(c, air, shown.sun);
    forest(c, 205, shown.trees * 0.75, mix(air.haze, air.sky[2], 0.35), seed_of(place), 1.4);
    forest(c, 211, shown.trees, mix(air.haze, air.dark, 0.3), seed_of(place) + 1, 1.6);
    const lights_over_water lights = shown.landmark(c, air, !survived);
    water_before(c, air, lights);
    shore(c, air);
    ground(c, air, shown.ground, !survived);
    tall_grass(c, air, shown.ground);
    shown.nearby(c, air, 428, near_edge(shown.ground, 428) + 2);
    if (survived)
        homecomer(c, air);
    else
        grave(c, air);
    return c;
}
