/*
 * Checks the countdown of an extraction point, in a whole built map and in a tiny scene. The first
 * test counts the events sent to mods while the player comes, leaves and returns; the second reads
 * the timer itself and shows what sets it back.
 */
#include "dialogue/story_actions.h"
#include "game/menu/quit_prompts.h"
#include "game/raid/raid_result.h"
#include "mods/mod_events.h"
#include "player/local_player.h"
#include "player/player.h"
#include "scene.h"
#include "survey.h"
#include "world/families.h"
#include "worldgen/objects/extraction_point.h"

#include <doctest/doctest.h>

namespace {

struct exit_events {
    int started = 0, cancelled = 0, extracted = 0;

    exit_events()
    {
        // The listeners hold a pointer to this object, so it must stay in place while events can
        // come.
        mods_listen("extraction_started", [this](auto) { ++started; });
        mods_listen("extraction_cancelled", [this](auto) { ++cancelled; });
        mods_listen("raid_extracted", [this](auto) { ++extracted; });
    }
};

}

TEST_CASE("five seconds beside an exit end the raid, once")
{
    map_survey game;
    const exit_events events;
    game.build(area_id::forest, 1);
    destroy_all(family::npc_parent, farewell::quiet);
    destroy_all(kind_by_name("train"));
    game.go_in();
    player& me = *local_player();
    player_set_local_state(player_state::move);
    const point exit = first(extraction_point_kind)->position();

    // Through a door and back: far enough for everything else around the exit to fall asleep.
    me.set_position(exit);
    // Less than the 300 steps of five seconds, so leaving now cancels the countdown.
    game.step(200);
    me.set_position({2400, 2400});
    game.step(40);
    me.set_position(exit);
    // A second exit in the same place: both count down, which makes three starts with the one
    // before. The raid must still end just once.
    create(extraction_point_kind, exit);
    game.step(299);
    CHECK_FALSE(exists(family::exit_screen));
    CHECK(events.started == 3);
    CHECK(events.cancelled == 1);

    game.step(5);
    const exit_screen* result = first_as<exit_screen>(family::exit_screen);
    REQUIRE(result);
    CHECK(result->survived);
    CHECK(events.extracted == 1);
    CHECK(last_run_succeeded());
    CHECK(story_actions_done()[3]);
}

TEST_CASE("an exit doesn't count for a player who is dead, in the inventory or still on the train")
{
    scene room("P.x");
    const auto& exit = dynamic_cast<extraction_point&>(room.put("extraction_point", 'x'));
    room.step(100);
    REQUIRE(exit.timer_exit == 100);
    SUBCASE("dead") { local_player()->hp = 0; }
    SUBCASE("in the inventory") { player_set_local_state(player_state::inventory); }
    SUBCASE("passing by on the train") { player_set_local_state(player_state::start); }
    // One step is enough to set the timer back from 100 to 0; it isn't merely paused.
    room.step();
    CHECK(exit.timer_exit == 0);
}
