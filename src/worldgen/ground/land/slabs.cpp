#include "worldgen/ground/land/slabs.h"

#include "core/lifetime.h"
#include "engine/world/tiles.h"
#include "worldgen/map_generator.h"
#include "worldgen/steps/cells.h"

#include <algorithm>
#include <array>

using namespace worldgen;

namespace {

enum class yard : std::int8_t { unknown, bare, paved };
room_state<grid<yard>> yards;

// The works are paved with slabs of two cells or more. A slab lies where most of the ground around it is concrete, so yards end
// along their joints, and only large holes are left.
bool has_whole_slabs(const map_generator& map, int column, int row)
{
    constexpr int slab = 2, around = 2;
    if (!yards->columns())
        *yards = {map.grid_tile_w / slab + 1, map.grid_tile_h / slab + 1, yard::unknown, yard::bare};
    const cell place{cell_of(column, slab), cell_of(row, slab)};
    yard known = yards->get(place.column, place.row);
    if (known == yard::unknown) {
        int paved = 0, all = 0;
        each_cell(block_of(place, slab).grown(around), [&](cell c) {
            paved += map.grid_floor2.get(c.column, c.row) == floor_kind::concrete;
            ++all;
        });
        known = 2 * paved > all ? yard::paved : yard::bare;
        yards->set(place.column, place.row, known);
    }
    return known == yard::paved;
}

}

bool has_slabs(const map_generator& map, int column, int row)
{
    const floor_kind kind = map.grid_floor2.get(column, row);
    if (map.area == area_id::industrial_area)
        return kind != floor_kind::rail_bed && !map.is_water(column, row) && has_whole_slabs(map, column, row);
    return kind == floor_kind::concrete || (kind == floor_kind::rail_bed && map.area == area_id::power_plant);
}

bool lies_on_a_way(const map_generator& map, point place)
{
    const std::array ways{map.layer_tileset_road, map.layer_tileset_railroad, map.layer_tileset_parking};
    return std::ranges::any_of(ways, [&](const tile_map* layer) { return layer->at(place) != 0; });
}
