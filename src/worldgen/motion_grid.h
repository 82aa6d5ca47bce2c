#pragma once

#include "core/geometry.h"

// Blocks in the room's path grid what can't be walked, and copies it into `grid_motion`: solids and, in a raid, rock, water and
// the void between the interiors.
void make_motion_grid();

// These change a cell in both grids, when something closes or opens a passage.
void block_motion_cell(point at);
void free_motion_cell(point at);
void free_motion_cells(const rectangle& box);  // the edges of `box` must lie on those of cells
