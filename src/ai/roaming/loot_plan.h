#pragma once
// Plans what an NPC takes from a list of stacks, and in which order. A plan moves nothing.

#include "ai/roaming/config.h"
#include "items/loot.h"

class npc;

namespace ai {

enum class loot_action {
    take,
    swap,  // take equipment, and leave a less valuable piece from the bag
    mod,   // take an attachment off a weapon, and leave the weapon
    use,   // use medicine on the spot
};

struct loot_plan_entry {
    loot_action kind;
    loot stack;    // the stored one itself; of `mod` the weapon
    item_id item;  // what the NPC gets
    int priority;
    double worth;               // roubles a kilogram
    std::size_t bag_index = 0;  // of `swap`
    key mod_pos = {};           // of `mod`
};
using loot_plan = std::vector<loot_plan_entry>;

}

array& ai_loot_bag(npc& who);  // what the NPC has picked up; it will lie in its body

// `profile_key` is a faction, or "scavenger". With `may_use` a wounded NPC plans to heal itself.
ai::loot_plan ai_loot_plan(
    npc& who, const array& stacks, const ai::roaming_loot_config& config, std::string_view profile_key, bool may_use);
bool ai_loot_is_worth_a_swap(const loot& found, const loot& carried);  // true when it is worth more, and fits the same cells
bool ai_loot_mod_can_come_off(const loot& weapon, key position);

ref<array> ai_loot_plan_item_ids(const ai::loot_plan& plan);
ai::loot_plan ai_loot_plan_keep_ids(const ai::loot_plan& plan, const array& ids);  // each id keeps one entry
