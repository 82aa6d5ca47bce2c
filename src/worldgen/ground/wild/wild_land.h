#pragma once
// Wild land lies in large, clear forms: sunlit glades of tall grass and dark floors of fern, with plain soil between them. Both
// are carpets of small pictures with a rim around them.

#include "worldgen/ground/land/growth.h"
#include "worldgen/ground/wild/cart_tracks.h"
#include "worldgen/steps/cells.h"

#include <span>
#include <vector>

class map_generator;

void add_wild_land(const map_generator& map, const worldgen::cell_area& view, std::vector<growth>& growths);
void add_wild_paths(const map_generator& map, std::span<const step_of_track> steps, std::vector<growth>& growths);
