#pragma once
// The power plant's ground, from the ash up to its pools.

class map_generator;

// Ash, salt, red grass and the river's bed. They take longest to paint, so they have a picture of their own.
void draw_bare_land();

// Dunes, pools and what lies around them.
void draw_crystal_ground(const map_generator& map);
