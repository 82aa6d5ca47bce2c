/*
 * Plays the running game as a player would and checks what becomes of levels, masteries, perks,
 * gun skills, books and hub modules. Most cases run on one fixture that can use an item, enter the
 * hub again or restart the program; the case about built maps has a fixture of its own. Progress
 * is read and changed through free functions, so a case first sets the level or experience
 * multiplier that its numbers rest on. Within a case the order counts, because later checks build
 * on the points, slots and levels that earlier lines left. Many effects need a few frames, which
 * is why steps or waits stand between an action and its check.
 */
#include "engine/input/input_feed.h"
#include "engine/space/collision.h"
#include "engine/world/frame.h"
#include "engine/world/rooms.h"
#include "environment/time/restock.h"
#include "foundation/difficulty.h"
#include "foundation/helpers.h"
#include "foundation/save_database.h"
#include "game/menu/leaving.h"
#include "game/menu/pause.h"
#include "game/raid/departure.h"
#include "game/saves/save_slots.h"
#include "gunnery.h"
#include "inventory/containers/container.h"
#include "inventory/inventory.h"
#include "inventory/traders/trader_stock.h"
#include "inventory/using_items.h"
#include "items/item_definitions.h"
#include "looter.h"
#include "player/interact/screen_actions.h"
#include "player/player.h"
#include "player/sleep.h"
#include "progression/base_slots.h"
#include "progression/experience.h"
#include "progression/gun_skills.h"
#include "progression/kills.h"
#include "progression/masteries.h"
#include "progression/perks.h"
#include "progression/player_skills.h"
#include "progression/skill_factors.h"
#include "progression/skills.h"
#include "progression/statistics.h"
#include "quests/quest_state.h"
#include "returning.h"
#include "survey.h"
#include "training.h"
#include "ui/state.h"
#include "world/families.h"
#include "world/raid_tally.h"

#include <doctest/doctest.h>

#include <set>

using doctest::Approx;
using enum base_component;

namespace {

const key pistols{"mastery_pistol"}, rifles{"mastery_rifle"}, fast_hands{"fast_hands"};

// Slots count from 0 but the names of their objects from 1, so slot 4 is found as "base_slot_5".
// The result is dereferenced unchecked, so the hub has to be the current room.
base_slot& square(int slot) { return *first_as<base_slot>(kind_by_name(concat("base_slot_", slot + 1))); }

// Names the decor in a 64 by 64 area that begins 8 left of and above the slot's corner: a corner
// at (100, 200) gives (92, 192) to (156, 256). Sleeping pieces count too. The names stay in the
// order of the walk, so comparing two results compares order and number as well as kinds.
std::vector<std::string> furniture_of(int slot)
{
    const point corner = square(slot).position();
    const rectangle area{corner.x - 8, corner.y - 8, corner.x + 56, corner.y + 56};
    std::vector<std::string> kinds;
    // Only pieces of the plain solid kind itself are left out. Kinds derived from it are kept, and
    // they are what the furniture consists of.
    for (const instance& piece : each(family::decor_parent, who::asleep_too))
        if (area.contains(piece.position()) && piece.kind() != family::solid)
            kinds.push_back(facts_of(piece.kind()).name);
    return kinds;
}

struct resident : looter {
    // True when it was used up.
    bool use(item_id item)
    {
        // The answer below asks whether such an item exists at all, so a copy left from an earlier
        // refusal would make a used one look refused.
        empty_inventory();
        loot_action_use_now(give(item));
        step(2);
        return !inventory_item_exists(item);
    }

    // Goes to the hub even when the player stands in it, so that the room ends and begins again
    // and has to restore itself from what was stored.
    void enter_hub_again()
    {
        go_to_room(hub_room);
        step(20);
    }

    // Ends the game and continues from the save, so that a check afterwards sees only what reached
    // the disk.
    void quit_and_come_back()
    {
        game_close();
        continue_after_crash(*this);
    }

    bool was_logged(std::string_view words) const
    {
        // Looks for a part of a line, so the words have to be particular enough not to turn up in
        // an unrelated message.
        return std::ranges::any_of(log, [&](const std::string& line) { return line.find(words) != line.npos; });
    }
};

}

