#pragma once
// What is known about the player's quests.

#include "core/value.h"

#include <string_view>
#include <vector>

constexpr int quest_slot_count = 30;

void quest_load();  // from the slot
void quest_save();
const ref<array>& quest_slots();              // the log of active quests: records as class_quest_state() gives
value quest_definition(std::string_view id);  // none for an unknown quest
bool quest_is_active(std::string_view id);
void quest_line_update();  // offers what follows completed quests
void quest_items_recount();
void complete_base_building_quest();                          // a module of the hub was upgraded
bool npc_dialogue_get_quest_state_current_is_completed();     // of the quest that the open dialogue shows
void complete_quest(std::string_view id, int objective = 0);  // that objective is done, wherever the quest stands in the log
bool quest_is_complete(std::string_view id);                  // false for none and for ids it does not know
value quest_get_next(std::string_view id);                    // list of {id, npc_id}; none for a quest without a record
ref<record> class_quest_state();                              // an empty place in the log of active quests

void quest_assign_new(std::string_view id, std::string_view giver);  // among the offers of the NPC with that id

// An objective of an active quest.
struct quest_objective_place {
    int slot = 0, index = 0;
    value objective;  // its definition

    double progress() const;
    void set_progress(double amount) const;
    void fulfil() const;  // to 1, and the quests are looked at in the next frame
};
quest_objective_place quest_objective_at(int slot, int index);
std::vector<quest_objective_place> quest_objectives_of_type(std::string_view type);  // in the order of the log

// The NPCs that count for a daily quest to kill "Hunters", "Bandits", "Green Army soldier" or "CC soldier"; none for others.
value quest_get_kill_list(std::string_view faction);

// The slot was saved by an older version: `quest_load` then completes the objectives of daily quests, once.
void quest_set_load_version_has_changed();
bool quest_take_load_version_has_changed();
