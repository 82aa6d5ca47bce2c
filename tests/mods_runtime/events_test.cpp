// A mod that listens to everything hears each event from the game itself, with its arguments.

#include "autopilot.h"
#include "craftsman.h"
#include "fixture.h"
#include "gunnery.h"
#include "quest_walker.h"
#include "traffic_watch.h"
#include "training.h"

#include "ai/roaming/departures.h"
#include "ai/roaming/mod_interface.h"
#include "ai/roaming/places.h"
#include "ai/roaming/roaming.h"
#include "ai/roaming/roaming_off_screen.h"
#include "combat/bullets/npc_damage.h"
#include "core/text.h"
#include "crafting/repair.h"
#include "dialogue/services.h"
#include "dialogue/story_actions.h"
#include "engine/world/rooms.h"
#include "engine/world/sleep.h"
#include "environment/time/time_played.h"
#include "environment/weather/weather_runtime.h"
#include "foundation/difficulty.h"
#include "inventory/containers/container.h"
#include "inventory/inventory.h"
#include "inventory/loot_actions.h"
#include "items/item_getters.h"
#include "mods/event_reference.h"
#include "npc/actors/npc_setup.h"
#include "npc/npc_roster.h"
#include "player/item_use.h"
#include "player/loadout.h"
#include "player/player.h"
#include "player/sleep.h"
#include "progression/skills.h"
#include "quests/factions.h"
#include "quests/quest_log.h"
#include "quests/quest_offers.h"
#include "quests/quest_progress.h"
#include "world/families.h"
#include "worldgen/raid_map.h"

#include <regex>

namespace {

// As a fixture it is built before the test's body, so the mod is in place before the game object
// starts and even the first events are heard. Each event overwrites its own entry in heard and
// adds its name to order.
struct listener : modder {
    listener()
    {
        std::string script = "heard = {} order = \"\"\n";
        // Every "@" becomes the event's name. For "enter_hub" the handler fills heard.enter_hub
        // and appends "enter_hub " to order. The six parameters catch up to six arguments, and
        // those not passed stay undefined.
        for (const std::string_view event : mod_event_names)
            script += replace_all(R"(EventAssignFunction("@", function (a b c d e f) { heard.@ = [a b c d e f] order += "@ " }))",
                          "@", event)
                + "\n";
        add("ear", script);
    }

    // The arguments of the event's last time, parted by blanks, match the pattern. An instance shows as its object, or as "gone".
    static void expect(std::string_view event, const std::string& pattern)
    {
        const value given = variable("ear", "heard")[event];
        std::vector<std::string> words;
        // Stops at the first undefined argument, which is how the number of arguments passed is
        // found.
        for (std::size_t i = 0; !given.at(i).is_undefined(); ++i) {
            const instance* const object = find_instance(given.at(i));
            words.push_back(object ? facts_of(object->kind()).name : given.at(i).is_instance() ? "gone" : to_text(given.at(i)));
        }
        // An event heard without arguments gives "", one not heard gives "(never heard)". An empty
        // pattern therefore still fails when the event did not come.
        const std::string said = given.is_array() ? join(words, " ") : "(never heard)";
        INFO(std::string(event), ": ", said);
        // The whole text must match, with "#" standing for any number: "player 10 #" accepts
        // "player 10 90" but not "player 10".
        CHECK(std::regex_match(said, std::regex(replace_all(pattern, "#", "-?[0-9.]+"))));
        // Also holds the reference table to the game: the count of words heard must equal the
        // count of documented arguments. The event must have a row there, as the result of the
        // search is used unchecked.
        const std::string_view documented = std::ranges::find(mod_event_reference, event, &mod_event_row::name)->arguments;
        CHECK(words.size() == split_words(documented).size());
        // Forgets the event, so a later expect for the same name needs a new one. The order text
        // is not cleared.
        variable("ear", "heard").as_record()->erase(event);
    }

