#pragma once
// Long forms that run across the power plant's ground and lead the eye: dunes of ash, and faults out of which crystal grows.

class map_generator;

void draw_ash_sweeps(const map_generator& map);
