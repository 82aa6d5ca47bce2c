/*
 * Plays quests through the traders' talk, the log and raids, and checks what is paid, counted,
 * offered and saved. Most cases run in a hub fixture: a quest is offered or written into the log,
 * goods are given, the recount turns goods into progress, and a turn-in pays. Log, offers, money
 * and inventory are shared game state, so the order of these calls matters: progress is seen after
 * a recount or after enough steps for the game to count by itself. Many cases then reload through
 * continue_after_crash, so that their last checks see what was stored and not what was in memory.
 */
#include "quest_walker.h"

#include "core/json.h"
#include "core/random.h"
#include "crafting/crafting_modes.h"
#include "crafting/tracking.h"
#include "dialogue/speakers.h"
#include "dialogue/story_actions.h"
#include "environment/time/restock.h"
#include "foundation/difficulty.h"
#include "foundation/language.h"
#include "foundation/save_files.h"
#include "game/menu/leaving.h"
#include "game/menu/pause.h"
#include "game/saves/save_migrations.h"
#include "game/saves/save_slots.h"
#include "game_ui/minimap/markers.h"
#include "inventory/inventory.h"
#include "inventory/loot_actions.h"
#include "inventory/stash_pages.h"
#include "items/item_getters.h"
#include "mods/mod_events.h"
#include "npc/actors/npc.h"
#include "player/local_player.h"
#include "progression/experience.h"
#include "progression/hub_base.h"
#include "progression/skills.h"
#include "progression/statistics.h"
#include "quests/daily_quests.h"
#include "quests/quest_database.h"
#include "quests/quest_dialogue.h"
#include "quests/quest_log.h"
#include "quests/quest_offers.h"
#include "quests/quest_progress.h"
#include "quests/quest_storage.h"
#include "quests/quest_texts.h"
#include "quests/tables/daily_pools.h"
#include "returning.h"
#include "ui/state.h"
#include "world/debug_mode.h"
#include "world/families.h"
#include "world/room_services.h"

#include <doctest/doctest.h>

#include <map>

namespace {

// Adds a way to make the barman offer a quest at once. The trader must stand in the room, since
// his instance is used unchecked.
struct hub : quest_walker {
    void offer(const char* id)
    {
        quest_assign_new("barman", id);
        // Runs the trader's offer timer out on the next step instead of waiting for its usual
        // turn; the two steps let him take up the new offer.
        first(kind_by_name("tradr_bar"))->set_timer(npc::timer_quest_offers, 1);
        step(2);
    }
};

// Writes the slot directly and so skips what accepting does: no check of standing or space, and no
// gifts handed over. Cases that need those go through offer and accept.
void put_in_log(int slot, const std::string& id, const char* giver = "barman")
{
    quest_slots()[slot] = {.id = id, .giver = giver};
}
double carried(item_id item) { return inventory_get_total_of_item(item); }
// Looks for the id in the stored list's JSON text, not among the buttons on the screen. It is a
// plain text search, so an id that is part of a longer one in the same list would be found too.
bool offers(const char* list, const char* id)
{
    return json_write_compact(db_read_ext("pre_raid", "NPC", list)).find(id) != std::string::npos;
}

// Lays the goods straight on the first stash page, past the pack, so a case can tell what counts
// in the stash from what counts when carried.
void stash(item_id item, double quantity)
{
    stash_get_page(0)->push(class_loot(item, quantity, 0, 0, 0, placement::other_side).data());
}

}

TEST_CASE_FIXTURE(hub, "the first quests are played from the offer to the pay")
{
    const double before = money();
    follow_the_story(factions::green_army, "unlock_makeshift_camp");
    double pay = 0, reputation = 0;
    // Adds up what the tables promise for the quests that are now complete. The comparison with
    // the money is exact, so a quest paid twice, or income from elsewhere, fails it.
    for (const quest_def& quest : quest_database())
        if (quest_is_complete(quest.id)) {
            pay += quest.money;
            reputation += quest.reputation;
        }
    CHECK(money() == before + pay);
    CHECK(quest_is_complete("base_building"));
    CHECK(carried("toilet_paper_quest") == 0);
    // Standing starts at 300 and moves by twice the sum in the tables: quests worth 10 together
    // would leave 320.
    CHECK(faction_get_rep(factions::player, factions::loners) == 300 + 2 * reputation);
}

TEST_CASE_FIXTURE(hub, "the difficulty scales the money and the standing that a quest pays")
{
    // The quest pays 6000, so a factor of 2.5 must give 15000, both in the purse and in the
    // message. A factor of 0 must leave the standing as it was.
    difficulty_set("pro_quest_money", 2.5);
    difficulty_set("pro_quest_rep", 0);
    offer("find_usb");
    give("usb", 2);
    open_offers("tradr_bar");
    REQUIRE(accept("find_usb"));
    step(2);
    REQUIRE(choose_offer("find_usb"));
    const double before = money(), standing = faction_get_rep(factions::player, factions::loners);
    // Sets the choice in the dialogue's data by hand and then calls the turn-in directly, without
    // the button.
    uiGetData().set("reward_only_cash", true);
    npc_dialogue_quest_turn_in();
    CHECK(money() == before + 2.5 * 6000);
    CHECK(was_told("15000 roubles / 150 Experience"));
    CHECK(faction_get_rep(factions::player, factions::loners) == standing);
}

