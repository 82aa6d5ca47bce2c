#pragma once
// The dummies of the hub's shooting range.

#include "items/item_id.h"

class player;

void player_step_shooting_range(player& self);  // once a frame
// True while the cursor is where dummies can be put up. There a tap on the gamepad's upper button doesn't change the weapon, as
// it puts up a dummy. Holding the button still opens the choice of ammunition.
bool aims_at_dummy_field();
item_id shooting_range_armor(int armor_class);
int& sr_class_now();  // armour class of the next dummy, 0 to 6
