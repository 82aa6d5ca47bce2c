#include "quests/quest_log.h"

#include "crafting/tracking.h"
#include "dialogue/story_actions.h"
#include "foundation/save_files.h"
#include "game_ui/message_box.h"
#include "inventory/inventory.h"
#include "items/item_definitions.h"
#include "items/item_getters.h"
#include "mods/held_events.h"
#include "mods/mod_events.h"
#include "npc/data/npc_definitions.h"
#include "quests/daily_quests.h"
#include "quests/quest_database.h"
#include "ui/building.h"
#include "world/location.h"

#include <algorithm>
#include <utility>

namespace {

// True when the giver is dead, or was removed with a mod.
bool giver_is_gone(const class_quest_state& slot)
{
    return !npc_get_exists(slot.giver) || (slot.giver == "forest_trader" && story_actions_done()[story_forest_trader_killed])
        || (slot.giver == "junk_trader" && story_actions_done()[story_junk_trader_killed]);
}

// The items that came with the quest, without those that were used for it.
quest_reward_list still_lent(const quest_def& quest, const class_quest_state& slot)
{
    quest_reward_list lent = quest.initial_item;
    for (std::size_t i = 0; i < quest.objective.size() && i < slot.amount_now.size(); ++i) {
        const auto used = std::ranges::find_if(lent,
            [&](const class_quest_reward& entry) { return entry.item == quest.objective[i].item_needed && entry.amount > 0; });
        if (used != lent.end() && slot.amount_now[i] > 0)
            used->amount -= 1;
    }
    return lent;
}

// True when an item is lost that only the giver has: a repair kit, a
// marker or a key. Tools and material can be found elsewhere.
bool has_lost_what_the_giver_gave(const quest_def& quest, const class_quest_state& slot)
{
    quest_reward_list given = still_lent(quest, slot);
    given.insert(given.end(), quest.earlier_reward.begin(), quest.earlier_reward.end());
    return !slot.completed && std::ranges::any_of(given, [&](const class_quest_reward& wanted) {
        double needed = 0;
        for (const class_quest_reward& entry : given)
            needed += entry.item == wanted.item ? entry.amount : 0;
        return item_exists_in_db(wanted.item) && item_get_quest_item(wanted.item)
            && inventory_and_stash_get_total_of_item(wanted.item) < needed;
    });
}

// Otherwise accepting the quest again would give the player more of them.
void take_back_initial_items(const quest_def& quest, const class_quest_state& slot)
{
    for (const class_quest_reward& entry : still_lent(quest, slot))
        inventory_and_stash_remove_item(entry.item, entry.amount);
}

// Otherwise the player could never get rid of what was found for a daily quest, this one or an earlier one.
void take_back_daily_quest_things()
{
    for (const item_id item : daily_quest_things())
        if (!quest_asks_for(item))
            inventory_and_stash_remove_item(item, inventory_and_stash_get_total_of_item(item));
}

}

int quest_log_get_count() { return quest_slot_count - int(std::ranges::count(quest_slots(), "", &class_quest_state::id)); }

class_quest_state* quest_log_entry(int entry)
{
    for (class_quest_state& slot : quest_slots())
        if (!slot.id.empty() && entry-- <= 0)
            return &slot;
    return nullptr;
}

bool quest_may_be_removed(const class_quest_state& slot)
{
    const quest_def* const quest = quest_definition(slot.id);
    return !quest || quest->removable || giver_is_gone(slot) || has_lost_what_the_giver_gave(*quest, slot);
}

void quest_log_remove(int entry)
{
    class_quest_state* const slot = quest_log_entry(entry);
    if (!slot)
        return;
    if (!quest_may_be_removed(*slot))
        return draw_text_with_box("You cannot remove this quest");
    if (!is_in_hub())
        return draw_text_with_box("You can only remove quests in the bunker");

    const held_mod_events events;
    const db_batch batch;
    const class_quest_state abandoned = std::exchange(*slot, {});
    if (const quest_def* const quest = quest_definition(abandoned.id))
        take_back_initial_items(*quest, abandoned);
    take_back_daily_quest_things();
    inventory_clean_up_empty_items();
    mods_perform_event("quest_abandoned", abandoned.id);
    item_tracking_reset();
    quest_save();
    if (uiClassCommon* const page = uiFindRelaxed(uiCurrentRoot(), "pda frame"))
        page->ReplaceFromFile("ZU_vuvudad/ui/pda_quest.ui");
}
