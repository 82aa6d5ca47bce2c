#pragma once
// Sunlit glades of tall grass and dark thickets with a floor of fern, with plain soil between them, on the maps of `has_glades`.
// Both follow how open the land is, and have a heart and a rim. The clearings of the woods have wood_carpets.h instead.

#include "worldgen/ground/land/laid_picture.h"
#include "worldgen/ground/wild/glade_land.h"
#include "worldgen/steps/cells.h"

#include <functional>
#include <vector>

class map_generator;

void add_glades(const map_generator& map, const worldgen::cell_area& view, std::vector<laid_picture>& laid);

// Where glades and thickets border on yards and roads, they have grown over the edge in uneven tongues.
void draw_tongues_of_land(const map_generator& map);

// Carpets that lie where `choose` says, instead of on the land itself.
void add_carpets_of(const map_generator& map, const worldgen::cell_area& halves,
    const std::function<glade_land::land(worldgen::cell half)>& choose, std::vector<laid_picture>& laid);