TEST_CASE_FIXTURE(resident, "books raise a skill, then its specialisation, and one that teaches nothing stays")
{
    using skill = legacy_skill;
    // With a multiplier of 0 the book would add nothing, and such a book must not be used up.
    difficulty_set("pro_exp_multiplier", 0);
    CHECK_FALSE(use("book_cardio"));
    // A cardio book is worth one level times the multiplier, here half a level: 9.4 becomes 9.9,
    // and the next one is cut off at 10 instead of reaching 10.4.
    difficulty_set("pro_exp_multiplier", 0.5);
    skill_set_level(skill::fitness, 9.4);
    // Too early: Fitness is still below 10, so no specialisation is taken. That is why the book is
    // refused further down, once Fitness is full and there is nothing else to raise.
    skill_specialize(skill::mule);
    CHECK(use("book_cardio"));
    CHECK(skill_get_level(skill::fitness) == Approx(9.9));
    CHECK_FALSE(use("book_cardio_r"));
    CHECK(use("book_cardio"));
    CHECK(was_told("Fitness rose to level 10"));
    CHECK_FALSE(use("book_cardio"));

    // The first choice stands and the second is ignored. From now on the same book raises Jogger,
    // from 0 to 0.5.
    skill_specialize(skill::jogger);
    skill_specialize(skill::mule);
    CHECK(use("book_cardio"));
    CHECK(skill_get_level(skill::jogger) == 0.5);
    CHECK_FALSE(was_told("Jogger rose to level 0"));
    CHECK(skill_get_level(skill::mule) == skill_not_chosen);
    // This book takes back the choice of specialisation, so it is used up only when there is one;
    // at 9.9 it was refused.
    CHECK(use("book_cardio_r"));
    CHECK(skill_can_specialize(skill::fitness));
    CHECK(use("book_cooking"));
    skills_load();  // the slot has the level as soon as it lacks the book
    CHECK(skill_get_level(skill::cooking) == 1);
}

TEST_CASE_FIXTURE(resident, "what a book taught on a raid outlasts a death, which gives back the book")
{
    give("book_cooking");
    // The second round shows that the lessons add up over raids and that the book which came back
    // can be read again.
    for (const int lessons : {1, 2}) {
        leave_for(area_id::forest, 1);
        // The book is the only thing handed to the player, so it is expected in the first place of
        // the inventory.
        loot_action_use_now(loot(inventory_get_items()->at(0)));
        REQUIRE_FALSE(inventory_item_exists("book_cooking"));
        come_home(false);
        CHECK(skill_get_level(legacy_skill::cooking) == lessons);
        // Exactly one: the death restores the book without doubling it, while the level learned
        // from it is kept.
        CHECK(inventory_get_total_of_item("book_cooking") == 1);
    }
}

TEST_CASE_FIXTURE(resident, "the barman has every book sooner or later")
{
    std::set<std::string> missing;
    for (const key item : item_ids())
        if (item_get_category(item) == "book" || item_get_category(item) == "book_r")
            missing.insert(item.str());
    // Without a lower bound the case would also pass if no item had either category, for then
    // nothing could be missing.
    CHECK(missing.size() >= 14);
    // Each turn unpacks a new stock and strikes out what it holds. Items that are no books, or
    // were seen before, change nothing in the set.
    for (int day = 0; day < 200; ++day) {
        const ref<array> stock = trader_unpack_to_loot_array(key("barman"), false, true);
        for (const value& stack : stock->items)
            missing.erase(loot(stack).item().str());
    }
    CHECK(missing == std::set<std::string>());
}

TEST_CASE_FIXTURE(resident, "perks cost points and come group by group; a reset keeps what the story gave")
{
    // Level 8 is worth eight points, just enough for the eight perks below at one point each.
    experience().xp_level_now = 8;
    // Granted, not bought: it costs no point, and the reset must leave it alone.
    skill_hunter_grant(key("immortal"));
    // Refused although there are points, because the group before it is still untouched. In the
    // loop its turn comes after mule, jogger and bigboned, and there it is taken.
    CHECK_FALSE(perk_take(key("scout")));
    for (const char* id : {"mule", "jogger", "bigboned", "scout", "explorer", "nudist", "nightowl", "stalker"}) {
        CHECK(perk_take(key(id)));
        CHECK_FALSE(perk_take(key(id)));
    }
    // By now all eight points are spent.
    CHECK_FALSE(perk_take(key("xrayview")));
    perks_reset();
    // The bought perks return their eight points. The granted one neither adds to them nor is
    // taken away.
    CHECK(skill_hunter_get_points() == 8);
    CHECK(skill_hunter_obtained("immortal"));
    CHECK_FALSE(skill_hunter_obtained("mule"));
}

