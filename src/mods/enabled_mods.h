#pragma once

#include <string>
#include <vector>

struct enabled_mod {
    std::string name, folder;
};
std::vector<enabled_mod> mods_enabled_in_load_order();

void mods_save_enabled_mods();  // in load order, into the slot, and with them what mods have changed of their data
