#pragma once
// Regions of the power plant's open land that differ from its ash. Each is wider than a view.

#include "core/geometry.h"
#include "worldgen/steps/cells.h"

#include <array>
#include <cstdint>
#include <vector>

// Everything but the ash, which lies below.
void draw_wastelands(const worldgen::cell_area& view);

// Where the land shows through a cell of paving: a bit for each pixel of its rows.
struct gaps_in_cell {
    worldgen::cell place;
    std::array<std::uint16_t, worldgen::tile_size> rows{};
};
void draw_land_in_gaps(const worldgen::cell_area& view, const std::vector<gaps_in_cell>& gaps);

// Places from which brine shines in the dark.
std::vector<point> shining_brine_in(const rectangle& area);
