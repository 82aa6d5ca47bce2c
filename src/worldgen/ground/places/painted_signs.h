#pragma once
// Signs as large as a lorry that somebody has painted on the ground with a broad roller.

#include "core/geometry.h"
#include "worldgen/ground/places/centrepiece_sites.h"

#include <span>
#include <string_view>

// A letter for each cell: # is full, a, b, c and d lack a corner, / is striped, - and | are lines.
struct painted_sign {
    colour tint;
    std::span<const std::string_view> rows;
};

// Draws what of it lies in view and on the right ground.
void draw_painted_sign(
    const map_generator& map, const worldgen::cell_area& view, const painted_sign& shown, worldgen::cell middle, bedding below);
