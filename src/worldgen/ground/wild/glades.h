#pragma once
// Sunlit glades of tall grass and dark thickets with a floor of fern, with plain soil between them, on the maps of `has_glades`.
// Both follow how open the land is, and have a heart and a rim. The clearings of the woods have wood_carpets.h instead.

#include "worldgen/ground/land/growth.h"
#include "worldgen/ground/wild/cart_tracks.h"
#include "worldgen/steps/cells.h"

#include <span>
#include <vector>

class map_generator;

void add_glades(const map_generator& map, const worldgen::cell_area& view, std::vector<growth>& growths);
void add_glade_paths(const map_generator& map, std::span<const step_of_track> steps, std::vector<growth>& growths);
