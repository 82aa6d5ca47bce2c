#pragma once
// Long forms that run across the power plant's ground and lead the eye: dunes of ash, and faults in
// which the crystal glows.

#include "worldgen/ground/power_plant/pool_depths.h"

#include <vector>

class map_generator;

void draw_ash_sweeps(const map_generator& map, const pool_test& is_soaked);

// Places from which faults light the ground in the dark.
std::vector<point> shining_faults_in(const rectangle& area);
