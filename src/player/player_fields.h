#pragma once
// The fields of a player, by subject. The class `player` has all of them, and mods know them by these names.

#include "engine/audio/audio.h"
#include "engine/world/instance.h"
#include "items/loot.h"

#include <array>
#include <vector>

struct player_body {
    double hp = 100, hp_max = 100;  // the maximum is what wounds leave of the total
    double hp_max_total = 100, hp_regen = 0;
    double wound = 0, bleed = 0;
    double stamina = 100, stamina_max = 100;  // the maximum is what fatigue leaves of the total
    double stamina_max_total = 100;
    double fatigue = 100, fatigue_start = 100, fatigue_max = -60;  // 100 when rested; below 0 it lowers `stamina_max`
    double energy = 90, thirst = 90;                               // 100 when sated
    double radiation_accumulata = 0;         // the dose that the body has taken up ("accumulated radiation")
    double radiation_nella_pos_attuale = 0;  // of the ground, less the armour's protection
    asset_id radiation_sound = no_asset(asset_category::sound);
    voice radiation_voice;
    bool radiation_is_loud = false;  // the medium or the high radiation sound plays
    bool emission_riparato = false;  // sheltered from the emission
};

constexpr int harm_channel_count = 9;
struct player_harm_barks {
    std::array<bool, harm_channel_count> harm_bark_was{};
    std::array<int, harm_channel_count> harm_bark_cd{};
    int harm_bark_bleed_tier = 0, harm_bark_wound_band = 0, harm_bark_armor_state = 0, harm_bark_weapon_state = 0;
    std::vector<int> harm_bark_queue;  // speech texts that wait for their turn
};

struct player_motion {
    double hspd = 0, vspd = 0;  // px a frame; a wall sets its axis to 0
    double spd_walk = 0.75, spd_run = 1.2, current_spd = 0.75;
    double stamina_run_drain = 0;
    double mutant_slow_multiplier = 1;
    double image_speed_move_current = 0.4;
    int walk_time = 0;  // counts towards the next footstep
    bool sprint_is_toggled_now = false, sprint_suppressed = false, sprint_is_active = false;
    bool can_run_after_exit_building = true;
    int can_run_after_exit_building_timer = 0;
    bool is_indoor = false;
    bool update_position = true;   // off inside buildings, where the map goes on showing the entrance
    int teleport_used_frames = 0;  // a quick move sets it to 1; quick slots wait until it is 0 again
};

constexpr int slot_code_count = 13;
struct player_equipment {
    item_id arma_now = no_item, armor_now = no_item, backpack_now = no_item, headset_now = no_item;
    int weapon_slot_now = 1;                         // 1 or 2
    std::array<loot, slot_code_count> loot_in_slot;  // by slot code; read it through player/loadout.h
    double player_weight = 0, max_weight = 0;        // kg carried, and the limit
    int check_max_weight_timer = 0;
    double player_money = 0;
};

struct player_shooting {
    bool shooting = true;  // the cooldown of a shot runs
    bool shoot_input = false, shooting_triggered = false;
    // The trigger has cancelled the use of an item or clicked on a screen, and doesn't shoot until it is released.
    bool shoot_stop_ani = false;
    int shoot_input_delay = 0, shooting_frames = 0;
    bool aiming = false;  // through a scope
    double now_precision = 0, now_recoil = 0, now_damage = 0, now_ergo = 0, now_reload_time = 0;
    double skills_damage_multiplier = 1, scoped_damage_multiplier = 1;
    double recoil_from_movement = 0, recoil_from_shooting = 0, recoil_total = 0, total_ergo = 0, total_precision = 0;
    double weapon_pointing_direction = 0;
    double aim_point_x = 0, aim_point_y = 0;
    double laser_startx = 0, laser_starty = 0;  // the muzzle
    bool hovering_enemy = false;                // set in each frame by an NPC under the aim point
    int hovering_enemy_frames = 0;
    int shell_shot_count = 0;

    point aim_point() const { return {aim_point_x, aim_point_y}; }
};

struct player_reload {
    bool reloading = false, reload_cocking = false;
    int state_reload = 4;  // 0 wait, 1 load, 2 magazine in, 3 cocking, 4 done
};

struct player_weapon_switch {
    bool switching_weapon = false;
    int switching_fase = 0;  // the phase: 0 lowers the old weapon, 1 raises the new one
    double switching_weapon_now = 0, switching_weapon_max = 60, switching_weapon_max_now = 60;
    int next_weapon_slot = 1, weapon_slot_before_switch = 1;
};

// A laser or a torch that is mounted at one of the positions "att_1" to "att_4". `x` and `y` are its offset from the player.
struct class_laser {
    bool on = false, have = false;
    colour color = 0xffffff;
    double x = 0, y = 0;
    sprite_id icon;
};
struct class_torch {
    bool on = false, have = false;
    item_id mod_id;
    double x = 0, y = 0;
    sprite_id icon;
};
using class_laser_container = std::array<class_laser, 4>;
using class_torch_container = std::array<class_torch, 4>;

struct player_lights {
    bool laser_on_general = false, torch_on_general = false;
    std::array<class_laser_container, 3> laser_container_array;  // by weapon slot, 1 or 2
    std::array<class_torch_container, 3> torch_container_array;
    handle<> torch_holder;     // the head lamp's light while it is lit
    handle<> ai_flash_effect;  // the flash that blinds the player longest; NPCs know by it that he is blinded
};

// All in frames.
struct player_skill_timers {
    double adrenalinerush_cooldown = 0, adrenalinerush_movement_speed_timer = 0;
    double nojamthanks_timer = 0, frames_left_steady_sniper = 0, rolling_start_frames_cooldown = 0;
    double frames_left_of_killer_reload = -1;
    double frames_since_last_swap_weapon = 0, frames_since_standing_still = 0;
    bool immortal_used = false;
};

struct player_story {
    int timer_cristallo_viola = 0, timer_cristallo_viola_max = 800, timer_cristallo_viola_max2 = 850;
    bool debug_void_extraction_create = false;
};
