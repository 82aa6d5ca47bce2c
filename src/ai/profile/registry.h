#pragma once
// The named profiles that NPCs choose from: the game data of usage "ai_profiles", as mods have patched it.

#include "ai/profile/value_checks.h"
#include "core/json.h"

struct gamedata_table;

value ai_profile_data();  // the registry, for `ai_profile_resolve`
bool ai_profile_exists(const value& name);

// Valid when every profile resolves without a complaint for every weapon type that the registry names.
ai::audit_record ai_profile_validate_registry(const value& registry);
// Logs a flaw in the game's own file, because of which every mod's file would be refused.
void ai_profiles_loaded(gamedata_table& profiles);

// Merges a mod's file into the registry, key by key. It takes effect only when the whole registry is valid afterwards.
ai::audit_record ai_profile_apply_mod_json(const value& file);
void ai_profiles_apply_mod_file(const std::string& mod_name, const json_result& file);  // a refusal is logged
void ai_profiles_mod_autoload();

// Returns what is wrong when the "ai" blocks of a preset and of an NPC are laid over each
// other. The text is empty when they make a valid profile.
std::string ai_profile_diagnostics(const value& preset_block, const value& own_block);
// Does the same for each type of gun that the registry or the blocks tune.
std::string ai_profile_weapon_diagnostics(const value& preset_block, const value& own_block);