TEST_CASE_FIXTURE(resident, "a pip holds one gun skill, and a gun skill sits once on a mastery")
{
    const key sprint("emergency_sprint");
    CHECK_FALSE(gun_skill_assign(fast_hands, pistols, 2));
    // Rank 7 yields two points, which the next steps use up: one for pip 2, none for the exchange
    // there, as the replaced skill returns its point, and one for pip 5.
    reach_mastery_rank("pistol", 7);
    CHECK(was_told("Pistol: you are getting better"));
    CHECK(skill_gun_get_points() == 2);
    CHECK_FALSE(gun_skill_assign(key("first_bullet"), pistols, 2));  // of a later rank
    CHECK(gun_skill_assign(fast_hands, pistols, 2));
    // Refused because it already sits on pip 2 of the same mastery, although a point is left.
    CHECK_FALSE(gun_skill_assign(fast_hands, pistols, 5));
    // Assigning to an occupied pip pushes out the skill that was there. Its value falls to 0, and
    // so it may go to pip 5 afterwards.
    CHECK(gun_skill_assign(sprint, pistols, 2));
    CHECK(player_skills().get_value(key("fast_hands")) == 0);
    CHECK(gun_skill_assign(fast_hands, pistols, 5));
    CHECK(skills_pip_to_skill_number(5, pistols) == 2);
    CHECK(skill_gun_get_points() == 0);

    // Empties the pip while that is still allowed. Outside, the rank is reached anew, so that the
    // refusal can be put down to the place, as the message says.
    gun_skill_clear(sprint, pistols, 2);
    go_out();
    reach_mastery_rank("pistol", 7);
    CHECK_FALSE(gun_skill_assign(sprint, pistols, 2));
    CHECK(was_told("Gun skills can only be freely changed in the Bunker."));
}

TEST_CASE_FIXTURE(resident, "kits build a module up to its last level, and its furniture follows it from slot to slot")
{
    // No bed is installed yet, so the kit has nothing to build up and is kept.
    CHECK_FALSE(use("base_bed_1"));
    // Slot 0 can neither be given to a module nor be emptied.
    CHECK_FALSE(base_install(bed, 0));
    REQUIRE(base_install(bed, 1));
    // A module stands in one slot at a time, and a slot holds one module, so neither a second bed
    // nor a gym in the bed's slot is accepted.
    CHECK_FALSE(base_install(bed, 2));
    CHECK_FALSE(base_install(gym, 1));
    CHECK_FALSE(base_uninstall(0));
    // Kits work in order: the one for level 2 is refused until the one for level 1 has been used.
    CHECK_FALSE(use("base_bed_2"));
    CHECK(use("base_bed_1"));
    CHECK(use("base_bed_2"));
    const auto bedroom = furniture_of(1);
    // The bed of level 2 replaces the one of level 1 and does not stand beside it.
    CHECK(std::ranges::count(bedroom, "letto_2") == 1);
    CHECK(std::ranges::count(bedroom, "letto") == 0);

    // Sets a level for a module that stands nowhere yet. The bed's level likewise outlives its
    // removal: it is not set again below, and still the same furniture appears in slot 6.
    base_module_set_level(gym, 2);
    base_uninstall(1);
    base_install(gym, 1);
    base_install(bed, 6);
    step(2);
    CHECK(furniture_of(6) == bedroom);
    CHECK(std::ranges::count(furniture_of(1), "letto_2") == 0);
}

