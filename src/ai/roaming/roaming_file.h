#pragma once
// "roaming.json" of the game, and the mods' patches to it. Nothing that is wrong with one stops the game.

#include "ai/roaming/config.h"
#include "core/json.h"

namespace ai {
constexpr const char* roaming_file = "ZU_vuvudad/gamedata/roaming.json";
}

// From the disk, with every accepted patch; the built-in values without a sound file.
ai::roaming_config ai_roaming_config_load(const std::string& path = ai::roaming_file);

// A patch is accepted when the game's file, the patches before it and itself are sound together. A refusal is logged.
bool ai_roaming_apply_mod_file(const std::string& mod_name, const json_result& file, const std::string& path = ai::roaming_file);
void ai_roaming_mod_autoload(const std::string& path = ai::roaming_file);  // begins afresh