    // The events came one right after the other.
    static void expect_order(const std::string& pattern)
    {
        // Searches the order of the whole test so far, so a match may lie anywhere before this
        // call.
        const std::string order(variable("ear", "order").text());
        CHECK_MESSAGE(std::regex_search(order, std::regex(pattern)), pattern);
    }
};

}

TEST_CASE_FIXTURE(listener, "the events of a raid and of the errands after it")
{
    autopilot pilot;
    expect("enter_hub", "");
    expect_order("enter_hub player_spawn");
    pilot.depart(area_id::forest, 3);
    for (const char* plain : {"player_spawn", "enter_raid", "exit_train"})
        expect(plain, "");
    expect("map_generated", "1 map_generator");
    // The talk is over and its first argument no longer exists, hence "gone". The second is the
    // plain id.
    expect("dialogue_started", R"(gone capotreno)");
    expect("dialogue_ended", R"(gone capotreno)");

    REQUIRE(pilot.play_raid({.containers = 1, .hardy = true}).survived);
    expect("npc_spawned", R"(\w+ \w+)");
    expect("loot_generated", R"(\w+ \w+ \[.*\])");
    expect("container_opened", R"(\w+ \w+ 1)");
    expect("item_acquired", R"(\w+ #)");
    expect("extraction_started", "player gone 1");
    expect("raid_extracted", "player 1");
    pilot.come_home();
    expect("experience_gained", "# raid");

    pilot.run_errands();
    expect("trade_completed", "");
    expect("item_bought", R"(\w+ # \w+)");
    expect("item_sold", R"(\w+ # \w+)");
    // Goods move first, and trade_completed follows directly on the last removal. The bought and
    // sold events come after it.
    expect_order("(item_acquired )*(item_removed )+trade_completed (item_bought )*item_sold");
    CHECK(errors() == "");
}

