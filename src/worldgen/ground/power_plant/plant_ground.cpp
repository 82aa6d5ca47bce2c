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
#include "worldgen/ground/power_plant/crystal_pools.h"
#include "worldgen/ground/power_plant/lost_sidings.h"
#include "worldgen/ground/power_plant/open_land.h"
#include "worldgen/ground/power_plant/pool_depths.h"
#include "worldgen/ground/power_plant/sinter_terraces.h"
#include "worldgen/ground/power_plant/wastelands.h"
#include "worldgen/map_generator.h"
#include "worldgen/raid_map.h"

#include <algorithm>
#include <cmath>
#include <vector>

using namespace worldgen;

namespace {

bool is_soil(const map_generator& map, cell c) { return !has_slabs(map, c); }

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
    return has_scenery(area_around(place, across, down));
}

std::vector<shore> shores_of_lakes(const map_generator& map, const cell_area& view)
{
    constexpr int beyond_view = 5, around = 4, all = (2 * around + 1) * (2 * around + 1);  // half cells
    constexpr double widest = 26, into_the_lake = 9, on_capes = 70;                        // pixels
    const auto is_land = [&](cell half) { return !map.is_water({cell_of(half.column, 2), cell_of(half.row, 2)}); };
    const cell_area halves{view.left * 2, view.top * 2, view.right * 2 + 1, view.bottom * 2 + 1};
    std::vector<shore> found;
    each_cell(halves.grown(beyond_view), [&](cell half) {
        if (is_land(half) || std::ranges::none_of(headings, [&](cell way) { return is_land(half + way); }))
            return;
        point way;
        int land = 0;
        each_cell(cell_area{-around, -around, around, around}, [&](cell aside) {
            if (!is_land(half + aside))
                return;
            way = way + aside.as_point();
            ++land;
        });
        way = way * (1 / std::max(1.0, std::hypot(way.x, way.y)));
        const point at = pool_depths::middle_of(half);
        const double reach = widest * std::clamp(0.5 + meander(at * 0.55 + point{30, 60}), 0.0, 1.0);
        // Terraces cut across capes and leave bays free, or they would repeat the steps of the map's cells.
        const double inland = std::clamp(on_capes * (0.5 - double(land) / all), -8.0, 16.0) - into_the_lake;
        found.push_back({at + way * inland, way, reach, 1});
    });
    return found;
}

// Slabs lie all around it. A pool there fills it up to their broken edge.
bool is_hole_in_a_yard(const map_generator& map, point place)
{
    constexpr double widest = 8 * tile_size;
    return std::ranges::all_of(headings, [&](cell way) { return distance_from_ways(map, place + way.as_point() * widest) < 0; });
}

// A pool ends before ways, woods and fences, or they would cut it off along a line.
bool has_room_for_a_pool(const map_generator& map, point place)
{
    constexpr double from_ways = 1.7, swing = 0.6;  // cells
    const double room = distance_from_ways(map, place) - swing * meander(place * 1.2 + point{15, 95});
    return (room > from_ways || is_hole_in_a_yard(map, place)) && !is_near_a_fence(map, place) && !has_to_stay_dry(place);
}

// Pools fill irradiated soil, and basins that keep away from woods and lakes.
bool is_soaked(const map_generator& map, point place)
{
    constexpr int from_banks = 3;
    const cell c = cell_at(place);
    if (!is_soil(map, c) || lies_on_a_way(map, place))
        return false;
    const auto leads_to_a_bank = [&](cell way) {
        const cell there = c + way * from_banks;
        return is_rock(map, there) || map.is_water(there);
    };
    return (ground_shown_on(map, c).floor == floor_kind::radioactive_dirt
               || (pool_depths::lies_in_a_basin(place) && std::ranges::none_of(headings, leads_to_a_bank)))
        && has_room_for_a_pool(map, place);
}

}

void draw_bare_land() { bare_land->picture.draw(); }

void draw_crystal_ground(const map_generator& map)
{
    const pool_test holds_water = [&](point place) { return is_soaked(map, place); };
    draw_ash_sweeps(map, holds_water);
    const cell_area view = cells_in_view(map, 0);
    draw_sinter_terraces(map, view, shores_of_lakes(map, view));
    draw_crystal_pools(map, view, holds_water);
    draw_ash_marks(map, holds_water);
    draw_lost_sidings();
}
