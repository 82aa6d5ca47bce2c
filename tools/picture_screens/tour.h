#pragma once
// Every screen of the menu, and the way to it.

#include "running_game.h"

#include <span>
#include <vector>

enum class tour_start { menu, pause, prologue_done };

struct tour_stop {
    const char* name;
    std::vector<const char*> clicks;  // from there on, by identifier
    const char* pointed_at;
    tour_start from = tour_start::menu;
    const char* screen = nullptr;  // opened on top
};
std::span<const tour_stop> menu_tour();

void go_to(running_game& game, tour_start place);  // from anywhere; pauses are those of a new game, in slot 3
void go_to(running_game& game, const tour_stop& stop);
void go_on_raid(running_game& game);              // in the forest, until the player can walk
void save_played_game(int slot, double seconds);  // for the list of slots
