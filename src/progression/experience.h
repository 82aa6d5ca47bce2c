#pragma once
// Experience and the levels that it makes: one total and one level for each slot, and what the raid so far has brought.

#include <array>
#include <optional>
#include <string_view>

struct player_experience {
    double xp = 0;         // towards the next level; a fraction while the result of a raid counts up
    int xp_level_now = 0;  // from 0; screens show one more
    int skill_points = 0;  // unspent; not stored, and only the debug menu gives any
};
player_experience& experience();
void experience_load();  // from the slot
void save_exp();         // into it

double experience_get();
int experience_get_level();
std::string_view experience_get_name();                     // of the level
std::optional<double> experience_get_for_level(int level);  // what it takes to leave it; none at the top
double experience_get_for_level_max();                      // the cap: what the last level takes

// One step: at most one level for each call.
void check_level();

// Where so much more would lead, without going there.
player_experience experience_after(player_experience now, double gain);
