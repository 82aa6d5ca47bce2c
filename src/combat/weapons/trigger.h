#pragma once
// The player's trigger finger: fire requests, the weapon switch, recoil, jams and wear.

#include "items/item_id.h"

class player;

void player_action_shoot(player& self);  // once a frame, in the move state
void player_play_bolt_cycling();         // when the timer after a bolt-action shot runs out

double worn_damage(double damage, double durability);  // what a shot of a weapon in that condition still does
double weapon_jam_chance(double durability);           // percent of the shots of a weapon that is worn enough to jam
double weapon_wear_of_shot(item_id ammo);              // durability, by the perk and the difficulty

// The left mouse button or the gamepad's trigger, and the right button or the other trigger.
bool fire_input_held();
bool fire_input_pressed();
bool fire_input_released();
bool scope_input_held();
