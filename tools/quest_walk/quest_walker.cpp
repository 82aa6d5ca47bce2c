/*
 * Plays the story as a loop between the hub and the raids. do_the_rounds does business with the
 * hub's givers until none is left, next_map picks a map from the quests now held, and raid does
 * the work there, sees the givers outside and extracts. The game's own quest log is the state they
 * share: each step reads it afresh, because accepting, working and turning in all change it. army_
 * has to be set before the first round, since join_if_due reads it.
 */
#include "quest_walker.h"

#include "core/find.h"
#include "core/text.h"
#include "dialogue/map_travel.h"
#include "engine/space/collision.h"
#include "environment/time/time_played.h"
#include "game_ui/inventory/screen.h"
#include "inventory/inventory.h"
#include "items/item_getters.h"
#include "npc/actors/npc.h"
#include "player/player.h"
#include "quests/quest_database.h"
#include "quests/quest_dialogue.h"
#include "quests/quest_texts.h"

#include <algorithm>

namespace {

// Stops a story that no longer moves forward. The final check in follow_the_story then names the
// quests that are undone.
constexpr int most_raids = 150;
constexpr std::string_view hub_givers[] = {"tradr_bar", "leader_faction1", "leader_crimson_base", "unknown_sewer"};

// Where the texts send the player, for objectives that name no map. A name stands for all that begin with it.
// clang-format off
constexpr struct {
    area_id map;
    // Split at spaces. Neighbouring literals are joined into one, so the space before a closing
    // quote keeps the last name of one line apart from the first of the next.
    std::string_view names;
} whereabouts[] = {
    {area_id::forest, "valuable_item battery_camera documents_sawmill document_village vendetta radiation_effect "
        "quest_dcm_sawmill quest_dcm_forest"},
    {area_id::makeshift_camp, "laboratory_document motel_2 eliminate_the_spy the_psy_helmet_2 "
        "quest_dcm_radio quest_dcm_motel quest_dcm_orel quest_dcm_lab"},
    {area_id::industrial_area, "laboratory_key building_outpost equipment_bag the_psy_helmet_1 the_war quest_dcm_ind"},
    {area_id::swamp, "weird_phenomena clear_swamp the_crystal chemical_document outer_deity mr_junk_ring quest_dcm_sewer"},
    {area_id::mall, "power_grid_documents mall_unlock_equipment quest_dcm_mall"},
    {area_id::city, "the_school machinery watcher_headquarters police_station fire_station revelations quest_dcm_zazuz"},
};

constexpr struct {
    area_id map;
    // The spawner is what raid looks for when the giver himself isn't found. Empty means there is
    // no such second choice.
    std::string_view kind, spawner = {};
} givers_outside[] = {
    {area_id::forest, "forest_trader"},
    {area_id::makeshift_camp, "junk_trader"},
    {area_id::swamp, "unknown_sewer", "sewer_unknown_spawner"},
};
// clang-format on

bool is_an_ordinary_good(const quest_objective& objective)
{
    return objective.is_handed_over() && !item_get_quest_item(objective.item);
}

// The forest trader's quests come before the one that kills him.
bool is_put_off(std::string_view id) { return id == "old_man" && !quest_is_complete("igor_revenge"); }

}

// The objective's own map wins, then the first row with a fitting start of the name.
// "laboratory_key" leads to the industrial area, but "laboratory_document" to the makeshift camp.
// Markers go by their item, other objectives by the quest's id.
std::optional<area_id> map_for(const quest_objective_place& place)
{
    if (place.objective->map > 0)
        return area_id(place.objective->map);
    const std::string_view name =
        place.objective->type == objective_type::collect_marker ? place.objective->item.view() : place.quest->id;
    for (const auto& [map, names] : whereabouts)
        for (const std::string_view start : split_words(names))
            if (name.starts_with(start))
                return map;
    // next_map passes over an objective without a map, and raid keeps it only if it is a kill that
    // counts anywhere.
    return {};
}

quest_walker::quest_walker(std::uint32_t seed, display_mode display) : customer(display), seed_(seed)
{
    // Runs every frame, so harm and hunger are undone as they come. Radiation is left to build up
    // while "radiation_effect" is held, as clearing it would undo what the quest lets accumulate.
    nurse_ = every_frame([] {
        if (player* const me = local_player()) {
            me->wound = 0;
            me->hp = me->hp_max = me->hp_max_total;
            me->energy = me->thirst = me->fatigue = 90;
            if (!quest_is_active("radiation_effect"))
                me->radiation_accumulata = 0;
        }
    });
}

