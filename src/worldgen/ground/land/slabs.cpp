#include "worldgen/ground/land/slabs.h"

#include "core/lifetime.h"
#include "engine/world/tiles.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/map_generator.h"
#include "worldgen/steps/cells.h"

#include <algorithm>
#include <array>

using namespace worldgen;

namespace {

enum class yard : std::int8_t { unknown, bare, paved, out_of_gravel };
room_state<grid<yard>> yards;

// Old slabs come out of the gravel in islands, which keep away from its edge, as it may be the bed of a railway.
bool comes_out_of_gravel(const map_generator& map, const cell_area& slab)
{
    constexpr double wide = 0.3, share = 0.3;
    constexpr int to_the_edge = 3;
    bool is_gravel = meander(cell{slab.left, slab.top}.corner() * wide) > share;
    each_cell(slab.grown(to_the_edge), [&](cell c) { is_gravel = is_gravel && map.grid_floor2.get(c) == floor_kind::rail_bed; });
    return is_gravel;
}

// The works are paved with slabs of two cells or more. A slab lies where most of the ground around it is concrete, so yards end
// along their joints, and only large holes are left.
yard yard_at(const map_generator& map, cell c)
{
    constexpr int slab = 2, around = 2;
    if (!yards->columns())
        *yards = {map.grid_tile_w / slab + 1, map.grid_tile_h / slab + 1, yard::unknown, yard::bare};
    const cell place{cell_of(c.column, slab), cell_of(c.row, slab)};
    yard known = yards->get(place);
    if (known == yard::unknown) {
        int paved = 0, all = 0;
        each_cell(block_of(place, slab).grown(around), [&](cell near) {
            paved += map.grid_floor2.get(near) == floor_kind::concrete;
            ++all;
        });
        if (2 * paved > all)
            known = yard::paved;
        else
            known = comes_out_of_gravel(map, block_of(place, slab)) ? yard::out_of_gravel : yard::bare;
        yards->set(place, known);
    }
    return known;
}

}

bool has_slabs(const map_generator& map, cell c)
{
    const floor_kind kind = map.grid_floor2.get(c);
    if (map.area == area_id::industrial_area)
        return !map.is_water(c) && yard_at(map, c) == (kind == floor_kind::rail_bed ? yard::out_of_gravel : yard::paved);
    return kind == floor_kind::concrete || (kind == floor_kind::rail_bed && map.area == area_id::power_plant);
}

bool lies_on_a_way(const map_generator& map, point place)
{
    const std::array ways{map.layer_tileset_road, map.layer_tileset_railroad, map.layer_tileset_parking};
    return std::ranges::any_of(ways, [&](const tile_map* layer) { return layer->at(place) != 0; });
}
