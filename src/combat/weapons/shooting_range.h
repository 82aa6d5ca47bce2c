#pragma once
// The dummies of the hub's shooting range.

class player;

void player_step_shooting_range(player& self);  // once a frame
int& sr_class_now();                            // armour class of the next dummy, 0 to 6
