#pragma once
// Regions of the power plant's open land that differ from its ash. Each is wider than a view.

#include "core/geometry.h"
#include "worldgen/steps/cells.h"

#include <vector>

enum class wasteland { ash, salt, red_grass, river_bed };
wasteland wasteland_at(point place);

// Everything but the ash, which lies below.
void draw_wastelands(const worldgen::cell_area& view);

// Places from which brine shines in the dark.
std::vector<point> shining_brine_in(const rectangle& area);