TEST_CASE_FIXTURE(resident, "all furniture differs from level to level, traps nobody, and leaves nothing behind")
{
    for (int kind = 1; kind < base_module_count(); ++kind) {
        const auto module = base_component(kind);
        // Some modules do not go into this slot; they are passed over, not counted as failures.
        if (!base_install(module, 4, false))
            continue;
        // Starts out empty, so level 1 has to put up something too, and each later level something
        // other than the one before.
        std::vector<std::string> before;
        for (int level = 1; level <= base_module_get_max_level(module); ++level) {
            CAPTURE(concat(base_component_to_name(module), " ", level));
            // The player stands in the middle of the square while the furniture appears, which is
            // where it could enclose him. After three frames he must be free of solid things.
            local_player()->set_position(square(4).position() + point{12, 12});
            base_module_set_level(module, level);
            step(3);
            CHECK_FALSE(overlap(*local_player(), family::solid));
            // Starts just below the square and walks up against it for 15 frames, as a player who
            // comes to collect would.
            local_player()->set_position(square(4).position() + point{24, 58});
            hold('W', 15);
            CHECK(overlap(*local_player(), kind_by_name("base_parent")));  // or its output could not be collected
            CHECK(furniture_of(4) != before);
            before = furniture_of(4);
            // Other scenery would be baked into the floor at the next visit.
            for (const std::string& name : before)
                CHECK(is_a(kind_by_name(name), family::solid));
        }
        base_uninstall(4);
        step(2);
        CHECK(furniture_of(4).empty());
    }
}

TEST_CASE_FIXTURE(resident, "a module delivers once a day, wherever it is moved, and an empty box is not in the way of the next")
{
    // Returns whether the key made a new box appear. Boxes are counted before and after, since an
    // emptied one may still be standing there.
    const auto collect = [&](int slot) {
        local_player()->set_position(square(slot).position() + point{42, 44});
        step(10);
        const int before = count(family::chest_general);
        press('F');
        step(10);
        const bool delivered = count(family::chest_general) > before;
        if (delivered) {
            // The second press opens the box. Everything is then moved out of it, so that the next
            // delivery meets an empty box.
            press('F');
            step(5);
            const instance* const box = nearest(family::chest_general, local_player()->position());
            for (const value& stack : value_list(container_get_items(box->id())->items))
                quick_move(loot(stack));
            close();
        }
        return delivered;
    };
    build_module(forge, 1);
    CHECK(collect(1));
    // Stands for the next day: the restock makes the module deliver again.
    time_restock_traders();
    CHECK(collect(1));
    // Neither another slot nor a new visit to the hub renews the day's delivery; only the restock
    // does.
    base_uninstall(1);
    base_install(forge, 5);
    CHECK_FALSE(collect(5));
    enter_hub_again();
    CHECK_FALSE(collect(5));
    time_restock_traders();
    CHECK(collect(5));
}

TEST_CASE_FIXTURE(resident, "the bedroom makes sleep in the player's corner better")
{
    // Each nap starts from the same place, fatigue and energy, so two results differ only by what
    // the bedroom adds. The pair holds the fatigue value gained and the change in energy, which is
    // negative when sleep makes hungry.
    const auto gain_of_a_nap = [&] {
        player& sleeper = *local_player();
        sleeper.set_position({260, 920});
        sleeper.fatigue = 0;
        sleeper.energy = 80;
        player_sleep(60);
        until([] { return !player_is_falling_asleep(); });
        return std::pair(sleeper.fatigue, sleeper.energy - 80);
    };
    const auto [plain_rest, plain_food] = gain_of_a_nap();
    build_module(bed, 2);
    const auto [rest, food] = gain_of_a_nap();
    CHECK(rest == Approx(2 * plain_rest).epsilon(0.02));
    // Shows that sleep without the bedroom does cost energy; otherwise the 0 below would prove
    // nothing.
    CHECK(plain_food < 0);
    CHECK(food == 0);

    // The screen opens on the hours that it takes there.
    local_player()->fatigue = 0;
    player_action_open_sleep_screen();
    step(2);
    // rest is the gain of 60 minutes, so filling up from 0 to 100 takes 60 * 100 / rest minutes.
    // With a gain of 20 that is 300 minutes, and 300 * 20 = 6000.
    CHECK(uiGetData().get("sleep_minutes").number() * rest == Approx(60 * 100).epsilon(0.1));
}

