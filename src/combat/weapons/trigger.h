#pragma once
// How the player fires: requests to fire, the weapon switch, recoil, jams and wear.

#include "items/item_id.h"

class player;

void player_action_shoot(player& self);  // once a frame, in the move state
void player_play_bolt_cycling();         // when the timer after a bolt-action shot runs out

double worn_damage(double damage, double durability);  // the damage that a weapon in that condition still does
double weapon_jam_chance(double durability);           // in percent, for a weapon that is worn enough to jam at all
double weapon_wear_of_shot(item_id ammo);              // the durability that a shot costs, with perk and difficulty

// The left mouse button or a trigger of the gamepad fires. The right button or the other trigger uses the scope.
bool fire_input_held();
bool fire_input_pressed();
bool fire_input_released();
bool scope_input_held();
