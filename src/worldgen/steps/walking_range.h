#pragma once
// How far a player gets on foot. Lakes and rock can cut off parts of a map.

#include "worldgen/steps/cells.h"

class map_generator;

namespace worldgen {

cell train_stop_of(const map_generator& map);

// The cells that can be walked to from the train's stop. `farthest` is the one with the longest walk.
struct walking_range {
    explicit walking_range(const map_generator& map);

    grid<bool> reached;
    cell farthest;
};

}
