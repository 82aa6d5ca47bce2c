#pragma once
// What the player has become, as the slot remembers it.

#include "core/value.h"

#include <vector>

struct numbered_level {
    int id;
    double level;
};                                           // skills rise by fractions
std::vector<numbered_level> skill_levels();  // in the order of the table
std::vector<numbered_level> base_module_levels();

struct base_slot {
    int id;
    int module;
    int occupied;
};  // module -1: free
std::vector<base_slot> base_slots();

// From the slot, in this order.
void lista_skill();
void lista_skill_2();
void skills_load();
void lista_base();

void skills_reset();  // the base skills at 0, nothing else learnt
void base_reset();    // nothing built but the first storage

// Gun skills, masteries and perks.
void save_player_skills();
void skills_update_masteries();  // after a raid's kills were counted
