#pragma once
// What the player has become, as the slot remembers it.

#include "core/value.h"

#include <vector>

double player_xp();
int player_xp_level();

struct numbered_level { int id; double level; };       // skills rise by fractions
std::vector<numbered_level> skill_levels();            // in the order of the table
std::vector<numbered_level> base_module_levels();

struct base_slot { int id; int module; int occupied; };        // module -1: free
std::vector<base_slot> base_slots();

ref<record> statistics();                              // the live record
void stat_reset_all_values();                          // to 0
