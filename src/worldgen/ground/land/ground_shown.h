#pragma once
// What the ground of a cell looks like. That depends on the map's seed and the place alone, but takes long to work out, so it is
// kept once a cell has been seen.

#include "worldgen/ground/land/landscape.h"
#include "worldgen/raid_map.h"
#include "worldgen/steps/cells.h"

class map_generator;

struct ground_shown {
    worldgen::blight poison = worldgen::blight::none;
    worldgen::blight surface = worldgen::blight::none;  // the same, but none on concrete and mire along the water
    int lie = 0;
    double height = 0, growth = 0;
    worldgen::flower_drift flowers;  // only in the swamp
    colour tint = 0xffffff;
    // Soil and snow are those of a cell a little beside it, so that a patch that was laid out as a rectangle doesn't look like
    // one.
    worldgen::cell beside;
    floor_kind floor = floor_kind::none;
    bool is_covered = false;  // by that soil or by a carpet, and so are its neighbours: nothing shows from below
    double openness = 0;      // only on maps with glades
    bool is_wild = false;     // glades and thickets lie on all soil but mire and yards
};

// Valid until the next call.
const ground_shown& ground_shown_on(const map_generator& map, worldgen::cell c);

// Ferns and fallen leaves lie at the foot of the dense wood, in bays of a few cells.
bool is_beside_wood(const map_generator& map, point place);

// How open the land is there, where thickets go on along the wood.
double openness_beside_wood(const map_generator& map, point place);

// Dry land without paving, roads and rails.
bool is_natural_soil(const map_generator& map, worldgen::cell c);
