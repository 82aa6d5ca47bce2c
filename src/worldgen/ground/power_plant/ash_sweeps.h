#pragma once
// Long forms that run across the power plant's ground and lead the eye: dunes of ash, faults in which the
// crystal glows, and craters.

#include "core/geometry.h"

#include <vector>

class map_generator;

void draw_ash_sweeps(const map_generator& map);

// Places in view from which faults and craters light the ground in the dark.
std::vector<point> shining_faults();
