#pragma once
// What the roaming groups do with a slot of the roster when its turn comes; see npc/off_screen.h.

#include "core/geometry.h"

class npc;

bool ai_roaming_is_running();  // otherwise the older rules hold

double ai_roaming_offscreen_distance(int slot, npc& who);  // px that it may have gone since its last turn
void ai_roaming_walk_offscreen(npc& who, int slot, double distance);
void ai_roaming_offscreen_fight(int slot, const rectangle& active_area);
