#pragma once
// A rectangle of cells that accepts every coordinate. Reading outside of it gives the value that the constructor was given
// for that, writing outside does nothing, and areas are clipped.

#include <algorithm>
#include <cmath>
#include <functional>
#include <type_traits>
#include <vector>

template <typename T> class grid {
public:
    using cell = std::conditional_t<std::is_same_v<T, bool>, unsigned char, T>;  // std::vector<bool> has no pointers to cells

    grid() = default;
    grid(int columns, int rows, T fill, T outside)
        : columns_(std::max(columns, 0)), rows_(std::max(rows, 0)), cells_(std::size_t(columns_) * rows_, fill), outside_(outside)
    {
    }

    int columns() const { return columns_; }
    int rows() const { return rows_; }
    bool inside(int column, int row) const { return column >= 0 && row >= 0 && column < columns_ && row < rows_; }

    const cell* find(int column, int row) const { return inside(column, row) ? &cells_[place(column, row)] : nullptr; }
    T get(int column, int row) const { return inside(column, row) ? T(cells_[place(column, row)]) : outside_; }
    void set(int column, int row, T v)
    {
        if (inside(column, row))
            cells_[place(column, row)] = v;
    }
    void add(int column, int row, T v)
    {
        if (inside(column, row))
            cells_[place(column, row)] += v;
    }
    // The same for whatever has a column and a row, such as worldgen::cell.
    bool inside(auto c) const { return inside(c.column, c.row); }
    T get(auto c) const { return get(c.column, c.row); }
    void set(auto c, T v) { set(c.column, c.row, v); }
    // Fractional indices are rounded down, so just left of or above the grid is outside.
    const cell* find(double column, double row) const { return find(down(column), down(row)); }
    T get(double column, double row) const { return get(down(column), down(row)); }
    void set(double column, double row, T v) { set(down(column), down(row), v); }
    void clear(T fill = T()) { std::fill(cells_.begin(), cells_.end(), fill); }

    // Areas name two corner cells, both included.
    void fill(int left, int top, int right, int bottom, T v)
    {
        each_row(left, top, right, bottom, [&](cell* first, cell* last) {
            std::fill(first, last, v);
            return false;
        });
    }
    void add(int left, int top, int right, int bottom, T v)
    {
        each_row(left, top, right, bottom, [&](cell* first, cell* last) {
            std::for_each(first, last, [&](cell& c) { c += v; });
            return false;
        });
    }
    bool holds(int left, int top, int right, int bottom, const T& v) const
    {
        return const_cast<grid*>(this)->each_row(
            left, top, right, bottom, [&](cell* first, cell* last) { return std::find(first, last, v) != last; });
    }
    // The smallest and the largest cell of the area; the outside value when it lies wholly off the grid.
    T minimum(int left, int top, int right, int bottom) const { return most(left, top, right, bottom, std::less<T>()); }
    T maximum(int left, int top, int right, int bottom) const { return most(left, top, right, bottom, std::greater<T>()); }

    // Disks take the cells with (column - x)^2 + (row - y)^2 <= radius^2; the centre may be fractional.
    template <typename Visit> void each_in_disk(double x, double y, double radius, Visit visit)
    {
        const int top = std::max(0, down(std::ceil(y - radius))), bottom = std::min(rows_ - 1, down(y + radius));
        const int left = std::max(0, down(std::ceil(x - radius))), right = std::min(columns_ - 1, down(x + radius));
        for (int row = top; row <= bottom; ++row)
            for (int column = left; column <= right; ++column)
                if ((column - x) * (column - x) + (row - y) * (row - y) <= radius * radius)
                    visit(cells_[place(column, row)]);
    }
    void fill_disk(double x, double y, double radius, T v)
    {
        each_in_disk(x, y, radius, [&](cell& c) { c = v; });
    }

    std::vector<cell>& cells() { return cells_; }  // row by row
    const std::vector<cell>& cells() const { return cells_; }

private:
    static int down(double index) { return static_cast<int>(std::floor(std::clamp(index, -1.0, 1e9))); }
    std::size_t place(int column, int row) const { return std::size_t(row) * columns_ + column; }

    template <typename Before> T most(int left, int top, int right, int bottom, Before before) const
    {
        const cell* found = nullptr;
        const_cast<grid*>(this)->each_row(left, top, right, bottom, [&](const cell* first, const cell* last) {
            const cell* best = std::min_element(first, last, before);
            if (!found || before(*best, *found))
                found = best;
            return false;
        });
        return found ? T(*found) : outside_;
    }

    // Visits the clipped area row by row until a visit says true.
    template <typename Visit> bool each_row(int left, int top, int right, int bottom, Visit visit)
    {
        left = std::max(left, 0);
        top = std::max(top, 0);
        right = std::min(right, columns_ - 1);
        bottom = std::min(bottom, rows_ - 1);
        if (left > right)
            return false;
        for (int row = top; row <= bottom; ++row)
            if (visit(cells_.data() + place(left, row), cells_.data() + place(right, row) + 1))
                return true;
        return false;
    }

    int columns_ = 0, rows_ = 0;
    std::vector<cell> cells_;
    T outside_{};
};
