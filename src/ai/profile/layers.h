#pragma once
// Lays the JSON objects of a profile over each other, key by key, and checks every value on the way.

#include "ai/profile/profile.h"
#include "ai/profile/value_checks.h"

namespace ai {

struct layered_profile {
    std::string_view weapon_type;
    profile_config config = {};
    trait_ranges explicit_traits = {};  // named by the NPC's own blocks: they win over its personality style
    audit_record audit = {};
};

enum class layer_source { registry, npc };

void lay_over(trait_ranges& traits, const trait_ranges& named);

}

// Lays one more object over the profile. Diagnostics name it by `path`. An undefined layer changes nothing.
void __ai_profile_apply(ai::layered_profile& built, const value& layer, const std::string& path, ai::layer_source source);
// Does the same with the entry that a table of weapon types has for `built.weapon_type`, if there is one.
void __ai_profile_weapon_layer(ai::layered_profile& built, const value& table, const std::string& path);
