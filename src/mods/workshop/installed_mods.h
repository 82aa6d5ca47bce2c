#pragma once
// Reads and writes "installed_mods.json", the list of the workshop items that the game knows, as [{workshop_id, installed,
// folder}]. Loading the mods uses the folders of the installed ones.

#include "core/value.h"
#include "platform/workshop.h"

#include <string_view>

ref<array> installed_mods_read();  // null when the file is missing or holds no list
void installed_mods_write(const ref<array>& entries);

workshop_item installed_item_in(std::string_view folder);  // the last item with that folder; 0 when there is none
void installed_mods_remove(workshop_item item);

// Reads an id from a number or from a text of decimal digits. Returns 0 for any other value.
workshop_item workshop_item_of(const value& written);
