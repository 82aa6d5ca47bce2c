/*
 * Describes the program's rooms as plans and registers them. A plan can give a size, the instances
 * placed in the room, and the hooks prepare and on_create. The raid uses prepare_played_room
 * directly as its hook, while the firing ground calls it first inside a hook of its own and then
 * lays a floor.
 */
#include "game/rooms.h"

#include "engine/world/layers.h"
#include "engine/world/rooms.h"
#include "engine/world/tiles.h"
#include "game/hub/hub_room.h"
#include "game/room_set_up.h"
#include "game/saves/slot_loading.h"
#include "world/location.h"
#include "worldgen/steps/cells.h"

using worldgen::tile_size;

namespace {

room_plan screen_room(const char* name, const char* kind)
{
    room_plan plan{.name = name, .width = 1920, .height = 1080};
    plan.placed = {{.kind = kind}};
    return plan;
}

room_plan raid()
{
    room_plan plan{.name = raid_room};  // the map sets its size
    plan.prepare = prepare_played_room;
    plan.placed = {{.kind = "map_generator"}};
    return plan;
}

// A floor of two by two tiles inside a ring of wall tops, where the solids stand.
void prepare_firing_ground()
{
    constexpr double floor_depth = 350;
    constexpr tile floor_tile = 384, wall_top = 134;
    prepare_played_room();
    create_layer("indoor_floor", floor_depth);
    // Counts whole tiles only, so a remainder of the room's size would stay without ground.
    const int columns = static_cast<int>(room_width()) / tile_size, rows = static_cast<int>(room_height()) / tile_size;
    tile_map& ground = create_tile_map("indoor_floor", {}, "ts_indoor", tile_size, columns, rows);
    for (int row = 0; row < rows; ++row)
        for (int column = 0; column < columns; ++column) {
            const bool inside = row > 0 && column > 0 && row < rows - 1 && column < columns - 1;
            // The parities pick one tile of the two by two pattern: column 3, row 2 gets 384 + 1 +
            // 0 = 385, and column 2, row 3 gets 384 + tiles_in_a_row.
            ground.set(column, row, inside ? floor_tile + column % 2 + row % 2 * tiles_in_a_row : wall_top);
        }
}

room_plan firing_ground()
{
    room_plan plan{.name = test_room, .width = 640, .height = 480};
    plan.placed = {{.kind = "player_room_spawn", .x = 280, .y = 240}, {.kind = "dummy", .x = 400, .y = 200},
        {.kind = "dummy", .x = 460, .y = 260}};
    // The top and bottom edges take the corners. The loop for the sides starts one tile down and
    // ends one tile short, so no corner gets two solids.
    for (double x = 0; x < plan.width; x += tile_size)
        for (const double y : {0.0, plan.height - tile_size})
            plan.placed.push_back({.kind = "solid", .x = x, .y = y});
    for (double y = tile_size; y < plan.height - tile_size; y += tile_size)
        for (const double x : {0.0, plan.width - tile_size})
            plan.placed.push_back({.kind = "solid", .x = x, .y = y});
    plan.prepare = prepare_firing_ground;
    plan.on_create = set_up_test_room;
    return plan;
}

}

void register_rooms()
{
    add_room(screen_room(boot_room, "logo_screen"));
    add_room(screen_room(menu_room, "main_menu"));
    add_room(hub_room_plan());
    add_room(raid());
    add_room(firing_ground());
    add_room({.name = "r_mod_empty"});
}
