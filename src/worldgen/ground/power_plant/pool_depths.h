#pragma once
// How deep the power plant's pools are. They are laid out in half cells, which give a patch a round outline.

#include "worldgen/steps/cells.h"

#include <functional>
#include <vector>

class map_generator;

// Does water stand on the ground there?
using pool_test = std::function<bool(point place)>;

namespace pool_depths {

constexpr int half_cell = worldgen::tile_size / 2, deepest = 6;
inline point middle_of(worldgen::cell half) { return {(half.column + 0.5) * half_cell, (half.row + 0.5) * half_cell}; }

// Until then, a map has no pools.
void prepare(const map_generator& map);

// One large basin at most lies in each view, with a small one beside it.
bool lies_in_a_basin(point place);
std::vector<worldgen::cell> middles_of_basins(const worldgen::cell_area& view);

// 1 at the edge of a pool, and 0 where there is none. Without `is_soaked`, land that hasn't been seen has none.
int depth_at(worldgen::cell half, const pool_test& is_soaked = nullptr);

}
