#pragma once
// The files with which mods tune the AI: profiles, barks and roaming. They come from outside, so none is trusted.

#include "core/json.h"

#include <string>
#include <string_view>
#include <vector>

namespace ai {

struct mod_file {
    std::string mod_name, path;
    json_result json;  // with an error when the file is too large or no JSON
};

}

// "gamedata/NAME" of every enabled mod that has it, in load order.
std::vector<ai::mod_file> ai_read_mod_files(std::string_view name);

bool ai_patch_nests_too_deep(const value& data, int depth = 0);  // more than 8 levels

// Cleans text of a mod for the log, in which it could otherwise break or forge a line.
std::string without_control_characters(std::string_view text);
