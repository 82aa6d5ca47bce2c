#pragma once
// The gamepads behind engine/input/input.h.

union SDL_Event;

void start_up_pads();
void shut_down_pads();
void start_pad_frame();
void handle_pad_event(const SDL_Event& event);
