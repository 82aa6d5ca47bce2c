#pragma once
// Paths that feet have worn into lawns and glades.

#include "worldgen/ground/land/laid_picture.h"
#include "worldgen/ground/ways/cart_tracks.h"

#include <span>
#include <vector>

class map_generator;

void add_park_paths(const map_generator& map, std::span<const step_of_track> steps, std::vector<laid_picture>& laid);
void add_glade_paths(const map_generator& map, std::span<const step_of_track> steps, std::vector<laid_picture>& laid);
