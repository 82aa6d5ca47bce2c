/*
 * Checks when achievements unlock, by how much statistics grow, and how achievements are shown
 * when there is no store. The first two tests run on a scripted store that records what the game
 * tells it, and ask after each deed only for what is new. A table pairs an achievement with a deed
 * that falls just short, where there is one, and a deed that earns it; small functions build these
 * deeds from their numbers and names. The rows share one player and run in order, so moving a row
 * changes what later rows start from. The last two tests look at the messages on screen instead.
 */
#include "../platform/scripted_steam.h"
#include "combat/weapons/grenade.h"
#include "combat/weapons/shoot.h"
#include "crafting/crafting.h"
#include "crafting/crafting_modes.h"
#include "crafting/repair.h"
#include "dialogue/end_game.h"
#include "engine/input/input_feed.h"
#include "engine/world/rooms.h"
#include "foundation/difficulty.h"
#include "foundation/language.h"
#include "foundation/save_database.h"
#include "game/raid/departure.h"
#include "game/raid/raid_result.h"
#include "game_ui/message_box.h"
#include "gunnery.h"
#include "inventory/containers/container.h"
#include "inventory/inventory.h"
#include "inventory/stash_pages.h"
#include "platform/platform.h"
#include "player/interact/hub_devices.h"
#include "player/item_use.h"
#include "player/player.h"
#include "player/player_steps.h"
#include "progression/achievements.h"
#include "progression/kills.h"
#include "quest_walker.h"
#include "quests/quest_database.h"
#include "quests/quest_offers.h"
#include "quests/quest_progress.h"
#include "training.h"
#include "ui/state.h"
#include "world/gamedata.h"
#include "worldgen/objects/extraction_point.h"

#include <doctest/doctest.h>

#include <algorithm>

namespace {

// The last test but one pins this number down: nothing is shown after 179 frames in the room, and
// the message is there after two more. Rows marked in_next_pass count on this many calls of
// achievement_step() containing a pass.
constexpr int pass_frames = 181;

struct career : quest_walker {
    std::shared_ptr<scripted_steam> store = std::make_shared<scripted_steam>();

    career()
    {
        // Set before the platform starts, so that start-up already finds a store without a cloud.
        store->cloud = false;
        platform_start_up({.steam = store, .backend = nullptr});
    }

    // Looks the player up on each call and dereferences the result unchecked, so it may be used
    // only while a player exists.
    static player& self() { return *local_player(); }

    // What the store was told since the last call.
    std::string unlocked()
    {
        std::string ids;
        // insert() reports true only for an id not seen before, so an id is returned once until
        // lock() forgets it. Two new ids come out as "a b", which is how a test notices that a
        // second achievement unlocked along with the expected one.
        for (const std::string& id : store->achievements)
            if (known_.insert(id).second)
                ids += (ids.empty() ? "" : " ") + id;
        return ids;
    }

    std::string counted()
    {
        std::string sums;
        // The exchange leaves the store's statistics empty, so the next call sees only what was
        // counted after this one. The result reads like "1 enemieskilled, 1 totalkills".
        for (const auto& [name, sum] : std::exchange(store->stats, {}))
            sums += join_text({sums.empty() ? "" : ", ", sum, " ", name});
        return sums;
    }

    // Both sets must forget the id. If it stayed in known_, a second unlocking would reach the
    // store but unlocked() would not report it, and the ids that have two rows in the table would
    // fail on the second.
    void lock(const std::string& id)
    {
        store->achievements.erase(id);
        known_.erase(id);
    }

    // With a shotgun, of whose pellets one counts.
    void kill(const char* kind)
    {
        go_out();  // anew: the violet crystal's death takes the player elsewhere
        arm_player("mp153");
        step(20);
        // The handle is asked again on every turn of the loop, since the victim may be gone after
        // any step.
        const handle<npc> victim(&create_as<npc>(kind_by_name(kind), {self().x() + 40, self().y()}));
        for (int shots = 0; victim.living(); ++shots) {
            // Ends the test if 60 shots have not killed the victim, rather than looping forever.
            REQUIRE(shots < 60);
            // Set back before every shot, so that a single weak hit is enough whatever health the
            // kind starts with or regains.
            victim.living()->hp = 1;
            aim_at(victim.living()->bounding_box().centre());
            // Two frames pressed and six released make each turn a new press of the trigger, not
            // one long hold.
            feed_button(buttons::left, true);
            step(2);
            feed_button(buttons::left, false);
            step(6);
        }
    }

