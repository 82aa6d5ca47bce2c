#pragma once
// The small steps that every frame of a player consists of, whatever his state. player_kinds.cpp calls them in order.

class player;

void player_step_set_aim_point(player& self);
void player_step_update_sprite(player& self);         // the body's sprites, by the armour
void player_step_update_building_exit(player& self);  // no running for a moment after a doorway
void player_step_handle_torch(player& self);          // no lamp or night vision without a headset
void player_step_misc_globals(player& self);
void player_step_emission_riparato(player& self);
void player_step_freeze_shooting(player& self);
void player_step_debug_prevent_death(player& self);
void player_step_prologue(player& self);     // keeps the player alive in the prologue
void player_step_grim_reaper(player& self);  // death, and the result screen
void player_step_debug_keys();
void player_step_weapon_direction(player& self);
void player_step_update_xscale(player& self);
void player_step_skill_cooldown(player& self);
void player_step_position_tracking(const player& self);
void player_step_void_bug(player& self);  // a way out for a player who was thrown far off the map

void player_stop_aiming(player& self);
void player_put_out_head_lamp(player& self);
