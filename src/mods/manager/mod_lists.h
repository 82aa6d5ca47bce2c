#pragma once
// Enables and disables mods and moves them in the load order. The lists and their files change at once, but it needs a new load
// of the mods to take effect.

#include <string>

struct ModData;

// The manager's screen knows a mod by its index in the list of all known mods. It changes only when a mod is added or deleted.
ModData* mod_at_index(int index);                            // null when there is none
int modding_utility_string_to_num(const std::string& name);  // the index; for an unknown name 0, with an error box

int mods_load_order_position(const std::string& name);             // counts from 0; -1 when it is disabled
bool mods_load_order_move(const std::string& name, int position);  // false when it is disabled or doesn't move

void modding_utility_changeOn(const std::string& name, bool on = true);  // adds it at the end of its new list
