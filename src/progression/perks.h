#pragma once
// Hunter perks. Each level of experience gives a point, and a point buys a perk. The code that a perk changes asks for it:
//
//     if (skill_hunter_obtained("stalker"))
//         dose *= skills_hunter_data("stalker", "radiation_reduction_multiplier");

#include "core/value.h"
#include "progression/one_name_of.h"

struct gamedata_table;

// The perks that the game reads.
// clang-format off
inline constexpr std::string_view hunter_perk_names[] = {
    "mule", "bighands", "bigboned", "eyeforvalue", "favorfromtraders", "scraplord", "lootgoblin", "stickyfinger", "xrayview",
    "scout", "explorer", "doeeyed", "nightowl", "stalker", "gearlover", "nojamthanks", "immortal", "adrenalinerush",
    "fieldmedic", "nudist", "marathonrunner", "jogger", "grenadeexpert", "biteimmune",
};
// clang-format on
using hunter_perk = one_name_of<hunter_perk_names>;

const gamedata_table& perks();  // all that the game data defines
void perks_set_up();            // from the game data

bool skill_hunter_obtained(hunter_perk perk);
bool skill_hunter_obtained(key perk);                                 // for any perk of the data
double skills_hunter_data(hunter_perk perk, std::string_view field);  // whether or not the player has it
double perk_bonus(hunter_perk perk, std::string_view field);          // the same, but 0 for a player without it

// Perks of the groups 0 to 2 cost a point; the points spent decide which group is open. The story gives those of group -1.
int perk_points_used();
int perk_group_open();
int skill_hunter_get_points();  // still to spend

bool perk_take(key perk);  // false when it can't be taken
void skill_hunter_grant(key perk);
void perks_reset();  // gives all points back
