#pragma once

#include "core/geometry.h"

// The place in the room that the player aims at.
point aim_cursor_position();
void move_cursor_room_with_reset(point place);     // and the mouse into the middle of the window
