// The story between the raids: whose quests are taken, where they lead, and the quits.

#include "campaigner.h"

#include "core/files.h"
#include "core/text.h"
#include "dialogue/map_travel.h"
#include "foundation/save_files.h"
#include "game/saves/save_slots.h"
#include "inventory/inventory.h"
#include "items/item_getters.h"
#include "npc/actors/npc.h"
#include "player/equipment.h"
#include "player/player.h"
#include "quests/quest_database.h"
#include "quests/quest_dialogue.h"
#include "quests/quest_texts.h"
#include "world/seeds.h"

#include <algorithm>

namespace {

constexpr int most_raids_for_a_quest = 5, frames_until_the_log_is_counted = 125;
constexpr int raids_between_desertions = 7, first_desertion = 3;
constexpr std::string_view barman = "tradr_bar", general = "leader_faction1", commander = "leader_crimson_base";

struct chapter {
    std::string_view quest;
    area_id map;
    std::string_view giver = barman;
    // Compared letter by letter with the name of the faction; empty puts the chapter on the road
    // of both armies.
    std::string_view army = {};  // only on the way into that army
};

// The first quest that is held decides where the next raid goes.
// clang-format off
constexpr chapter chapters[] = {
    {"first_step_1",          area_id::forest},
    {"valuable_item",         area_id::forest},
    {"unlock_makeshift_camp", area_id::forest},
    {"the_radio_tower",       area_id::makeshift_camp},
    {"fix_the_radio_tower",   area_id::makeshift_camp},
    {"kill_orel",             area_id::makeshift_camp},

    {"documents_sawmill",     area_id::forest,          general,   "Green Army"},
    {"motel_1",               area_id::makeshift_camp,  general,   "Green Army"},
    {"motel_2",               area_id::makeshift_camp,  general,   "Green Army"},
    {"missing_group_1",       area_id::swamp,           general,   "Green Army"},
    {"missing_group_2",       area_id::swamp,           general,   "Green Army"},

    {"new_arrivals",          area_id::industrial_area, barman,    "Crimson Corporation"},
    {"lost_convoy",           area_id::forest,          commander, "Crimson Corporation"},
    {"equipment_bag",         area_id::industrial_area, commander, "Crimson Corporation"},
    {"document_village_1",    area_id::forest,          commander, "Crimson Corporation"},
    {"document_village_2",    area_id::forest,          commander, "Crimson Corporation"},
    {"vendetta",              area_id::forest,          commander, "Crimson Corporation"},

    {"laboratory_key",        area_id::industrial_area},
    {"laboratory_document",   area_id::makeshift_camp},
    {"gate_sewer",            area_id::swamp},
    {"mall_scouting",         area_id::mall},
    {"stilysh_one_part_1",    area_id::mall},
    {"power_grid_documents",  area_id::mall},
    {"bridge_to_zazuz",       area_id::mall},
    {"exploring_zazuz",       area_id::city},
    {"the_headquarter",       area_id::city},
    {"the_school",            area_id::city},
    {"machinery",             area_id::city},
    {"watcher_headquarters",  area_id::city},
    {"last_quest",            area_id::power_plant},
};
// clang-format on

std::vector<chapter> chapters_for(faction_id army)
{
    // Keeps the order of the table, on which the choice of the next raid depends. For "Green Army"
    // 24 of the 30 chapters remain, for "Crimson Corporation" 25.
    std::vector<chapter> wanted;
    std::ranges::copy_if(
        chapters, std::back_inserter(wanted), [&](const chapter& one) { return one.army.empty() || one.army == army.view(); });
    return wanted;
}

// Used both to make the wish and to check it at the end, so the two can't differ.
enum_p_int wish_of(faction_id army) { return army == factions::green_army ? enum_p_int::end_rich : enum_p_int::end_immortal; }

// The selected slot is asked at each call; slot 2 gives "save_shared_2.dat".
std::string slot_file() { return db_path(join_text({"save_shared_", slot_selected(), ".dat"})); }

bool is_on_offer(const npc& giver, std::string_view quest)
{
    for (int i = 0; i < npc_dialogue_get_quest_count(giver.id()); ++i)
        if (npc_dialogue_get_quest_id(giver.id(), i) == quest)
            return true;
    return false;
}

// The first quest that can be turned in or accepted there; empty without one.
std::string business_with(std::string_view giver_kind, faction_id army)
{
    // The giver may be absent, which counts as having no business. A quest that is held but not
    // done is passed over, or `visit` would come back to it forever.
    const npc* const giver = as_npc(first(kind_by_name(giver_kind), who::asleep_too));
    for (const chapter& one : chapters_for(army))
        if (giver && is_on_offer(*giver, one.quest) && (!quest_is_active(one.quest) || quest_tasks_done(one.quest)))
            return std::string(one.quest);
    return "";
}

bool is_needed_for_the_story(const loot& stack)
{
    // An objective can name an item in two ways, as the thing wanted or as the thing needed for
    // the task, and either one saves the stack from `make_room`.
    const auto names_it = [&](const quest_objective_place& place) {
        return place.objective->item == stack.item() || place.objective->item_needed == stack.item();
    };
    return item_get_quest_item(stack.item()) || item_fits_category(stack.item(), "key")
        || std::ranges::any_of(quest_objectives_held(), names_it);
}

// What a quit must not change.
std::string story_so_far()
{
    // Two of these texts are compared before and after a quit, so the order of the parts is fixed.
    // Goods are left out, because a deserted raid may cost them; `quit_and_continue` adds them
    // itself. Completed quests are taken from the whole table, whatever the army.
    std::string story = join_text({"army ", faction_joined(), ", ", local_player()->player_money, " roubles, standing"});
    for (const faction_id faction : {factions::loners, factions::green_army, factions::crimson})
        story += join_text({" ", faction_get_rep(factions::player, faction)});
    for (const chapter& one : chapters)
        if (quest_is_complete(one.quest))
            story += join_text({", ", one.quest});
    for (const quest_objective_place& place : quest_objectives_held())
        story += join_text({", ", place.quest->id, " at ", place.progress()});
    return story;
}

}

