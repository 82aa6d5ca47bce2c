#pragma once
// What ponds are put together out of.

#include "engine/world/tiles.h"
#include "worldgen/steps/cells.h"

#include <cstdint>

// The round piece of water that is drawn for a cell at the bank.
struct pool {
    worldgen::cell at;
    point middle, bank, to_land;
    point outwards;  // the same, but 0 where no side is the bank
    std::uint32_t looks;
    bool lies_in_a_small_pond = false;
};

struct on_a_pond {
    sprite_id picture;
    std::uint32_t looks;
    point at;
    bool moves = false;
};

bool is_natural_water(tile shown);
bool is_open_water(tile shown);  // also where a corner of land reaches into the water
bool is_open_around(const tile_map& water, const worldgen::cell_area& area);
