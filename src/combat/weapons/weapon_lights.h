#pragma once
// Lasers and torches on the weapon in hand, and the headset's lamp or night vision.

#include "core/geometry.h"

#include <optional>

class player;

// These switch the lights of the local player. False without a headset that can be switched or, for lasers and torches, without
// a weapon in hand. Whether the weapon has such a light doesn't matter.
bool player_action_toggle_headset();
bool player_action_toggle_laser();
bool player_action_toggle_torch();

// Once a frame, in the move state.
void player_update_weapon_laser(player& self);
void player_update_weapon_torch(player& self);
bool player_position_laser(player& self);  // puts the muzzle point into `laser_startx` and `laser_starty`

// Attachments count from 0 to 3 for "att_1" to "att_4". A ray ends in the first solid or NPC.
struct laser_ray {
    point start, end;
    colour tint;
};
std::optional<laser_ray> laser_ray_of(const player& self, int attachment);  // none while it is off
void draw_laser(const player& self, int attachment);
