/*
 * Chooses places for swarms and draws their flies. No fly is stored: each frame builds it anew
 * from the random source of the swarm's cell, and the running time moves it. That source therefore
 * has to give the same numbers every frame, or the flies would jump about.
 */
#include "environment/light/fireflies.h"

#include "engine/graphics/draw.h"
#include "engine/world/camera.h"
#include "world/room_time.h"
#include "worldgen/ground/land/cliffs.h"
#include "worldgen/ground/land/large_places.h"
#include "worldgen/ground/land/slabs.h"
#include "worldgen/ground/props.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <cmath>

using namespace worldgen;

namespace {

constexpr int flies = 15;  // in a swarm

void draw_fly(point middle, random_source& looks, double seconds, double strength)
{
    static const sprite_id halo("s_glow_wall_lamp"), body("s_1pixel");
    // The root spreads the flies evenly over the ellipse; without it they would crowd in the
    // middle. All flies of a swarm draw from one source, so another call here changes every fly
    // that follows.
    const double way = looks.real(6.28), out = std::sqrt(looks.real(1)), pace = looks.real(0.15, 0.4), begin = looks.real(6.28);
    // Dark while the sine is below -0.35, about two fifths of the time, and at full strength above
    // 0.65.
    const double glow = strength * std::clamp(0.35 + std::sin(seconds * 4 * pace + begin), 0.0, 1.0);
    // A fly strays at most 73 px sideways and 41 px up or down from the middle.
    const point at = middle
        + point{62 * out * std::cos(way) + 11 * std::sin(seconds * pace + begin),
            34 * out * std::sin(way) + 7 * std::sin(seconds * pace * 1.7 + way)};
    // Whole pixels keep the body sharp, and the halo is centred on that pixel.
    const double x = std::floor(at.x), y = std::floor(at.y);
    draw_sprite(halo, 0, {x + 0.5, y + 0.5}, 0.13, 0.13, 0, rgb(225, 205, 60), 0.6 * glow);
    draw_sprite(body, 0, {x, y}, 1, 1, 0, rgb(255, 250, 170), glow);
}

// Over open land, water and the crowns of the woods.
bool is_for_fireflies(const map_generator& map, cell c)
{
    // Has to come first, as the questions below read the map at this cell.
    if (!map.grid_tile.inside(c) || is_indoors(c.middle()))
        return false;
    // Water and rock count although nobody can walk there; walkable land must be free of slabs and
    // ways.
    return map.is_water(c) || is_rock(map, c) || (map.is_walkable(c) && !has_slabs(map, c) && !lies_on_a_way(map, c.middle()));
}

}

std::vector<point> swarms_around(const rectangle& area)
{
    constexpr box_of_places swarms{20, 13, 80};
    constexpr int salt = 29;
    const map_generator* map = raid_map();
    std::vector<point> found;
    const bool always_rains = map && map->area == area_id::power_plant;
    // No map, lasting rain or any snow in view means no swarms at all.
    if (!map || always_rains || snow_in_view() > 0)
        return found;
    each_large_place(cells_under(area), swarms, salt, [&](cell c, random_source&) {
        if (is_for_fireflies(*map, c))
            found.push_back(c.middle());
    });
    return found;
}

void draw_fireflies(double strength)
{
    const draw_scope scope;
    drawing().blending = blending::additive;
    for (const point middle : swarms_around(camera_view())) {
        random_source looks = looks_of(cell_at(middle));
        for (int i = 0; i < flies; ++i)
            draw_fly(middle, looks, unpaused_milliseconds() / 1000, strength);
    }
}
