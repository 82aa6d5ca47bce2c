#pragma once
// Carrying out an entry of the interaction list.

#include "core/geometry.h"
#include "world/interactions.h"

class player;

void player_action_interact(player& self, interaction chosen);

// Puts the player down somewhere else in the room, with the view and all that sleeps there.
void player_arrive_at(player& self, point place);
