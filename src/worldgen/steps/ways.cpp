// The railway that brings the player, its stop, and the roads. All in cells of 96 px.

#include "quests/quest_state.h"
#include "worldgen/steps/cells.h"
#include "worldgen/steps/steps.h"
#include "worldgen/templates/indoor_tiles.h"

namespace worldgen {

namespace {

constinit kind_ref train_stop{"train_stop"};

int rail_row(const map_generator& map)
{
    const int rows = map.grid_train.rows();
    switch (map.area) {
    case area_id::forest: {
        const int off_the_middle = draw_whole(10, 13);
        return rows / 2 + (draw_whole(0, 1) ? off_the_middle : -off_the_middle);
    }
    case area_id::makeshift_camp: return 3 + map.makeshift_camp_outpost_y / way_size;
    case area_id::industrial_area: return 42;
    case area_id::swamp: return rows / 3 * 2;
    case area_id::mall: return 44;
    case area_id::city: return 47;
    case area_id::power_plant: return 26;
    default: return 0;
    }
}

// The train comes in from beyond the right edge. The city's layout brings its own rails.
void lay_rails(map_generator& map)
{
    if (map.area == area_id::prologue)
        return;
    map.train_start_x = map.grid_train.columns();
    map.train_start_y = rail_row(map);
    if (map.area != area_id::city)
        fill(map.grid_train, area_of({0, map.train_start_y}, map.grid_train.columns()), paved);
}

// Down from the top edge, with a jog of one cell now and then and at least three straight moves after each.
void walk_road(map_generator& map, int first_column)
{
    constexpr int moves = 250, moves_between_jogs = 4;
    cell place{first_column, 0};
    int until_next_jog = 0;
    for (int move = 0; move < moves; ++move) {
        map.grid_strada.set(place, paved);
        until_next_jog = std::max(until_next_jog - 1, 0);
        if (draw_chance(25) && until_next_jog == 0) {
            place.column += draw_whole(0, 1) ? -1 : 1;
            until_next_jog = moves_between_jogs;
        } else {
            ++place.row;
        }
    }
}

void clear_ground(map_generator& map, cell way, code use)
{
    fill(map.grid_map, block_of(way, tiles_a_way / 2), walkable);
    fill(map.grid_building, block_of(way, tiles_a_way), use);
}

// Roads below the outdoor map are left alone.
template <typename Visit> void each_road(const map_generator& map, Visit visit)
{
    each_cell(whole(map.grid_train), [&](cell way) {
        if (map.is_road(way))
            visit(way);
    });
}

tile road_tile(const neighbours& road)
{
    constexpr tile across = 1, upright = 5, worn_across = 12, worn_upright = 14;  // two worn looks each
    constexpr tile by_pattern[16] = {0, 0, 0, upright, 0, 7, 3, 11, 0, 6, 2, 8, across, 9, 10, 4};
    const tile plain = by_pattern[road.pattern()];
    tile chosen = plain;
    if (plain == across || plain == upright)
        for (const tile look : {0, 1})
            if (draw_chance(20))
                chosen = (plain == across ? worn_across : worn_upright) + look;
    return chosen;
}

// Weeds break through asphalt, but no daisies.
void mow_flowers(const map_generator& map, cell way)
{
    const tile flowers = detail_by_name("flowers");
    each_cell(block_of(way, tiles_a_way), [&](cell c) {
        if ((map.layer_floor_detail->get(c) & tile_index_mask) == flowers)
            map.layer_floor_detail->set(c, 0);
    });
}

void autotiling_road(map_generator& map)
{
    each_road(map, [&](cell way) {
        clear_ground(map, way, reserved);
        mow_flowers(map, way);
        if (const tile piece = road_tile({way, [&](cell next) { return map.is_road(next); }}))
            map.layer_tileset_road->set(way, piece);
    });
}

void tile_rail(map_generator& map, cell way)
{
    constexpr tile across = 1;
    clear_ground(map, way, occupied);
    if (map.grid_train.get(way) != paved)  // a template's rail comes with its tile
        return;
    const cell_area block = block_of(way, tiles_a_way);
    fill(map.grid_floor2, {block.left, block.top + 1, block.right, block.bottom - 1}, floor_kind::rail_bed);
    map.layer_tileset_railroad->set(way, across);
}

int stop_column(const map_generator& map)
{
    const int columns = map.grid_train.columns();
    if (map.area == area_id::industrial_area)
        return columns / 2 + draw_whole(-10, 10);
    if (map.area == area_id::power_plant)
        return 5;
    const int anywhere = draw_whole(10, columns - 10);
    if (map.area == area_id::makeshift_camp)  // far from the outpost, while it is the enemy's
        return quest_is_complete("kill_orel") ? draw_whole(20, columns - 10) : columns - 10;
    return map.area == area_id::city ? 47 : anywhere;
}

}

void terrain_railroad_strada(map_generator& map)
{
    lay_rails(map);
    int road_offsets[4];  // at the top, left, bottom and right edge; only the top has a road
    for (int& offset : road_offsets)
        offset = draw_whole(-10, 10);
    if (map.area == area_id::makeshift_camp)
        walk_road(map, map.grid_strada.columns() / 2 + road_offsets[0]);
    each_road(map, [&](cell way) { clear_ground(map, way, reserved); });
}

void autotiling_road_railroad(map_generator& map)
{
    // The layouts of the other maps bring finished road tiles.
    if (map.area == area_id::forest || map.area == area_id::makeshift_camp || map.area == area_id::swamp
        || map.area == area_id::prologue)
        autotiling_road(map);
    each_cell(whole(map.grid_train), [&](cell way) {
        if (map.is_rail(way))
            tile_rail(map, way);
    });
}

void fermata_treno(map_generator& map)
{
    constexpr int clearing = 20;  // radius, in cells of 16 px
    map.train_stop_x = stop_column(map);
    map.train_stop_y = map.train_start_y;
    map.grid_building.fill_disk(map.train_stop_x * tiles_a_way, map.train_stop_y * tiles_a_way, clearing, reserved);
    create(train_stop, {(map.train_stop_x + 0.5) * way_size, (map.train_stop_y + 0.5) * way_size});
}

}
