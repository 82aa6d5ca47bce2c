/*
 * Plays quest objects in a running game and checks what they leave in the quest log, on the
 * minimap and on the player. Cases about generated raids write quests into log slots first and
 * then depart, because what is placed on the map follows from the log. Others put one object down
 * beside the player, let some steps pass and look for its effect. The case about walkable ground
 * drives the map generator directly and halts it between two steps to alter the grid.
 */
#include "quest_walker.h"

#include "dialogue/story_actions.h"
#include "engine/space/collision.h"
#include "game_ui/hud/speech_text.h"
#include "game_ui/minimap/markers.h"
#include "inventory/inventory.h"
#include "player/interact/interact.h"
#include "player/player.h"
#include "quests/quest_database.h"
#include "quests/quest_objects.h"
#include "survey.h"
#include "world/families.h"
#include "world/raid_tally.h"
#include "world/room_services.h"
#include "worldgen/steps/walking_range.h"

#include <doctest/doctest.h>

namespace {

instance* any(const char* kind) { return first(kind_by_name(kind), who::asleep_too); }
int how_many(const char* kind) { return count(kind_by_name(kind), who::asleep_too); }

instance& put_beside_the_player(const char* kind, double pixels)
{
    return create(kind_by_name(kind), local_player()->position() + point{pixels, 0});
}

// Assigns the whole slot, so progress left from an earlier use falls back to its defaults; set
// amount_now after this call, not before.
void hold_quest(int slot, const char* id) { quest_slots()[slot] = {.id = id, .giver = "barman"}; }

}

TEST_CASE_FIXTURE(quest_walker, "the mall has a way out behind its substation, and only the assassins who still live")
{
    give("repair_power_grid");
    hold_quest(0, "bridge_to_zazuz");
    hold_quest(1, "kill_assassins");
    // The second target already counts as killed, so the raid must bring assassins 1 and 3 and
    // leave out 2.
    quest_slots()[1].amount_now[1] = 1;
    depart(area_id::mall);
    CHECK(how_many("crimson_soldier_quest_assassins_1") == 1);
    CHECK(how_many("crimson_soldier_quest_assassins_2") == 0);
    CHECK(how_many("crimson_soldier_quest_assassins_3") == 1);

    const std::vector<point>& exits = minimap_markers_now().extractions;
    // An exit under the ground has a y beyond the map's height, which tells it from those on the
    // surface.
    const auto below_ground = std::ranges::find_if(exits, [](point exit) { return exit.y > raid_map()->map_height; });
    REQUIRE(below_ground != exits.end());
    work_on(*quest_objective_at(0, 0));
    extract(*below_ground);
    CHECK(quest_tasks_done("bridge_to_zazuz"));
}

TEST_CASE_FIXTURE(quest_walker, "a spy who was killed but not searched is marked again, for his dog tag")
{
    hold_quest(0, "eliminate_the_spy");
    quest_slots()[0].amount_now[0] = 1;
    depart(area_id::makeshift_camp);
    CHECK(any("green_army_spy"));
    REQUIRE(minimap_markers_now().objectives.size() == 1);
    CHECK(quest_objective_at(0, minimap_markers_now().objectives[0].objective_index)->is_open());
}

TEST_CASE("targets are put only on ground that can be walked to")
{
    constexpr int cells_from_the_stop = 20;
    map_survey game;
    quest_def quest{.id = "q"};
    // Seven targets in a quest that stands in four slots make the 28 that are counted below.
    quest.objective.assign(7, quest_create_contract(kind_by_name("green_army_quest_war"), 1));
    quest_add(quest);
    for (int slot = 0; slot < 4; ++slot)
        hold_quest(slot, "q");
    quest_save();
    int seed = 0, cut = 0;
    // Seeds are tried until the wall falls in the left three quarters of the grid: at a width of
    // 200 cells, a cut of 150 or more is turned down.
    do
        cut = worldgen::train_stop_of(game.build(area_id::forest, ++seed, 14)).column + cells_from_the_stop;
    while (cut >= raid_map()->grid_tile_w * 3 / 4);  // there would be little land behind the wall
    map_generator& map = *raid_map();
    // The wall goes in after step 14 and before step 15, from the top row to the bottom one, so it
    // parts the land beyond it from the train stop.
    map.grid_tile.fill(cut, 0, cut, map.grid_tile_h - 1, worldgen::wall);
    game.build_until(15);
    CHECK(how_many("green_army_quest_war") == 28);
    for (const instance& target : each(kind_by_name("green_army_quest_war"), who::asleep_too))
        CHECK(target.x() < cut * worldgen::tile_size);
}

