#pragma once
// Switching mods on and off and moving them in the load order. The lists and their files change at once; which code runs changes
// with the next load.

#include <string>

struct ModData;

// The manager's screen names a mod by its index: its place among all known mods, which stays the same until one is added or
// deleted.
ModData* mod_at_index(int index);                            // null when there is none
int modding_utility_string_to_num(const std::string& name);  // 0 and an error box for an unknown name

int mods_load_order_position(const std::string& name);             // from 0; -1 when it is off
bool mods_load_order_move(const std::string& name, int position);  // false when it is off or stays where it is

void modding_utility_changeOn(const std::string& name, bool on = true);  // either list takes it at its end
