/*
 * Keeps the counters of held objectives, which live in the log and are reached through
 * `quest_objective_place`. Kills, contracts and survived raids move a counter at the moment they
 * happen. Items have no such events, so the recount sets their counters to zero and adds up all
 * stacks again. The recount also limits each counter to its range and then derives which quests
 * are ready, so the messages and the mod event for any progress wait for it.
 */
#include "quests/quest_progress.h"

#include "dialogue/story_actions.h"
#include "foundation/language.h"
#include "game_ui/message_box.h"
#include "inventory/inventory.h"
#include "inventory/loot_arrays.h"
#include "inventory/stash_pages.h"
#include "items/item_definitions.h"
#include "mods/mod_events.h"
#include "player/local_player.h"
#include "player/player.h"
#include "progression/achievements.h"
#include "progression/hub_base.h"
#include "quests/quest_database.h"
#include "quests/quest_state.h"

#include <algorithm>

namespace {

constexpr double hoard = 1000;                // units in one container
constexpr double power_plant_surface = 4800;  // the tunnel that leads there lies below

// Adds to the counters without resetting them, so the caller clears them first. Objectives that
// want the same item each count the whole stack: 4 units give 4 to both.
void count_items(const array& stacks, const std::vector<quest_objective_place>& wanted)
{
    for (const value& entry : stacks.items) {
        const loot stack(entry);
        for (const quest_objective_place& place : wanted)
            if (place.objective->item == stack.item())
                place.progress() += loot_get_units_left(stack);
        // Looks at every stack, wanted by a quest or not.
        if (stack.container_amount() >= hoard && item_exists_in_db(stack.item()) && item_fits_category(stack.item(), "container"))
            hoardersparadise_achievement();
    }
}

// Reads lasting state instead of events, so the calls repeat at each recount while a condition
// holds.
void follow_the_story()
{
    if (story_actions_done()[story_forest_trader_killed])
        complete_quest("old_man");
    if (base_is_complete())  // there, the player can't use a kit any more
        complete_base_building_quest();
    if (const player* const who = local_player(); who && map_is(area_id::power_plant) && who->y() < power_plant_surface)
        complete_quest("watcher_headquarters");
}

void notify(std::string_view what, const quest_def& quest, std::string_view verdict)
{
    draw_text_with_box(
        language_get_string(what) + ": - " + language_get_string(quest.name) + " - " + language_get_string(verdict), false);
}

// `completed` can fall back to false when items are lost. `notifica` stays set, so the quest's
// message comes once, but the mod event comes each time the quest becomes ready again.
void quest_check_state()
{
    for (int number = 0; number < quest_slot_count; ++number) {
        class_quest_state& slot = quest_slots()[number];
        const quest_def* const quest = slot.id.empty() ? nullptr : quest_definition(slot.id);
        if (!quest)
            continue;
        // Starts from true, and one open objective makes it false. A quest without objectives thus
        // counts as completed.
        const bool was_completed = std::exchange(slot.completed, true);
        for (int index = 0; const auto place = quest_objective_at(number, index); ++index) {
            if (!place->is_open() && !slot.notifica_sub[index])
                notify("quest.sub.sub_task", *quest, "quest.completed");
            // Follows the present state in both directions: an objective that opens again is
            // announced again when it is next met. The comparison above needs the old value.
            slot.notifica_sub[index] = !place->is_open();
            slot.completed &= !place->is_open();
        }
        if (slot.completed && !std::exchange(slot.notifica, true))
            notify("quest.quest", *quest, "quest.completed_lower_exclaim");
        if (slot.completed && !was_completed)
            mods_perform_event("quest_ready_to_turn_in", slot.id);
    }
}

}

// Goes by the ids in `array_kill` alone; an objective with an empty list counts nothing.
void quest_count_kill(key npc_id)
{
    for (const quest_objective_place& place : quest_objectives_of_type(objective_type::kill))
        for (const key wanted : place.objective->array_kill)
            if (wanted == npc_id && place.is_open() && place.objective->is_for_this_map())
                place.progress() += 1;
}

void quest_count_contract(int slot, kind_id dead)
{
    // The slot must match too, so two contracts on the same kind don't fulfil each other.
    for (const quest_objective_place& place : quest_objectives_of_type(objective_type::contract))
        if (place.slot == slot && place.objective->object == dead && place.objective->is_for_this_map())
            place.fulfil();
}

void quest_count_survival(const raid_outcome& raid)
{
    using enum objective_type;
    for (const quest_objective_place& place : quest_objectives_held()) {
        const quest_objective& asked = *place.objective;
        // The thresholds are inclusive: with `exp_amount` 500, a raid of exactly 500 xp counts.
        const bool counts = asked.type == survive || (asked.type == survive_exp && raid.xp >= asked.exp_amount)
            || (asked.type == survive_money && raid.value_made >= asked.money_amount);
        if (counts && place.is_open() && (asked.map == any_map || area_id(asked.map) == raid.area))
            place.progress() += 1;
    }
}

void quest_items_recount()
{
    std::vector<quest_objective_place> wanted = quest_objectives_held();
    // Kills and raids can't be counted again from the stacks, so their counters must not be
    // cleared below.
    std::erase_if(wanted, [](const quest_objective_place& place) { return !place.objective->counts_items(); });
    for (const quest_objective_place& place : wanted)
        place.progress() = 0;
    count_items(*inventory_get_items(), wanted);
    for (const ref<array>& page : stash_get_unlocked_pages())
        count_items(*page, wanted);
    follow_the_story();
    // With `amount_max` 5 and 8 units held, the counter ends at 5. This covers all held
    // objectives, not just those for items.
    for (const quest_objective_place& place : quest_objectives_held())
        place.progress() = std::max(0.0, std::min(place.progress(), place.objective->amount_max));
    quest_check_state();
}
