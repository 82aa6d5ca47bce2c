#pragma once

#include "core/grid.h"
#include "worldgen/steps/cells.h"

// What each cell in view shows, and one more on each side, so that each is asked about once.
template <typename T> class seen_cells {
public:
    template <typename Choice>
    seen_cells(const worldgen::cell_area& seen, Choice choose)
        : area_(seen.grown(1)), cells_(area_.right - area_.left + 1, area_.bottom - area_.top + 1, T{}, T{})
    {
        worldgen::each_cell(area_, [&](worldgen::cell c) { cells_.set(c.column - area_.left, c.row - area_.top, choose(c)); });
    }
    T at(int column, int row) const { return cells_.get(column - area_.left, row - area_.top); }
    T at(worldgen::cell c) const { return at(c.column, c.row); }

private:
    worldgen::cell_area area_;
    grid<T> cells_;
};
