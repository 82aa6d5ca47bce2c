#pragma once

#include "core/geometry.h"

// Blocks in the room's path grid what can't be walked, and copies it into `grid_motion`: solids and, in a raid, rock, water and
// the void between the interiors.
void make_motion_grid();

void free_motion_cell(point at);  // in both grids, for what opens a passage
