#pragma once
// Carries out an entry of the interaction list.

#include "core/geometry.h"
#include "world/interactions.h"

class player;

void player_action_interact(player& self, interaction chosen);

// Moves the player to another place of the room. The view follows at once, and the instances there wake.
void player_arrive_at(player& self, point place);