    // Throws a grenade as the player's own at a victim 100 px to the right, the same distance that
    // the grenade is thrown.
    void blow_up(const char* kind)
    {
        constexpr double throw_distance = 100, throw_speed = 3;
        go_out();
        const point place = self().position() + point{throw_distance, 0};
        const handle<npc> victim(&create_as<npc>(kind_by_name(kind), place));
        victim.living()->hp = 1;
        grenade_create("grenade_f1", self().position(), 0, throw_distance, throw_speed).thrown_by_player = true;
        REQUIRE(until([&] {
            // The victim is put back on the spot each time the condition is tested, or it could
            // walk out of the blast before the grenade goes off.
            if (npc* const waiting = victim.living())
                waiting->set_position(place);
            return !victim.living();
        }));
    }

    // Opens the same container twice, because only the first opening may count: the statistics
    // test expects "1 containersopened" from this.
    void search_twice(const char* kind)
    {
        const container& chest = create_as<container>(kind_by_name(kind), self().position());
        for (int time = 0; time < 2; ++time) {
            open(chest);
            close();
        }
    }

    // Uses a bandage at the given health and waits until the player's arms are free again. The
    // table tries 11, which must not be enough, and then 10. Health returns to 100 at the end, so
    // that the low value does not carry over into later rows.
    void treat(double hp)
    {
        self().hp = hp;
        REQUIRE(player_use_item(give("bandage")));
        REQUIRE(until([] { return !self().arms_holder; }));
        self().hp = 100;
    }

    void craft()
    {
        const loot entry = crafting_mode_get_loot_array("food").front();
        // Gives exactly what the first food recipe asks for, so the craft does not depend on what
        // earlier rows left in the inventory.
        for (const loot& material : loot_get_crafting_requirement_items(entry))
            give(material.item(), material.quantity());
        crafting_craft(entry);
    }

