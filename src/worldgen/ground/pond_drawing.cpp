#include "worldgen/ground/pond_drawing.h"

#include "engine/graphics/draw.h"
#include "engine/world/frame.h"
#include "engine/world/tiles.h"
#include "worldgen/ground/cell_looks.h"
#include "worldgen/ground/meander.h"
#include "worldgen/steps/cells.h"
#include "worldgen/steps/water_tiles.h"

#include <algorithm>
#include <cmath>
#include <vector>

using namespace worldgen;

namespace {

constexpr double pool_radius = 16;
constexpr int shapes = 6, phases = 4;  // the frames of a pool's sprite

struct pool {
    point middle, bank;
    int shape;
    bool has_reeds;
};

bool is_natural_bank(tile shown)
{
    const tile number = shown & tile_index_mask;
    return number / tiles_a_block == natural_shore / tiles_a_block && number != natural_shore + open_water;
}

pool pool_at(const tile_map& water, cell c)
{
    constexpr int wet_at_straight_bank = 15;  // of the 5 x 5 cells around
    constexpr double reach_a_cell = 2.2, sway = 6;
    int wet = 0;
    point to_land;
    each_cell(area_of(c).grown(2), [&](cell other) {
        if (water.get(other.column, other.row))
            ++wet;
        else
            to_land = to_land + (other.middle() - c.middle());
    });
    const double length = std::hypot(to_land.x, to_land.y);
    const point outwards = length > 0 ? to_land * (1 / length) : point{};
    // Within these limits the shore's colliders stay under water, and the pool still touches the tiles of open water.
    const double reach = std::clamp(reach_a_cell * (wet - wet_at_straight_bank) + sway * meander(c.middle()) + 1, -8.0, 18.0);
    const auto at = [&](double distance) {
        const point place = c.middle() + outwards * distance;
        return point{std::round(place.x), std::round(place.y)};
    };
    random_source looks = looks_of(c);
    return {at(reach - pool_radius), at(reach - 2), int(looks.whole(0, shapes - 1)), looks.chance(25)};
}

}

void draw_pond_banks(const tile_map& water)
{
    static const sprite_id layers[] = {"s_pool_mud", "s_pool_scum", "s_pool_shallows", "s_pool_deep"}, reeds("s_pool_reeds");
    const rectangle view = visible_area();
    const cell first = cell_at({view.left, view.top}), last = cell_at({view.right, view.bottom});
    std::vector<pool> pools;
    each_cell(cell_area{first.column, first.row, last.column, last.row}.grown(3), [&](cell c) {
        if (is_natural_bank(water.get(c.column, c.row)))
            pools.push_back(pool_at(water, c));
    });
    const int phase = int(std::uint64_t(double(frame_number()) * sprite_info(water.tile_set()).speed) % phases);
    for (const sprite_id layer : layers)
        for (const pool& p : pools)
            draw_sprite(layer, p.shape * phases + phase, p.middle.x, p.middle.y);
    for (const pool& p : pools)
        if (p.has_reeds)
            draw_sprite(reeds, 0, p.bank.x, p.bank.y);
}
