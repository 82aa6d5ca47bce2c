#pragma once
// Paths that feet have trodden slantwise over the city's lawns, from kerb to kerb.

#include "worldgen/ground/ways/cart_tracks.h"
#include "worldgen/steps/cells.h"

#include <vector>

class map_generator;

std::vector<step_of_track> park_paths_in(const map_generator& map, const worldgen::cell_area& view);