TEST_CASE_FIXTURE(map_survey, "perks and skills count while a map is built")
{
    // Adds up the exits and stashes of the same three seeds on each call, so that two calls differ
    // by the player's skills and not by chance.
    const auto exits_and_stashes = [&] {
        int exits = 0, stashes = 0;
        for (const std::uint32_t seed : {3, 4, 5}) {  // a single forest may hold hardly more
            build(area_id::forest, seed);
            exits += count(kind_by_name("extraction_point"), who::asleep_too);
            stashes += count(kind_by_name("chest_map"), who::asleep_too);
        }
        return std::pair(exits, stashes);
    };
    const auto [exits, stashes] = exits_and_stashes();
    skill_set_level(legacy_skill::scout, 10);
    // Brings the factors up to date with the changed level before the next maps are built. The
    // same is done after the reset.
    lista_skill_factor();
    CHECK(exits_and_stashes().second > 1.25 * stashes);

    // Takes the skill's share away again, so that what follows measures the perks alone.
    skills_reset();
    lista_skill_factor();
    skill_hunter_grant(key("explorer"));
    skill_hunter_grant(key("scout"));
    const auto [more_exits, more_stashes] = exits_and_stashes();
    // Two more exits on each of the three maps.
    CHECK(more_exits == exits + 3 * 2);
    CHECK(more_stashes > 1.5 * stashes);
}

TEST_CASE_FIXTURE(resident, "a friend of the zone takes half the radiation of the ground")
{
    leave_for(area_id::forest, 1);
    // Covers the whole grid, last column and row included, so the dose does not depend on where
    // the player happens to stand.
    raid_map()->grid_radiation.fill(0, 0, raid_map()->grid_radiation.columns() - 1, raid_map()->grid_radiation.rows() - 1, 100);
    const auto dose_of_a_moment = [&] {
        // Both doses start from zero and run for the same five frames; only so is their ratio the
        // effect of the perk.
        local_player()->radiation_accumulata = 0;
        step(5);
        return local_player()->radiation_accumulata;
    };
    const double plain = dose_of_a_moment();
    skill_hunter_grant(key("stalker"));
    CHECK(dose_of_a_moment() / plain == Approx(0.5));
}

TEST_CASE_FIXTURE(resident, "what was earned outlasts a pause, the next map, death and the end of the program")
{
    // The sums further down hold for a multiplier of 1, so it is set again after the restart and
    // once more before the way home.
    difficulty_set("pro_exp_multiplier", 1);
    experience() = {10, 2};
    reach_mastery_rank("pistol", 3);
    gun_skill_assign(fast_hands, pistols, 2);
    perk_take(key("mule"));
    use("book_cooking");
    base_install(shooting_range, 3);
    base_module_set_level(shooting_range, 2);
    // Run after each passage: restart, next map, death, second restart. The level is only a lower
    // bound, because the kills on the raid may raise it.
    const auto check_banked = [&] {
        CHECK(experience_get_level() >= 2);
        CHECK(gun_skill_on_pip(pistols, 2) == fast_hands);
        CHECK(skill_hunter_obtained("mule"));
        CHECK(skill_get_level(legacy_skill::cooking) == 1);
        CHECK(base_find_slot(shooting_range) == 3);
        CHECK(base_module_get_level(shooting_range) == 2);
    };
    quit_and_come_back();
    check_banked();

    leave_for(area_id::forest, 1);
    difficulty_set("pro_exp_multiplier", 1);
    arm_player("akm");
    // Credits kills made with the rifle until its mastery reaches rank 2, however many that takes.
    while (player_skills().get_value(rifles) < 2)
        kill_check_quest("bandit_rookie");
    const double earned = raid_tally_now().classes[static_cast<int>(weapon_class::rifle)].exp;
    // The player gains 1.2 times what the weapon class gains: 100 for the rifle means 120 for him.
    CHECK(raid_tally_now().xp_kill == Approx(1.2 * earned));
    game_pause();
    step(2);
    game_unpause();
    // Goes from one raid map straight to the next, without coming home. The key press answers the
    // generator, which waits for the player once the map is built.
    go_to_map(area_id::forest, true);
    REQUIRE(until([] { return raid_map() && raid_map()->state == map_generator::waiting_for_player; }, 3000));
    press(keys::space);
    step(5);
    check_banked();
    CHECK(player_skills().get_value(rifles) == 2);

    difficulty_set("pro_exp_multiplier", 1);
    come_home(false);
    check_banked();
    // A death banks half of what the weapon earned: of 100, 50 remain. That no longer carries rank
    // 2, and after the restart the rifle is at rank 1.
    CHECK(stat_get_value("rifle_exp") == earned / 2);
    quit_and_come_back();
    check_banked();
    CHECK(player_skills().get_value(rifles) == 1);
}

