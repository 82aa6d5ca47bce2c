#pragma once
// The steps of people, the player's like everybody's.

#include "engine/graphics/sprites.h"

class instance;

bool walks_backwards(const instance& who);             // away from what it faces, and so its feet
bool is_lowered(const instance& who, sprite_id idle);  // by a pixel, with all that hangs on its shoulders
