#pragma once
// The pages of the stash as the slot holds them: sections "chest_0", "chest_1" and on of the database "chest".

#include "core/value.h"

#include <functional>
#include <string_view>

// Every page that is there, whatever number of pages the player has unlocked.
void for_each_stash_page(const std::function<void(const ref<array>& stacks, std::string_view section)>& visit);

void stash_load();                                         // which picture each page shows
void stash_save();
