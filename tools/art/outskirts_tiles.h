#pragma once
// The part of `ts_indoor` that belongs to the makeshift camp, the industrial area and the swamp.

#include "canvas.h"

// Each picture with the number of its tile.
std::vector<std::pair<int, canvas>> outskirts_tiles();
