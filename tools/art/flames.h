#pragma once
// Fire. A row of `frames` pictures goes round: the last one leads back to the first.

#include "canvas.h"

constexpr int fire_frames = 12;  // of barrels and campfires, as their rows in names/ say
void flames(canvas& c, double x, double foot, double size, int frame = 0, int frames = 1);
void embers(canvas& c, double x, double foot, double size, int frame = 0, int frames = 1);
