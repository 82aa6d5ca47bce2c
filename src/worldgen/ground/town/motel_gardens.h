#pragma once

class map_generator;

// Behind each motel with open land there lies a dry pool, and slabs lead to it around the house.
void draw_motel_gardens(const map_generator& map);

// The wind has swept red leaves of the wild vine along the motels' fronts.
void draw_leaves_before_motels();
