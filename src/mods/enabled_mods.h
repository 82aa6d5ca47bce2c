#pragma once

#include <string>
#include <vector>

struct enabled_mod {
    std::string name, folder;
};
std::vector<enabled_mod> mods_enabled_in_load_order();

// Writes into the save slot which mods are enabled, in load order, and the data that mods have changed since the last save.
void mods_save_enabled_mods();

// The names of the mods that were enabled when the loaded slot was saved, and are missing, switched off or faulty now.
std::vector<std::string> mods_gone_since_save();
