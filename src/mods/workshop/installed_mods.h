#pragma once
// "installed_mods.json": the workshop items that the game has seen, as [{workshop_id, installed, folder}]. The next load of the
// mods takes the folders of those that are installed.

#include "core/value.h"
#include "platform/workshop.h"

#include <string_view>

ref<array> installed_mods_read();  // null when the file is missing or holds no list
void installed_mods_write(const ref<array>& entries);

workshop_item installed_item_in(std::string_view folder);  // by the last entry with that folder; 0 without one
void installed_mods_remove(workshop_item item);

// An id from a number or from a text of decimal digits. Anything else is 0.
workshop_item workshop_item_of(const value& written);
