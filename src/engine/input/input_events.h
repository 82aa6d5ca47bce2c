#pragma once
// Feeds SDL's events to the input.

#include "core/geometry.h"

union SDL_Event;

// Handles the events of keyboard, mouse and pads. When the window loses the focus, all mouse buttons are released. Other events
// are ignored.
void handle_input_event(const SDL_Event& event);

void move_system_pointer(point window);
// Wayland lets no program move the pointer, so the game locks it for as long as it wants only its movements. Elsewhere this does
// nothing.
void lock_system_pointer(bool yes);
