#pragma once
// What the ground asks for in every frame is worked out once, since that takes long.

#include "core/grid.h"
#include "worldgen/steps/cells.h"

#include <algorithm>
#include <optional>

// Whatever lies in view is put together anew only when other cells come into view.
template <typename T> class kept_for_view {
public:
    template <typename Work> const T& in(const worldgen::cell_area& view, Work work_out)
    {
        if (view_ != view) {
            content_ = work_out();
            view_ = view;
        }
        return content_;
    }

private:
    std::optional<worldgen::cell_area> view_;
    T content_{};
};

// What a cell is like is found out when it is first seen.
template <typename T> class kept_by_cell {
public:
    // `c` has to lie within that many columns and rows, which are the same in each call.
    template <typename Work> const T& at(worldgen::cell c, int columns, int rows, Work work_out)
    {
        if (!cells_.columns())
            cells_ = {columns, rows, {}, {}};
        std::optional<T>& kept = cells_.cells()[std::size_t(c.row) * std::size_t(columns) + std::size_t(c.column)];
        if (!kept)
            kept = work_out();
        return *kept;
    }

private:
    grid<std::optional<T>> cells_;
};

// The map is divided into boxes. What lies in one is found out when some of its cells are first asked for.
template <typename T> class kept_by_box {
public:
    // Calls `visit` for the content of each box that has any of the cells `near`. Sizes are in cells, and the same in each call.
    template <typename Work, typename Visit>
    void each_near(const worldgen::cell_area& near, worldgen::cell box_size, worldgen::cell map_size, Work work_out, Visit visit)
    {
        const int columns = map_size.column / box_size.column + 1, rows = map_size.row / box_size.row + 1;
        const worldgen::cell_area boxes{std::max(0, near.left / box_size.column), std::max(0, near.top / box_size.row),
            std::min(near.right / box_size.column, columns - 1), std::min(near.bottom / box_size.row, rows - 1)};
        worldgen::each_cell(
            boxes, [&](worldgen::cell box) { visit(boxes_.at(box, columns, rows, [&] { return work_out(box); })); });
    }

private:
    kept_by_cell<T> boxes_;
};
