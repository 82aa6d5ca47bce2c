#pragma once
// The 55 modifiers and the four presets as they are defined.

#include "foundation/difficulty.h"
#include "foundation/option_value.h"

#include <array>

constexpr std::array difficulty_presets{"rookie", "standard", "survivor", "hunter"};

struct difficulty_definition {
    difficulty id;
    const char* name;
    option_value standard;
    option_value min, max;
    std::array<option_value, difficulty_presets.size()> presets;
    const char* label;        // a key of the language tables, or plain English
    const char* description;  // the same
};

extern const std::array<difficulty_definition, difficulty_count> difficulty_table;
