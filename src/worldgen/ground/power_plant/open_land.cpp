/*
 * Measures how far a place is from ways, paving, roads and car parks, and tells whether scenery or
 * a fence is close. Each distance comes from a field over the whole map, filled from a cell test
 * at the first question and kept in room state; later questions only blend stored cells. The
 * checks for scenery and fences look at the world and the map anew each time.
 */
#include "worldgen/ground/power_plant/open_land.h"

#include "core/lifetime.h"
#include "engine/space/collision.h"
#include "engine/world/tiles.h"
#include "world/families.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/land/slabs.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <cmath>

using namespace worldgen;

namespace {

constinit kind_ref crystal_growth{"crystal_growth"};

using cell_test = bool (*)(const map_generator& map, cell c);
bool is_way(const map_generator& map, cell c) { return has_slabs(map, c) || lies_on_a_way(map, c.middle()); }
bool is_paved(const map_generator& map, cell c) { return has_slabs(map, c); }
bool is_road(const map_generator& map, cell c) { return map.layer_tileset_road->at(c.middle()) != 0; }
bool is_car_park(const map_generator& map, cell c) { return map.layer_tileset_parking->at(c.middle()) != 0; }

// How far all cells of a map are from the edge of those that pass a test; negative within them.
template <cell_test passes, int farthest> class distance_field {
public:
    double at(const map_generator& map, point place)
    {
        // An empty grid means nothing is measured yet. Once filled it isn't measured again, so
        // slabs or ways that change later don't count.
        if (!cells_.columns())
            measure(map);
        // Stored values belong to the middles of cells, hence the half cell. On the border between
        // cells with 1 and -1 the blend gives 0.
        const point between = place * (1.0 / tile_size) - point{0.5, 0.5};
        const int column = int(std::floor(between.x)), row = int(std::floor(between.y));
        const auto of_cell = [&](int across, int down) {
            return double(
                cells_.get(std::clamp(column + across, 0, cells_.columns() - 1), std::clamp(row + down, 0, cells_.rows() - 1)));
        };
        const double x = between.x - column, y = between.y - row;
        return std::lerp(std::lerp(of_cell(0, 0), of_cell(1, 0), x), std::lerp(of_cell(0, 1), of_cell(1, 1), x), y);
    }

private:
    // Each round reaches one cell further, on both sides alike.
    void measure(const map_generator& map)
    {
        cells_ = {map.grid_tile_w, map.grid_tile_h, 0, 0};
        each_cell(whole(cells_), [&](cell c) { cells_.set(c, passes(map, c) ? -farthest : farthest); });
        for (int round = 0; round < farthest - 1; ++round) {
            // Reading from a copy keeps a round to one step. Otherwise a cell set just now could
            // pass its value on within the same round.
            const grid<signed char> before = cells_;
            each_cell(whole(cells_), [&](cell c) {
                const int own = before.get(c);
                if (std::abs(own) != farthest)
                    return;
                const auto is_nearer = [&](cell way) {
                    const cell beside = c + way;
                    // Beyond the map a neighbour counts as the cell itself, so the rim of the map
                    // is no edge.
                    const int other = before.inside(beside) ? before.get(beside) : own;
                    // Round 0 finds cells that touch the other side and gives them 1 or -1. Round
                    // 2 gives 3 to untouched cells beside a 2, and -3 beside a -2.
                    return round == 0 ? (own < 0) != (other < 0) : other == (own < 0 ? -round : round);
                };
                if (std::ranges::any_of(headings, is_nearer))
                    cells_.set(c, static_cast<signed char>(own < 0 ? -round - 1 : round + 1));
            });
        }
    }

    // Holds no 0 once measured. A signed char limits farthest to 127.
    grid<signed char> cells_;
};
constexpr int far_from_ways = 9, far_from_edges = 4;
room_state<distance_field<is_way, far_from_ways>> from_ways;
room_state<distance_field<is_paved, far_from_edges>> from_paving;
room_state<distance_field<is_road, far_from_edges>> from_roads;
room_state<distance_field<is_car_park, far_from_edges>> from_car_parks;

}

double distance_from_ways(const map_generator& map, point place) { return from_ways->at(map, place); }
double distance_from_paving(const map_generator& map, point place) { return from_paving->at(map, place); }
double distance_from_roads(const map_generator& map, point place) { return from_roads->at(map, place); }
double distance_from_car_parks(const map_generator& map, point place) { return from_car_parks->at(map, place); }

bool has_scenery(const rectangle& area)
{
    static hit_list solids;
    hits_in_rectangle(area, family::solid, solids, {.seen = who::asleep_too});
    // Things of the bare solid kind don't count, nor do crystals.
    return std::ranges::any_of(
        solids, [](const hit& one) { return one.object->kind() != family::solid && one.object->kind() != crystal_growth; });
}

bool is_near_a_fence(const map_generator& map, point place)
{
    constexpr double near = 64, swing = 26;
    constexpr int ring = map_generator::offset_solid_dai_margini, from_yards = 2;
    const double left = ring * tile_size, right = (map.grid_tile_w - ring) * double(tile_size),
                 bottom = (map.grid_tile_h - ring) * double(tile_size);
    // left serves as the top too, as the ring is equally wide on all sides. The distance is
    // absolute, so places just outside the ring are near it as well.
    const double to_the_rim =
        std::min({std::abs(place.x - left), std::abs(place.x - right), std::abs(place.y - left), std::abs(place.y - bottom)});
    bool found = to_the_rim < near + swing * meander(place * 0.9 + point{60, 10});
    each_cell(area_of(cell_at(place)).grown(from_yards), [&](cell other) { found = found || map.grid_fence.get(other); });
    return found;
}