TEST_CASE_FIXTURE(hub, "the tables are whole, and everything in them has its words")
{
    // Counts rows by kind. An objective type that never occurs has no entry, and the lookup below
    // then yields 0, which fails its minimum instead of going unnoticed.
    std::map<std::string, int> counts;
    for (const quest_def& quest : quest_database()) {
        ++counts["quests"];
        counts["follow-ups"] += quest.quest_next.size();
        counts["gifts"] += quest.initial_item.size();
        for (const quest_objective& objective : quest.objective)
            ++counts[std::string(name_of(objective.type))];
        const std::string words = quest_get_name(quest.id) + quest_get_full_text(quest.id);
        CAPTURE(words);
        // Each of these marks in a finished text counts as a gap: a word that was not found, a
        // placeholder that was not filled, or doubled blanks where something is absent.
        for (const char* gap : {"quest.", "???", "[", " \n", "  "})
            CHECK(words.find(gap) == std::string::npos);
    }
    // A smaller number means that a row was lost.
    const std::map<std::string, int> least{{"quests", 78}, {"follow-ups", 75}, {"gifts", 20}, {"interact_obj", 48},
        {"contract", 31}, {"collect", 29}, {"kill", 10}, {"scripted", 7}, {"survive_exp", 6}, {"survive", 2}};
    for (const auto& [what, number] : least)
        CHECK_MESSAGE(counts[what] >= number, what);
    // Matched to the daily pools by position, so a pool put in the middle shifts the minimums
    // after it. The size is required first, because the loop indexes the pools without a check.
    const std::size_t least_entries[] = {13, 124, 8, 5, 2, 2, 4, 4, 2, 58};
    REQUIRE(daily_pools().size() >= std::size(least_entries));
    for (std::size_t i = 0; i < std::size(least_entries); ++i)
        CHECK_MESSAGE(daily_pools()[i].pool.size() >= least_entries[i], name_of(daily_pools()[i].type));

    // Both quests hold the same reward list through a shared pointer, so an entry pushed through
    // one shows in the other. Building the tables anew must drop that entry again.
    const std::size_t rewards = quest_definition("fix_the_radio_tower")->reward->size();
    quest_definition("first_step_1")->reward->push_back({"bread", 1});
    CHECK(quest_definition("fix_the_radio_tower")->reward->size() == rewards + 1);
    init_quest();
    CHECK(quest_definition("fix_the_radio_tower")->reward->size() == rewards);
}

TEST_CASE_FIXTURE(hub, "every list of rewards has room on the screen")
{
    // Keyed by the pointer, so a list that several quests share is shown once, under the name of
    // the last one that was put in.
    std::map<std::shared_ptr<quest_reward_list>, std::string> lists;
    for (const quest_def& quest : quest_database())
        lists[quest.reward] = quest.id;
    for (const int tier : {2, 3})
        for (const class_quest_reward_daily& pool : daily_reward_tier(tier))
            lists[quest_reward_pool(pool.name)] = pool.name;
    open_offers("tradr_bar");
    for (const auto& [list, name] : lists) {
        // Swaps the list of a single offered quest and chooses that offer again, which draws the
        // new rewards without having to offer each quest.
        quest_definition("first_step_1")->reward = list;
        CHECK_MESSAGE((choose_offer("first_step_1") && shows_all_rewards("first_step_1")), name);
    }
}

TEST_CASE_FIXTURE(hub, "goods count in the pack and in the stash, and the player is told once")
{
    put_in_log(4, "find_usb");
    const loot stick = give("usb", 1);
    // One in the pack and three in the stash make four, yet the text must say 2/2: progress stops
    // at the amount asked for.
    stash("usb", 3);
    quest_items_recount();
    CHECK(quest_tasks_done("find_usb"));
    CHECK(quest_get_objective_text("find_usb", quest_log_entry(0)).ends_with(" (2/2)\n"));
    // With the stash empty, one stick is left of the two needed, so a finished task must become
    // unfinished again.
    stash_get_page(0)->items.clear();
    quest_items_recount();
    CHECK_FALSE(quest_tasks_done("find_usb"));
    stick.set_quantity(2);
    quest_items_recount();
    const auto told = [&](const char* ending) {
        return std::ranges::count_if(log, [&](const std::string& line) { return line.ends_with(ending); });
    };
    // The part was finished twice, before and after the stash was emptied, and is told both times.
    // That the whole quest is complete is told the first time and not repeated.
    CHECK(told(" - one part is done") == 2);
    CHECK(told(" - completed!") == 1);
}

TEST_CASE_FIXTURE(hub, "who looks into the log right after picking up goods sees them counted")
{
    put_in_log(0, "find_usb");
    press('J');
    REQUIRE(choose("pda.page.tasks"));
    give("usb", 2);
    // Nothing here calls quest_items_recount, so the steps have to last until the game's own count
    // comes round and redraws the open page.
    step(125);
    CHECK(find("objectives")->Get(key("label")).text().find("(2/2)") != std::string::npos);
}