TEST_CASE_FIXTURE(looter, "the sealed letter waits for room in the pack, and can be had once")
{
    go_out();
    put_beside_the_player("npp_letter_mv2", 4);
    // With no cell free, the held key must leave the letter lying where it is.
    fill(*inventory_get_items(), placement::grid);
    step(40);
    hold('F', 2);
    step(5);
    CHECK(any("npp_letter_mv2"));

    inventory_get_items()->items.clear();
    step(40);
    hold('F', 2);
    step(5);
    CHECK(inventory_get_total_of_item("letter_mv2") == 1);
    CHECK_FALSE(any("npp_letter_mv2"));

    // One letter has been had, so a second must vanish by itself; no key is pressed here.
    put_beside_the_player("npp_letter_mv2", 4);
    step(31);
    CHECK_FALSE(any("npp_letter_mv2"));
}

TEST_CASE_FIXTURE(looter, "a record of the laboratory reads itself out")
{
    go_out();
    const instance& record = put_beside_the_player("interact_lab_elevator_room_experiment_1", 8);
    step(2);
    hold('F', 2);
    step(2);
    const speech_text* const line = first_as<speech_text>(kind_by_name("npc_draw_text"));
    REQUIRE(line);
    CHECK(line->text_id == 221);
    CHECK(line->id_che_parla == record.id());
}

TEST_CASE_FIXTURE(looter, "the guitar plays until its room is left")
{
    const asset_id guitar = sound_by_name("snd_radio_guitar");
    go_out();
    REQUIRE_FALSE(is_playing(guitar));
    put_beside_the_player("quest_battery_camera_music_player", 16);
    step(2);
    CHECK(is_playing(guitar));
    come_home(true);
    CHECK_FALSE(is_playing(guitar));
}

TEST_CASE_FIXTURE(looter, "the Corporation's trader stands in the bunker of a save that has let him in")
{
    CHECK_FALSE(any("crimson_trader_bunker"));
    story_actions_done()[story_crimson_bunker_taken] = true;
    put_beside_the_player("crea_cc_bunker", 32);
    step(2);
    CHECK(how_many("crimson_trader_bunker") == 1);
    CHECK_FALSE(any("crea_cc_bunker"));
}

TEST_CASE_FIXTURE(looter, "the blast at a lair kills within its radius, and only while it lasts")
{
    go_out();
    instance& blast = put_beside_the_player("quest_destroy_ghoul_lair_esplosione", 140);
    // A timer of 1 runs out at once, so the blow falls while the player is 140 pixels away and
    // spares him. Moved to 100 pixels afterwards, the blast does no harm until the timer is set
    // again.
    blast.set_timer(lair_explosion::timer_blow, 1);
    step(45);
    blast.set_position(local_player()->position() + point{100, 0});
    step(2);
    REQUIRE(local_player()->hp > 0);
    blast.set_timer(lair_explosion::timer_blow, 1);
    step(3);
    CHECK(local_player()->hp <= 0);
    CHECK(raid_tally_now().last_damage_source == "quest_explosion");
}

TEST_CASE_FIXTURE(looter, "ghouls that sleep around a dead player still hold the lighthouse")
{
    go_out();
    hold_quest(0, "clear_swamp");
    auto& wave = dynamic_cast<swamp_ghoul_wave&>(put_beside_the_player("spawner_ghoul_quest_swamp", 60));
    put_beside_the_player("enemy_ghoul", 100);
    // No ghoul is left to come, so the one put down at 100 pixels is what keeps the quest in
    // progress.
    wave.remaining = 0;
    this_room().disattiva = true;  // the test room has no culling of its own
    step(2);
    REQUIRE(check_quest_in_corso("clear_swamp") == 1);
    player_damage_local(std::numeric_limits<double>::infinity());
    step(60);
    CHECK(check_quest_in_corso("clear_swamp") == 1);
}
