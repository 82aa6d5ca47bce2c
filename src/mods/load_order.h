#pragma once
// Which mods are enabled, and the order in which they load. Two files in the working folder store that. Both are read here, but
// only the first is written here: manager/mod_lists.cpp writes the order when the player changes it.

#include "core/value.h"

#include <string>
#include <string_view>
#include <vector>

constexpr const char* mods_enabled_file = "mods_enabled.json";
constexpr const char* mods_order_file = "mods_order.json";
constexpr const char* mods_installed_file = "installed_mods.json";

std::string mods_folder_path();                     // "Mods", without a separator at the end
std::string mods_list_path(std::string_view file);  // the path of one of the three files above

// Tells the player that a change of his can't be stored, so that the next load of the mods undoes it.
void mods_warn_of_lost_change();

// Returns the content of one of these files, or undefined when it is missing. If the file is broken, the player is told, and it
// is renamed so that the game begins a new one.
value mods_list_read(std::string_view file);

ref<record> mods_enabled_read();                    // for each mod's name, whether it is enabled
bool mods_enabled_write(const ref<record>& flags);  // false when the file can't be written

std::vector<std::string> mods_load_order_read();
// Returns the enabled mods in the saved order, followed by those that are missing in it.
std::vector<std::string> mods_load_order_sorted(const std::vector<std::string>& enabled, const std::vector<std::string>& saved);
// Returns both lists one after the other, with each name only once.
std::vector<std::string> mods_load_order_dispatch_list(
    const std::vector<std::string>& first, const std::vector<std::string>& all);
void mods_load_order_apply();  // sorts the known mods by the saved order