TEST_CASE_FIXTURE(hub, "a task whose goods are counted while its page is open can be turned in there")
{
    offer("find_usb");
    walk_up_to("tradr_bar");
    REQUIRE((talk() && choose("task") && accept("find_usb")));
    REQUIRE(choose_offer("find_usb"));
    CHECK_FALSE(find("turn in"));
    give("usb", 2);
    step(125);
    // The button appears on the page that was already open. Pressing it with no reward chosen must
    // bring a message rather than a turn-in.
    CHECK(choose("turn in"));
    CHECK(was_told("You have to choose an item as your reward!"));
}

TEST_CASE_FIXTURE(hub, "a raid survived counts for the quests that ask for it")
{
    // Seven objectives, the most that a quest holds, each with its own limit around the raid that
    // is counted below.
    quest_add({.id = "q",
        .objective = {quest_create_survive_map(1, 1), quest_create_survive_map(2, 1), quest_create_survive_map(any_map, 5),
            quest_create_survive_min_exp(any_map, 1, 300), quest_create_survive_min_exp(any_map, 2, 301),
            quest_create_survive_min_money(1, 1, 400), quest_create_kill(5, "", 1)}});
    put_in_log(0, "q");
    // A raid on map 1 with 300 experience and 400 made. The objective for map 2 stays at 0; the
    // one that needs 300 experience counts and the one that needs 301 doesn't, so limits are
    // inclusive. The one that asks for five raids moves from 0 to 1.
    quest_count_survival({.area = area_id::forest, .xp = 300, .value_made = 400});
    CHECK(quest_slots()[0].amount_now == std::array<double, 7>{1, 0, 1, 1, 0, 1, 0});
    CHECK_FALSE(quest_definition("q")->add_objective(quest_create_scripted()));
}

TEST_CASE_FIXTURE(hub, "a quest is refused without standing, a place in the log or room for its gifts")
{
    // These starting values belong to the subcase about room. The others overwrite them; doctest
    // runs the case afresh for each subcase, so their changes don't add up.
    const char* id = "base_building";
    const char* told = "Not enough inventory space!";
    SUBCASE("room") { fill(*inventory_get_items(), placement::grid); }
    SUBCASE("standing")
    {
        id = "find_convoy_ga";
        told = "Needs a reputation of 400";
    }
    SUBCASE("log")
    {
        for (int slot = 0; slot < quest_slot_count; ++slot)
            put_in_log(slot, "machinery");
        told = "You have reached the max task limit!";
    }
    bool done_meanwhile = false;
    SUBCASE("done meanwhile")
    {
        done_meanwhile = true;
        told = "You already have this quest!";
    }
    // Taken after the subcases, so that a pack filled on purpose is part of the count and a gift
    // given despite the refusal would show.
    const std::size_t stacks = inventory_get_items()->size();
    offer(id);
    open_offers("tradr_bar");
    // Marked complete after the page was drawn, so the offer can still be pressed and the refusal
    // has to come from the acceptance itself.
    if (done_meanwhile)
        quest_mark_complete(id);
    CHECK_FALSE(accept(id));
    CHECK(was_told(told));
    CHECK(inventory_get_items()->size() == stacks);
}

TEST_CASE_FIXTURE(hub, "only goods that are handed over are paid, once, and with what the quest offers")
{
    offer("find_usb");
    const loot sticks = give("usb", 2);
    open_offers("tradr_bar");
    REQUIRE(accept("find_usb"));
    step(2);
    REQUIRE(choose_offer("find_usb"));
    const double before = money();
    // Writes the chosen reward into the dialogue's data and calls the turn-in, which lets the case
    // ask for things that the page would not offer.
    const auto ask_for = [](const char* item, double quantity, bool only_cash = false) {
        uiGetData().set("reward_item", item);
        uiGetData().set("reward_item_quantity", quantity);
        uiGetData().set("reward_only_cash", only_cash);
        npc_dialogue_quest_turn_in();
    };

    sticks.set_quantity(1);  // sold since the last count
    ask_for("repair_weapon1_high", 2);
    // The goods are whole again, so this second refusal is due to the rifle, which is not among
    // the quest's rewards.
    sticks.set_quantity(2);
    ask_for("barret_m82", 1);
    CHECK(money() == before);

    bool mods_saw_it_done = false;
    // At the moment the reward arrives, the goods must already be gone and the quest complete, so
    // a mod that reacts to the item sees a finished trade.
    mods_listen("item_acquired", [&](auto) { mods_saw_it_done = quest_is_complete("find_usb") && carried("usb") == 0; });
    double kits = 2;
    SUBCASE("an item")
    {
        // Asks for 99, but two are checked below: the amount comes from the quest and not from the
        // request.
        ask_for("repair_weapon1_high", 99);
        CHECK(mods_saw_it_done);
    }
    SUBCASE("money only")
    {
        ask_for("repair_weapon1_high", 2, true);
        kits = 0;
    }
    // A second turn-in after the quest was paid; the money and the kits below must show no more
    // than one payment.
    ask_for("repair_weapon1_high", 2);
    // The listener refers to a local of this case, so it has to go before that local does.
    mods_forget_listeners();
    continue_after_crash(*this);
    CHECK(money() == before + 6000);
    CHECK(carried("repair_weapon1_high") == kits);
    // Neither amount can be below zero, so a sum of 0 proves both: the sticks are gone, and the
    // pay went to the purse and not into the pack as notes.
    CHECK(carried("usb") + carried("roubles") == 0);
    CHECK_FALSE(offers("barman_quest", "find_usb"));
    CHECK(quest_is_complete("find_usb"));
}

