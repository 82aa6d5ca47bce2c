#pragma once
// The names that mods see beside the functions: constants, every sprite, and some of the game's objects.

#include "core/value.h"

#include <span>
#include <string_view>
#include <vector>

class script_environment;

struct mod_constant {
    std::string_view name;
    double number = 0;
    std::string_view text = {};  // takes the place of the number

    value as_value() const { return text.empty() ? value(number) : value(text); }
};

struct mod_constant_group {
    std::string_view title;
    std::string_view taken_by;  // Markdown
    std::span<const mod_constant> constants;
};

std::span<const mod_constant_group> mod_constant_groups();
std::span<const std::string_view> mod_exposed_objects();

// After the functions, and after the sprites of the last load were freed.
void mods_expose_names(script_environment& names);
