#pragma once
// The experience and level of the player. Each slot has its own.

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
std::optional<double> experience_get_for_level(int level);  // what leads from it to the next; none at the top
double experience_get_for_level_max();                      // the cap: the experience that the last level takes

// Raises the level when there is enough experience, by one level for each call.
void check_level();

// Returns the experience and level that `now` becomes with that gain. Changes nothing.
player_experience experience_after(player_experience now, double gain);
