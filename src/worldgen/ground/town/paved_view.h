/*
 * Sorts the cells in view once by their own and their neighbours' paving, for drawing steps to
 * share.
 */
#pragma once

#include "engine/graphics/sprites.h"
#include "worldgen/steps/cells.h"

#include <vector>

class map_generator;

// The paved cells in view.
struct paved_view {
    explicit paved_view(const map_generator& map);
    bool is_paved(worldgen::cell c) const;

    const map_generator& map;
    sprite_id slab;
    // Paved with all neighbours paved, paved with one missing, and unpaved with a paved neighbour.
    std::vector<worldgen::cell> inner, ends, bare_beside;
};