TEST_CASE_FIXTURE(listener, "the events of the player's body and goods")
{
    craftsman game;
    // Using an item occupies the arms until arms_holder is empty again. Waiting for that keeps one
    // use from getting in the way of the next.
    const auto finish = [&] { game.until([] { return !local_player()->arms_holder; }); };
    const loot armor = game.give("armor_loner_0");
    game.open_inventory();
    game.quick_move(armor);
    game.close();
    expect("equipment_changed", "player armor slot no_item armor_loner_0");
    // Taking the durability to 0 breaks the armor, and leaves it at the 0 that the trader's repair
    // then starts from.
    player_loadout_set_durability(placement::armor, 0);
    expect("armor_broken", "player armor_loner_0");
    game.money() = 1e6;
    npc_dialogue_repair();
    expect("item_repaired", "armor_loner_0 0 100 trader");
    game.wear("makarov", placement::weapon_1).set_durability(60);
    loot_action_execute(game.give("repair_weapon1_low"), "Use");
    // The kit lifts 60 to 95, not to 100 as the trader and the workbench do, so the last word and
    // the numbers tell the ways of repair apart.
    expect("item_repaired", "makarov 60 95 kit");

    REQUIRE(player_use_item(game.give("water_bottle")));
    expect("item_removed", "water_bottle 1");
    expect("item_consumed", "water_bottle player");
    expect_order("item_removed item_consumed");
    finish();
    player_damage(10);
    expect("player_damaged", "player 10 #");
    REQUIRE(player_use_item(game.give("bandage")));
    finish();
    expect("medication_used", "bandage player");
    player_sleep(120);
    game.step(600);
    expect("sleep_completed", "player 120");
    expect("player_healed", "player # #");
    time_increment_hours(24);
    expect("day_changed", "# #");
    level_up_skill(legacy_skill::cooking, 1e6);
    expect("skill_level_up", "19 0 #");

    game.give_materials("bandage_sterilizzata");
    game.open_workbench("medication");
    REQUIRE((game.pick("bandage_sterilizzata") && game.choose("craft")));
    game.close();
    expect("craft_completed", "bandage_sterilizzata 3");
    REQUIRE(base_install(base_component::bed, 1));
    expect("base_module_built", "bed 1 0");
    // Finds the kit by its properties, so no item id is fixed here. The category is tested first,
    // so the upgrade getters are asked only about upgrade kits.
    const auto raises_bed = [](item_id kit) {
        return item_fits_category(kit, "upgrade_base_kit") && item_base_upgrade_get_id(kit) == "bed"
            && item_base_upgrade_get_lvl_req(kit) == 0;
    };
    loot_action_execute(game.give(*std::ranges::find_if(item_ids(), raises_bed)), "Use");
    expect("base_module_upgraded", "bed 0 1");
    // The workbench repair needs the workshop, the worn rifle and the scrap in the stash before
    // the bench is opened.
    build_module(base_component::workshop, 3);
    game.stash("mosin").set_durability(70);
    for (const char* scrap : {"scrap_material", "scrap_weapon"})
        game.stash(scrap, 20);
    game.open_workbench("repair_gear");
    REQUIRE((game.pick("mosin") && game.choose("craft")));
    game.close();
    expect("item_repaired", "mosin 70 100 crafting");

    game.go_out();
    arm_player("mosin", 2);
    game.press('2');
    game.step(200);
    expect("weapon_changed", "player 1 2 mosin");
    REQUIRE(player_use_item(game.give("grenade_flash")));
    finish();
    expect("grenade_thrown", R"(grenade\w+ grenade_flash player)");
    // Far more rifles than the player can carry, so that some land in a chest on the ground. The
    // drop is announced before the acquisition.
    inventory_add_item("mosin", 100);
    expect("item_dropped", R"(mosin # chest\w+)");
    expect_order("item_dropped item_acquired");
    // An exit placed on the player starts the extraction within five steps. Moving it 200 away
    // leaves him outside, and the next step must cancel.
    instance& exit = create(kind_by_name("extraction_point"), local_player()->position());
    game.step(5);
    exit.move_by(200, 0);
    game.step();
    expect("extraction_cancelled", "player extraction_point -1");
    player_damage(1000);
    game.step();
    expect("player_death", "");
    CHECK(errors() == "");
}

TEST_CASE_FIXTURE(listener, "the events of quests")
{
    quest_walker game;
    quest_assign_new("barman", "chemical_document");
    // Sets the barman's offer timer to its last step, so the newly assigned quest is on his list
    // after the two steps below.
    first(kind_by_name("tradr_bar"))->set_timer(npc::timer_quest_offers, 1);
    game.step(2);
    game.open_offers("tradr_bar");
    REQUIRE(game.accept("chemical_document"));
    game.leave_talk();
    expect("quest_accepted", "chemical_document barman");
    game.give("quest_documents_rotking");
    // The document was put straight into the player's goods, so the objectives have to be counted
    // again before the quest can become ready.
    quest_items_recount();
    game.step(200);
    expect("quest_ready_to_turn_in", "chemical_document");
    game.open_offers("tradr_bar");
    REQUIRE(game.turn_in("chemical_document"));
    expect("quest_completed", "chemical_document");
    expect("experience_gained", "# quest");
    expect("reputation_changed", R"(\w+ # #)");
    // The rewards are announced before the completion. The ".*" allows other events in between.
    expect_order("experience_gained .*reputation_changed .*quest_completed");

    // Written straight into the log, without being accepted. Removing it must still announce the
    // id that the slot holds.
    quest_slots()[0] = {.id = "of_an_old_version", .giver = "barman"};
    quest_log_remove(0);
    expect("quest_abandoned", "of_an_old_version");

    quest_slots()[0] = {.id = "old_man", .giver = "leader_faction1"};
    // This quest becomes ready through a story deed and not an item, and the same recount notices
    // it.
    story_actions_done()[story_forest_trader_killed] = true;
    quest_items_recount();
    expect("quest_ready_to_turn_in", "old_man");
}