TEST_CASE_FIXTURE(hub, "in debug mode a task is turned in undone")
{
    offer("find_usb");
    open_offers("tradr_bar");
    REQUIRE(accept("find_usb"));
    general_debug() = true;
    CHECK(turn_in("find_usb"));
}

TEST_CASE_FIXTURE(
    hub, "a quest's goods are wanted until it is turned in, a workaholic earns more, and the chemist's papers teach")
{
    const auto ammunition_recipes = [] { return crafting_mode_get_loot_array("ammunition").size(); };
    const item_id papers = "quest_documents_rotking";
    offer("chemical_document");
    open_offers("tradr_bar");
    CHECK_FALSE(item_is_tracked(papers));
    REQUIRE(accept("chemical_document"));
    // Tracking is checked after a reload, so accepting must have stored enough for the goods to be
    // wanted again.
    continue_after_crash(*this);
    CHECK(item_tracked_get_track_quest_id(papers, 0) == value("chemical_document"));
    CHECK(item_tracked_get_track_req_amount(papers, 0) == value(1));
    CHECK(ammunition_recipes() == 40);

    give(papers);
    quest_items_recount();
    // Set before the turn-in, because the skill takes part in working out the pay.
    skill_set_level(legacy_skill::workaholic, 10);
    const double before = money();
    double experience = 0;
    mods_listen("experience_gained", [&](std::span<const value> given) { experience = given[0].number(); });
    open_offers("tradr_bar");
    REQUIRE(turn_in("chemical_document"));
    mods_forget_listeners();
    CHECK(money() - before == 16000);
    CHECK(experience == 480);
    CHECK_FALSE(item_is_tracked(papers));
    // The papers add two recipes to the 40, and the reload below must not take them away or add
    // them a second time.
    CHECK(ammunition_recipes() == 42);
    continue_after_crash(*this);
    CHECK(ammunition_recipes() == 42);
}

TEST_CASE_FIXTURE(hub, "the forest trader pays for what is carried to him, and not again after a death")
{
    put_in_log(0, "igor_supplies", "forest_trader");
    inventory_add_item("bandage", 4);
    inventory_add_item("medikit_long", 2);
    // The meat lies in the stash, out of reach on a raid, so the first turn-in fails although
    // enough of it is owned. Ten more in the pack make it succeed.
    stash("raw_meat", 10);
    const double before = money();
    depart(area_id::forest);
    step(125);
    open_offers("forest_trader");
    CHECK_FALSE(turn_in("igor_supplies"));
    inventory_add_item("raw_meat", 10);
    REQUIRE(turn_in("igor_supplies"));
    CHECK_FALSE(is_talking());
    game_pause();
    step(2);
    game_unpause();
    step(2);
    CHECK(quest_is_complete("igor_supplies"));

    // A raid that ends in death keeps the trade, while leaving the game in the middle of one
    // undoes it. The checks after the subcases cover both through this flag.
    bool is_kept = true;
    SUBCASE("death") { come_home(false); }
    SUBCASE("quitting")
    {
        exit_to_main_menu();
        reach(menu_room);
        is_kept = false;
    }
    SUBCASE("closing the window")
    {
        open_inventory();
        close();
        game_close();
        is_kept = false;
    }
    continue_after_crash(*this);
    CHECK(money() == before + (is_kept ? 3000 : 0));
    CHECK(quest_is_complete("igor_supplies") == is_kept);
    CHECK(quest_is_active("igor_supplies") != is_kept);
    CHECK(offers("forest_trader_quest", "igor_revenge") == is_kept);
    // Handed over on the raid, yet back in either outcome, because the pack of before the raid
    // returns. After a death the pay must stay beside it and the quest must not be open to be paid
    // again.
    CHECK(carried("bandage") == 4);
    CHECK(stash_get_total_of_item("raw_meat") == 10);
}

TEST_CASE_FIXTURE(hub,
    "a story reward from a giver on a raid is there once, whether or not the player comes back, beside what a death gives back")
{
    quest_withdraw_offer("forest_trader", "igor_supplies");  // he stands in for the stranger in the sewer
    // The key is both what is asked for and what is given.
    for (const auto& [id, goods, reward, survives] :
        {std::tuple{"the_psy_helmet_1", "key_laboratory_elevator", "key_laboratory_elevator", false},
            {"the_psy_helmet_2", "quest_psy_helmet_circuit", "psy_helmet", false},
            {"igor_revenge", "", "base_storage_use", true}}) {
        CAPTURE(std::string(id));
        put_in_log(0, id, "forest_trader");
        quest_assign_new("forest_trader", id);
        if (*goods)
            inventory_add_item(goods, 1);
        depart(area_id::forest);
        complete_quest(id);
        open_offers("forest_trader");
        // Counted before the turn-in, so goods brought along for the quest are known to it when it
        // is handed in.
        quest_items_recount();
        REQUIRE(turn_in(id));
        leave_talk();
        come_home(survives);
        CHECK(quest_is_complete(id));
        // The comparison adds 1 when goods and reward are the same item. The key gives 2, one paid
        // and one returned by the death; the helmet gives 1 + 0. The string_view compares the
        // characters, where the bare pointers would compare addresses.
        CHECK(carried(reward) == 1 + (std::string_view(goods) == reward));
    }
    CHECK(carried("quest_psy_helmet_circuit") == 1);
}

