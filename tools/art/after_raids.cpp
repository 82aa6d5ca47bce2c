#include "after_raids.h"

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

// The same place in moonlight, which only the haze tints.
mood by_night(const mood& m, rgba haze)
{
    const rgba moonlight = mix(haze, hex(0xf0f4f0), 0.85);
    return {.sky = {hex(0x060a18), mix(haze, hex(0x060a1c), 0.72), mix(haze, hex(0x0c1838), 0.3), mix(haze, moonlight, 0.42),
                moonlight},
        .haze = haze,
        .dark = mix(m.dark, hex(0x050914), 0.6),
        .rim = moonlight};
}

// Bands of colour, bright around the light and at the horizon, and dark where one reads.
void calm_sky(canvas& c, const mood& m, const disk_of_light& sun)
{
    c.each(0, 0, wide, valley, [&](int x, int y) {
        constexpr int bands = 4;
        const double far = std::max(0.0, std::hypot(x - sun.x, y - sun.y) / sun.size - 1), aside = (x - wide / 2) / 150.0;
        const double light =
            0.25 + 2.6 * std::pow(double(y) / valley, 1.5) + 1.9 * std::exp(-far * 0.75) - 0.7 * std::max(0.0, 1 - aside * aside);
        const double t = std::clamp(light, 0.0, 3.7) * bands, band = std::floor(t),
                     step = (band + (t - band > 0.65 + 0.35 * dither(x, y))) / bands;
        const auto low = std::min(std::size_t(step), m.sky.size() - 2);
        return mix(m.sky[low], m.sky[low + 1], step - double(low));
    });
}

void sun_or_moon(canvas& c, const mood& m, const disk_of_light& sun, bool moon)
{
    const rgba disk = mix(m.rim, linen[6], 0.5);
    c.disk(sun.x, sun.y, sun.size + 5, sun.size + 5, with_alpha(m.sky[4], 90));
    c.disk(sun.x, sun.y, sun.size, sun.size, mix(disk, m.sky[4], 0.35));
    c.disk(sun.x - 2, sun.y - 2, sun.size - 3, sun.size - 3, disk);
    if (moon)
        for (const auto& [x, y, size] :
            {std::tuple{-16, -14, 7}, {-2, -22, 4}, {15, -12, 9}, {-22, 4, 4}, {20, 8, 5}, {-14, 16, 6}})
            c.disk(sun.x + x, sun.y + y, size, size * 0.8, mix(disk, m.sky[3], 0.28));
}

// Long streaks, one above the other.
void cloud(canvas& c, const mood& m, int x, int y, int half)
{
    struct streak {
        double from, to;
    };
    constexpr streak streaks[] = {{-0.3, 0.5}, {-0.8, 0.75}, {-1, 0.4}, {-0.2, 1}, {0.1, 0.6}};
    for (int i = 0; i < int(std::size(streaks)); ++i) {
        const int left = x + int(streaks[i].from * half), right = x + int(streaks[i].to * half);
        c.box(left, y + i * 3, right - left, 3, with_alpha(mix(m.sky[2], m.sky[3], i * 0.2), 170));
    }
}

