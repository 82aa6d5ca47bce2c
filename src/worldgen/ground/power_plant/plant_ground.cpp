#include "worldgen/ground/power_plant/plant_ground.h"

#include "core/lifetime.h"
#include "engine/graphics/draw.h"
#include "engine/graphics/view_pictures.h"
#include "worldgen/ground/land/cliffs.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/land/patterned_ground.h"
#include "worldgen/ground/land/seen_cells.h"
#include "worldgen/ground/land/slabs.h"
#include "worldgen/ground/power_plant/ash_marks.h"
#include "worldgen/ground/power_plant/ash_sweeps.h"
#include "worldgen/ground/power_plant/cobbles.h"
#include "worldgen/ground/power_plant/crystal_pools.h"
#include "worldgen/ground/power_plant/open_land.h"
#include "worldgen/ground/power_plant/pool_depths.h"
#include "worldgen/ground/power_plant/wastelands.h"
#include "worldgen/map_generator.h"
#include "worldgen/raid_map.h"

#include <algorithm>
#include <vector>

using namespace worldgen;

namespace {

bool is_soil(const map_generator& map, cell c) { return !has_slabs(map, c.column, c.row); }

// The power plant's earth is one pattern below everything else. It shows in the gaps at the end of paving, too.
void draw_ash(const map_generator& map, const cell_area& view)
{
    static const sprite_id ash("s_floor_ash");
    each_cell(view, [&](cell c) {
        if (is_soil(map, c) || std::ranges::any_of(headings, [&](cell way) { return is_soil(map, c + way); }))
            draw_part_of_pattern(ash, 0, c.corner(), {tile_size, tile_size});
    });
}

void paint_bare_land()
{
    const rectangle part = visible_area();
    const cell_area view = cells_under({part.left, part.top, part.right - 1, part.bottom - 1});
    draw_ash(*raid_map(), view);
    draw_wastelands(view);
}
struct painted_bare_land {
    view_picture picture{0, paint_bare_land};  // no cell reaches into another
};
room_state<painted_bare_land> bare_land;

// Rubble, sandbags and whatever else stops people stand on dry land. Only crystals grow out of the water.
bool has_to_stay_dry(point place)
{
    constexpr double across = 11, down = 9;  // px to each side
    return has_scenery({place.x - across, place.y - down, place.x + across, place.y + down});
}

std::vector<shore> shores_of_lakes(const map_generator& map, const cell_area& view)
{
    constexpr int beyond_view = 2;
    constexpr double longest = 18;  // pixels from the middle of a cell
    std::vector<shore> found;
    each_cell(view.grown(beyond_view), [&](cell c) {
        const auto is_land = [&](cell way) { return !map.is_water(c.column + way.column, c.row + way.row); };
        const double reach = longest * std::clamp(0.7 + meander(c.middle() * 0.55 + point{30, 60}), 0.0, 1.0);
        if (!is_land({}) && std::ranges::any_of(headings, is_land))
            found.push_back({c.middle(), reach, 1});
    });
    return found;
}

// Pools fill irradiated soil, and basins that keep away from ways, woods and lakes, which would cut them off along a line.
bool is_soaked(const map_generator& map, point place)
{
    constexpr double from_ways = 1.4;
    constexpr int from_banks = 3;
    const cell c = cell_at(place);
    if (!is_soil(map, c) || lies_on_a_way(map, place) || is_near_a_fence(map, place))
        return false;
    const auto leads_to_a_bank = [&](cell way) {
        const cell there = c + way * from_banks;
        return is_rock(map, there) || map.is_water(there.column, there.row);
    };
    return (ground_shown_on(map, c).floor == floor_kind::radioactive_dirt
               || (pool_depths::lies_in_a_basin(place) && distance_from_ways(map, place) > from_ways
                   && std::ranges::none_of(headings, leads_to_a_bank)))
        && !has_to_stay_dry(place);
}

}

void draw_bare_land() { bare_land->picture.draw(); }

void draw_crystal_ground(const map_generator& map)
{
    draw_ash_sweeps(map);
    const pool_test holds_water = [&](point place) { return is_soaked(map, place); };
    const cell_area view = cells_in_view(map, 0);
    draw_cobbles(map, view, shores_of_lakes(map, view));
    draw_crystal_pools(map, view, holds_water);
    draw_ash_marks(map, holds_water);
}
