#pragma once
// The objectives and rewards that daily quests are drawn from.

#include "quests/quest_records.h"

#include <array>
#include <span>

// The weights for the Loners, the Scientists, the Green Army and the Crimson Corporation. 0 means that it is never drawn.
using faction_weights = std::array<int, 4>;

// Each type of objective reads the fields that it needs.
struct daily_entry {
    faction_weights chance = {1, 1, 1, 1};
    std::string subject = {};  // an item, the kind of an object, an NPC id or the name of a kill list
    std::string label = {};    // what the player reads; saves are repaired by it, so it never changes
    double amount = 1;
    int lvl_min = 1;
    std::vector<int> maps = {};  // one of these has to be open; none: any will do
    double amount_var = 0;       // experience or money a raid
    int ano_id = -1;
    std::string chest = {}, temp_prop = {}, marker_object = {};
    int marker_radius = 0;
    std::string quest_needed = {}, quest_description = {};
};

struct daily_pool {
    objective_type type;
    bool unique;  // an entry that a held quest uses is not drawn for another
    faction_weights chance;
    std::vector<daily_entry> pool;
};
const std::vector<daily_pool>& daily_pools();

struct class_quest_reward_daily {
    std::string_view name;  // of a reward pool
    int chance;
};
std::span<const class_quest_reward_daily> daily_reward_tier(int tier);  // 2 or 3

quest_def empty_daily_quest(int index);  // without the parts that are drawn
int daily_weight(const faction_weights& weights, faction_id faction);

bool daily_pools_name_kind(std::string_view name);
quest_objective daily_collect_marker(int entry_id);
// Makes a stored objective anew from its entry in the pools. Older saves had numbers in place of its kinds.
void daily_pools_restore_kinds(quest_objective& collect_marker);
