#pragma once
// What the ground of a cell looks like. That depends on the map's seed and the place alone, but takes long to work out, so it is
// kept once a cell has been seen.

#include "worldgen/ground/blight.h"
#include "worldgen/raid_map.h"
#include "worldgen/steps/cells.h"

class map_generator;

struct ground_shown {
    worldgen::blight poison = worldgen::blight::none;
    int lie = 0;
    double height = 0;
    // Soil and snow are those of a cell a little beside it, so that a patch that was laid out as a rectangle doesn't look like
    // one.
    worldgen::cell beside;
    floor_kind floor = floor_kind::none;
};

ground_shown ground_shown_on(const map_generator& map, worldgen::cell c);