campaigner::campaigner(faction_id army, std::uint32_t seed, display_mode display) : autopilot(display), army_(army), seed_(seed)
{
}

void campaigner::begin()
{
    constexpr int loadouts = 6;
    // Seed 7 gives 7 % 6 + 1 = 2, so "equipment_2"; the number runs from 1 to 6.
    begin_with_prologue(join_text({"equipment_", int(seed_ % loadouts) + 1}), seed_);
    play_prologue();
    report("through the prologue");
}

void campaigner::hand_over(const std::string& path)
{
    if (!copy_file(slot_file(), path))
        trace_error("Could not write ", path);
}

void campaigner::take_over(const std::string& path)
{
    // The program starts twice: the file is put in place between the two, so that the game which
    // enters the menu has begun with it already there.
    start_again();
    if (!copy_file(path, slot_file()))
        trace_error("Could not read ", path);
    start_again();
    enter_menu();
    continue_from_menu();
}

bool campaigner::play_a_round()
{
    step(frames_until_the_log_is_counted);
    // All business at the bunker comes before the choice of a raid, since what is accepted or
    // turned in here decides which quest is held first.
    for (const std::string_view giver : {barman, general, commander})
        visit(giver);
    join_the_army();
    const std::vector<chapter> road = chapters_for(army_);
    const auto next = std::ranges::find_if(road, [](const chapter& one) { return quest_is_active(one.quest); });
    // Whatever was on offer has just been accepted, so holding none of the road's quests means
    // that the story is done or stuck. `check_the_end` tells which, after a full restart, and so
    // judges what was saved.
    if (next == road.end()) {
        quit_and_continue(true);
        check_the_end();
        return false;
    }
    // `std::exchange` stores the new goal and hands back the old one. The same quest again adds a
    // try, another one starts at 1; after five raids on one quest the sixth attempt throws.
    tries_ = std::exchange(last_goal_, next->quest) == next->quest ? tries_ + 1 : 1;
    if (tries_ > most_raids_for_a_quest)
        trace_error(last_goal_, " doesn't get done: ", quest_get_objective_text(last_goal_, quest_find_slot(last_goal_)));
    if (!story_has_opened(next->map))
        trace_error(last_goal_, " leads to a map that is still locked");

    refit();
    // True for the raids 3, 10, 17 and so on. The deserted raid is an extra one that counts
    // neither as a raid nor as a try, and the gear is given anew because it may be lost.
    if (++raids_ % raids_between_desertions == first_desertion) {
        desert_a_raid(next->map);
        refit();
    }
    go_on_a_raid(next->quest, next->map);
    come_home();
    step(frames_until_the_log_is_counted);
    // The first raid is followed by a quit to the menu, the second by a closed program, and so on
    // in turn.
    quit_and_continue(raids_ % 2 == 0);
    return true;
}

// Far from the player the army's gate sleeps, and so it opens only on the way there.
void campaigner::call_on(std::string_view giver_kind)
{
    constexpr double in_front_of_it = 48;
    // Has to find the gate asleep as well, or from afar it would seem to be open already. After
    // the walk it is looked up again until it is gone.
    const auto gate = [] { return first(kind_by_name("solid_bunker_green_army"), who::asleep_too); };
    if (giver_kind != barman && gate() && walk_to(*gate(), in_front_of_it))
        until([&] { return !gate(); });
    talk_to(giver_kind);
}

void campaigner::check_the_end() const
{
    // Called when no quest of the road is held, so one that is not complete either was never
    // offered.
    for (const chapter& one : chapters_for(army_))
        if (!quest_is_complete(one.quest))
            trace_error(one.quest, " is not on offer");
    if (faction_joined() != army_)
        trace_error("The army was never joined");
    check_ending_kept(wish_of(army_));
}

