#pragma once
// Where no rock closes the map, a fence or an old wall shows where it ends. It is only a picture of the solids that stand there
// on every map.

#include "engine/graphics/sprites.h"
#include "worldgen/steps/cells.h"

#include <vector>

class map_generator;

struct piece_of_rim_fence {
    sprite_id sprite;
    double frame;
    point place;
    bool runs_away;  // up the view
};
std::vector<piece_of_rim_fence> rim_fence_in(const map_generator& map, const rectangle& area);

// It lies over roads, and whatever stands before it covers it.
void draw_rim_fence(const map_generator& map);
