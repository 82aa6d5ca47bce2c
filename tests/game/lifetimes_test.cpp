/*
 * Checks how long state lives, be it that of a room, a game or a whole run of the program, and how
 * registered kinds and listeners are called. Most tests build a small scene from a text map,
 * change state or register handlers, then step frames or cause events and look at what was left or
 * heard.
 */
#include "core/lifetime.h"
#include "dialogue/story_actions.h"
#include "engine/world/rooms.h"
#include "game/folders.h"
#include "game/menu/leaving.h"
#include "game/menu/pause.h"
#include "game/raid/departure.h"
#include "game/saves/save_slots.h"
#include "inventory/placements.h"
#include "mods/mod_events.h"
#include "mods/mod_reports.h"
#include "player/player.h"
#include "progression/experience.h"
#include "scene.h"
#include "world/debug_mode.h"
#include "world/kind_register.h"
#include "world/room_services.h"
#include "world/seeds.h"

#include <doctest/doctest.h>

#include <cstdlib>

namespace {

// Three rows, split by two spaces. The tests hand the marks P and a to put() to name a cell.
constexpr const char* small_room = "#####  #P.a#  #####";

std::uint32_t first_raid_seed()
{
    running_game game;
    // A seed set from outside would give both runs the same raid, so it goes before the start.
    unsetenv("MORVAST_SEED");
    game.start_again();
    game.enter_menu();
    saveslot_new();
    go_to_map(area_id::forest);
    REQUIRE(game.reach(raid_room));
    return map_seed();
}

}

TEST_CASE("a second game in the same run finds nothing of the first")
{
    scene game(small_room);
    general_debug() = true;
    story_actions_done()[3] = true;
    experience().xp = 50;
    this_room().function_queue_step.push_back([] { FAIL("work of the first game's room ran later"); });
    game_pause();
    exit_to_main_menu();
    REQUIRE(game.reach(menu_room));
    CHECK(this_room().function_queue_step.empty());
    CHECK_FALSE(story_actions_done()[3]);

    saveslot_assign(2);
    saveslot_new();
    REQUIRE(game.reach(hub_room));
    game.step(2);
    CHECK(experience().xp == 0);
    // Debug mode belongs to the run of the program: it outlasts a new game, but not a new start.
    CHECK(general_debug());
    game.start_again();
    CHECK_FALSE(general_debug());
}

TEST_CASE("every start of the program leads to another first raid") { CHECK(first_raid_seed() != first_raid_seed()); }

TEST_CASE("one folder brings a kind with its class and collision rule, and a name without a kind stops the start")
{
    struct thorn : instance {
        int pricks = 0;
    };
    static constexpr kind_list kinds[] = {{{.sprite = "s_solid"}, "thorn"}};
    static constexpr kind_class classes[] = {{"thorn", class_of<thorn>}};
    static constexpr collision_rule collisions[] = {
        {"thorn", "player", [](instance& self, instance&) { ++static_cast<thorn&>(self).pricks; }},
    };
    scene game(small_room);
    const game_folder thorns{.kinds = kinds, .classes = classes, .collisions = collisions};
    register_kinds(std::array{&thorns});
    // The cast throws if the kind wasn't made with its class. The thorn is in the player's cell,
    // so three frames give three pricks.
    const auto& bush = dynamic_cast<thorn&>(game.put("thorn", 'P'));
    game.step(3);
    CHECK(bush.pricks == 3);

    const game_folder misspelt{.never_culled = "thron"};
    CHECK_THROWS_AS(register_kinds(std::array{&misspelt}), fatal_error);
}

TEST_CASE("listeners hear of moves and healing, but not of an instance that an earlier one destroyed")
{
    scene game(small_room);
    std::string heard;
    for (const mod_event event : {mod_event("item_removed"), {"item_dropped"}, {"equipment_changed"}, {"player_healed"}})
        mods_listen(event, [&heard, event](std::span<const value>) { heard += std::string(mod_event_names[event.index]) + " "; });

    mods_inventory_transfer(key("bread"), 1, placement::grid, placement::armor);
    // The exchange also empties the text, so the next check sees only its own events.
    CHECK(std::exchange(heard, "") == "equipment_changed ");
    mods_inventory_transfer(key("bread"), 1, placement::grid, placement::other_side);
    CHECK(std::exchange(heard, "") == "item_removed item_dropped ");

    player& patient = *local_player();
    patient.wound = 10;
    patient.hp = patient.hp_max_total - 15;
    // 15 points are missing, but the wound blocks 10 of them, so 5 of the 50 can be healed. The
    // second call heals 0 and must raise no event.
    CHECK(mods_player_heal(patient, 50) == 5);
    CHECK(mods_player_heal(patient, 50) == 0);
    CHECK(heard == "player_healed ");

    // Listeners are called in the order in which they registered, so this one destroys the tree
    // before the next one's turn.
    mods_listen("npc_spawned", [](std::span<const value> given) { destroy(given[0].instance()); });
    mods_listen("npc_spawned", [](std::span<const value>) { FAIL("heard of an instance that is gone"); });
    const instance& tree = game.put("tree", 'a');
    mods_perform_event_about(tree, "npc_spawned", tree, "dummy");
    CHECK(tree.has_gone());
}
