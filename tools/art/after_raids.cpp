/*
 * Paints the place of a raid as it looks afterwards, by day for a survivor and in moonlight for
 * the dead. view_after_raid picks a row of views and paints from the back to the front: sky,
 * light, clouds, forests, landmark, what lies below it, and at last the figure on its foothold.
 * Each painter gets the same canvas, mood and light, so they agree on colours and on where the
 * light comes from. The order matters beyond covering, since the water mirrors what is already on
 * the canvas.
 */
#include "after_raids.h"

#include "footholds.h"
#include "gas_mask.h"
#include "graves.h"
#include "homecoming.h"
#include "landmarks.h"
#include "lit_window.h"
#include "shopping_arcade.h"
#include "street_lamp.h"
#include "works_yard.h"

#include <algorithm>
#include <tuple>

namespace {

// The x is the middle of the cloud, half reaches from there to either side, and y is the level
// from which it piles up.
struct cloud {
    int x, y, half, high;
};

// Who or what is left, and what lights it: the sun, the moon, or something else that burns nearby.
struct foreground {
    disk_of_light light;  // without a size only the sky is bright there
    void (*foothold)(canvas& c, const mood& m, const disk_of_light& light);
    spot stand;  // on the foothold
    int ground;  // how far it reaches from there towards the eye
    void (*figure)(canvas& c, const mood& m, spot at, const disk_of_light& light);
    bool is_rainy = false;
};

struct view {
    std::string_view place;
    // Refers to one of the moods defined below and holds no copy.
    const mood& air;
    rgba night;  // the haze in moonlight
    std::vector<cloud> clouds;
    double trees;  // how high they are at the far shore
    lights_over_water (*landmark)(canvas& c, const mood& m, bool night);
    void (*below)(canvas& c, const mood& m, const lights_over_water& lights);
    foreground survival, death;
    // The finished picture is turned round as a whole, so all the places given in such a row are
    // those before the turn.
    bool is_mirrored;
};

// The same place in moonlight, which only the haze tints.
mood by_night(const mood& m, rgba haze)
{
    const rgba moonlight = mix(haze, hex(0xf0f4f0), 0.8);
    // The haze's share in the sky grows from nothing at the top colour through 0.24 and 0.6 to
    // 0.75, and the last colour is the moonlight itself.
    return {.sky = {hex(0x060a18), mix(haze, hex(0x060a1c), 0.76), mix(haze, hex(0x0c1838), 0.4), mix(haze, moonlight, 0.25),
                moonlight},
        .haze = mix(haze, hex(0x0a1228), 0.25),
        .dark = mix(m.dark, hex(0x050914), 0.6),
        .rim = moonlight};
}

// Few bands with edges that no ruler drew: bright around the light and over the horizon, dark where one reads.
void calm_sky(canvas& c, const mood& m, const disk_of_light& sun, bool day)
{
    // Taken from the place of the light, so a view gets the same wavy edges each time it is
    // painted.
    const auto seed = std::uint32_t(sun.x * sun.y);
    c.each(0, 0, wide, valley, [&](int x, int y) {
        const double u = x - sun.x, v = y - sun.y, waver = hills(x, y * 6, 90, seed) + 0.4 * hills(x, y * 5, 26, seed + 1) - 0.7;
        // The glow is 1.5 on the disk and falls to about a third of that with every 17 pixels
        // beyond its edge.
        const double glow = 1.5 * std::exp(-std::max(0.0, std::hypot(u * 0.85, v) - sun.size) / 17);
        // Grows towards the valley, and more so below the light: by day up to 3.1 there and 2.05
        // at 170 pixels to the side, by night up to 2.3.
        const double horizon = std::pow(double(y) / valley, 2.4) * (1 + (day ? 2.1 : 1.3) / (1 + std::pow(u / 170, 4)));
        constexpr double bands = 3;
        // Rounds down to thirds, which makes the bands: a sum of 1.5 becomes 1.33, a third of the
        // way from the second colour to the third. The upper limit of 3.6 keeps the next colour
        // within the five.
        const double step = std::clamp(
            std::floor((0.35 + std::max(glow, horizon) + 0.3 * std::min(glow, horizon) + 0.45 * waver) * bands) / bands, 0.0,
            3.6);
        const auto low = std::size_t(step);
        return mix(m.sky[low], m.sky[low + 1], step - double(low));
    });
}

void sun_or_moon(canvas& c, const mood& m, const disk_of_light& sun, bool moon)
{
    // A light without a size is not seen itself, and the moon's pattern below divides by the size.
    if (sun.size == 0)
        return;
    const rgba disk = moon ? mix(m.rim, linen[6], 0.5) : mix(m.rim, m.sky[4], 0.3);
    // The pale ring is 4 wider than the disk and comes first, so that only its rim stays visible.
    c.disk(sun.x, sun.y, sun.size + 4, sun.size + 4, mix(m.sky[2], m.sky[4], 0.45));
    c.disk(sun.x, sun.y, sun.size, sun.size, disk);
    if (!moon)
        return;
    // Only the first 200 columns are visited, so a moon has to stand within them.
    c.each(0, 0, 200, valley, [&](int x, int y) {
        const double u = x + 0.5 - sun.x, v = y + 0.5 - sun.y, out = std::hypot(u, v) / sun.size;
        if (out > 1)
            return clear;
        const double warp = 90 + 7 * std::sin(v / 6 + u / 11),
                     sea =
                         hills(u + warp, v + 90 + 6 * std::sin(u / 7), 17, 71) + 0.4 * hills(u + warp, v + 90, 6, 72) - 0.3 * out;
        // The darker seas are laid on in two strengths, and the lower right rim gets a faint
        // shade.
        return with_alpha(m.haze, sea > 0.82 ? 62 : sea > 0.68 ? 36 : out > 0.93 && u + v > 0 ? 30 : 0);
    });
}

// What is near the light glows, and the rest is hardly brighter than the sky.
void draw_cloud(canvas& c, const mood& m, const disk_of_light& sun, const cloud& one)
{
    std::vector<clump> lumps;
    // Lumps follow more closely in a low cloud: every 4 pixels at a height of 8, every 7 at 17.
    for (int i = -one.half; i <= one.half; i += 2 + one.high / 3) {
        // Thickness follows half an ellipse, nothing at the ends and most in the middle, and is
        // roughened by a speck that depends on the cloud's place.
        const double along = double(i) / one.half, thick = std::sqrt(1 - along * along) * (0.35 + 0.65 * speck(i, one.x, 61));
        lumps.push_back(
            {double(one.x + i), one.y - one.high * thick * 0.35, 3 + one.high * thick * 1.1, 1.5 + one.high * thick * 0.8});
    }
    // Full light up to 62.5 pixels from the sun, then less and less, down to 0.15 from 275 pixels
    // on.
    const double lit = std::clamp(1.25 - std::hypot(one.x - sun.x, one.y - sun.y) / 250, 0.15, 1.0);
    const rgba body = mix(m.sky[1], m.sky[2], 0.2 + 0.6 * lit);
    billows(c, lumps, {sun.x, one.y - 50.0},
        {body, mix(body, m.sky[2], 0.6), mix(body, m.sky[3], 0.15 + 0.5 * lit), mix(body, m.sky[4], 0.15 + 0.75 * lit)}, one.y);
}

void birds(canvas& c, const mood& m, const disk_of_light& sun)
{
    // Places are counted from the top of the sun. In each bird the middle is lowest, the wings
    // rise by two pixels and their tips drop by one again.
    for (const auto& [x, y, wing] : {std::tuple{-26, -7, 5}, {-12, -14, 6}, {3, -8, 5}, {-37, 1, 4}, {-47, -9, 4}})
        for (int i = -wing; i <= wing; ++i)
            c.set(int(sun.x) + x + i, int(sun.y - sun.size) + y - std::min(std::abs(i), 2) + (std::abs(i) == wing), m.dark);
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
    // Has to be called after everything that the water should show, as it mirrors the canvas as it
    // is now.
    const canvas above = c;
    c.each(0, valley, wide, tall - valley, [&](int x, int y) {
        // The first row shows what is 3 above the valley's edge, and ten rows further down 13
        // above it. The sideways sway grows with the depth, from 0.6 to 4.6 pixels at 50 rows.
        const int deep = y - valley, aside = int(std::lround(std::sin(y * 1.9) * (0.6 + deep * 0.08)));
        rgba seen = mix(above.get(std::clamp(x + aside, 0, wide - 1), valley - 3 - deep),
            above.get(std::clamp(x + aside + 1, 0, wide - 1), valley - 3 - deep), 0.5);
        if (x < wide / 2 && seen.r + seen.g + seen.b > 500)  // the sun or the moon breaks into glints
            seen = mix(m.sky[2], mix(m.sky[3], m.sky[4], 0.5), hills(x * 0.3, y * 2.3, 6, 20) > 0.55 ? 0.9 : 0.1);
        const bool ripple = hills(x * 0.17, y * 3.1, 7, 21) > 0.76;
        return ripple ? mix(seen, m.sky[3], 0.22) : mix(seen, m.dark, 0.25 + deep * 0.008);
    });
    for (const light_over_water& one : lights)
        for (int y = valley + 2; y < tall; ++y) {
            // The square makes long streaks rare: they reach from 0.2 to 1.5 times the light's
            // half width.
            const double reach = one.half * (0.2 + 1.3 * std::pow(speck(y, int(one.x), 22), 2));
            // More than a third of the rows stay empty, which breaks the streak up, and the rest
            // fade by 2 a row.
            if (speck(y, int(one.x), 23) < 0.62)
                c.box(int(one.x - reach + std::min(3.0, one.half * 0.5) * speck(y, 1, 24)), y, int(2 * reach), 1,
                    with_alpha(one.colour, 200 - (y - valley) * 2));
        }
}

// Land at the foot of what stands behind the water, with stones and reeds.
void shore(canvas& c, const mood& m)
{
    for (int x = 340; x < wide; ++x) {
        // The land begins with nothing at column 340 and has its full height from 366 on.
        const double land = std::min(1.0, (x - 340) / 26.0);
        const int top = valley - int(land * (2 + 4 * hills(x, 0, 24, 27))),
                  foot = valley + int(land * (2 + 3 * hills(x, 0, 31, 28)));
        const rgba face = mix(m.haze, m.dark, 0.72);
        c.box(x, top, 1, foot - top, face);
        c.set(x, top, mix(face, m.rim, 0.22 * hills(x, 0, 6, 29)));
        c.set(x, foot, mix(face, m.sky[3], 0.2));
        // Reeds have the colour of the land, so only the part that sticks out above it shows.
        if (speck(x, 0, 30) < 0.3)
            c.box(x, top - int(5 * speck(x, 1, 30)), 1, 5, face);
    }
}

void lake(canvas& c, const mood& m, const lights_over_water& lights)
{
    // The shore comes second, so that it covers the water's edge and is not mirrored.
    water_before(c, m, lights);
    shore(c, m);
}

// He looks down on the tops of trees, and mist lies between them.
void treetops(canvas& c, const mood& m, const lights_over_water&)
{
    // From the farthest row to the nearest: each row is followed by its own mist, which the next
    // and darker one then stands out from.
    for (const auto& [foot, high, near] : {std::tuple{226, 30, 0.3}, {246, 44, 0.5}, {282, 62, 0.74}}) {
        firs(c, m, near, foot, high);
        const rgba mist = mix(m.haze, mix(m.dark, m.sky[3], 0.5), 0.2 + near * 0.6);
        c.each(0, foot - 16, wide, tall, [&](int x, int y) {  // their feet are lost in it
            const double streak = hills(x, y * 7, 70, std::uint32_t(foot));
            // With no streak the mist begins 16 above the foot and is full 8 below it, and a
            // streak lifts it by up to 9.
            return veil(mix(mist, m.sky[3], streak > 0.62 ? 0.14 : 0), 255, (y - foot + 16 + 9 * streak) / 24, x, y);
        });
    }
}

// In each mood the five sky colours run from far off the light to right beside it, and haze, dark
// and rim follow.
const mood golden_morning{
    {hex(0x0b1f22), hex(0x143a38), hex(0x3c6448), hex(0xc0a04c), hex(0xffe08c)}, hex(0x54785a), hex(0x07120f), hex(0xffeba0)};
const mood red_evening{
    {hex(0x1d1530), hex(0x41204a), hex(0x8a3a4c), hex(0xdb7546), hex(0xffcb74)}, hex(0x8c4a4c), hex(0x120b16), hex(0xffd890)};
const mood amber_evening{
    {hex(0x0b1626), hex(0x182f48), hex(0x5e6a8c), hex(0xf0a268), hex(0xffce88)}, hex(0x5a6c84), hex(0x080f1a), hex(0xffcc90)};
const mood pale_morning{
    {hex(0x0c1822), hex(0x1b3040), hex(0x40606c), hex(0xa0a88c), hex(0xf4eab4)}, hex(0x587078), hex(0x08111a), hex(0xfaf2c8)};
const mood blue_evening{
    {hex(0x0c1730), hex(0x1a3158), hex(0x43588a), hex(0xc88a88), hex(0xffcc94)}, hex(0x50667e), hex(0x090e1a), hex(0xffdcaa)};
const mood violet_evening{
    {hex(0x0a1024), hex(0x16264c), hex(0x2e4a7c), hex(0x7a78b4), hex(0xe8bcdc)}, hex(0x44588a), hex(0x090a18), hex(0xf4d0ec)};

// What is bright ends before the line between the texts.
const view views[] = {
    {"forest", golden_morning, hex(0x2c6470), {{2, 90, 44, 8}, {458, 76, 46, 8}}, 16, great_firs, treetops,
        {{66, 112, 38}, rock_ledge, {80, 192}, 10, homecomer}, {{77, 142, 36}, rock_ledge, {80, 192}, 10, grave}, false},
    {"makeshift_camp", red_evening, hex(0x5c4080), {{20, 84, 54, 17}, {400, 42, 38, 12}, {12, 180, 46, 5}}, 12, camp_of_tents,
        lake, {{62, 162, 56}, grassy_hill, {62, 200}, 27, playing_homecomer},
        {{70, 156, 47}, grassy_hill, {74, 198}, 27, grave_of_a_player}, false},
    {"industrial_area", amber_evening, hex(0x3c5070), {{66, 42, 38, 8}}, 11, smoking_works, lake,
        {{150, valley, 0}, yard, {44, 216}, 0, warming_homecomer}, {{150, valley, 0}, yard, {50, 216}, 0, pipe_grave}, true},
    {"swamp", pale_morning, hex(0x246888), {{20, 66, 50, 6}, {380, 96, 30, 5}, {470, 124, 32, 6}}, 9, lighthouse_rock, lake,
        {{80, 158, 34}, boardwalk, {78, 207}, 4, resting_homecomer}, {{70, 138, 42}, reed_bank, {62, 226}, 0, grave_in_a_boat},
        true},
    {"city", blue_evening, hex(0x305284), {{6, 62, 48, 7}, {2, 174, 38, 7}, {413, 27, 48, 8}}, 10, tower_blocks, lake,
        {{150, valley, 0}, window_of_flat, {38, 198}, 0, resting_in_window},
        {{66, 90, 0}, embankment, {66, 218}, 0, street_grave, true}, true},
    {"npp", violet_evening, hex(0x443a94), {{2, 98, 46, 10}, {6, 178, 40, 8}}, 13, power_plant, lake,
        {{406, 160, 0}, crystal_shore, {58, 150}, 0, masked_homecomer},
        {{406, 160, 0}, crystal_shore, {58, 150}, 0, mask_on_post}, false},
};

}

