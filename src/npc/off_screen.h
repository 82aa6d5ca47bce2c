#pragma once
// The life of NPCs outside the active area, where they sleep. In each frame one slot of the raid's roster has its turn: its NPC
// moves on along its route, and by chance fights enemies that are near. The one with more power is more likely to win.

#include "core/geometry.h"

class npc;

void npc_off_screen_step(const rectangle& active_area);  // once a frame, in a raid that is playable
void npc_off_screen_spread(const rectangle& waking);     // moves packs apart that are about to wake there

bool npc_is_far_away(const npc& who, const rectangle& active_area);  // asleep, and not about to wake
// True for those that never die off screen: people with a speaker who don't travel. A trader, for one, would be dead for good.
bool npc_is_spared_off_screen(const npc& who);
void npc_fall_off_screen(npc& loser);  // marks it dead; its body appears when it next wakes
