#pragma once

#include "engine/graphics/draw.h"

// Draws what is tall into the light surface, which holds the share that the dark hides: `hidden` near the ground, and less of it
// higher up, where nobody can stand before it. So crowns and roofs show by night, and people don't.
void draw_moonlight(colour hidden, double strength);
