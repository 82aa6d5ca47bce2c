/*
 * Turns a text map into a room plan, brings the game to the menu, adds the room and begins a new
 * game in it. begin_anew() can be called again later to play the same room from a new slot.
 */
#include "scene.h"

#include "core/clock.h"
#include "core/random.h"
#include "core/text.h"
#include "engine/world/rooms.h"
#include "foundation/save_database.h"
#include "game/room_set_up.h"
#include "game/saves/save_slots.h"
#include "game/saves/slot_loading.h"
#include "inventory/inventory_target.h"
#include "inventory/pre_raid_backup.h"
#include "world/location.h"

#include <algorithm>

scene::scene(std::string_view map, std::uint32_t seed, display_mode display) : running_game(display)
{
    constexpr double cell = 16;
    room_plan plan{.name = test_room, .width = 0, .height = 0};
    for (const std::string_view row : split_words(map)) {
        for (std::size_t column = 0; column < row.size(); ++column) {
            const point corner{column * cell, plan.height};
            // In the header's example 'P' stands at column 1 of row 1, so its corner is {16, 16}
            // and its middle {24, 24}. A mark that occurs twice keeps the later place.
            places_[row[column]] = corner + point{cell / 2, cell / 2};
            if (row[column] == '#' || row[column] == '=')
                plan.placed.push_back({.kind = row[column] == '#' ? "solid" : "solid_can_see", .x = corner.x, .y = corner.y});
        }
        plan.width = std::max(plan.width, row.size() * cell);
        plan.height += cell;
    }
    if (places_.contains('P'))
        plan.placed.push_back({.kind = "player_room_spawn", .x = place('P').x, .y = place('P').y});
    plan.prepare = [seed] {
        prepare_played_room();
        // Seeded last, so that nothing drawn while the room is prepared shifts the sequence.
        game_random().seed(seed);
    };
    plan.on_create = set_up_test_room;

    enter_menu();
    room_ = add_room(std::move(plan));
    begin_anew();
}

void scene::begin_anew()
{
    constexpr int until_motion_grid = 11;  // frames
    if (!is_in_menu()) {
        go_to_room(menu_room);  // or the room that ends would write into the new game
        step();
    }
    saveslot_new();
    db_write_ext("general", "Game time played", "seconds", days_of({2018, 1, 1, 12, 0, 0}));
    inventory_handle_pre_raid_backup(true);
    inventory_set_target_db_to_raid();
    go_to_room(room_);  // instead of the hub that a new game asks for
    step(1 + until_motion_grid);
}

// A mark that isn't on the map makes place() throw std::out_of_range.
instance& scene::put(std::string_view kind, char mark) const { return create(kind_by_name(kind), place(mark)); }
