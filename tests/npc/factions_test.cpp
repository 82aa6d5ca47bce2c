/*
 * Drives the standings between factions through gains, joins, saves and loads, and checks what is
 * left after each. A plain change of standing lives in memory until faction_save writes it to the
 * database, and faction_load goes back to what is stored there. Some tests put JSON straight into
 * that database to act as a save in an older layout.
 */
#include "quests/factions.h"

#include "core/json.h"
#include "dialogue/end_game.h"
#include "foundation/save_database.h"
#include "mods/mod_events.h"
#include "scene.h"

#include <doctest/doctest.h>

namespace {

struct new_game : scene {
    new_game() : scene("###\n#P#\n###") {}
};

double standing(faction_id with) { return faction_get_rep(factions::player, with); }
void store(const char* name, const char* json) { db_write_ext("general", "factions", name, json_parse(json).content); }

}

TEST_CASE_FIXTURE(new_game, "an army likes a stranger only so far, and joining it is for good")
{
    CHECK(get_relation(factions::horizon, factions::horizon) == relation::friendly);
    CHECK(get_relation(factions::horizon, factions::player) == relation::hostile);
    faction_add_rep(factions::green_army, factions::player, 900);
    faction_add_rep(factions::player, factions::loners, 900);
    // From 300 this gives 449.99, just short of the 450 at which the join further down succeeds.
    faction_add_rep(factions::player, factions::crimson, 149.99);
    CHECK(standing(factions::green_army) == 599);
    CHECK(standing(factions::loners) == 1000);
    CHECK_FALSE(faction_join(factions::crimson));

    faction_set_rep(factions::player, factions::crimson, 450);
    std::string heard;
    // Listening starts after the standing was set, so the text holds what the join alone causes:
    // one event, with the old and the new standing.
    mods_listen("reputation_changed", [&](auto given) { heard += join_text({given[0], " ", given[1], " ", given[2]}); });
    CHECK(faction_join(factions::crimson));
    CHECK(heard == "Green Army 599 249");

    // Nothing called faction_save, so the join has to store its own outcome.
    init_factions();  // as after a crash
    faction_load();
    CHECK(faction_joined() == factions::crimson);
    faction_add_rep(factions::player, factions::green_army, 900);
    faction_add_rep(factions::player, factions::crimson, 900);
    CHECK(standing(factions::green_army) == 249);
    CHECK(standing(factions::crimson) == 1000);
    CHECK_FALSE(faction_join(factions::green_army));

    end_game_choice() = 35;
    faction_add_rep(factions::player, factions::green_army, 900);
    CHECK(standing(factions::green_army) == 1000);
}

TEST_CASE_FIXTURE(new_game, "a grudge lasts for the room, and what was not saved is lost")
{
    faction_set_rep_temp(factions::loners, factions::player, 0);
    CHECK(get_relation(factions::player, factions::loners) == relation::hostile);
    CHECK(get_relation_permanent(factions::player, factions::loners) == relation::neutral);
    // This loss is not saved, so the load brings back 300 and also drops the temporary grudge.
    faction_add_rep(factions::player, factions::loners, -1);
    faction_load();
    CHECK(faction_get_rep_temp(factions::loners, factions::player) == 300);

    faction_add_rep(factions::player, factions::loners, -1);
    faction_save();
    faction_add_rep(factions::player, factions::loners, -50);
    faction_load();
    CHECK(faction_get_rep_temp(factions::loners, factions::player) == 299);
}

TEST_CASE_FIXTURE(new_game, "older saves give their standings and nothing else; a mod's faction outlives a new game")
{
    init_factions();
    faction_create("Monks");
    faction_set_rep("Monks", factions::player, 700);
    faction_load();
    CHECK(standing("Monks") == 700);

    // The rep_hit in here has to be ignored, and a number in place of an object must not stop the
    // load.
    store("struct", R"({"Player": {"relationship": {"Loners": 410}}, "Loners": {"rep_hit": -99}, "Bandits": 3})");
    faction_load();
    CHECK(standing(factions::loners) == 410);
    CHECK(faction_get_rep_hit(factions::loners) == -1);

    store("struct", "null");
    // Index 0 is the player and 1 the loners, hence 520. Factions beyond this small table still
    // need their usual standings.
    store("relationships", "[[1000, 520], [520, 1000]]");
    faction_load();
    CHECK(standing(factions::loners) == 520);
    CHECK(standing(factions::all_friend) == 1000);
    CHECK(faction_get_rep(factions::watcher, factions::watcher) == 1000);
    faction_save();
    CHECK(db_read_ext("general", "factions", "relationships").number() == -1);
}
