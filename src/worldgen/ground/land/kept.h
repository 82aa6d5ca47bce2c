#pragma once
// What the ground asks for in every frame is worked out once, since that takes long.

#include "core/grid.h"
#include "worldgen/steps/cells.h"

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

    // What was in view last, for those who light it.
    const T& last() const { return content_; }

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
