#pragma once
// The parts of the HUD, which raid_hud.cpp calls. They draw in a GUI of 480 x 270 unless a comment says "in the room". They may
// change colour and font without restoring them, since the caller has a draw_scope.

class player;

// vitals_panel.cpp: bars, statuses, injections and warnings at the top left.
void draw_vitals_panel(const player& who);

// gear_panel.cpp: the rounds in a column at the left, and the quick slots at the bottom.
void draw_ammunition(const player& who);
void eject_fired_cartridge(const player& who, bool shown);
void draw_quickbar();

// prompts.cpp: texts around the player, and the notice at the bottom that he is stuck.
void draw_ammo_choice(const player& who);
void draw_jam_prompt(const player& who);
void draw_reloading_label(const player& who);
void draw_grenade_aim(const player& who);
void move_interaction_prompts(const player& who);
void draw_interaction_prompts(const player& who);
bool is_stuck(const player& who);
void draw_stuck_notice(const player& who);

// edge_markers.cpp: marks at the edge of the view, for things outside it.
void draw_enemy_markers(const player& who);  // in the room
void draw_pin_arrows(const player& who);
void move_hub_markers(const player& who);
void draw_hub_markers(const player& who);

// readouts.cpp: figures for the shooting range and for developers.
void draw_room_readouts(const player& who);  // in the room
void draw_developer_overlay(const player& who);
void draw_shooting_readouts(const player& who);
