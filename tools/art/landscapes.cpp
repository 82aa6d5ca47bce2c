/*
 * Looks up a painter by name, lets it fill a fresh canvas, and darkens the corners once at the end
 * for every view alike. Each painter begins with the sky and works mostly from far to near. Later
 * strokes cover earlier ones, so moving a call changes what stands in front of what. The painters
 * keep nothing between calls; what they share is the canvas handed to them and the named moods and
 * colours.
 */
#include "landscapes.h"

#include "flames.h"
#include "growth.h"
#include "horizons.h"
#include "weathering.h"

namespace {

void paint_forest(canvas& c)
{
    sky(c, poisoned, 330, 92, 20, hex(0xe8efa8));
    far_hills(c, poisoned, 150);
    near_trees(c, poisoned, 196);
    watcher(c, poisoned, 250, false);
    crystal_cluster(c, 282, lookout + 8, 20);
    frame_of_trees(c, poisoned.dark, mix(poisoned.dark, poisoned.rim, 0.35));
}

void paint_camp(canvas& c)
{
    sky(c, burnt, 120, 120, 24, hex(0xffe0a0));
    far_hills(c, burnt, 150);
    lattice_mast(c, 360, 176, 120, mix(burnt.haze, burnt.dark, 0.6));
    near_trees(c, burnt, 204);
    // Five blocks, 44 apart and 38 wide, so 6 columns stay open between them. Their heights run
    // 22, 30, 38, 22, 30.
    for (int i = 0; i < 5; ++i)
        lit_block(c, 200 + i * 44, 214, 38, 22 + i % 3 * 8, mix(burnt.dark, burnt.haze, 0.18), mix(burnt.dark, burnt.rim, 0.4),
            fire[5], 20 + std::uint32_t(i));
    ground(c, 214, burnt.dark, mix(burnt.dark, burnt.rim, 0.45), 17);
    outcrop(c, burnt, 140, 56);
    fire_light(c, 150, lookout - 6, 90, fire[4]);
    flames(c, 150, lookout, 15);
    embers(c, 150, lookout, 15);
    wanderer(c, 118, lookout, 46, burnt.dark, fire[4]);
    wanderer(c, 186, lookout, 46, burnt.dark, fire[4], false, true);
}

void paint_industrial_area(canvas& c)
{
    sky(c, burnt, 370, 84, 16, hex(0xffd890));
    far_hills(c, burnt, 160);
    const rgba wall = mix(burnt.haze, burnt.dark, 0.6), edge = mix(burnt.haze, burnt.rim, 0.4);
    // Taking h from 196 puts all three stacks on the same foot: with h = 120 the box covers rows
    // 76 to 195. Only the first entry has to name std::pair, since the list takes its type from
    // that one.
    for (const auto& [x, h] : {std::pair{90, 120}, {112, 104}, {300, 138}}) {
        c.box(x, 196 - h, 9, h, wall);
        c.box(x + 8, 196 - h, 1, h, edge);
        smoke(c, x + 4, 194 - h, 6, mix(burnt.haze, burnt.sky[1], 0.5), std::uint32_t(x));
    }
    // A saw-tooth roof of eight bays. Each falls from 152 to 166 over 26 columns, and the next
    // begins at that same column back at 152, so the wall below runs unbroken from 40 to 248.
    for (int i = 0; i < 8; ++i)
        c.polygon(
            {{40.0 + i * 26, 168}, {40.0 + i * 26, 152}, {66.0 + i * 26, 166}, {66.0 + i * 26, 200}, {40.0 + i * 26, 200}}, wall);
    cooling_tower(c, 400, 200, 70, wall, edge);
    near_trees(c, burnt, 212);
    watcher(c, burnt, 226, false);
}

void paint_swamp(canvas& c)
{
    sky(c, cold, 110, 70, 15, hex(0xe8f4ec));
    far_hills(c, cold, 150);
    // The 98 rows from 172 reach the lower edge at 270. The noise is read at a quarter of x and
    // two and a half times y, which draws its patches out into flat streaks, as light lies on
    // water. Elsewhere the water darkens downwards, to 97 / 130 or about three quarters in the
    // last row.
    c.each(0, 172, wide, 98, [&](int x, int y) {
        const bool shine = hills(x * 0.25, y * 2.5, 7, 21) > 0.66;
        return shine ? mix(cold.haze, cold.sky[4], 0.3) : mix(water[2], cold.dark, (y - 172) / 130.0);
    });
    lighthouse(c, cold, 350);
    lighthouse_beam(c, 350, -1);
    fog(c, 150, 200, cold.haze, 22);
    ground(c, 232, cold.dark, mix(cold.dark, cold.rim, 0.4), 23);
    watcher(c, cold, 170, false);
    frame_of_trees(c, cold.dark, mix(cold.dark, cold.rim, 0.3));
}

void paint_mall(canvas& c)
{
    sky(c, cold, 380, 90, 18, hex(0xe4f2ec));
    skyline(c, cold, 34);
    c.box(90, 166, 300, 50, mix(cold.dark, cold.haze, 0.2));
    c.box(90, 166, 300, 2, mix(cold.dark, cold.rim, 0.6));
    c.box(200, 182, 80, 34, cold.dark);
    c.box(180, 172, 120, 6, mix(crimson[3], cold.dark, 0.3));
    ground(c, 214, cold.dark, mix(cold.dark, cold.rim, 0.4), 36);
    watcher(c, cold, 410, true);
}

void paint_city(canvas& c)
{
    sky(c, dusk, 90, 90, 18, hex(0xffd9a0));
    skyline(c, dusk, 84);
    ground(c, 214, dusk.dark, mix(dusk.dark, dusk.rim, 0.4), 36);
    watcher(c, dusk, 96, false);
}
void paint_power_plant(canvas& c)
{
    sky(c, violet_night, 240, 96, 0.1, violet[6]);
    far_hills(c, violet_night, 160);
    crystal_beam(c, 262, 190);
    const rgba wall = mix(violet_night.haze, violet_night.dark, 0.55), edge = mix(violet_night.haze, violet_night.rim, 0.4);
    cooling_tower(c, 110, 204, 100, wall, edge);
    cooling_tower(c, 176, 206, 84, wall, edge);
    lit_block(c, 206, 206, 130, 46, wall, edge, violet[6], 41);
    c.box(300, 110, 8, 96, wall);
    c.box(300, 110, 8, 4, crimson[4]);
    c.box(300, 120, 8, 4, crimson[4]);
    // The middle crystal is the large one. The distance from 262 gives the outer two -6.5 and 6
    // where the middle has 0, so they differ to opposite sides.
    for (const int x : {236, 262, 286})
        crystal(c, x, 206, x == 262 ? 84 : 46, x == 262 ? 18 : 11, (x - 262) * 0.25, amethyst, 0.4);
    near_trees(c, violet_night, 222);
    watcher(c, violet_night, 392, true);
}

// Its left side stays calm for the text. The game adds the flames.
void paint_camp_fire(canvas& c)
{
    sky(c, dusk, 318, 104, 25, hex(0xffe2ae));
    cooling_tower(c, 250, 162, 52, mix(dusk.haze, dusk.sky[3], 0.25), mix(dusk.haze, dusk.rim, 0.35));
    cooling_tower(c, 282, 164, 44, mix(dusk.haze, dusk.sky[3], 0.25), mix(dusk.haze, dusk.rim, 0.35));
    far_hills(c, dusk, 156);
    lattice_mast(c, 212, 190, 74, mix(dusk.haze, dusk.dark, 0.6));
    near_trees(c, dusk, 206);
    fire_light(c, 398, 226, 110, fire[4]);
    c.tube(388, 222, 22, 26, rust, 1, 4);
    wanderer(c, 344, 250, 74, dusk.dark, fire[4]);
    wanderer(c, 446, 248, 70, dusk.dark, fire[4], false, true);
    // Comes after the barrel and the two wanderers here, so that the ground covers whatever of
    // them reaches below its edge.
    ground(c, 250, dusk.dark, mix(dusk.dark, dusk.rim, 0.3), 18);
    // Strength falls from 1 at the left edge through 0.5 at column 100 to 0.005 at column 199, so
    // the veil ends without a visible seam. It goes last to lie over everything painted there.
    c.each(0, 0, 200, tall, [](int x, int y) { return veil(dusk.dark, 105, 1 - x / 200.0, x, y); });
}

struct place_picture {
    std::string_view place;
    void (*paint)(canvas& c);
};
// A new view needs a painter above and a row here. The names must stay unique, because the search
// stops at the first match.
constexpr place_picture pictures[] = {
    {"forest", paint_forest},
    {"makeshift_camp", paint_camp},
    {"industrial_area", paint_industrial_area},
    {"swamp", paint_swamp},
    {"mall", paint_mall},
    {"city", paint_city},
    {"npp", paint_power_plant},
    {"menu", paint_camp_fire},
};

}

canvas landscape(std::string_view place)
{
    canvas c(wide, tall);
    // The place has to be one of the names in the table: the row found is used at once, with no
    // picture to fall back on.
    std::ranges::find(pictures, place, &place_picture::place)->paint(c);
    darken_corners(c);
    return c;
}
