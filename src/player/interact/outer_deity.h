#pragma once
// The quest "outer_deity": a portal leads to the violet crystal's lair, and the crystal's death leads back.

class instance;
class player;

void enter_outer_deity(player& self, const instance& portal);

// Puts the player back at the power plant and completes the quest.
void leave_outer_deity();

bool quest_outer_deity_sound();  // while it is true, the hum of the crystal plays everywhere
