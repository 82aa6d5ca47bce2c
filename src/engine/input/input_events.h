#pragma once
// From SDL's events to what the input is fed.

#include "core/geometry.h"

union SDL_Event;

// Takes the events of keyboard, mouse and pads and leaves the others.
void handle_input_event(const SDL_Event& event);

void move_system_pointer(point window);
