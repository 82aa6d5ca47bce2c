#pragma once
// The names, pictures, levels and texts of the base modules. Their effects stand in skill_factor_table.cpp.

#include "progression/hub_base.h"

#include <array>
#include <string_view>

struct base_module_row {
    std::string_view kind_name;  // in the data of kits, and for mods
    std::string_view sprite;
    std::string_view furniture;  // the name of its templates without the level at the end; empty for a module without furniture
    int max_level;
    std::string_view name, description;                  // keys
    std::array<std::string_view, 5> level_descriptions;  // keys, from level 0
};
const base_module_row& base_module_table(base_component module);  // fatal for one that doesn't exist

// The stash pages at each level of the storage. Using the item "base_storage_use" adds further ones.
inline constexpr int stash_pages_at_level[] = {1, 3, 6, 9, 12};
