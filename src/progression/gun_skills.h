#pragma once
// What the rest of the game asks about the local player's gun skills, weapon masteries and the numbers of hunter perks:
//
//     if (skill_active("first_bullet"))
//         damage *= skills_data("first_bullet").value_1;
//     recoil *= get_mastery_bonus(item_weapon_get_type(weapon), "recoil");
//
// The names are turned into numbers by the compiler, so asking is cheap and a misspelt name doesn't compile.

#include "core/value.h"

#include <string_view>

// clang-format off
inline constexpr std::string_view gun_skill_names[] = {
    "run_and_gun", "fast_hands", "fast_focus", "phantom_bullets", "reload_artist_scopes", "reload_artist_double_barrel",
    "reload_artist_speed_reload", "empowered_backup", "first_bullet", "suppressive_fire", "killer_reload", "steady_sniper",
    "marksman_awareness", "crosshair_myopia", "close_quarters_training", "shotgun_master", "improvised_sniper",
    "emergency_sprint", "rolling_start", "impaler_shot_1", "impaler_shot_2", "prolonged_vision", "flank_master",
    "vital_shooting", "armor_no_problem", "point_blank", "penetrating_shot",
};
inline constexpr std::string_view mastery_stat_names[] = {
    "damage", "recoil", "accuracy", "ergonomics", "reload_speed", "recover_from_mouse_movement", "scope_extra_damage",
    "min_range", "max_range", "scope_drag", "scope_alpha_speed",
};
// clang-format on

template <const auto& Names> struct one_name_of {
    consteval one_name_of(const char* name)
    {
        while (Names[index] != name)
            ++index;
    }
    std::string_view name() const { return Names[index]; }

    std::size_t index = 0;
};
using gun_skill = one_name_of<gun_skill_names>;
using mastery_stat = one_name_of<mastery_stat_names>;

// The player owns the skill and has placed it on the mastery of the weapon in hand, or of the one in slot 1 or 2.
bool skill_active(gun_skill skill);
bool skill_active_slot(gun_skill skill, int slot);
void skill_place(gun_skill skill, key weapon_type);  // for the rest of the room

struct gun_skill_record {
    double value_1 = 0, value_2 = 0, value_3 = 0;
};
gun_skill_record skills_data(gun_skill skill);

// A factor on one statistic of all weapons of a type; 1 for empty hands.
double get_mastery_bonus(key weapon_type, mastery_stat stat);

// A number of a hunter perk's record, whether or not the player has the perk (see skill_hunter_obtained).
double skills_hunter_data(std::string_view perk, std::string_view field);
