#pragma once
// The skills that grow by use and by books, each known by its place in the table of skills.

#include "core/value.h"

#include <optional>
#include <string>

std::optional<int> skill_get_index(const value& name);  // a number passes through; none for an unknown name
std::string skill_get_name(int skill);
std::string skill_get_description_a(int skill);
double skill_get_level(int skill);  // -1 for a specialisation that was not chosen
int skill_get_max_level(int skill);
bool skill_can_specialize(int skill);     // at its highest level, and none of its specialisations is chosen
int skill_get_specialization(int skill);  // the chosen one, else the skill itself

bool level_up_skill(int skill, double amount);  // false when it can't rise
bool respec_skill(int skill);                   // true when a specialisation was given up