// Without this the callback would outlive the walker and go on healing the player.
quest_walker::~quest_walker() { stop_every_frame(nurse_); }

void quest_walker::open_offers(std::string_view giver_kind)
{
    const npc* const giver = as_npc(first(kind_by_name(giver_kind), who::asleep_too));
    if (!giver)
        trace_error("Nobody of the kind ", giver_kind, " is here");
    // Only a raid needs this step: the giver may be far away and still asleep, so the walker is
    // first put within reach of him.
    if (is_in_raid())
        stand_near(giver->position(), 20, giver_kind);
    walk_up_to(giver_kind);
    use(*giver, enum_p_int::talk);
    if (!choose("task"))
        trace_error(giver_kind, " doesn't talk of work");
}

void quest_walker::clear_pockets()
{
    for (const value& entry : *inventory_get_items()) {
        const loot stack(entry);
        // Counts finished objectives too, so goods stay in the pockets until their quest is turned
        // in.
        const auto asks_for_it = [&](const quest_objective_place& place) { return place.objective->item == stack.item(); };
        if (item_exists(stack.item()) && !item_get_quest_item(stack.item())
            && std::ranges::none_of(quest_objectives_held(), asks_for_it))
            stack.set_quantity(0);
    }
    // The emptied stacks are removed only after the loop, so that the inventory doesn't shift
    // while it is being walked through.
    inventory_clean_up_empty_items();
}

// Asks for the next business again after each deal, since a deal can change what the giver offers.
// A giver who isn't here has no business, so the result is false and no error.
bool quest_walker::visit(std::string_view giver_kind)
{
    const npc* const giver = as_npc(first(kind_by_name(giver_kind), who::asleep_too));
    const auto next_business = [&]() -> std::string {
        for (int i = 0; giver && i < npc_dialogue_get_quest_count(giver->id()); ++i) {
            const quest_def* const quest = quest_definition(npc_dialogue_get_quest_id(giver->id(), i));
            if (!quest || is_put_off(quest->id))
                continue;
            // A quest that is held counts once its tasks are done, a new one once the reputation
            // suffices: with a rep_min of 200 it waits at 199 and is taken at 200.
            if (quest_is_active(quest->id) ? quest_tasks_done(quest->id)
                                           : faction_get_rep(factions::player, quest->faction) >= quest->rep_min)
                return quest->id;
        }
        return "";
    };
    bool did_business = false;
    for (std::string id; !(id = next_business()).empty(); did_business = true) {
        if (!is_talking())
            open_offers(giver_kind);
        // Taken before the deal, which changes the quest's state, because the messages below need
        // to know how it stood.
        const bool is_held = quest_is_active(id);
        if (!(is_held ? turn_in(id) : accept(id)))
            trace_error(id, is_held ? " can't be turned in" : " can't be accepted");
        report((is_held ? "turned in " : "accepted ") + id);
        clear_pockets();
    }
    leave_talk();
    return did_business;
}

// Only after both armies' first quests, so that one walk sees those of the rival too.
void quest_walker::join_if_due()
{
    if (faction_joined() || !quest_is_complete("missing_group_2") || !quest_is_complete("document_village_2")
        || !quest_is_complete("old_man") || !quest_is_complete("vendetta"))
        return;
    const bool is_green = army_ == factions::green_army;
    use(walk_up_to(is_green ? "leader_faction1" : "leader_crimson_base"), enum_p_int::talk);
    // The choices run from left to right and stop at the first that is missing. The last test
    // makes sure that the talk really led to the right army.
    if (!choose(is_green ? "join_ga" : "join_cc") || !choose("join") || faction_joined() != army_)
        trace_error("The army can't be joined");
    leave_talk();
    report("joined " + army_.str());
}

void quest_walker::work_in_the_hub()
{
    for (const quest_objective_place& place : quest_objectives_held()) {
        // Tops up to the full amount: with 5 wanted and 2 carried, 3 are added. Quest items are
        // never given here, they have to be found.
        if (place.is_open() && is_an_ordinary_good(*place.objective))
            inventory_add_item(
                place.objective->item, place.objective->amount_max - inventory_get_total_of_item(place.objective->item));
        else if (place.is_open() && (place.objective->map == hub_map || place.quest->id == "base_building"))
            work_on(place);
    }
    step(125);  // until the log has been counted
}

void quest_walker::do_the_rounds()
{
    // A quest for goods takes two rounds: one accepts it, the next supplies the goods and turns it
    // in. The loop ends after a round in which no giver had business.
    for (bool again = true; again;) {
        work_in_the_hub();
        join_if_due();
        again = false;
        for (const std::string_view giver : hub_givers)
            again |= visit(giver);
    }
}

