#pragma once
// Roads and railways through the wild. Green hangs over their edges in long waves, and here and there a meadow in flower has
// crossed them.

class map_generator;

void draw_overgrown_ways(const map_generator& map);
