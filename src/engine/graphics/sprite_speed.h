#pragma once
// Changes how fast a sprite animates, for all that show it.

#include "engine/graphics/sprites.h"

void set_sprite_speed(sprite_id sprite, double frames_per_step);
