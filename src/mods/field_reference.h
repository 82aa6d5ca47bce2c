/*
 * Two tables, one for the player and one for NPCs, lead from fields that a script can't usefully
 * write to what it can use in their place. One row can cover several fields with the same advice.
 * The tables are apart because a name can occur in both with different advice: `hspd` leads to
 * `mutant_slow_multiplier` for the player, but to the impaler frames for an NPC. Nothing here
 * checks the names against the game's objects, so a renamed field has to be renamed here by hand.
 */
#pragma once
// For docs/modding.md: the fields that the game works out anew in every frame, so that a script writes them in vain.

#include <string_view>

struct mod_overwritten_fields {
    // A list that is split over two literals needs a blank at the join: without the one after
    // `shoot_stop_ani`, that name would merge with `hovering_enemy` into a single one.
    std::string_view names;    // separated by blanks
    // Begins with "Nothing" where there is no other way to the effect.
    std::string_view instead;  // says what has the effect that a script may have wanted
};

// clang-format off
constexpr mod_overwritten_fields mod_overwritten_player_fields[] = {
    {"hp_max hp_max_total hp_regen", "`hp`, and `wound`, which lowers the limit. `ItemInjectorSetMaxHp` raises it for a while."},
    {"stamina_max stamina_max_total stamina_run_drain", "`stamina`, and `fatigue`, which lowers the limit when it is below 0. `ItemInjectorSetStaminaMax` raises it for a while."},
    {"spd_walk spd_run current_spd hspd vspd", "`mutant_slow_multiplier`, a factor on the speed, until a mutant bites; `ItemBackpackSetMovementSpeed`; or `x` and `y`."},
    {"now_damage now_precision now_recoil now_ergo now_reload_time skills_damage_multiplier scoped_damage_multiplier total_precision total_ergo",
        "`WeaponSetDamage` and its like, or the `damage` of the bullet in a script for \"bullet_spawn\"."},
    {"recoil_total", "`recoil_from_shooting` and `recoil_from_movement`."},
    {"player_weight max_weight backpack_now", "`ItemSetWeight`, `ItemBackpackSetWeight` and `ItemInjectorSetMaxWeight`. The game weighs twice a second."},
    {"radiation_nella_pos_attuale", "`radiation_accumulata`, or `ItemArmorSetRadiation`."},
    {"sprint_is_active sprint_is_toggled_now", "`sprint_suppressed`: while it is true, the player walks until the key for running is pressed again."},
    {"sprite_index image_speed image_speed_move_current depth", "A script of the player for \"step_end_event\", which sets `sprite_index`, `image_speed` or `depth` in every frame."},
    {"aim_point_x aim_point_y weapon_pointing_direction laser_startx laser_starty aiming shoot_input shooting_triggered shooting_frames shoot_stop_ani "
     "hovering_enemy hovering_enemy_frames", "Nothing: they follow the player's hand."},
    {"is_indoor harm_bark_bleed_tier harm_bark_wound_band harm_bark_armor_state harm_bark_weapon_state "
     "ftue_part1_barman_player_takes_too_long", "Nothing: they follow the player's place and condition."},
};
// A speed of 10 becomes 7 while one of the two impaler counters is above 0, and 5 while both are.
constexpr mod_overwritten_fields mod_overwritten_npc_fields[] = {
    {"current_move_speed_multiplier move_speed_multiplier_from_skills hspd vspd",
        "`frames_left_of_impaler_shot_1` and `frames_left_of_impaler_shot_2`: while one is above 0, the NPC goes at 0.7 of its speed, with both at half."},
    {"sprite_index image_speed depth", "`sprite_idle` and `sprite_move`, or a script of its object for \"step_end_event\", as for the player."},
    {"image_xscale", "`target_for_image_scale`, the x to which a person at rest looks; `lock_image_xscale` keeps that of a mutant."},
    {"hover_frames skill_vital_shooting_frames sprite_before", "Nothing: they only tell."},
};
// clang-format on