TEST_CASE_FIXTURE(listener, "the events of roaming groups and of the weather")
{
    traffic_watch game;
    // Both settings serve the looting below: bodies may be claimed, and they have something on
    // them.
    difficulty_set("npc_claim_bodies", true);
    difficulty_set("npc_loot_amount", 1);
    game.enter(area_id::forest, 3);
    game.put_player({room_width() / 2, raid_map_height() / 2});
    game.wait(1);
    ai::roaming_room_state& state = ai_roaming_state();
    // Only waits. Its result is not used, because the expect after it reports "(never heard)" if
    // the wait ran out.
    const auto hears = [&](const char* event) {
        return game.wait_until([&] { return variable("ear", "heard")[event].is_array(); }, 90);
    };
    // Makes one arrival due at once, with a limit on living groups high enough not to hold it
    // back.
    state.arrivals->next_arrival_step = 0;
    state.arrivals->groups_left = 1;
    state.arrivals->max_living_groups = 100;
    hears("roaming_group_arrived");
    expect("roaming_group_arrived", R"(\{.*\})");

    REQUIRE(ai_roaming_mod_spawn_group("loner_1", ai_roaming_pick_cell_near(local_player()->position(), 100, 150).value())
                .is_record());
    ai::roaming_group& group = state.groups.back();
    // Keeps the group resting, so that its member is still near when the victim is created beside
    // him.
    group.rest_until_step = state.in_seconds(1000);
    game.wait(1);
    // A copy of the reference, not a reference into the list: it is used again after being erased
    // from the group's members.
    const ai::member_ref killer = group.members.at(0);
    npc& victim = npc_create_by_id("bandit_veteran", ai_roaming_pick_cell_near(killer->living()->position(), 16, 48).value());
    npc_damage(victim, 1e6, killer->living());
    expect("npc_damaged", R"(mod_npc # # \w+)");
    game.step();
    expect("npc_died", R"(gone bandit_veteran \w+ 0 # #)");
    // Waits for the looting, the later of the two events. The claim has been heard by then, so
    // both can be checked at once.
    hears("roaming_body_looted");
    expect("roaming_body_claimed", R"(\w+ chest\w+ # #)");
    expect("roaming_body_looted", R"(\w+ chest\w+ \[.*\] # #)");

    // Taken out of his group first, he leaves alone. The short timeout and the player's move to
    // the far side let him vanish soon.
    std::erase(group.members, killer);
    state.config.departure_timeout_seconds = 1;
    ai_roaming_member_depart(state, killer);
    game.leave_for_the_far_side();
    hears("npc_despawned");
    expect("npc_despawned", R"(gone \w+)");

    // The off-screen fight needs two living npcs who are asleep. A roster slot may hold nobody, so
    // the pointer is tested before its fields.
    std::vector<npc*> sleepers;
    for (const roster_slot& slot : raid_npc_roster())
        if (npc* const who = as_npc(slot.id.living()); who && who->is_asleep() && who->hp > 0)
            sleepers.push_back(who);
    REQUIRE(sleepers.size() >= 2);
    // Kept as an id because the pointer is no use once the loser is removed, while the id can
    // still be woken and asked whether it is gone.
    const instance_id loser = *sleepers[0];
    ai_roaming_kill_offscreen(*sleepers[0], *sleepers[1]);
    expect("npc_died", R"(\w+ \w+ -1 1 # #)");
    wake(loser);
    game.step(2);
    REQUIRE(is_gone(loser));
    // The expect above erased the entry, so an array here would mean that waking the dead npc had
    // announced his death a second time.
    CHECK_FALSE(variable("ear", "heard")["npc_died"].is_array());
    weather_force_radiation_rain();
    expect("weather_changed", R"(\w+ \w+)");
}
