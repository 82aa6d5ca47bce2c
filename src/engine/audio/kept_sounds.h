#pragma once
// Rain, wind and whatever else sounds for as long as its cause lasts.

#include "engine/world/assets.h"

// Starts the sound unless it plays. As long as this is called in every frame it begins again without a gap; then it plays to its
// end.
void keep_sound_playing(asset_id sound, double priority);