void birds(canvas& c, const mood& m)
{
    for (const auto& [x, y, wing] : {std::tuple{30, 46, 5}, {45, 39, 6}, {62, 49, 4}, {20, 57, 4}, {77, 36, 4}})
        for (int i = -wing; i <= wing; ++i)
            c.set(x + i, y - std::min(std::abs(i), 2) + (std::abs(i) == wing), m.dark);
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

// Still water shows what stands behind it.
void water_before(canvas& c, const mood& m)
{
    const canvas above = c;
    c.each(0, valley, wide, tall - valley, [&](int x, int y) {
        const int deep = y - valley, aside = int(std::lround(std::sin(y * 1.9) * (0.6 + deep * 0.08)));
        const rgba seen = above.get(std::clamp(x + aside, 0, wide - 1), valley - 3 - deep);
        const bool ripple = hills(x * 0.1, y * 2.0, 7, 21) > 0.74;
        return ripple ? mix(seen, m.sky[3], 0.3) : mix(seen, m.dark, 0.25 + deep * 0.008);
    });
    c.box(0, valley - 1, wide, 2, mix(m.haze, m.dark, 0.6));
}

// The hill on which he stands runs out before the water.
int near_edge(int x)
{
    const double down = std::clamp((x - standpoint - 24) / 120.0, 0.0, 1.0), slope = down * down * (3 - 2 * down);
    return hilltop + int(54 * slope + 4 * hills(x, 0, 17, 24) - 12 * std::clamp((x - 370) / 90.0, 0.0, 1.0));
}

void hill(canvas& c, const mood& m)
{
    for (int x = 0; x < wide; ++x) {
        const int top = near_edge(x);
        const double lit = std::max(0.2, 1 - std::abs(x - standpoint) / 190.0);
        const int turf = 4 + int(5 * hills(x, 0, 7, 25)), slope = 17 + int(12 * hills(x, 0, 19, 26));
        c.box(x, top, 1, tall - top, m.dark);
        c.box(x, top, 1, slope, mix(m.dark, m.haze, 0.16 * lit));
        c.box(x, top, 1, turf, mix(m.dark, m.haze, 0.42 * lit));
        c.box(x, top, 1, 1, mix(m.dark, m.rim, 0.75 * lit));
    }
}

// A path leads up to the top, and the shadow of who or what stands there falls on it.
void path_and_shadow(canvas& c, const mood& m, bool of_cross)
{
    c.each(0, hilltop + 4, 220, tall - hilltop - 4, [&](int x, int y) {
        const double near = (y - hilltop) / double(tall - hilltop),
                     aside = x - standpoint + 34 * near * near + 5 * (hills(x, y, 9, 94) - 0.5);
        if (std::abs(aside) > 12 + 34 * near)
            return clear;
        const bool arms = of_cross && near > 0.5 && near < 0.64;
        const bool shadow = std::abs(aside + 3) < (7 + 9 * near) * (arms ? 1.7 : of_cross ? 0.4 : 1);
        return mix(m.dark, m.haze, (shadow ? 0.12 : 0.42) * (1 - 0.55 * near));
    });
}

void grass(canvas& c, const mood& m)
{
    for (int x = 0; x < wide; ++x) {
        const double thick = hills(x, 0, 26, 50), lean = speck(x, 4, 52) * 1.4 - 1;
        if (thick < 0.45 || speck(x, 2, 49) < 0.4 || std::abs(x - standpoint) < 44)
            continue;
        const int foot = near_edge(x) + 2, height = 4 + int(18 * (thick - 0.4) * (0.4 + speck(x, 3, 51)));
        for (int up = 0; up < height; ++up)
            c.set(x + int(lean * up * up / height), foot - up, mix(m.dark, m.rim, up > height * 0.6 ? 0.55 : 0.12));
    }
}

const mood green_morning{
    {hex(0x0a1d20), hex(0x123633), hex(0x2a5f49), hex(0x86a558), hex(0xf0e08c)}, hex(0x4c7a56), hex(0x07120f), hex(0xf4ee9e)};
const mood red_evening{
    {hex(0x1d1530), hex(0x41204a), hex(0x8a3a4c), hex(0xdb7546), hex(0xffcb74)}, hex(0x8c4a4c), hex(0x120b16), hex(0xffd890)};
const mood copper_evening{
    {hex(0x0b1a22), hex(0x17323c), hex(0x47604f), hex(0xcc963e), hex(0xffe07c)}, hex(0x5f6e54), hex(0x08110f), hex(0xffe49a)};
const mood cold_morning{
    {hex(0x0b1a2a), hex(0x153850), hex(0x2f6876), hex(0x74aaa2), hex(0xdcecc8)}, hex(0x467a84), hex(0x07111a), hex(0xe4f6dc)};
const mood rose_evening{
    {hex(0x15142e), hex(0x322350), hex(0x70386a), hex(0xcf6a78), hex(0xffbc94)}, hex(0x6c4468), hex(0x0e0a18), hex(0xffccaa)};
const mood blue_evening{
    {hex(0x0c1730), hex(0x1a3158), hex(0x43588a), hex(0xc88a88), hex(0xffcc94)}, hex(0x50667e), hex(0x090e1a), hex(0xffdcaa)};
const mood violet_evening{
    {hex(0x0e0a22), hex(0x231648), hex(0x4c2c7c), hex(0x9a58a8), hex(0xf0b0d0)}, hex(0x543a7c), hex(0x0a0716), hex(0xf8c8ec)};

struct view {
    std::string_view place;
    const mood& air;
    rgba night;  // the haze in moonlight
    disk_of_light sun;
    void (*landmark)(canvas& c, const mood& m);
    void (*nearby)(canvas& c, const mood& m, int x, int foot);
};
const view views[] = {
    {"forest", green_morning, hex(0x2c6470), {76, 118, 36}, great_firs, signpost},
    {"makeshift_camp", red_evening, hex(0x5c4080), {80, 136, 42}, camp_of_tents, barbed_wire},
    {"industrial_area", copper_evening, hex(0x40587c), {74, 114, 33}, smoking_works, drums},
    {"swamp", cold_morning, hex(0x246888), {79, 111, 30}, lighthouse_rock, cattails},
    {"mall", rose_evening, hex(0x6c3c78), {74, 124, 39}, empty_mall, trolley},
    {"city", blue_evening, hex(0x305284), {78, 130, 35}, tower_blocks, traffic_light},
    {"npp", violet_evening, hex(0x443a94), {75, 112, 37}, power_plant, warning_sign},
};

}

canvas view_after_raid(std::string_view place, bool survived)
{
    const view& shown = *std::ranges::find(views, place, &view::place);
    const mood air = survived ? shown.air : by_night(shown.air, shown.night);
    canvas c(wide, tall);
    calm_sky(c, air, shown.sun);
    if (!survived)
        stars(c, air);
    sun_or_moon(c, air, shown.sun, !survived);
    if (survived)
        birds(c, air);
    cloud(c, air, 26, 82, 44);
    cloud(c, air, 430, 62, 50);
    forest(c, 205, 12, mix(air.haze, air.sky[2], 0.35), 11, 1.4);
    forest(c, 211, 16, mix(air.haze, air.dark, 0.3), 13, 1.6);
    canvas landmark(wide, tall);
    shown.landmark(landmark, air);
    for (int i = 0; !survived && i < wide * valley; ++i)  // nothing outshines the grave
        landmark.tint(i % wide, i / wide, air.haze, 0.35);
    c.draw(landmark, 0, 0);
    water_before(c, air);
    hill(c, air);
    path_and_shadow(c, air, !survived);
    grass(c, air);
    shown.nearby(c, air, 428, near_edge(428) + 2);
    if (survived)
        homecomer(c, air);
    else
        grave(c, air);
    return c;
}
