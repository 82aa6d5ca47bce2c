#pragma once
// Reads "roaming.json" of the game, and the mods' patches to it. No fault in these files stops the game.

#include "ai/roaming/config.h"
#include "core/json.h"

namespace ai {
constexpr const char* roaming_file = "ZU_vuvudad/gamedata/roaming.json";
}

// Reads the file from the disk and merges every accepted patch into it. Returns the built-in
// values when there is no such file, or it can't be read.
ai::roaming_config ai_roaming_config_load(const std::string& path = ai::roaming_file);

// A patch is accepted when the game's file, the patches before it and itself are sound together. A refusal is logged.
bool ai_roaming_apply_mod_file(const std::string& mod_name, const json_result& file, const std::string& path = ai::roaming_file);
void ai_roaming_mod_autoload(const std::string& path = ai::roaming_file);  // drops earlier patches first
