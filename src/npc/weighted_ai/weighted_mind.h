#pragma once
// The data that the weighted AI keeps about an NPC, in `npc::weighted`. Mods know the members as fields of the NPC itself.

#include "engine/world/instance.h"

#include <optional>

struct weighted_mind {
    // Frames since the last decision, and between two.
    int human_tick = 0, human_tick_max = 7, human_tick_max_ref = 7;

    int human_state_now = -1, human_state_before = 0;  // of sub_states.h; -1: this AI does not drive the NPC
    bool state_finito = true;                          // the sub-state is finished
    double timer_last_state = 0, timer_last_state_max = 600, aim_still_timer = 240;  // frames in the sub-state, and two limits
    int frames_without_progress = 0;
    point place_at_last_step;

    bool target_visto = false, target_visto_prima_volta = false;  // it sees its target now; it has seen it at least once
    bool chase_new_target_location = false, must_take_cover = false;
    double timer_searching_target_max = 900;

    // After so many decisions in a row with a wall before its target, the place of the target is kept in `last_target_cover`.
    point last_target_cover;
    int counter_target_cover = 0, counter_target_cover_max = 5;
    bool counter_target_toggle = true;

    // A neutral target that comes as near as this is watched once, for so many frames.
    int counter_target_seen_neutral = 0, timer_see_neutral = 0, timer_see_neutral_max = 180;
    double neutral_distance_target = 80;

    double direction_to_aim = 0, angle_min_to_rotate = 15;
    point dir_to_aim;
    double reflexes_distance = 0, reflexes_angle = 0;  // frames that distance and angle add to the time until the first shot

    bool can_shoot_uneffective_range = false;
    double precision_uneffective_range = 30;
    int timer_shoot_uneffective_range = 0, timer_shoot_uneffective_range_max = 45;
    int timer_recheck_eff_range = 0, timer_recheck_eff_range_max = 60;
    std::optional<point> ask_range_pos_cache;  // what the last search for a place at a good distance found

    int alleato_morto_vicino = 0;  // a dead ally nearby: 1 found, 2 checked
    point ally_morto;
    handle<> id_chest_ally_dead;

    handle<> grenade_close_id;
    bool grenade_can_cover = false;
    int timer_cover_grenade = 0;
    double flash_weapon_dir = 0;  // where it points its gun while it is blinded
    int flash_weapon_dir_timer = 0, flash_weapon_dir_timer_max = 60;
};
