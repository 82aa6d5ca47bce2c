#pragma once
// What the roaming groups do with a slot of the roster when its turn comes; see npc/off_screen.h. Sleepers walk on by the time
// that has passed, and when enemies meet, a draw by their power decides which of them dies.

#include "core/geometry.h"

class npc;

bool ai_roaming_raid_is_running();  // otherwise the older rules hold

double ai_roaming_offscreen_distance(int slot, const npc& who);  // px that it may have gone since its last turn
void ai_roaming_note_visit(int slot);                            // the time until now counts for nothing
void ai_roaming_walk_offscreen(npc& who, int slot, double way);

void ai_roaming_offscreen_fight(int slot, const rectangle& active_area);
void ai_roaming_kill_offscreen(npc& loser, npc& winner);  // it drops its body when it next wakes
