#pragma once

#include "engine/world/instance.h"

// The place in the room that the player aims at.
point aim_cursor_position();
void move_cursor_room_with_reset(point place);  // and the mouse into the middle of the window

// What is seen of it.
class crosshair : public instance {
public:
    void on_draw() const override {}
    void on_gui_draw() const override;
};
