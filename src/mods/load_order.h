#pragma once
// Which mods are switched on and the order in which they load, as two files in the working folder keep it.

#include "core/value.h"

#include <string>
#include <string_view>
#include <vector>

constexpr const char* mods_enabled_file = "mods_enabled.json";
constexpr const char* mods_order_file = "mods_order.json";
constexpr const char* mods_installed_file = "installed_mods.json";

std::string mods_folder_path();                     // "Mods", without a separator at the end
std::string mods_list_path(std::string_view file);  // of one of the three above

// The content of such a file, undefined without one. One that doesn't parse is shown to the player and put aside.
value mods_list_read(std::string_view file);

ref<record> mods_enabled_read();  // name to flag
void mods_enabled_write(const ref<record>& flags);

std::vector<std::string> mods_load_order_read();
// The enabled mods in the saved order, then those that it doesn't name.
std::vector<std::string> mods_load_order_sorted(const std::vector<std::string>& enabled, const std::vector<std::string>& saved);
std::vector<std::string> mods_load_order_dispatch_list(
    const std::vector<std::string>& first, const std::vector<std::string>& all);
void mods_load_order_apply();