TEST_CASE_FIXTURE(resident, "a save that was tampered with is brought into range, with a line in the log")
{
    db_open("general");
    // Too high, below zero and no number at all. Loading turns them into 10.001, "not chosen" and
    // 0.
    db_write("skill", "0", 1e9);
    db_write("skill", "1", -7);
    db_write("skill", "4", "many");
    db_write("Base", "6", 99);
    // Read by slot number, so it needs an entry for each slot. The gym (6) is claimed three times:
    // slot 0 goes to the storage regardless, slot 1 keeps the gym, slot 2 is emptied as a
    // repetition. The unknown 40, the -1 and the rest end as free slots.
    const int kinds[] = {6, 6, 6, 40, 2, -1, 0};
    for (int slot = 0; slot < base_slot_count; ++slot) {
        db_write("Base slot", std::to_string(slot), kinds[slot]);
        db_write("Base slot occupato", std::to_string(slot), 2);
    }
    // Breaks off in the middle of the JSON, so it cannot be parsed at all.
    db_write("player", "skills_hunter", "{\"mule\":");
    // Parses, but holds a maximum of 0, a huge maximum, a number in place of an object and a
    // placement on pip -4. The entry with an unfamiliar name is well formed and has to survive.
    db_write(
        "player", "skills", R"({"mastery_rifle": {"value": 5, "value_max": 0}, "mastery_dmr": {"value": 0, "value_max": 1e15},
        "run_and_gun": 3, "forgotten": {"value": 1, "value_max": 1}, "fast_hands": {"value": 9, "value_max": 1, "meta_skill_mastery":
        [{"mastery_pip": -4}, {"gun_type": "pistol", "mastery_type": "mastery_pistol", "mastery_pip": 2}]}})");
    // Has to happen before the hub is entered again, for it is that visit which reads the damaged
    // values.
    db_close();
    experience().xp_level_now = -3;  // written at the end of the room
    enter_hub_again();

    CHECK(experience_get_level() == 0);
    CHECK(skill_get_level(legacy_skill::fitness) == Approx(10.001));
    CHECK(skill_get_level(legacy_skill::jogger) == skill_not_chosen);
    CHECK(skill_get_level(legacy_skill::style) == 0);
    CHECK(base_module_get_level(gym) == 2);
    CHECK(base_find_slot(storage) == 0);
    CHECK(base_find_slot(gym) == 1);
    for (int slot = 2; slot < base_slot_count; ++slot)
        CHECK(base_get_free(slot));
    CHECK(get_mastery_bonus(key("rifle"), "recoil") == 1);
    // Of the two placements only the one on pip 2 is kept; the one on pip -4 is dropped and
    // logged.
    CHECK(player_skills().get_data(fast_hands)->meta_skill_mastery.size() == 1);
    CHECK(player_skills().get_value(key("forgotten")) == 1);
    for (const char* named :
        {"Livello", "\"skill\"/\"0\"", "\"Base\"/\"6\"", "slot 3", "skills_hunter", "mastery_rifle", "damaged placement"})
        CHECK_MESSAGE(was_logged(named), std::string(named));

    // Repaired values must also be fit to show: every page has to open on them.
    player_action_open_pda();
    for (const char* page : {"masteries", "perks", "skills", "base", "statistics"})
        CHECK(choose(concat("pda.page.", page)));
}

