#pragma once
// Where rain stands on the ground: in a few puddles on paving, roads, tracks and bare earth.

#include "engine/graphics/draw.h"
#include "worldgen/steps/cells.h"

#include <vector>

class map_generator;

// A cell in which water may stand, and its corners as the shader reads them: their red is the depth of the ground, and their
// green how far down its puddle they lie.
struct hollow {
    worldgen::cell place;
    corner_colours corners;
};

// Those in a cell of the roads' grid.
const std::vector<hollow>& hollows_on(const map_generator& map, worldgen::cell way);
