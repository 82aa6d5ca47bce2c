#pragma once
// The player of this machine.

#include "core/geometry.h"
#include "core/value.h"

class instance;

instance_id player_get_local();  // none in the menu
bool player_exists_local();
instance_id player_create(point place);   // in place of the one before
void player_follow_local(instance& who);  // moves the instance onto the player, if there is one
bool player_all_dead();
void player_damage_local(double amount);  // infinity kills