TEST_CASE("the PDA's pages do their work by mouse, keyboard and gamepad")
{
    using chooser = bool (*)(resident&, const std::string&);
    const std::pair<const char*, chooser> devices[] = {
        {"mouse", [](resident& game, const std::string& name) { return game.choose(name); }},
        {"keyboard", [](resident& game, const std::string& name) { return game.choose_by_arrows(name); }},
        {"gamepad", [](resident& game, const std::string& name) { return game.choose_by_pad(name); }},
    };
    // Each device gets a game of its own, so nothing that one has chosen is already there for the
    // next.
    for (const auto& device : devices) {
        CAPTURE(std::string(device.first));
        resident game;
        experience() = {0, 1};
        reach_mastery_rank("rifle", 6);
        skill_set_level(legacy_skill::cooking, 5);
        const auto choose = [&](std::initializer_list<const char*> names) {
            // Stops at the first name that cannot be chosen, as the later ones would be looked for
            // on the wrong page.
            for (const char* name : names)
                REQUIRE_MESSAGE(device.second(game, name), std::string(name));
        };
        // Drops the lines of the start, so that the loop at the end judges only what the pages
        // wrote.
        game.log.clear();
        player_action_open_pda();
        choose({"pda.page.masteries", "mastery_rifle 5", "fast_focus"});
        CHECK(gun_skill_on_pip(rifles, 5) == key("fast_focus"));
        // Choosing a gun skill that already sits on the pip takes it off again.
        choose({"fast_focus"});
        CHECK(player_skills().get_value(key("fast_focus")) == 0);
        // Level 1 gives a single point. Scout is refused because its group is not open yet, jogger
        // takes the point, and nothing is left for the other two.
        choose({"pda.page.statistics", "pda.page.perks", "scout", "jogger", "mule", "xrayview"});
        CHECK(perk_points_used() == 1);
        CHECK(skill_hunter_obtained("jogger"));
        // The first specialisation is tried on Fitness, which was not raised here and turns it
        // down. Cooking, set to 5 above, accepts its own.
        choose({"reset perks", "pda.page.skills", "specialisation 0", "Cooking", "specialisation 1"});
        CHECK(perk_points_used() == 0);
        CHECK(skill_get_specialization(legacy_skill::cooking) == legacy_skill::nutritionist);
        CHECK_FALSE(skill_is_specialized(legacy_skill::fitness));
        choose({"pda.page.base", "slot 5", "module 10", "install"});
        CHECK(base_get_module(5) == garden);
        // The same button installs and removes: the first press clears the garden out, the last
        // one puts the chosen module in. One more press below leaves the slot free.
        choose({"install", "module 1", "install"});
        CHECK(base_get_module(5) == base_component::med_station);
        choose({"install", "close"});
        CHECK(base_get_free(5));
        for (const std::string& line : game.log)
            CHECK_MESSAGE(line.find(".ui") == line.npos, line);
    }
}

TEST_CASE("a gamepad stays near on the PDA's pages")
{
    resident game;
    reach_mastery_rank("pistol", 9);
    // Two tasks, because the table abandons twice: after the first time another task is left to
    // stand on, after the second none.
    for (const int place : {0, 1})
        quest_slots()[place] = {.id = "mr_junk_ring", .giver = "nobody"};  // so it can be abandoned
    player_action_open_pda();
    // One push of the pad: the page and control it starts from, the button, and the control that
    // must be hovered afterwards.
    struct push {
        const char *page, *chosen;
        pad_button way;
        std::string leads_to;
    };
    // The rows share one game, so the order of the last three matters. Left only moves to the
    // task; the first south abandons one and lands on the remaining task; the second empties the
    // list and falls back to the page's own button.
    for (const push& p : {push{"masteries", "mastery_pistol 8", pad_button::up, "mastery_pistol 8"},
             {"masteries", "mastery_pistol 2", pad_button::left, "fast_hands"},
             {"skills", "specialisation 0", pad_button::right, "close"},
             {"skills", "Fitness", pad_button::right, "specialisation 0"},
             {"perks", "xrayview", pad_button::right, "reset perks"}, {"tasks", "abandon", pad_button::left, "task 0"},
             {"tasks", "abandon", pad_button::south, "task 0"}, {"tasks", "abandon", pad_button::south, "pda.page.tasks"}}) {
        CAPTURE(std::string(p.page));
        REQUIRE(game.choose_by_pad(concat("pda.page.", p.page)));
        REQUIRE(game.choose_by_pad(p.chosen));
        game.press(p.way);
        CHECK(game.hovered() == p.leads_to);
    }
}
