#pragma once
// What stands on the carpets of glades and thickets: ferns, logs, fungi, flecks of sun and fields of flowers.

#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/laid_picture.h"
#include "worldgen/ground/wild/glade_land.h"

#include <vector>

void add_glade_plants(const map_generator& map, const worldgen::cell_area& view, std::vector<laid_picture>& laid);

// A fern for a thicket, and tansy for other land.
laid_picture single_herb(glade_land::carpet lies, point place, random_source& looks);

// Short blades stand in groups on all grass, or it would be flat bands of colour.
void add_blades(worldgen::cell c, std::vector<laid_picture>& laid);