TEST_CASE_FIXTURE(
    hub, "after a death, a reward of the raid fills a stack in the bag, and the stash takes what the bag has no room for")
{
    quest_withdraw_offer("forest_trader", "igor_supplies");
    // A reward of a whole stack against a bag that holds one bandage already: if a stack takes 10,
    // the bag has room for 9 and the stash gets the last one.
    const double full = item_get_stack_max("bandage");
    *quest_definition("igor_revenge")->reward = {{"bandage", full}};
    inventory_get_items()->items.clear();
    give("bread");
    inventory_remove_item("bread", 1);  // leaves an emptied stack, which is in nobody's way
    // Fills the grid row by row, the first cell with a bandage and the rest with sticks. With ten
    // columns, cell 13 would be column 3 of row 1.
    for (int cell = 0; cell < inventory_columns * inventory_rows; ++cell)
        give(cell == 0 ? "bandage" : "usb", 1, cell % inventory_columns, cell / inventory_columns);
    put_in_log(0, "igor_revenge", "forest_trader");
    quest_assign_new("forest_trader", "igor_revenge");
    depart(area_id::forest);
    inventory_remove_item("usb", 3);  // nobody pays into a full bag
    complete_quest("igor_revenge");
    open_offers("forest_trader");
    REQUIRE(turn_in("igor_revenge"));
    leave_talk();
    come_home(false);
    init_quest();  // the quest has its own reward again
    // The three sticks removed on the raid are back, so the bag is full again when the reward has
    // to be placed.
    CHECK(carried("usb") == inventory_columns * inventory_rows - 1);
    CHECK(carried("bandage") == full);
    CHECK(stash_get_total_of_item("bandage") == 1);
}

TEST_CASE_FIXTURE(hub, "a daily quest pays once a morning, and is another one the next")
{
    // A reference to the stored daily quest, which the morning overwrites in place. The copy below
    // keeps the id and pay of the first job for the later checks.
    quest_def& daily = *daily_quests()[0];
    daily.objective = {quest_create_collect("usb", 1)};
    const quest_def first_job = daily;
    give("usb", 3);
    const double before = money();
    open_offers("networker");
    REQUIRE(accept(first_job.id));
    step(3);
    CHECK(find("offer 0")->children().back()->Get(key("label")) == value("ready"));
    REQUIRE(turn_in(first_job.id));
    CHECK_FALSE(choose_offer(first_job.id));
    continue_after_crash(*this);
    CHECK(money() == before + first_job.money);
    // Three sticks less the one asked for; a second payment or a second collection would show here
    // or in the money.
    CHECK(carried("usb") == 2);
    CHECK(carried(first_job.reward->back().item) == first_job.reward->back().amount);
    CHECK(stat_get_value("tot_daily_quests_completed") == 1);
    open_offers("networker");
    CHECK_FALSE(choose_offer(first_job.id));
    leave_talk();

    time_restock_traders();
    step(3);
    open_offers("networker");
    REQUIRE(accept(first_job.id));
    // The id is the same but the job isn't: four objectives instead of the one set above, so the
    // acceptance below is for new work and pays nothing yet.
    CHECK(quest_definition(first_job.id)->objective.size() == 4);
    CHECK_FALSE(turn_in(first_job.id));
    CHECK(money() == before + first_job.money);
}

TEST_CASE_FIXTURE(hub, "a save with only the numbered quests of old loads, and gets today's")
{
    db_open("general");
    for (const char* section : {"quest", "daily quests", "quest line"})
        db_section_delete(section);
    // The flag says that today's quests exist while their section is gone, so loading has to
    // notice the absence and not trust the flag.
    db_write("quest", "daily generated", true);
    // The old sections are written with a capital and must not be mistaken for the new log: the
    // value survives the load, but no quest comes out of it.
    db_write("Quest", "3_id", 174);
    db_write("Quest", "3_status", 1);
    db_write("quest_37", "Already_done", true);
    db_close();
    db_open("pre_raid");
    db_section_delete("NPC");
    db_close();
    continue_after_crash(*this);
    CHECK(db_read_ext("general", "Quest", "3_id") == value(174));
    CHECK(quest_log_get_count() == 0);
    CHECK(offers("barman_quest", "first_step_1"));
    open_offers("networker");
    CHECK(accept("daily_quest_7"));
}

TEST_CASE_FIXTURE(hub, "a death takes the raid's progress, but for the switches of the last quest")
{
    put_in_log(2, "last_quest");
    put_in_log(3, "vendetta");
    depart(area_id::power_plant);
    // Works one switch of the last quest and counts one kill for the other, so a single death
    // shows both rules: the switch stays at 1 and the kill falls back to 0.
    work_on(*quest_objective_at(2, 1));
    quest_count_kill(key("bandit_rookie"));
    CHECK(quest_slots()[3].amount_now[0] == 1);
    come_home(false);
    CHECK(quest_slots()[2].amount_now == std::array<double, 7>{0, 1});
    CHECK(quest_slots()[3].amount_now[0] == 0);
}

