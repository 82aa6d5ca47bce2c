#pragma once
// The dummies of the hub's shooting range.

#include "items/item_id.h"

class player;

void player_step_shooting_range(player& self);  // once a frame
item_id shooting_range_armor(int armor_class);
int& sr_class_now();  // armour class of the next dummy, 0 to 6