// The place has to be the mall or one of those listed in views.
canvas view_after_raid(std::string_view place, bool survived)
{
    if (place == "mall")  // which has no sky
        return shopping_arcade(survived);
    const view& shown = *std::ranges::find(views, place, &view::place);
    const mood air = survived ? shown.air : by_night(shown.air, shown.night);
    const foreground& near = survived ? shown.survival : shown.death;
    const disk_of_light& light = near.light;
    canvas c(wide, tall);
    calm_sky(c, air, light, survived);
    // Rain hides the stars here and the clouds further down, and the moon is kept away by a light
    // without a size.
    if (!survived && !near.is_rainy)
        stars(c, air);
    sun_or_moon(c, air, light, !survived);
    // Painted after the disk, so that a cloud can pass before it.
    if (!near.is_rainy)
        for (const cloud& one : shown.clouds)
            draw_cloud(c, air, light, one);
    if (survived && light.size > 0)
        birds(c, air, light);
    const bool pale = survived || shown.below == treetops;  // at night trees without mist are darker than the sky
    // The farther forest, at three quarters of the height, with a seed from the place's name so
    // that it looks the same each time.
    forest(c, 205, shown.trees * 0.75, pale ? mix(air.haze, air.sky[2], 0.35) : mix(air.sky[1], air.sky[2], 0.2), seed_of(place),
        1.4);
    forest(c, 211, shown.trees, mix(pale ? air.haze : air.sky[1], air.dark, 0.3), seed_of(place) + 1, 1.6);
    // The landmark is painted while the arguments are worked out, so it stands on the canvas
    // before the water mirrors it, and its lights are handed on for the streaks.
    shown.below(c, air, shown.landmark(c, air, !survived));
    // Foothold and figure get canvases of their own, so that the shadow takes the figure's shape
    // alone and falls on the ground only, not on the view behind.
    canvas ground(wide, tall), who(wide, tall);
    near.foothold(ground, air, light);
    near.figure(who, air, near.stand, light);
    cast_shadow(ground, who, near.stand, near.ground, light, air.dark);
    c.draw(ground, 0, 0);
    c.draw(who, 0, 0);
    return shown.is_mirrored ? c.mirrored() : c;
}