TEST_CASE_FIXTURE(hub, "the kit that a quest has the player use up is not asked for again after a crash")
{
    put_in_log(0, "base_building");
    quest_save();
    REQUIRE(base_install(base_component::forge, 1));
    loot_action_execute(give("base_forge_1"), "Use");
    // No quest_save comes between the use of the kit and this reload. The finished task below has
    // to follow from what the install and the use stored, and from the recount.
    continue_after_crash(*this);
    CHECK(base_module_get_level(base_component::forge) == 1);
    quest_items_recount();
    CHECK(quest_tasks_done("base_building"));
}

TEST_CASE_FIXTURE(hub, "the task to build something is done when there is nothing left to build")
{
    put_in_log(0, "base_building");
    // Checks before raising each module, so the task must stay open while even one can still be
    // built, and close after the last has reached its highest level.
    for (int module = 1; module < base_module_count(); ++module) {
        quest_items_recount();
        CHECK_FALSE(quest_tasks_done("base_building"));
        base_module_set_level(base_component(module), base_module_get_max_level(base_component(module)));
    }
    quest_items_recount();
    CHECK(quest_tasks_done("base_building"));
}

TEST_CASE_FIXTURE(hub, "a gamepad reaches an offer, a reward and the log")
{
    offer("find_usb");
    give("usb", 2);
    open_offers("tradr_bar");
    REQUIRE((choose_by_pad("offer 1") && choose_by_pad("accept")));
    step(2);
    REQUIRE(choose_by_pad("offer 1"));
    step(3);
    // The pad helper finds things by identifier, so the first reward gets one that is known here.
    find("reward inventory")->children().front()->identifier = "reward";
    REQUIRE((choose_by_pad("reward") && choose_by_pad("turn in")));
    CHECK(quest_is_complete("find_usb"));
    leave_talk();

    put_in_log(0, "machinery");
    put_in_log(1, "daily_quest_0");
    press('J');
    // Entries are numbered from 0, so this is the daily quest. The first press on abandon asks and
    // the second confirms.
    for (const char* button : {"pda.page.tasks", "task 1", "abandon", "abandon"})
        REQUIRE_MESSAGE(choose_by_pad(button), std::string(button));
    CHECK(quest_log_get_count() == 1);
}

TEST_CASE_FIXTURE(hub, "abandoning takes back what was lent, and is for daily quests and those without a giver")
{
    quest_def& daily = *daily_quests()[6];
    daily.initial_item = {{"scientific_analyzer", 1}};
    open_offers("networker");
    REQUIRE(accept(daily.id));
    leave_talk();
    put_in_log(1, "igor_supplies", "forest_trader");
    quest_log_remove(1);
    CHECK(was_told("You cannot remove this quest"));
    // With the giver dead the same removal must succeed; the count of 1 further down shows that
    // just the daily quest is left.
    story_actions_done()[story_forest_trader_killed] = true;
    quest_log_remove(1);

    press('J');
    REQUIRE((choose("pda.page.tasks") && point_at("abandon")));
    double_click(find("abandon")->world.centre());  // still asks
    CHECK(quest_log_get_count() == 1);
    REQUIRE(choose("abandon"));
    continue_after_crash(*this);
    CHECK(quest_log_get_count() == 0);
    CHECK(carried("scientific_analyzer") == 0);
    CHECK(offers("daily_quest_giver_quest", "daily_quest_6"));
}

TEST_CASE_FIXTURE(hub, "who abandons a daily quest keeps nothing that only such quests ask for, unless another one needs it")
{
    daily_quests()[0]->objective = {
        quest_create_retrieve_equipment("Green Army", "quest_retrieve_equipment_2"), quest_create_collect("bandage", 1)};
    daily_quests()[1]->objective = {quest_create_retrieve_equipment("Crimson Corporation", "quest_retrieve_equipment_1")};
    put_in_log(0, daily_quest_id(0), "daily_quest_giver");
    put_in_log(1, daily_quest_id(1), "daily_quest_giver");
    // What should remain of each item when one lies in the pack and one in the stash. Things asked
    // for by daily quests alone go from both places; the equipment that the second quest still
    // needs stays, as do the bandage and the marker, at 2.
    const std::pair<const char*, double> left[] = {{"quest_retrieve_equipment_2", 0}, {"quest_dcm_sawmill_1", 0},
        {"scientific_analyzer", 0}, {"quest_retrieve_equipment_1", 2}, {"bandage", 2}, {"gps_marker", 2}};
    for (const auto& [item, _] : left) {
        inventory_add_item(item, 1);
        stash(item, 1);
    }

    press('J');
    REQUIRE((choose("pda.page.tasks") && choose("abandon") && choose("abandon")));
    continue_after_crash(*this);
    CHECK_FALSE(quest_is_active(daily_quest_id(0)));
    for (const auto& [item, quantity] : left)
        CHECK_MESSAGE(inventory_and_stash_get_total_of_item(item) == quantity, std::string(item));
}