void campaigner::visit(std::string_view giver_kind)
{
    // Asked again after every deal, because turning in one quest can bring up the next. It ends
    // because an accepted quest drops out until its tasks are done.
    for (std::string quest; !(quest = business_with(giver_kind, army_)).empty();) {
        // Comes before the deal, so that the pockets are free for what the giver may hand out.
        make_room();
        if (!is_talking()) {
            call_on(giver_kind);
            must_choose("task");
        }
        // Has to be noted now, as the deal itself changes it. A held quest only gets here with its
        // tasks done, so it is turned in and never accepted twice.
        const bool is_held = quest_is_active(quest);
        if (!(is_held ? turn_in(quest) : accept(quest)))
            trace_error(quest, is_held ? " can't be turned in" : " can't be accepted");
        if (is_held)
            report("turned in " + quest);
    }
    leave_talk();
}

// As soon as the army's own quests are done, so that the rest of the story is played as its member.
void campaigner::join_the_army()
{
    // Looks for quests marked with this army's name only; the ones common to both armies don't
    // delay the joining.
    const auto is_owed = [&](const chapter& one) { return one.army == army_.view() && !quest_is_complete(one.quest); };
    if (faction_joined() == army_ || std::ranges::any_of(chapters, is_owed))
        return;
    const bool is_green = army_ == factions::green_army;
    call_on(is_green ? general : commander);
    must_choose(is_green ? "join_ga" : "join_cc");
    must_choose("join");
    if (faction_joined() != army_)
        trace_error("The army can't be joined with a standing of ", faction_get_rep(factions::player, army_));
    leave_talk();
    report("joined the army");
}

void campaigner::make_room()
{
    // Throws out everything the story doesn't need, weapons included. The loop only sets
    // quantities to zero and the clean-up follows, so that no stack is removed while the list is
    // being walked.
    for (const value& entry : *inventory_get_items())
        if (const loot stack(entry); !is_needed_for_the_story(stack))
            stack.set_quantity(0);
    inventory_clean_up_empty_items();
    player_init_load_items();
}

void campaigner::refit()
{
    constexpr double sated = 90;
    local_player()->energy = local_player()->thirst = local_player()->fatigue = sated;
    // The order matters: `make_room` after the new gear would throw it away again.
    make_room();
    take_late_gear();
}

// It does what all held quests want of that map.
void campaigner::go_on_a_raid(std::string_view quest, area_id area)
{
    const std::vector<chapter> road = chapters_for(army_);
    const auto turned_in = std::ranges::count_if(road, [](const chapter& one) { return quest_is_complete(one.quest); });
    // Seed 7 with 12 quests turned in and the second try gives 7000 + 120 + 2 = 7122. Tries stay
    // at 5 or below and the quests at 30, so neither figure runs into the next. A retry therefore
    // gets another seed, while a campaign played again the same way gets the same ones. Very large
    // seeds wrap around.
    const auto seed = std::uint32_t(seed_ * 1000 + turned_in * 10 + tries_);
    report(join_text({"for ", quest, " to map ", int(area), ", seed ", double(seed)}));
    depart(area, seed);
    // `play_ending` plays on until the result shows and returns its own report, so the steps of a
    // common raid below must not follow.
    if (quest == "last_quest") {
        report(play_ending({.wish = wish_of(army_)}).text());
        return;
    }
    begin_raid({.hardy = true});
    // The held objectives are fetched anew for each chapter, since work on one may change the
    // others. Each is asked whether it is still open just before its turn, because an earlier
    // errand may have finished it.
    for (const chapter& one : road)
        for (const quest_objective_place& place : quest_objectives_held())
            if (one.map == area && place.quest->id == one.quest && place.is_open() && !raid_is_over())
                work_on(place);
    // If the raid is already over this returns at once, and the result is awaited all the same.
    extract();
    report(await_result().text());
}

void campaigner::continue_from_menu()
{
    // The menu must be showing already; both ways of quitting see to that first.
    must_choose("continue");
    if (!reach(hub_room) || !until([] { return player_local_state_is(player_state::move); }))
        trace_error("The game could not be continued");
    step(frames_until_the_log_is_counted);
}

void campaigner::quit_and_continue(bool closes_the_program)
{
    // Taken live at each call, so the same function describes the game before the quit and after
    // it. Here the goods count too, as nothing may be lost at home.
    const auto state = [] { return story_so_far() + "; " + goods_carried().text(); };
    const std::string before = state();
    if (closes_the_program) {
        start_again();
        enter_menu();
    } else {
        leave_for_the_menu();
    }
    continue_from_menu();
    if (state() != before)
        trace_error("A quit changed the game from\n", before, "\nto\n", state());
}

void campaigner::leave_for_the_menu()
{
    constexpr int frames_of_dark = 30;
    press(keys::escape);
    must_choose("exit to menu");
    // The pause has to be left for the menu's room before anything there can be chosen.
    if (!reach(menu_room))
        trace_error("The pause never led to the menu");
    step(frames_of_dark);
}

// The program is closed in the middle of a raid. That may cost gear, but nothing of the story.
void campaigner::desert_a_raid(area_id area)
{
    const std::string before = story_so_far();
    // Returns once the player is on foot on the map, so the restart falls inside the raid and no
    // result is ever shown.
    depart(area, seed_);
    start_again();
    enter_menu();
    continue_from_menu();
    if (story_so_far() != before)
        trace_error("A quit on a raid changed the story from\n", before, "\nto\n", story_so_far());
    report("quit on a raid");
}
