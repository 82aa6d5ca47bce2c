#pragma once
// Weapon masteries. Experience with a type of weapon gives ranks in its mastery, and each rank improves the passives of the
// type, which are factors on the statistics of its weapons.
//
//     recoil *= get_mastery_bonus(item_weapon_get_type(weapon), "recoil");

#include "core/value.h"
#include "progression/one_name_of.h"

#include <span>
#include <string>
#include <vector>

// The passives that the game reads. The data may have others, which are only shown.
// clang-format off
inline constexpr std::string_view mastery_stat_names[] = {
    "damage", "recoil", "accuracy", "ergonomics", "reload_speed", "recover_from_mouse_movement", "scope_extra_damage",
    "min_range", "max_range", "scope_drag", "scope_alpha_speed",
};
// clang-format on
using mastery_stat = one_name_of<mastery_stat_names>;

void masteries_set_up();  // from the game data

// A factor on one statistic of all weapons of a type; 1 for empty hands.
double get_mastery_bonus(key weapon_type, mastery_stat stat);

// Works out the ranks from the statistics and the experience of the present raid, and tells the player of each that has risen.
void skills_update_masteries();
bool mastery_is_at_top(std::string_view weapon_type);
double mastery_top_rank_experience();  // the experience that the last rank takes in all

// A mastery is known by its skill, such as "mastery_pistol".
std::vector<key> all_masteries();
key mastery_gun_type(key mastery);              // none for an unknown one
double get_mastery_final_pip_dec(key mastery);  // of the way to the next rank, 0 to 1

struct passive_value {
    key name;
    double value;
};
std::vector<passive_value> get_mastery_name_and_value_array(key mastery);
std::string skill_mastery_passive_id_to_name(key stat);  // in the player's language
std::string weapon_type_name(key weapon_type);           // the same; empty, after an error box, for an unknown type
