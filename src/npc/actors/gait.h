#pragma once
// How people walk, the player included.

#include "engine/graphics/sprites.h"

class instance;

// True when it moves away from the side that it faces. Its animation then runs backwards.
bool walks_backwards(const instance& who);
// True in the images that show the upper body a pixel lower. Backpack and arms have to follow.
bool is_lowered(const instance& who, sprite_id idle);
