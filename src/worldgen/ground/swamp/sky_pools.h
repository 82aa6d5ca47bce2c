#pragma once
// Small pools on the swamp's open lawns, each of which mirrors a piece of bright sky. Pale grass stands behind them, cotton grass
// beside them and foxfire all around, so that they are what one sees of a lawn at night.

#include "core/geometry.h"

#include <vector>

class map_generator;

std::vector<point> sky_pools_in(const map_generator& map, const rectangle& area);

void draw_sky_pools(const map_generator& map);
