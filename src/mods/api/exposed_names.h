#pragma once
// The names that scripts of mods can use besides the functions: constants, every sprite, and some of the game's objects.

#include "core/value.h"

#include <span>
#include <string_view>
#include <vector>

class script_environment;

struct mod_constant {
    std::string_view name;
    double number = 0;
    std::string_view text = {};  // if set, the constant is this text and not the number

    value as_value() const { return text.empty() ? value(number) : value(text); }
};

struct mod_constant_group {
    std::string_view title;
    std::string_view taken_by;  // the functions that take these constants, in Markdown
    std::span<const mod_constant> constants;
};

std::span<const mod_constant_group> mod_constant_groups();
std::span<const std::string_view> mod_exposed_objects();

// Call it after the functions were exposed, and after the sprites of the last load were freed.
void mods_expose_names(script_environment& names);
