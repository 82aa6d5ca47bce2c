#pragma once
// Life beyond the active area. The NPCs there sleep; slot by slot of the roster they are moved along their routes, and enemies
// that meet fight it out by their power.

#include "core/geometry.h"

void npc_off_screen_step(const rectangle& active_area);  // once a frame, in a raid that is playable
