#pragma once
// Life beyond the active area. The NPCs there sleep; slot by slot of the roster they are moved along their routes, and enemies
// that meet fight it out by their power.

#include "core/geometry.h"

class npc;

void npc_off_screen_step(const rectangle& active_area);  // once a frame, in a raid that is playable
void npc_off_screen_spread(const rectangle& waking);     // packs that are about to wake there

bool npc_is_far_away(const npc& who, const rectangle& active_area);  // asleep, and not about to wake
bool npc_is_spared_off_screen(const npc& who);  // the death of a trader is for good, so it never comes about unseen
void npc_fall_off_screen(npc& loser);           // it dies when it next wakes
