#include "worldgen/ground/power_plant/open_land.h"

#include "core/lifetime.h"
#include "engine/space/collision.h"
#include "world/families.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/land/slabs.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <cmath>

using namespace worldgen;

namespace {

constexpr int farthest = 9;
constinit kind_ref crystal_growth{"crystal_growth"};
room_state<grid<signed char>> distances;  // of all cells of a map

bool is_way(const map_generator& map, cell c) { return has_slabs(map, c.column, c.row) || lies_on_a_way(map, c.middle()); }

// Each round reaches one cell further, on the land and on the ways alike.
grid<signed char> measured(const map_generator& map)
{
    grid<signed char> found(map.grid_tile_w, map.grid_tile_h, 0, 0);
    each_cell(whole(found), [&](cell c) { found.set(c.column, c.row, is_way(map, c) ? -farthest : farthest); });
    for (int round = 0; round < farthest - 1; ++round) {
        const grid<signed char> before = found;
        each_cell(whole(found), [&](cell c) {
            const int own = before.get(c.column, c.row);
            if (std::abs(own) != farthest)
                return;
            const auto is_nearer = [&](cell way) {
                const cell beside = c + way;
                const int other = before.inside(beside.column, beside.row) ? before.get(beside.column, beside.row) : own;
                return round == 0 ? (own < 0) != (other < 0) : other == (own < 0 ? -round : round);
            };
            if (std::ranges::any_of(headings, is_nearer))
                found.set(c.column, c.row, static_cast<signed char>(own < 0 ? -round - 1 : round + 1));
        });
    }
    return found;
}

}

double distance_from_ways(const map_generator& map, point place)
{
    if (!distances->columns())
        *distances = measured(map);
    const point between = place * (1.0 / tile_size) - point{0.5, 0.5};
    const int column = int(std::floor(between.x)), row = int(std::floor(between.y));
    const auto at = [&](int across, int down) {
        return double(distances->get(
            std::clamp(column + across, 0, distances->columns() - 1), std::clamp(row + down, 0, distances->rows() - 1)));
    };
    const double x = between.x - column, y = between.y - row;
    return std::lerp(std::lerp(at(0, 0), at(1, 0), x), std::lerp(at(0, 1), at(1, 1), x), y);
}

bool has_scenery(const rectangle& area)
{
    static hit_list solids;
    hits_in_rectangle(area, family::solid, solids, {.seen = who::asleep_too});
    return std::ranges::any_of(
        solids, [](const hit& one) { return one.object->kind() != family::solid && one.object->kind() != crystal_growth; });
}

bool is_near_a_fence(const map_generator& map, point place)
{
    constexpr double near = 64, swing = 26;
    constexpr int ring = map_generator::offset_solid_dai_margini, from_yards = 2;
    const double left = ring * tile_size, right = (map.grid_tile_w - ring) * double(tile_size),
                 bottom = (map.grid_tile_h - ring) * double(tile_size);
    const double to_the_rim =
        std::min({std::abs(place.x - left), std::abs(place.x - right), std::abs(place.y - left), std::abs(place.y - bottom)});
    bool found = to_the_rim < near + swing * meander(place * 0.9 + point{60, 10});
    each_cell(area_of(cell_at(place)).grown(from_yards),
        [&](cell other) { found = found || map.grid_fence.get(other.column, other.row); });
    return found;
}
