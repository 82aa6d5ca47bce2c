#pragma once
// The player's log of quests, and which ones have been turned in. Both are read from the slot at the start of every room, so
// what a raid changes is lost unless the player comes back from it.

#include "quests/quest_records.h"

#include <array>

constexpr int quest_slot_count = 30;

// A place of the log. Map markers and the targets of contracts refer to it by its number.
struct class_quest_state {
    std::string id = {};  // empty in a free place
    std::string giver = "dummy";
    bool completed = false;  // all objectives were met at the last count
    bool notifica = false;   // the player has been told so
    std::array<double, quest_objective_limit> amount_now{};
    std::array<bool, quest_objective_limit> notifica_sub{};

    std::string_view state() const { return id.empty() ? "" : completed ? "completed" : "active"; }
};
std::array<class_quest_state, quest_slot_count>& quest_slots();
class_quest_state* quest_find_slot(std::string_view id);  // the first that holds it; null when none does

bool quest_is_active(std::string_view id);    // held, whether or not its objectives are met
bool quest_is_complete(std::string_view id);  // turned in; a daily quest from the first time on
bool quest_tasks_done(std::string_view id);   // held and ready to be turned in
void quest_mark_complete(std::string_view id);

int check_quest_in_corso(std::string_view id);  // 0 not held, 1 under way, 2 ready
bool quest_objective_contract_is_active(std::string_view id, kind_id object);

// An objective of a held quest, valid for the present frame only.
struct quest_objective_place {
    int slot = 0, index = 0;
    const quest_def* quest = nullptr;
    const quest_objective* objective = nullptr;

    double& progress() const { return quest_slots()[slot].amount_now[index]; }
    bool is_open() const { return progress() < objective->amount_max; }
    void fulfil() const;  // and the log is counted again in the next frame
};
// In the order of the log. A quest that the database lacks keeps its place there and has no objectives.
std::vector<quest_objective_place> quest_objectives_held();
std::vector<quest_objective_place> quest_objectives_of_type(objective_type type);
std::optional<quest_objective_place> quest_objective_at(int slot, int index);
bool quest_asks_for(item_id item);  // a held quest needs it, to be handed over or used up

// For the story's own events. Nothing happens unless the quest is held.
void complete_quest(std::string_view id, int objective = 0);
void complete_base_building_quest();  // a module of the hub was upgraded, or all have their highest level

void quest_load();  // from the slot
void quest_save();
void quest_store_turn_in(std::string_view id);  // into the slot, without the progress of other quests

// Called when the slot was saved by an older version. The next `quest_load` then
// completes the objectives of the daily quests in the log.
void quest_set_load_version_has_changed();