TEST_CASE_FIXTURE(hub, "who has lost the repair kit of a quest can have the quest again, and the kit with it")
{
    offer("fix_the_radio_tower");
    offer("base_building");
    open_offers("tradr_bar");
    REQUIRE((accept("fix_the_radio_tower") && accept("base_building")));
    leave_talk();
    // Both removals are refused while the tower's kit is there, also in the second round when the
    // hammer is already gone. After the loop the kit is lost too, and the quest can be dropped.
    for (const char* lost : {"hammer", "repair_radio_tower"}) {
        quest_log_remove(0);
        quest_log_remove(1);
        CHECK(quest_log_get_count() == 2);
        inventory_remove_item(lost, 2);
    }
    quest_log_remove(0);
    CHECK_FALSE(quest_is_active("fix_the_radio_tower"));
    open_offers("tradr_bar");
    REQUIRE(accept("fix_the_radio_tower"));
    CHECK(carried("repair_radio_tower") == 1);
}

TEST_CASE_FIXTURE(hub, "who has lost the helmet that an earlier quest paid gets another with the quest that needs it")
{
    // While the helmet is carried the quest can't be removed; once it is lost, it can. Accepting
    // again later must hand out one helmet, as the earlier quest that paid it is complete.
    inventory_add_item("psy_helmet", 1);
    put_in_log(0, "outer_deity", "unknown_sewer");
    quest_log_remove(0);
    CHECK(quest_is_active("outer_deity"));
    inventory_remove_item("psy_helmet", 1);
    quest_log_remove(0);
    CHECK_FALSE(quest_is_active("outer_deity"));
    quest_mark_complete("the_psy_helmet_1");
    quest_assign_new("unknown_sewer", "outer_deity");
    quest_save();
    continue_after_crash(*this);
    open_offers("unknown_sewer");
    REQUIRE(accept("outer_deity"));
    CHECK(carried("psy_helmet") == 1);
}

TEST_CASE_FIXTURE(hub, "daily quests suit the player, outlast a load, and come back in the morning")
{
    const auto as_stored = [](int index) { return json_write_compact(to_value(*daily_quests()[index])); };
    CHECK(survey_daily_quests(2) == std::vector<std::string>());

    // A newcomer is paid like somebody of the next level.
    const auto pay_at = [](int level) {
        experience().xp_level_now = level;
        // The same seed for each level, so a difference in pay comes from the level alone. The
        // flag is cleared because the day's quests count as made already.
        game_random().seed(1);
        db_write_ext("general", "quest", "daily generated", false);
        generate_dailies();
        double pay = 0;
        for (const std::optional<quest_def>& daily : daily_quests())
            pay += daily->money;
        return pay;
    };
    CHECK(pay_at(0) == pay_at(1));
    CHECK(pay_at(1) < pay_at(20));
    // One quest is held in the log and one is finished. A reload must leave both texts alone; the
    // morning must replace the finished one and offer it again, but not touch the one being worked
    // on.
    const std::string held = as_stored(6), done = as_stored(0);
    put_in_log(0, "daily_quest_6", "daily_quest_giver");
    quest_withdraw_offer("daily_quest_giver", "daily_quest_0");
    quest_mark_complete("daily_quest_0");
    quest_save();
    continue_after_crash(*this);
    CHECK(as_stored(0) == done);
    CHECK_FALSE(offers("daily_quest_giver_quest", "daily_quest_0"));
    time_restock_traders();
    CHECK(offers("daily_quest_giver_quest", "daily_quest_0"));
    CHECK(as_stored(0) != done);
    CHECK(as_stored(6) == held);
}

TEST_CASE_FIXTURE(hub, "a job that the morning replaces while it is read can't be accepted in its place")
{
    open_offers("networker");
    REQUIRE(choose_offer(daily_quest_id(0)));
    REQUIRE(find("accept"));
    // The page still shows the old job when its quest is replaced under the same id. The button
    // must go, and accepting works again once the new job has been chosen.
    time_restock_traders();
    step(3);
    CHECK_FALSE(find("accept"));
    CHECK(accept(daily_quest_id(0)));
}

TEST_CASE_FIXTURE(hub, "a save keeps an unknown quest, and can't put strange things on a map")
{
    const auto store = [](const char* section, const char* name, const char* text) {
        db_write_ext("general", section, name, json_parse(text).content);
    };
    store("quest", "3", R"({"id": "of_a_mod", "giver": "nobody", "state": 7, "amount_now": [2, "x"], "notifica_sub": 1})");
    store("quest", "5", R"({"id": "daily_quest_0", "giver": "daily_quest_giver", "state": "active"})");
    // One stored daily quest with nine objectives, among them an unknown item, an analyzer number
    // of 99 and a marker with a strange temp_prop. Loading must cut them to seven and make up the
    // daily quests that are absent.
    store("daily quests", "generated", R"([{"objective": [{"type": "contract", "object": "controller", "map": 1},
        {"type": "collect", "item": "of_a_mod"}, {"type": "place_analyzer", "anomaly_generator_id": 99, "map": 1},
        {"type": "collect_marker", "entry_id": 1, "temp_prop": 57}, {}, {}, {}, {}, {}]}])");
    continue_after_crash(*this);
    leave_for(area_id::forest, 1);
    CHECK(count(family::controller, who::asleep_too) == 1);
    CHECK(count(kind_by_name("dcm_chest_quest_sawmill_2"), who::asleep_too) == 1);
    // Opens the page and the second task, so that odd entries are drawn as well as loaded.
    press('J');
    REQUIRE((choose("pda.page.tasks") && choose("task 1")));
    come_home(true);
    CHECK(quest_slots()[3].id == "of_a_mod");
    CHECK(quest_slots()[3].amount_now[0] == 2);
    CHECK(quest_get_giver_name(quest_slots()[3]) == "???");
    CHECK(daily_quests()[0]->objective.size() == 7);
    CHECK(daily_quests()[7]);
}

