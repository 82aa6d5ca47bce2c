#pragma once
// Moves sleeping NPCs and lets them fight, each when the turn of its slot in the roster comes; see npc/off_screen.h. An NPC
// walks as far as it could since its last turn. Enemies who meet may fight. Then a draw by their power decides which of them
// dies.

#include "core/geometry.h"

class npc;

bool ai_roaming_raid_is_running();  // otherwise the older rules hold

double ai_roaming_offscreen_distance(int slot, const npc& who);  // how many px it may walk for the time since its last turn
void ai_roaming_note_visit(int slot);                            // the time for its next walk counts from now on
void ai_roaming_walk_offscreen(npc& who, int slot, double way);

void ai_roaming_offscreen_fight(int slot, const rectangle& active_area);
void ai_roaming_kill_offscreen(npc& loser, npc& winner);  // it drops its body when it next wakes
