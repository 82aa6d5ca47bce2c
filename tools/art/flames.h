#pragma once
// Fire. A row of `frames` pictures goes round: the last one leads back to the first.

#include "canvas.h"

void flames(canvas& c, double x, double foot, double size, int frame = 0, int frames = 1);
void embers(canvas& c, double x, double foot, double size, int frame = 0, int frames = 1);
