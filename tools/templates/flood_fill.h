#pragma once
// Finds the places of a grid that are connected, for the checks of templates and of whole maps.

#include "core/grid.h"
#include "worldgen/steps/cells.h"

#include <vector>

// Marks as `reached` all `unseen` places that are joined to those in `open`, a run of a row at a time.
template <typename Mark> void flood_fill(grid<Mark>& places, std::vector<worldgen::cell> open, Mark unseen, Mark reached)
{
    const auto is_new = [&](int column, int row) { return places.get(column, row) == unseen; };
    while (!open.empty()) {
        auto [column, row] = open.back();
        open.pop_back();
        if (!is_new(column, row))
            continue;
        while (is_new(column - 1, row))
            --column;
        for (const int first = column; is_new(column, row); ++column) {
            places.set(column, row, reached);
            for (const int beside : {row - 1, row + 1})
                if (is_new(column, beside) && (column == first || !is_new(column - 1, beside)))
                    open.push_back({column, beside});
        }
    }
}
