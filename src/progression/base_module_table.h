#pragma once
// What there is to know about each kind of base module. Their effects stand in skill_factor_table.cpp.

#include "progression/hub_base.h"

#include <array>
#include <string_view>

struct base_module_row {
    std::string_view kind_name;  // in the data of kits, and for mods
    std::string_view sprite;
    std::string_view furniture;  // its templates are called so, with the level behind; empty without any
    int max_level;
    std::string_view name, description;                  // keys
    std::array<std::string_view, 5> level_descriptions;  // keys, from level 0
};
const base_module_row& base_module_table(base_component module);  // fatal for one that doesn't exist

inline constexpr int stash_pages_at_level[] = {1, 3, 6, 9, 12};  // of the storage, without spare shelves
