#pragma once
// The folders of the game, and what they add to it.

#include "world/game_folder.h"

std::span<const game_folder* const> game_folders();

void register_gamedata_usages();  // with empty tables
void ui_initialize_functions();   // registers what screens may call
