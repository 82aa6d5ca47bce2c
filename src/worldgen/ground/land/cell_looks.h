#pragma once

#include "core/random.h"
#include "world/seeds.h"
#include "worldgen/steps/cells.h"

// Chooses the variants of a cell's sprites. It depends only on the map's seed and the cell, so every frame draws the same.
inline random_source looks_of(worldgen::cell c) { return random_source(map_seed() + std::uint32_t(c.row << 16 | c.column)); }
