#pragma once
// Moss, ferns and flowers around the rocks of wild land. One walks over them. They close the gaps between neighbours, so that
// these read as one group.

#include "worldgen/steps/cells.h"

void draw_rock_gardens(const worldgen::cell_area& view);
