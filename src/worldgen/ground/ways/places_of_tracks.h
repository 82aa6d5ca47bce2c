#pragma once
// Where cart tracks, paths and the swamp's walks lead: from roads to doors, clearings and scenes.

#include "worldgen/steps/cells.h"

#include <vector>

class map_generator;

// Each track takes the cheapest way from an end to the nearest beginning, or joins another track before.
struct places_of_tracks {
    std::vector<worldgen::cell> beginnings, ends;
};
places_of_tracks places_of_tracks_on(const map_generator& map);
