#pragma once
// The numbers and switches by which an NPC fights, as plain members: `config.peek.fire_chance`. tuning_table.h lists them.

namespace ai {

enum class training_tier { rookie, intermediate, skilled, expert, veteran, master };

struct tuning {
#define AI_GROUP(group) struct group##_tuning {
#define AI_GROUP_END(group)                                                                                                      \
    }                                                                                                                            \
    group;
#define AI_SWITCH(name, fallback) bool name = fallback;
#define AI_WHOLE(name, fallback, lowest, highest) int name = fallback;
#define AI_NUMBER(name, fallback, lowest, highest) double name = fallback;
#define AI_POSITIVE(name, fallback, highest) double name = fallback;
#include "ai/profile/tuning_table.h"
};

// Returns the value for a tier. The six are given from rookie to master.
constexpr double by_tier(training_tier tier, const double (&values)[6]) { return values[static_cast<int>(tier)]; }

// Returns the value for a tier from a group with the keys `rookie_scale` to `master_scale`.
template <typename Group> constexpr double tier_scale(const Group& group, training_tier tier)
{
    return by_tier(tier,
        {group.rookie_scale, group.intermediate_scale, group.skilled_scale, group.expert_scale, group.veteran_scale,
            group.master_scale});
}

constexpr double tier_chance(const tuning::opportunity_response_tuning& group, training_tier tier)
{
    return by_tier(tier,
        {group.rookie_chance, group.intermediate_chance, group.skilled_chance, group.expert_chance, group.veteran_chance,
            group.master_chance});
}

}
