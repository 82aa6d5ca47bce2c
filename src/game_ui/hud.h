#pragma once
// What lies over the room while one plays.

#include "core/geometry.h"
#include "core/value.h"

void raid_hud_draw();                               // in a GUI of 480 x 270
bool mouse_over_hud(const rectangle& room_area);    // while no screen takes input
void draw_npc_text(instance_id speaker, int line);  // above the speaker's head
void minimap_add_interesting(int kind, int column, int row);
