#pragma once
// Nobody sweeps the forest's roads. Leaves lie along them in drifts, and grass with tansy comes in from the verges.

class map_generator;

void draw_leaves_on_roads(const map_generator& map);
