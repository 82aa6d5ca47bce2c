#pragma once
// The dummies of the hub's shooting range.

#include "items/item_id.h"

class player;

void player_step_shooting_range(player& self);  // once a frame
bool aims_at_dummy_field();                     // in the range; there a gamepad's upper button puts up dummies only
item_id shooting_range_armor(int armor_class);
int& sr_class_now();  // armour class of the next dummy, 0 to 6
