#pragma once
// Bring the data of older saves into today's shape. Each changes only what has an older shape, so a second run changes
// nothing. `saveslot_reload` runs them in this order.

#include "core/value.h"

#include <functional>
#include <string_view>

void hotfix_move_npc_to_pre_raid();              // quest givers' lists lay in "general"
void hotfix_inventory_clean_up_all_positions();  // stacks lay at pixels of the first inventory screen
void hotfix_chest_clean_up_all_positions();
void hotfix_remove_invalid_quantity_loot();
void hotfix_convert_quest_objects();  // daily quests named their objects by numbers

// Saves of "0.31 production" alone: quest givers lack quests, and completed quests stay active.
void hotfix_npc_quest_array();
void hotfix_remove_completed_quests();

// In the lists of quest givers: frees the places of completed quests and offers what follows them.
struct quest_facts {
    std::function<bool(std::string_view id)> is_complete;
    std::function<value(std::string_view id)> next;  // list of {id, npc_id}
};
void replace_completed_quests(record& givers, const quest_facts& quests);
