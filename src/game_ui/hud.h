#pragma once
// What lies over the room while one plays.

#include "game_ui/aim_cursor.h"
#include "game_ui/hud/speech_text.h"

void raid_hud_draw();  // in a GUI of 480 x 270
void minimap_add_interesting(int kind, int column, int row);
