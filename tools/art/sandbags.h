#pragma once
// Walls of sandbags, as they stand around posts everywhere.

#include "canvas.h"

// Flattened sacks, laid like bricks in `courses` on the canvas's lower edge, with a row of their tops above. The top course has a
// gap at `gap`, counted in sacks; -1 leaves it whole.
void sandbags(canvas& c, int left, int right, int courses, int gap = -1);