    // Puts an extraction point with a very short timer right under the player, so the exit screen
    // comes up after a short wait.
    void stand_at_exit()
    {
        create_as<extraction_point>(extraction_point_kind, self().position()).timer_exit_max = 1;
        REQUIRE(until([] { return exists(kind_by_name("exit_screen")); }, 10));
    }

private:
    std::set<std::string> known_;
};

// Far quicker than playing the frames.
void next_pass()
{
    for (int frame = 0; frame < pass_frames; ++frame)
        achievement_step();
}

using deed = std::function<void(career&)>;

// Like the other builders below, this returns a deed that holds its arguments by value. The table
// is built before a test runs, so the fixture is passed in only when the deed is called.
deed killing(const char* kind)
{
    return [=](career& game) { game.kill(kind); };
}

// Completes the quests directly in the order given, without accepting them or talking to anyone.
deed turning_in(std::vector<const char*> quests)
{
    return [=](career&) { std::ranges::for_each(quests, quest_complete); };
}

deed searching(const char* kind)
{
    return [=](career& game) { game.search_twice(kind); };
}

// Takes the top rank from the game data, so the rows still fit if ranks are added. With 10 entries
// in "total", a below_top of 1 reaches rank 9 and 0 reaches rank 10.
deed ranking(const char* weapon_type, int below_top)
{
    return [=](career&) {
        const int top = static_cast<int>(gamedata("skills_masteries").records->get("exp_rank")["total"].size());
        reach_mastery_rank(weapon_type, top - below_top);
    };
}

deed owning(double roubles)
{
    return [=](career&) { career::money() = roubles; };
}

deed liked(const char* faction, double standing)
{
    return [=](career&) { faction_set_rep(factions::player, faction, standing); };
}

deed member_of(const char* army)
{
    return [=](career&) {
        // Saving first puts the current faction state into the database, so that the load below
        // brings back the standings of earlier rows along with the new army.
        faction_save();
        db_write_ext("general", "factions", "joined", army);
        faction_load();
    };
}

deed hoarding(double rounds)
{
    return [=](career&) {
        const loot box = class_loot("ammo_pack_9x18", 1);
        box.set(loot_key::container_amount, rounds);
        // Replaces the whole page instead of adding to it, so the 999 rounds of the near miss do
        // not add up with the 1000 that follow.
        stash_set_page(0, make_ref<array>(value_list{box.data()}));
        quest_items_recount();
    };
}

deed playing_out(bool perma_death)
{
    return [=](career& game) {
        game.go_out();
        difficulty_set("hardcore_perma_death", perma_death);
        auto& encounter = create_as<final_encounter>(kind_by_name("quest_end_game"), {100, 100});
        // Fires the ending's timer by hand instead of waiting for it to run out.
        encounter.on_timer(final_encounter::timer_ending);
        // Switched off again at once, since later rows use the same player and one of them dies.
        difficulty_set("hardcore_perma_death", false);
        game.come_home(true);
    };
}

// Stores the choice in the database and loads it from there, the loading being the moment at which
// the achievement is expected.
deed ending_with(enum_p_int choice)
{
    return [=](career&) {
        db_write_ext("general", "end_game_choice", "choice", static_cast<int>(choice));
        load_end_game_choice();
    };
}

deed choosing(area_id area)
{
    return [=](career& game) {
        uiGetData().set("map_selected", static_cast<int>(area));
        go_to_map(area);
        go_to_room(test_room);  // building the map would only take time
        game.step(2);
    };
}

// Within one frame, or the walker would be healed first.
void die(career&)
{
    career::self().hp = 0;
    player_step_grim_reaper(career::self());
}

// The near miss sets the count of shells to 998 and ejects one, making 999; the earning deed
// ejects the 1000th.
void eject_casing(career&) { spawn_shell(career::self()); }

// Spreads eight different armours over the body, the inventory and the stash. The second
// "armor_killa" makes nine pieces but still eight kinds, so the near miss also shows that
// duplicates do not count. The earning deed adds the ninth kind.
void own_eight_armours(career& game)
{
    game.wear("armor_rotking", placement::armor);
    for (const char* armour : {"armor_killa", "armor_killa", "armor_ghillie", "armor_horizon_boss"})
        game.give(armour);
    for (const char* armour : {"armor_boss_city", "armor_arman", "armor_orel", "armor_lazar"})
        stash_get_page(0)->push(class_loot(armour, 1).data());
}

// Lets the trader stand beside the player for 30 frames, then removes him, so that the one from
// the near miss at 100 px is gone before the next appears at 40 px.
void meet_junk_trader(career& game, double pixels)
{
    instance& trader = create(kind_by_name("junk_trader"), {career::self().x() + pixels, career::self().y()});
    game.step(30);
    destroy(trader, farewell::quiet);
}

// With at_once the deed itself unlocks the achievement. With in_next_pass it must still be locked
// right after the deed and unlock in the pass that follows.
enum moment { at_once, in_next_pass };

// An id may have several rows, one for each way to earn it, as "crystalclear" has for a kill and
// for a quest.
struct achievement_case {
    const char* id;
    moment when;
    deed near_miss;  // may be none
    deed earning;
};

// One player does them in this order, so what a row has done is still so in the next.
// clang-format off
const achievement_case cases[] = {
    {"blacksmith",             at_once,      {}, &career::craft},
    {"pirateradio",            at_once,      [](career&) { use_hub_device(career::self(), enum_p_int::radio_off); },
                                             [](career&) { use_hub_device(career::self(), enum_p_int::radio_on); }},
    {"heavypockets",           in_next_pass, owning(999'999), owning(1'000'000)},
    {"rockbottom",             in_next_pass, owning(11), owning(10)},
    {"milkrun",                in_next_pass, [](career& g) { g.give("milk", 43); }, [](career& g) { g.give("milk"); }},
    {"hoardersparadise",       at_once,      hoarding(999), hoarding(1000)},
    {"fashionshow",            in_next_pass, own_eight_armours, [](career& g) { g.give("armor_watcher_devil"); }},
    {"skininthegame",          in_next_pass, {}, turning_in({"the_crystal"})},
    {"labassisntant",          in_next_pass, liked("Scientists", 449), liked("Scientists", 450)},
    {"bestfriends",            in_next_pass, liked("Loners", 999), liked("Loners", 1000)},
    {"eyeforaneye",            at_once,      {}, turning_in({"igor_revenge"})},
    {"downwiththesickness",    at_once,      {}, turning_in({"radiation_effect"})},
    {"lastorders",             at_once,      turning_in({"underground_extraction", "stilysh_one_part_2", "machinery", "bowel_problems"}),
                                             turning_in({"the_guide"})},
    {"signalfound",            in_next_pass, {}, turning_in({"battery_camera"})},
    {"corporateclimber",       in_next_pass, {}, turning_in({"the_war_cc"})},
    {"noteasybeinggreen",      in_next_pass, {}, turning_in({"the_war_ga"})},
    {"intotheunknown",         in_next_pass, {}, turning_in({"revelations"})},
    {"maxedoutpistol",         at_once,      ranking("pistol", 1), ranking("pistol", 0)},
    {"maxedoutsmg",            at_once,      ranking("smg", 1), ranking("smg", 0)},
    {"maxedoutshotgun",        at_once,      ranking("shotgun", 1), ranking("shotgun", 0)},
    {"maxedoutrifle",          at_once,      ranking("rifle", 1), ranking("rifle", 0)},
    {"maxedoutdmr",            at_once,      ranking("dmr", 1), ranking("dmr", 0)},
    {"maxedoutsniper",         at_once,      ranking("sniper", 1), ranking("sniper", 0)},
    {"lostinthewoods",         at_once,      killing("enemy_human_bandit_boss_guard"), killing("enemy_human_bandit_boss")},
    {"canispeaktothemanager",  at_once,      {}, killing("boss_killa")},
    {"campereliminated",       at_once,      {}, killing("boss_arman")},
    {"abigwin",                at_once,      {}, killing("enemy_big")},
    {"waycleared",             at_once,      {}, killing("enemy_human_bandit_boss_outpost")},
    {"madedevilcry",           at_once,      {}, killing("watcher_devil")},
    {"expandyourhorizons",     at_once,      {}, killing("horizon_commander_voss")},
    {"mybloodyvalentine",      at_once,      {}, killing("boss_city")},
    {"beataroundthebush",      at_once,      {}, killing("boss_phantom")},
    {"hailtotherotkingbaby",   at_once,      {}, killing("boss_rotking")},
    {"crystalclear",           at_once,      {}, killing("enemy_crystal_violet")},
    {"crystalclear",           in_next_pass, {}, turning_in({"outer_deity"})},
    {"innerdeity",             at_once,      {}, killing("enemy_crystal_violet_npp")},
    {"innerdeity",             in_next_pass, {}, turning_in({"last_quest"})},
    {"ironman",                at_once,      playing_out(false), playing_out(true)},
    {"shadowofzazuz",          at_once,      ending_with(enum_p_int::end_rich), ending_with(enum_p_int::end_leave)},
    {"railwaycollector",       in_next_pass, member_of("Green Army"), member_of("Crimson Corporation")},
    {"deaddrop",               at_once,      searching("chest_map"), searching("chest_phantom_stash")},
    {"onemanstrash",           at_once,      [](career& g) { meet_junk_trader(g, 100); }, [](career& g) { meet_junk_trader(g, 40); }},
    {"welcometozazuzcity",     at_once,      choosing(area_id::forest), choosing(area_id::city)},
    {"allthatforadropofblood", at_once,      [](career& g) { g.treat(11); }, [](career& g) { g.treat(10); }},
    {"nothingbutjunk",         at_once,      [](career& g) { arm_player("akm"); g.step(2); career::self().shell_shot_count = 998; eject_casing(g); },
                                             eject_casing},
    {"unlocknpp",              at_once,      {}, [](career& g) { g.leave_for(area_id::power_plant, 1); }},
    {"tutorialcompleted",      at_once,      [](career& g) { g.stand_at_exit(); g.come_home(true); },
                                             [](career& g) { g.go_out(); set_map_now(area_id::prologue); g.stand_at_exit(); }},
    {"welcometomorvast",       at_once,      [](career& g) { g.go_out(); }, die},
};
// clang-format on

}

TEST_CASE_FIXTURE(career, "every achievement unlocks at its moment, not before, and alone")
{
    for (const achievement_case& c : cases) {
        const std::string id = c.id;
        CAPTURE(id);
        // An earlier row may have unlocked this id already, and the row could not show anything if
        // it stayed so.
        lock(id);
        if (c.near_miss)
            c.near_miss(*this);
        // Runs a pass even where there is no near miss, which shows that neither the near miss nor
        // anything left from earlier rows unlocks an achievement.
        next_pass();
        CHECK(unlocked() == "");
        c.earning(*this);
        if (c.when == in_next_pass) {
            CHECK(unlocked() == "");
            next_pass();
        }
        // Compares the whole text, so an achievement unlocked alongside this one fails the row
        // too.
        CHECK(unlocked() == id);
    }
    // The table has 48 rows, and two ids appear twice, which leaves 46 different ones. Each is
    // locked only at the start of its own row, so all are in the store by now.
    CHECK(store->achievements.size() >= 46);  // all but "aliensexist"
}

TEST_CASE_FIXTURE(career, "every statistic grows by one at its event")
{
    const auto turn_in_daily = [](career& game) {
        // Swaps the objective of the first daily quest for one USB stick, so it can be met at once
        // whatever quest was drawn. Turning it in must count both as a daily quest and as a quest.
        quest_def& daily = *daily_quests()[0];
        daily.objective = {quest_create_collect("usb", 1)};
        const std::string id = daily.id;
        game.give("usb");
        game.open_offers("networker");
        REQUIRE(game.accept(id));
        game.step(3);
        REQUIRE(game.turn_in(id));
        game.leave_talk();
    };
    const auto sell = [](career& game) {
        // Emptied first, so that the pistol is the only thing there to trade.
        inventory_get_items()->items.clear();
        const loot pistol = game.give("makarov");
        REQUIRE(game.trade_with("tradr_bar"));
        game.quick_move(pistol);
        game.choose("deal button");
        game.close();
    };
    const auto repair = [](career& game) {
        build_module(base_component::workshop, 1);
        const loot pistol = game.give("makarov");
        // Worn down before the cost is asked for, so that the materials given match the pistol
        // that will be repaired.
        pistol.set_durability(40);
        for (const crafting_material& material : craft_get_repair_cost(pistol).materials)
            game.give(material.item, material.amount);
        crafting_repair(crafting_mode_get_loot_array("repair_gear").front());
    };
    // clang-format off
    const std::pair<deed, const char*> events[] = {
        {turn_in_daily,                  "1 dailyquestscompleted, 1 questscompleted"},
        {turning_in({"find_usb"}),       "1 questscompleted"},
        {searching("chest_safe"),        "1 containersopened"},
        {searching("chest_map"),         "1 containersopened, 1 hiddenstasheslooted"},
        {searching("chest_air_drop_med"), "1 containersopened"},
        {repair,                         "1 itemsrepaired"},
        {sell,                           "1 tradescompleted"},
        {killing("enemy_rabbit"),        "1 animalskilled, 1 enemieskilled, 1 totalkills"},
        {[](career& g) { g.blow_up("enemy_ghoul"); }, "1 enemieskilled, 1 ghoulskilled, 1 totalkills"},
        {killing("enemy_blink"),         "1 blinkskilled, 1 enemieskilled, 1 totalkills"},
        {killing("junk_trader"),         "1 totalkills"},
        {choosing(area_id::forest),      "1 raidsstarted"},
        {[](career& g) { g.come_home(false); }, "1 playerdeaths"},
        {[](career&) { go_to_map(area_id::power_plant, true); }, ""},
    };
    // clang-format on
    for (const auto& [event, sums] : events) {
        // The previous call of counted() emptied the statistics, so each event is judged by
        // itself. The last one expects an empty text: that trip to the power plant must count
        // nothing.
        event(*this);
        CHECK(counted() == std::string(sums));
    }
}

TEST_CASE_FIXTURE(customer, "without a store an achievement is shown once in a run, by the pass on a room's 181st frame")
{
    // Counts the message in the log, so a repeat shows up as 2 even if the first message has long
    // gone from the screen.
    const auto times_shown = [&] { return std::ranges::count(log, "Message: Achievement: rockbottom"); };
    go_to_room(test_room);
    REQUIRE(reach(test_room));
    money() = 0;
    // 179 frames, two short of the pass; the two steps below bring the count to 181.
    step(pass_frames - 2);
    CHECK(times_shown() == 0);
    step(2);
    CHECK(times_shown() == 1);
    next_pass();
    CHECK(times_shown() == 1);

    // A new run may show the achievement again, but only once something reports it: the pass in
    // the menu does not, the direct call below does.
    start_again();
    enter_menu();
    next_pass();  // without a player there is no empty purse
    CHECK(times_shown() == 1);
    steam_set_achievement_flagged("rockbottom");
    CHECK(times_shown() == 2);

    for (const achievement_case& c : cases) {
        const std::string message = std::string("Achievement: ") + c.id;
        // A text that comes back unchanged is taken as one missing from the language data.
        CHECK(language_get_string(message) != message);  // players read a name, not an id
    }
}

TEST_CASE_FIXTURE(customer, "without a store the note of an achievement waits for the message that the player has to read")
{
    // False while there is no box, so until() can wait on it before the first message has
    // appeared.
    const auto reads = [](const char* words) {
        const auto* const box = first_as<draw_something>(kind_by_name("draw_something"));
        return box && box->t.find(words) != std::string::npos;
    };
    go_to_room(test_room);
    REQUIRE(reach(test_room));
    // Well above the 10 roubles of "rockbottom", so that its note does not get in between.
    money() = 100;
    faction_set_rep(factions::player, "Scientists", 450);
    // A standing of 450 earns an achievement in the next pass and also brings a message about a
    // train. That message must come first, and the wait allows one frame more than a pass needs.
    REQUIRE(until([] { return message_box_shown(); }, pass_frames + 1));
    CHECK(reads("new train type"));
    // The achievement's note must follow within 200 frames, though the test itself presses nothing
    // in the meantime.
    CHECK(until([&] { return reads("Achievement"); }, 200));
}
