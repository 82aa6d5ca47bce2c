#pragma once
// The part of `ts_indoor` that belongs to the mall, the city and the power plant.

#include "masonry.h"

#include <span>

// A wall's face is two cells high, and repeats with every cell across.
struct wall_look {
    surface_of face;
    const ramp& trim;
    const ramp& top;
};

constexpr int first_row_of_town_walls = 48;
std::span<const wall_look> town_walls();  // a row of the set each

// Floors, what hangs on walls and the signs of shops, each with the number of its first tile.
std::vector<std::pair<int, canvas>> town_tiles();
