/*
 * Places glowing fungi in the swamp and says where their light comes from. `draw_foxfire` and
 * `foxfire_around` both start from `groups_in` and `bog_places_in`, so that the light falls where
 * fungi are drawn. The lights also include both sides of each sky pool, and leave out what lies
 * under snow or behind scenery. They are kept for the cells of the view, while the pictures are
 * worked out at each drawing.
 */
#include "worldgen/ground/swamp/foxfire.h"

#include "core/lifetime.h"
#include "engine/graphics/draw.h"
#include "environment/light/scenery_light.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/kept.h"
#include "worldgen/ground/land/large_places.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/swamp/bog_places.h"
#include "worldgen/ground/swamp/moorland.h"
#include "worldgen/ground/swamp/sky_pools.h"
#include "worldgen/map_generator.h"
#include "worldgen/steps/cells.h"

#include <algorithm>
#include <array>

using namespace worldgen;

namespace {

// Fungi also stand around what one remembers of a place, and light it from two sides.
constexpr std::array lit_on_places{point{-32, 6}, point{32, -6}};
constexpr std::array around_places{point{-46, -22}, point{50, -16}, point{-54, 12}, point{44, 27}};

room_state<kept_for_view<std::vector<point>>> kept;

std::vector<point> groups_in(const map_generator& map, const rectangle& area)
{
    constexpr box_of_places groups{11, 9, 85};
    constexpr int salt = 3;
    constexpr double bank = -8, gathered = 0.1;  // so that other lawns stay calm
    std::vector<point> found;
    each_large_place(cells_under(area), groups, salt, [&](cell c, random_source&) {
        bool is_free = depth_of_pool(c.middle()) < bank && meander(c.middle() * 0.35) > gathered;
        // All nine cells have to be free. `inside` comes first, so that the map isn't asked about
        // cells beyond its edge, and roads and rails are looked up on their own coarser grid.
        each_cell(area_of(c).grown(1), [&](cell near) {
            is_free = is_free && map.grid_tile.inside(near) && map.is_walkable(near) && !map.is_road(near / tiles_a_way)
                && !map.is_rail(near / tiles_a_way);
        });
        if (is_free)
            found.push_back(c.middle());
    });
    return found;
}

// Drifts also cover the cells beside them.
bool lies_under_snow(const map_generator& map, point place)
{
    return holds(map.grid_snow, area_of(cell_at(place)).grown(1), true);
}

std::vector<point> lights_in(const map_generator& map, const rectangle& area)
{
    constexpr double beside_a_pool = 22;
    std::vector<point> found = groups_in(map, area);
    for (const point pool : sky_pools_in(map, area))
        for (const double aside : {-beside_a_pool, beside_a_pool})
            found.push_back(pool + point{aside, 0});
    for (const point place : bog_places_in(map, area))
        for (const point aside : lit_on_places)
            found.push_back(place + aside);
    // Tested last and for each light by itself, so all three sources are covered, and a place or
    // pool may keep only one of its two lights.
    std::erase_if(found, [&](point place) { return lies_under_snow(map, place) || is_hidden_by_scenery(place); });
    return found;
}

}

std::vector<point> foxfire_around(const rectangle& area)
{
    // The caller hands over no map, so there may be none, or one of another area. Both give no
    // lights and leave the kept ones alone.
    const map_generator* map = raid_map();
    if (!map || map->area != area_id::swamp)
        return {};
    return kept->in(cells_under(area), [&] { return lights_in(*map, area); });
}

void draw_foxfire(const map_generator& map)
{
    static const sprite_id fungi("s_floor_foxfire");
    const std::vector<point> places = bog_places_in(map, visible_area());
    for (const point place : places)
        for (const point aside : around_places) {
            // Seeded by the cell of the fungi, so that they look the same at each drawing.
            random_source looks = looks_of(cell_at(place + aside));
            if (map.is_walkable(cell_at(place + aside)))
                draw_sprite(fungi, any_frame(fungi, looks), place + aside);
        }
    for (const point place : groups_in(map, visible_area())) {
        random_source looks = looks_of(cell_at(place));
        for (const point aside : {point{-22, -15}, point{25, -9}, point{0, 0}, point{-13, 16}}) {  // the far ones first
            // All three numbers are drawn before the test below. Fungi left out on a remembered
            // place therefore don't alter the rest of their group. Each one strays up to 4 pixels
            // sideways and 3 up or down.
            const double down = double(looks.whole(-3, 3)), across = double(looks.whole(-4, 4)), frame = any_frame(fungi, looks);
            const point at = place + aside + point{across, down};
            if (std::ranges::none_of(places, [&](point middle) { return lies_on_bog_place(at, middle); }))
                draw_sprite(fungi, frame, at);
        }
    }
}
