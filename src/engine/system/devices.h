#pragma once
// The devices around the game: input, sound and network.

#include "engine/audio/audio.h"

void start_up_devices(sound_output output);  // after the window: input, sound, network
void shut_down_devices();

// Takes in the window's events, samples the input and delivers what pads, network and sound have to tell: the first thing in
// a frame. A closed window ends the game.
void start_device_frame();
