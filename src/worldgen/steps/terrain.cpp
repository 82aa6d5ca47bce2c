// Lays out open ground and rock, and patches of bare earth.

#include "quests/quest_state.h"
#include "worldgen/indoor_band.h"
#include "worldgen/steps/cells.h"
#include "worldgen/steps/steps.h"
#include "worldgen/templates/building_templates.h"

namespace worldgen {

namespace {

// Decides which ground is open and which stays rock. terrain_floor puts down the base tiles, then
// lay_out picks one layout for the area, and the exclusions follow. A layout combines ready-made
// templates, cells opened in the coarse grid_map, tunnels that carve digs with the settings below,
// and rectangles marked occupied in grid_building. terrain_floor2 is a separate, later step that
// strews patches over grid_floor2 and changes neither of the other grids.
struct walkers {
    int radius;  // of the tunnel and of a move, in cells of 32 px
    int moves;
    double pull;  // percent of the moves that take the walker's own heading
};

// Eight walkers leave the middle. Their headings spread them over the map; their aimless moves make the tunnels wide and winding.
void carve(map_generator& map, const walkers& team)
{
    constexpr int margin = 12;
    // Keeps the whole disk, not just its centre, 12 cells away from the edge: a radius of 4 holds
    // the walker 16 cells in.
    const int nearest_edge = team.radius + margin;
    for (int heading = 0; heading < 360; heading += 45) {
        point place{double(map.grid_map_w / 2), double(map.grid_map_h / 2)};
        // The result is dropped, but the draw moves the random source on. Without it the same seed
        // would give another map.
        draw_whole(0, 360);
        for (int move = 0; move < team.moves; ++move) {
            map.grid_map.fill_disk(place.x, place.y, team.radius, walkable);
            // Drawn even when the heading wins, so each move takes the same number of draws. A
            // move is as long as the radius, so neighbouring disks overlap and the tunnel has no
            // gaps. With 750 moves and a pull of 6, about 45 moves follow the heading.
            const int aimless = draw_whole(0, 360);
            const point next = place + step_towards(draw_chance(team.pull) ? heading : aimless, team.radius);
            // Each axis is tested alone, so a walker at the margin slides along it instead of
            // stopping.
            if (next.x >= nearest_edge && next.x <= map.grid_map_w - nearest_edge)
                place.x = next.x;
            if (next.y >= nearest_edge && next.y <= map.grid_map_h - nearest_edge)
                place.y = next.y;
        }
    }
}

void lay_out_forest(map_generator& map)
{
    constexpr cell_area village{130, 113, 187, 171};
    building_deserialize("r_b_forest_layout", 0, 0);
    map.grid_map.fill_disk(map.grid_map_w / 2, map.grid_map_h / 2, 30, walkable);
    // grid_building counts in tile cells, half as wide as those of grid_map, so the clearing above
    // has a radius of 60 in this unit. Ponds and scenery stay off occupied cells.
    fill(map.grid_building, village, occupied);
    carve(map, {.radius = 4, .moves = 750, .pull = 6});
}

void lay_out_makeshift_camp(map_generator& map)
{
    constexpr int width = map_generator::makeshift_camp_outpost_w / tile_size;
    constexpr int height = map_generator::makeshift_camp_outpost_h / tile_size;
    const cell outpost{map_generator::makeshift_camp_outpost_x / tile_size, map.makeshift_camp_outpost_y / tile_size};
    building_deserialize("r_b_makeshift_outpost", outpost.column, outpost.row);
    // Halving turns tile cells into grid_map cells. The extra cell on the size makes up for what
    // the divisions cut off, so the opening covers the outpost.
    fill(map.grid_map, area_of(outpost / 2, width / 2 + 1, height / 2 + 1), walkable);
    fill(map.grid_building, area_of(outpost, width + 1, height + 1).grown(5), occupied);
    carve(map, {.radius = 5, .moves = 220, .pull = 4});
}

void lay_out_industrial_area(map_generator& map)
{
    fill(map.grid_map, {21, 15, 129, 129}, walkable);
    // Shares column 129 with the rectangle above, so the two openings join.
    fill(map.grid_map, {129, 15, 144, 36}, walkable);
    building_deserialize("r_b_industrial_area_road", 0, 0);
    building_deserialize(quest_is_complete("bridge_to_zazuz") ? "r_b_industrial_boat_2" : "r_b_industrial_boat_1", 186, 30);
    carve(map, {.radius = 5, .moves = 75, .pull = 7});
    fill(map.grid_building, {216, 117, 261, 142}, occupied);
}

void lay_out_mall(map_generator& map)
{
    building_deserialize("r_b_mall_layout", 0, 0);
    fill(map.grid_map, {21, 12, 135, 126}, walkable);
    carve(map, {.radius = 5, .moves = 650, .pull = 6});
}

const char* construction_site()
{
    // Tested first, so this outpost wins if both quests are complete.
    if (quest_is_complete("zazuz_outpost_ga"))
        return "r_city_construction_outpost_ga";
    return quest_is_complete("zazuz_outpost_cc") ? "r_city_construction_outpost_cc" : "r_city_construction";
}

void lay_out_city(map_generator& map)
{
    // Everything is open from the start, so the city needs no walkers.
    map.grid_map.clear(walkable);
    building_deserialize("r_city_layout_3", 0, 0);
    building_deserialize_indoor("r_i_city_subway", 1, 301, indoor_margin, 0, 150, 120);

    // The ground is given apart from the origin because the two can differ: the first template
    // starts at 156, 114, but its occupied ground at 158, 116.
    const auto build = [&](const char* name, cell origin, const cell_area& ground) {
        building_deserialize(name, origin.column, origin.row);
        fill(map.grid_building, ground, occupied);
    };
    build("r_city_fancy_1", {156, 114}, {158, 116, 228, 229});
    build("r_city_fire_station", {234, 174}, {234, 174, 260, 197});
    build(draw_whole(0, 1) ? "r_city_police_station_bandit" : "r_city_police_station", {234, 138}, {234, 138, 266, 167});
    build(construction_site(), {235, 204}, {235, 204, 257, 227});
    build("r_city_warehouse", {264, 175}, {264, 175, 295, 228});
    build("r_city_park", {50, 120}, {50, 120, 149, 162});
}

void lay_out(map_generator& map)
{
    switch (map.area) {
    case area_id::forest: return lay_out_forest(map);
    case area_id::makeshift_camp: return lay_out_makeshift_camp(map);
    case area_id::industrial_area: return lay_out_industrial_area(map);
    case area_id::swamp: return map.grid_map.clear(walkable);
    case area_id::mall: return lay_out_mall(map);
    case area_id::city: return lay_out_city(map);
    case area_id::power_plant: building_deserialize("r_npp_layout", 0, 0); return fill(map.grid_map, {0, 0, 140, 140}, walkable);
    case area_id::prologue: return building_deserialize("r_prologue_layout", 0, 0);
    }
}

void lay_patch(map_generator& map, cell corner)
{
    const bool spares_concrete = map.area == area_id::mall || map.area == area_id::city;
    const floor_kind kind = map.area == area_id::swamp && draw_whole(0, 1) ? floor_kind::rail_bed : floor_kind::dirt;
    const int size = draw_whole(2, 5);
    // Each cell is rolled for on its own, which makes the outline ragged: a size of 4 fills about
    // 10 of 16 cells. The roll comes before the concrete test, so concrete does not change the
    // number of draws.
    for (int column = corner.column; column < corner.column + size; ++column)
        for (int row = corner.row; row < corner.row + size; ++row)
            if (draw_chance(60) && !(spares_concrete && map.grid_floor2.get(column, row) == floor_kind::concrete))
                map.grid_floor2.set(column, row, kind);
}

}

void terrain_floor(map_generator& map)
{
    each_cell(whole(map.grid_tile), [&](cell c) { map.layer_tileset_floor->set(c, map.plan.area_tileset_floor_box); });
    // The indoor band starts at the row right below the last row of the map.
    const cell_area band{0, map.grid_tile_h, map.g_indoor_w - 1, map.g_indoor_h - 1};
    each_cell(band, [&](cell c) { map.layer_tileset_floor_indoor->set(c, void_tile); });
    // Comes after the base tiles, which would otherwise cover any tile that a layout puts in the
    // same layers.
    lay_out(map);
    prevent_spawn(map, exclusion_step::terrain);
}

void terrain_floor2(map_generator& map)
{
    if (map.area == area_id::power_plant)
        return;
    // A patch fills about eight cells on average, so 2.5 percent covers a little under a fifth of
    // the ground, overlaps included.
    const double percent = map.area == area_id::swamp ? 5 : 2.5;
    each_cell(whole(map.grid_tile).grown(-1), [&](cell c) {
        if (draw_chance(percent))
            lay_patch(map, c);
    });
}

}
