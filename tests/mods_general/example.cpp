/*
 * Plays the example mod of the lucky crystal from its first frame to a reloaded slot. Drawing is
 * recorded, so the test judges by the pictures that reach the screen.
 */
#include "engine/graphics/recording.h"
#include "game/saves/save_slots.h"
#include "looter.h"
#include "modder.h"
#include "mods/mod_events.h"

#include <doctest/doctest.h>

namespace {

int times_drawn(std::string_view name) { return int(std::ranges::count(recorded(), name, &drawn::name)); }

}

TEST_CASE("the lucky crystal sparkles by its timer, and the slot remembers its splinters")
{
    modder mods;
    mods.copy(SOURCE_ROOT "/examples/lucky_crystal");
    looter game;
    record_drawing(true);
    game.step();
    CHECK(times_drawn("s_chest_cristallo_verde") == 1);
    CHECK(times_drawn("s_item_cristallo_verde_game") == 0);
    const int particles = times_drawn("particle");
    CHECK(game.until([&] { return times_drawn("particle") >= particles + 3; }, 120));

    game.leave_for(area_id::forest, 1);
    // Each performed event adds one splinter. The game is then started again, so the two pictures
    // drawn in the bunker can come only from the saved slot.
    mods_perform_event("raid_extracted");
    mods_perform_event("raid_extracted");
    game.come_home(true);
    game.start_again();
    game.enter_menu();
    REQUIRE((saveslot_resume() && game.reach(hub_room)));
    record_drawing(true);
    game.step(3);  // the first two frames in the bunker aren't drawn
    CHECK(times_drawn("s_item_cristallo_verde_game") == 2);
    CHECK(mods.errors().substr(0, 500) == "");
}
