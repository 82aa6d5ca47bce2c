#pragma once
// Towers of flats that nobody looks after, and the mall at their feet.

#include "horizons.h"

// Light burns behind a pane here and there, but never around `calm`, where somebody
// stands before the towers, nor in the middle, where one reads.
void ruined_towers(canvas& c, const mood& m, double tallest, int calm);
void tower_crane(canvas& c, const mood& m, int x, int foot, int height);
void ruined_mall(canvas& c, const mood& m, int x, int foot);