TEST_CASE_FIXTURE(hub, "old saves get the offers that they lack, and their daily quests for nothing")
{
    quest_mark_complete("first_step_1");
    quest_mark_complete("valuable_item");
    put_in_log(29, "valuable_item");
    put_in_log(0, "daily_quest_0");
    // The kill list names a kind from an old save. The conversion must put today's hunters in its
    // place and count the daily quest as done.
    daily_quests()[0]->objective = {quest_create_kill(5, "Hunters", any_map, {key("hunter_of_old")})};
    quest_save();
    // Marks the save as coming from another version before the three conversions run, and the
    // result is saved and loaded once more before it is checked.
    quest_set_load_version_has_changed();
    hotfix_convert_quest_objects();
    hotfix_npc_quest_array();
    hotfix_remove_completed_quests();
    continue_after_crash(*this);
    CHECK((offers("barman_quest", "unlock_makeshift_camp") && offers("barman_quest", "base_building")));
    CHECK_FALSE(offers("barman_quest", "valuable_item"));
    CHECK_FALSE(quest_is_active("valuable_item"));
    CHECK(quest_tasks_done("daily_quest_0"));
    CHECK(daily_quests()[0]->objective[0].array_kill == quest_kill_array("hunter"));
}

TEST_CASE_FIXTURE(hub, "joining an army ends the talk, and a refusal doesn't")
{
    quest_mark_complete("missing_group_2");
    meet("leader_faction1").speaker_tables = lista_text();
    // The standing is too low at this point, so the first request is refused and the talk goes on;
    // at 450 the same choice succeeds and ends it.
    REQUIRE((talk() && choose("join_ga") && choose("join")));
    CHECK(is_talking());
    CHECK(player_local_state_is(player_state::talk));

    faction_set_rep(factions::player, factions::green_army, 450);
    REQUIRE(choose("join"));
    CHECK(faction_joined() == factions::green_army);
    CHECK_FALSE(is_talking());
    CHECK(player_local_state_is(player_state::move));
}

TEST_CASE_FIXTURE(hub, "an army's first quest waits for a free place")
{
    // Seven offers take up the leader's places, so joining can't add the first quest. Withdrawing
    // one frees a place, but the offer appears when the quest line is next updated.
    for (int i = 0; i < 7; ++i)
        quest_assign_new("leader_faction1", "old_man");
    faction_set_rep(factions::player, factions::green_army, 450);
    REQUIRE(faction_join(factions::green_army));
    CHECK_FALSE(offers("leader_faction1_quest", "find_convoy_ga"));
    quest_withdraw_offer("leader_faction1", "old_man");
    quest_line_update();
    CHECK(offers("leader_faction1_quest", "find_convoy_ga"));
}

TEST_CASE_FIXTURE(hub, "the generator places what each type of objective needs, and marks it")
{
    const auto kind = kind_by_name;
    // Seven objectives of different types. The last one is for map 2, so a raid in the forest
    // marks six of them, and the other two quests in the log bring two markers more.
    quest_add({.id = "q",
        .objective = {quest_create_retrieve("quest_retrieve_equipment_1", 1, kind("chest_retrive_equipment_1"), 3),
            quest_create_retrieve_analyzer(
                "quest_retrive_analyzer_anomaly_gas_big", 1, kind("chest_retrive_analyzer_anomaly_gas_big"), 15, 3),
            quest_create_place_analyzer(11, kind("quest_place_analyzer_1"), {}, 32, "", 1),
            quest_create_contract(kind("enemy_human_bandit_regular")),
            quest_create_place_marker(kind("quest_activate_gps"), 1, 3),
            quest_create_approach(kind("quest_approach_motel_1"), 50, 1, 3), quest_create_contract(kind("enemy_big"), 2)}});
    put_in_log(0, "q");
    put_in_log(1, "unlock_makeshift_camp");
    put_in_log(2, "last_quest");
    depart(area_id::forest);
    CHECK(minimap_markers_now().objectives.size() == 6 + 2);
    CHECK(handle<>(this_room().marked_object_id).living());
    CHECK_FALSE(exists(kind("quest_npp_switch_blue"), who::asleep_too));
    for (const auto& [slot, index] : {std::pair{0, 0}, {0, 1}, {0, 2}, {0, 3}, {1, 0}})
        work_on(*quest_objective_at(slot, index));
    // The recount takes in what was picked up on the way. The four objectives worked on stand at 1
    // and the three left alone at 0.
    quest_items_recount();
    CHECK(quest_slots()[0].amount_now == std::array<double, 7>{1, 1, 1, 1, 0, 0, 0});
    CHECK(quest_slots()[1].amount_now[0] == 1);
}
