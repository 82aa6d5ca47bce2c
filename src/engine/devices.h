#pragma once
// Everything outside the game that a frame begins with.

#include "engine/audio.h"

void start_up_devices(sound_output output);        // after the window: input, sound, network
void shut_down_devices();

// Samples the input and delivers what pads, network and sound have to tell. The first thing in a frame.
void start_device_frame();

// Window events that are no input go to this function, called from `start_device_frame`.
union SDL_Event;
void set_window_event_handler(void (*handler)(const SDL_Event& event));
