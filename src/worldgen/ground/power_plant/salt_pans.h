#pragma once
// What the power plant's salt pans show besides drifts and brine: cracks between plates, glints and tracks that lead away.

#include "worldgen/steps/cells.h"

void draw_salt_pans(const worldgen::cell_area& view);
