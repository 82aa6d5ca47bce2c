#pragma once
// Which cells are in view, and what they show.

#include "core/grid.h"
#include "engine/graphics/draw.h"
#include "worldgen/map_generator.h"
#include "worldgen/steps/cells.h"

#include <algorithm>

// The cells in view, and one more on each side, since sprites overhang their cell. The outermost `bare_rim` cells of the map
// are left out.
inline worldgen::cell_area cells_in_view(const map_generator& map, int bare_rim = 1)
{
    const worldgen::cell_area view = worldgen::cells_under(visible_area()).grown(1);
    return {std::max(view.left, bare_rim), std::max(view.top, bare_rim), std::min(view.right, map.grid_tile_w - 1 - bare_rim),
        std::min(view.bottom, map.grid_tile_h - 1 - bare_rim)};
}

// What each cell in view shows, and one more on each side, so that each is asked about once.
template <typename T> class seen_cells {
public:
    template <typename Choice>
    seen_cells(const worldgen::cell_area& seen, Choice choose)
        : area_(seen.grown(1)), cells_(area_.right - area_.left + 1, area_.bottom - area_.top + 1, T{}, T{})
    {
        worldgen::each_cell(area_, [&](worldgen::cell c) { cells_.set(c.column - area_.left, c.row - area_.top, choose(c)); });
    }
    T at(worldgen::cell c) const { return cells_.get(c.column - area_.left, c.row - area_.top); }

private:
    worldgen::cell_area area_;
    grid<T> cells_;
};
