#pragma once
// For sounds that last as long as their cause, such as rain and wind.

#include "engine/world/assets.h"

// Starts the sound unless it is playing. As long as this is called in every frame, the sound repeats without a gap;
// afterwards it plays to its end.
void keep_sound_playing(asset_id sound, double priority);
