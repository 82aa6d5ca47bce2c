#pragma once
// The quest "outer_deity": a portal in the swamp leads to the lair of a violet crystal, and the crystal's death leads back.

class instance;
class player;

void enter_outer_deity(player& self, const instance& portal);
void leave_outer_deity();        // completes the quest as well
bool quest_outer_deity_sound();  // while it is true, the hum of the crystal plays everywhere
