#pragma once
// The profile of one NPC: how it decides, sees and fights. It is made of the built-in values, over which those of the registry
// and then the NPC's own are laid, and of a personality drawn from its seed. A bad value doesn't stop the game: the built-in
// one takes its place, and the result is marked as invalid.

#include "ai/profile/random_stream.h"
#include "ai/profile/tuning.h"
#include "core/value.h"

#include <array>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace ai {

// Each from 0 to 1.
struct trait_values {
    double aggression = 0.5, risk_tolerance = 0.5, patience = 0.5, reposition_preference = 0.5, teamwork = 0.5;
};

struct trait_range {
    double low = 0.5, high = 0.5;
};
constexpr int trait_count = 5;
// In the order of `trait_values`. A trait without a range was not named.
using trait_ranges = std::array<std::optional<trait_range>, trait_count>;

struct personality_style {
    std::string id;
    double weight = 1;
    trait_ranges traits = {};
};

// The basic abilities of an NPC. No profile and no training tier switches any of them off.
struct capability_switches {
    bool shoot = true, reload = true, chase = true, search = true, push = true, cover = true, recovery = true, peek_cycle = true;
};

struct profile_config : tuning {
    std::string profile = "safe_human";
    std::string_view tree = "human_basic";  // or "test_idle"
    training_tier training = training_tier::rookie;
    trait_ranges traits = {};
    std::vector<personality_style> personality_pool = {};
    capability_switches capabilities = {};
};

struct personality_record {
    std::string style = "default";
    trait_values traits = {};
};

struct resolved_profile {
    profile_config config;
    std::string weapon_type;
    personality_record personality;
    std::int64_t seed = 1;
    std::int64_t random_state = 1;  // where the random numbers of `execution_record::rng` continue
    std::vector<std::string> diagnostics;
    bool valid = true;
};

}

// The registry and each block may be undefined. `steps_down` lowers the training by so many tiers, except for bosses.
ai::resolved_profile ai_profile_resolve(const value& registry, const value& preset_block, const value& npc_block,
    const value& spawn_block, double seed, std::string_view weapon_type = "", int steps_down = 0);

inline ai::profile_config ai_profile_defaults() { return {}; }

std::string_view ai_profile_training_name(ai::training_tier tier);
std::optional<ai::training_tier> ai_profile_training_named(std::string_view name);
ai::training_tier ai_profile_training_lowered(ai::training_tier tier, int steps);
