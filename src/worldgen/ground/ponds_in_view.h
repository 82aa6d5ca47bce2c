#pragma once
// Where the layers of ponds lie, and what grows, drifts and stands in them. It is worked out anew only when other cells come into
// view.

#include "worldgen/ground/pond_look.h"
#include "worldgen/ground/pond_parts.h"

#include <vector>

struct ponds_in_view {
    std::vector<pool> banks;
    std::vector<pool> pools;  // those of the banks, and others that fill the notches between them
    std::vector<worldgen::cell> open;
    std::vector<on_a_pond> deep, deepest, mirrored, sky, adrift, far_out, water_plants;
    std::vector<on_a_pond> foremost_plants;  // whose feet no others hide
};

const ponds_in_view& ponds_seen(const tile_map& water, const pond_look& look);

std::uint32_t looks_at(worldgen::cell c);
bool is_reedy(point place);  // along the bank
