#pragma once

#include "engine/audio/audio.h"

// Quieter the further the place is from the player at this moment, and silent from `maximum` on. It neither pans nor follows.
voice sound_at_position(asset_id sound, point place, bool loop, double maximum, double minimum);
