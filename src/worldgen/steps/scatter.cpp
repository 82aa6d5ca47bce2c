// Scatters things over the open ground: dens and anomalies, hidden stashes, snow and scenery.

#include "environment/weather/forecast.h"
#include "progression/perks.h"
#include "progression/skill_factors.h"
#include "worldgen/objects/decor.h"
#include "worldgen/steps/cells.h"
#include "worldgen/steps/ground_tests.h"
#include "worldgen/steps/steps.h"
#include "worldgen/tables/map_object_table.h"

namespace worldgen {

namespace {

// Draws random cells and puts things where the ground allows it. place_map_obj goes on until its
// list is used up or its draws run out, and each object it creates reserves a disk in
// grid_building. place_decoration then hides stashes, lays snow and scatters scenery. Stashes and
// scenery get a set number of tries, so crowded ground ends up with fewer of them.
constinit kind_ref chest_map{"chest_map"};

// One column and one row more than the map has; a draw that falls there fails.
cell_area map_and_rim(const map_generator& map) { return {0, 0, map.grid_tile_w, map.grid_tile_h}; }

bool try_to_place(map_generator& map, const map_object_def& object)
{
    // The centre is drawn from the map shrunk by the radius, so the tested square stays on the
    // grid. The whole square must be free, but only the disk in it is reserved.
    const int radius = map.area == area_id::city ? 1 : object.place_radius;
    const cell centre = draw_cell(whole(map.grid_tile).grown(-radius));
    const cell_area square = area_of(centre).grown(radius);
    if (holds(map.grid_tile, square, wall) || !is_vacant_and_dry(map, square))
        return false;
    map.grid_building.fill_disk(centre.column, centre.row, radius, reserved);
    const point place = centre.corner();
    create(kind_by_name(object.place_obj), place, -place.y);
    return true;
}

void hide_stashes(const map_generator& map)
{
    const double scout = skill_hunter_obtained("scout") ? skills_hunter_data("scout", "hidden_stash_bonus") + 1 : 0;
    // A try that hits rock, water or a taken cell is lost. With sk_k at 1 and a scout bonus of
    // 0.5, 35 * (1 + 1.5) = 87.5 is cut to 87 tries.
    const int tries = static_cast<int>(35 * (sk_k(sk::more_stash) + scout));
    for (int i = 0; i < tries; ++i) {
        const cell c = draw_cell(map_and_rim(map));
        if (!is_clear_of_walls(map, c) || !is_vacant_and_dry(map, area_of(c)))
            continue;
        const point place = c.middle() + point{double(draw_whole(-8, 8)), double(draw_whole(-8, 8))};
        create(chest_map, place);
    }
}

void snow_on(map_generator& map, cell c)
{
    const bool melts = map.grid_floor2.get(c) == floor_kind::concrete && draw_chance(50);
    if (!melts && !map.is_water(c))
        map.grid_snow.set(c, true);
    // The inside test is needed because a patch that starts near the right or bottom edge reaches
    // past it.
    if (draw_chance(75) && map.grid_snow.inside(c)) {
        map.layer_tileset_wall_below_indoor->set(c, 0);
        map.layer_floor_detail->set(c, 0);
    }
}

void generate_snow_grid(map_generator& map)
{
    const double accumulation = map.share_of_snow = weather_get_snow_accumulation();
    each_cell(whole(map.grid_tile).grown(-1), [&](cell corner) {
        if (!draw_chance(6 * accumulation))
            return;
        // At an accumulation of 0.5, a draw of 4 gives 4 * 0.75 = 3 cells a side.
        const int size = static_cast<int>(nearest_whole(draw_whole(3, 6) * (0.5 + accumulation / 2)));
        if (map.is_road(corner / tiles_a_way) && draw_chance(75))
            return;
        for (int across = 0; across < size; ++across)
            for (int down = 0; down < size; ++down)
                if (draw_chance(70))
                    snow_on(map, corner + cell{across, down});
    });
}

// Each piece checks its own place a frame later.
void scatter_decor(const map_generator& map)
{
    constexpr cell_area around_the_mall{72, 48, 230, 215};
    std::vector<int> lots;
    for (const auto& [id, weight] : map.plan.decor)
        lots.insert(lots.end(), weight, id);

    for (int i = 0; i < map.plan.area_decor_number; ++i) {
        const cell c = draw_cell(map.area == area_id::mall && draw_chance(21) ? around_the_mall : map_and_rim(map));
        if (map.grid_building.get(c) == occupied || !is_clear_of_walls(map, c))
            continue;
        const int id = *game_random().pick(lots);
        decor& piece = create_as<decor>(decor_obj(id), c.corner());
        piece.decor_id = id;
        piece.scattered = true;
    }
}

}

void place_map_obj(map_generator& map)
{
    each_cell(whole(map.grid_tile), [&](cell c) {
        if (map.grid_prevent_spawn.get(c))
            map.grid_building.set(c, reserved);
    });

    constexpr int most_draws = 75000;
    std::vector<area_def::map_object> wanted = map.plan.objects;
    // These pointers lead into wanted, a copy whose amounts are counted down, so that vector must
    // not be resized from here on. A used-up row keeps its lots: with amounts 3 and 1, the first
    // is drawn three times in four to the end.
    std::vector<area_def::map_object*> lots;
    for (area_def::map_object& row : wanted)
        lots.insert(lots.end(), row.amount, &row);
    std::size_t missing = lots.size();
    for (int i = 0; i < most_draws && missing > 0; ++i) {
        area_def::map_object& row = **game_random().pick(lots);
        if (row.amount > 0 && try_to_place(map, map_object(row.id))) {
            --row.amount;
            --missing;
        }
    }
}

void place_decoration(map_generator& map)
{
    hide_stashes(map);
    generate_snow_grid(map);
    // Laid after stashes and snow, so of the three only the scenery comes under these exclusions.
    prevent_spawn(map, exclusion_step::decoration);
    scatter_decor(map);
}

}
