#pragma once
// The player's two sets of skills. They are read from the slot before anything in a played room exists, so that perks count while
// a map is built, and are empty in every other room.

#include "progression/skill_system.h"

skill_system& player_skills();         // gun skills and masteries
skill_system& player_skills_hunter();  // perks

void load_player_skills();
void save_player_skills();
bool player_skills_loaded();
