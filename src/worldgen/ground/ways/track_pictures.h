#pragma once
// How a cart track looks: two ruts with grass between them, which get narrow where the land is lush and wide where it is wet.

#include "worldgen/ground/land/laid_picture.h"
#include "worldgen/ground/ways/cart_tracks.h"

#include <span>

void add_tracks(const map_generator& map, std::span<const step_of_track> steps, std::vector<laid_picture>& laid);
