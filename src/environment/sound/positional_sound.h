#pragma once

#include "engine/audio/audio.h"

// Plays a sound at a volume that depends on how far the place is from the player now. It is the loudest within `minimum` px,
// and silent from `maximum` px on. It isn't panned, and its volume stays the same when the player moves.
voice sound_at_position(asset_id sound, point place, bool loop, double maximum, double minimum);