std::optional<area_id> quest_walker::next_map() const
{
    // Givers outside come first: their quests wait for nothing else.
    const auto is_due = [](const char* id, bool offered) {
        // A quest is due when it can be turned in or, if `offered` is set, when it has yet to be
        // taken. "igor_revenge" is passed with false, so it draws the walker to the forest only
        // once its tasks are done.
        return quest_tasks_done(id) || (offered && !quest_is_active(id) && !quest_is_complete(id));
    };
    if (quest_is_complete("kill_orel")) {
        if (is_due("igor_supplies", true) || is_due("igor_revenge", false))
            return area_id::forest;
        if (is_due("mr_junk_ring", true))
            return area_id::makeshift_camp;
        if (!quest_is_active("the_psy_helmet_1") && !quest_is_complete("the_psy_helmet_1"))
            return area_id::swamp;
    }
    std::vector<area_id> wanted;
    for (const quest_objective_place& place : quest_objectives_held())
        if (const auto map = map_for(place);
            map && place.is_open() && place.quest->id != "last_quest" && npc_dialogue_map_is_unlocked(*map))
            wanted.push_back(*map);
    // A map is listed once for each open objective, and the raid count moves the choice along.
    // With three entries, raid 7 takes index 1 and raid 8 index 2, so work that one raid can't
    // finish doesn't hold up the rest.
    return wanted.empty() ? std::nullopt : std::optional(wanted[raids % wanted.size()]);
}

void quest_walker::raid(area_id area)
{
    constexpr int night = 22;
    if (area == area_id::swamp && quest_is_active("clear_swamp"))
        time_increment_hours((night + 24 - time_get_hours()) % 24);
    depart(area);
    std::vector<quest_objective_place> work = quest_objectives_held();
    std::erase_if(work, [&](const quest_objective_place& place) {
        const bool counts_anywhere = place.objective->type == objective_type::kill && place.objective->map == any_map;
        return map_for(place) != area && !counts_anywhere;
    });
    // The way to the power plant leaves the map.
    std::ranges::stable_partition(work, [](const auto& place) { return place.quest->id != "watcher_headquarters"; });
    // Asked again for each objective, since work on an earlier one may have finished it.
    for (const quest_objective_place& place : work)
        if (place.is_open())
            work_on(place);
    step(125);
    for (const auto& [map, kind, spawner] : givers_outside) {
        const instance* found = first(kind_by_name(kind), who::asleep_too);
        if (!found && !spawner.empty())
            found = first(kind_by_name(spawner), who::asleep_too);
        if (!found || !map_is(map) || !quest_is_complete("kill_orel"))
            continue;
        // Standing by the spawner gives it the frames to bring out its giver. If he still isn't
        // there, visit does nothing.
        stand_near(found->position(), 48, kind);
        step(40);  // far from the player nothing has run yet
        visit(kind);
    }
    extract();
}

void quest_walker::follow_the_story(faction_id army, std::string_view goal)
{
    army_ = army;
    // The rounds come before the first raid and after each one, so the goal is tested right after
    // quests were accepted.
    for (do_the_rounds(); goal.empty() || !quest_is_active(goal); do_the_rounds()) {
        const std::optional<area_id> map = next_map();
        if (!map || raids == most_raids)
            break;
        raid(*map);
    }
    if (!goal.empty() && quest_is_active(goal))
        return;
    // The quests for members of the rival army are never offered.
    std::vector<std::string> left_out = {"igor_meat", army == factions::green_army ? "cctv_camera" : "find_convoy_ga"};
    // The list grows while it is walked, until it holds all that follows from the first two. An
    // index stays valid when push_back moves the elements, an iterator would not.
    for (std::size_t i = 0; i < left_out.size(); ++i)
        for (const class_next_quest& next : quest_definition(left_out[i])->quest_next)
            left_out.push_back(next.id);
    std::string undone;
    for (const quest_def& quest : quest_database()) {
        const bool is_reached = quest.id == "last_quest" ? quest_is_active(quest.id) : quest_is_complete(quest.id);
        // Equal means wrong: either a quest that had to be left out was reached, or one that was
        // due was not.
        if (is_reached == contains(left_out, quest.id))
            undone += "\n" + quest.id + "\n" + quest_get_objective_text(quest.id, quest_find_slot(quest.id));
    }
    if (!undone.empty())
        trace_error("The story came to an end without these, or with them against the rules:", undone);
}
