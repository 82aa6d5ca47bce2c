#pragma once
// Regions of the power plant's open land that differ from its ash. Each is wider than a view.

#include "core/geometry.h"
#include "worldgen/steps/cells.h"

enum class wasteland { ash, salt, red_grass, river_bed };
wasteland wasteland_at(point place);

// Everything but the ash, which lies below.
void draw_wastelands(const worldgen::cell_area& view);
