#pragma once
// The small tools of the generator's steps.

#include "core/geometry.h"
#include "core/grid.h"
#include "core/random.h"

namespace worldgen {

constexpr int tile_size = 16, way_size = 96;  // pixels of a cell, and of a piece of road or rail
constexpr int tiles_a_way = way_size / tile_size;

struct cell {
    int column = 0, row = 0;

    point corner() const { return {double(column * tile_size), double(row * tile_size)}; }
    point middle() const { return corner() + point{tile_size / 2, tile_size / 2}; }
    point as_point() const { return {double(column), double(row)}; }  // of a heading
    friend cell operator+(cell a, cell b) { return {a.column + b.column, a.row + b.row}; }
    friend cell operator*(cell a, int times) { return {a.column * times, a.row * times}; }
    // Rounds towards zero, so cells just left of or above the map count as its edge.
    friend cell operator/(cell a, int parts) { return {a.column / parts, a.row / parts}; }
    friend bool operator==(cell, cell) = default;
};
inline cell cell_at(point p, int size = tile_size) { return {cell_of(p.x, size), cell_of(p.y, size)}; }

constexpr cell headings[] = {{1, 0}, {0, -1}, {-1, 0}, {0, 1}};  // counter-clockwise from the right

// Two corner cells, both included.
struct cell_area {
    int left, top, right, bottom;

    cell_area grown(int cells) const { return {left - cells, top - cells, right + cells, bottom + cells}; }
    bool contains(cell c) const { return left <= c.column && c.column <= right && top <= c.row && c.row <= bottom; }
    bool operator==(const cell_area&) const = default;
};
inline cell_area area_of(cell origin, int width = 1, int height = 1)
{
    return {origin.column, origin.row, origin.column + width - 1, origin.row + height - 1};
}
// The cells that an area in pixels touches.
inline cell_area cells_under(const rectangle& area, int size = tile_size)
{
    const cell first = cell_at({area.left, area.top}, size), last = cell_at({area.right, area.bottom}, size);
    return {first.column, first.row, last.column, last.row};
}
// The pixels of an area of cells, and of what lies up to `beyond` px around it.
inline rectangle pixels_of(const cell_area& area, double beyond = 0)
{
    const point from = cell{area.left, area.top}.corner(), to = cell{area.right + 1, area.bottom + 1}.corner();
    return {from.x - beyond, from.y - beyond, to.x + beyond, to.y + beyond};
}
// The cells that a coarse cell covers in a grid that is `factor` times as fine.
inline cell_area block_of(cell coarse, int factor)
{
    return area_of({coarse.column * factor, coarse.row * factor}, factor, factor);
}

template <typename T> void fill(grid<T>& cells, const cell_area& area, T content)
{
    cells.fill(area.left, area.top, area.right, area.bottom, content);
}
template <typename T> bool holds(const grid<T>& cells, const cell_area& area, T content)
{
    return cells.holds(area.left, area.top, area.right, area.bottom, content);
}

// Row by row.
template <typename Visit> void each_cell(const cell_area& area, Visit visit)
{
    for (int row = area.top; row <= area.bottom; ++row)
        for (int column = area.left; column <= area.right; ++column)
            visit(cell{column, row});
}
template <typename T> cell_area whole(const grid<T>& cells) { return area_of({}, cells.columns(), cells.rows()); }

// Which of a cell's neighbours pass a test.
struct neighbours {
    bool up, down, left, right;

    template <typename Test>
    neighbours(cell c, Test test)
        : up(test(c + cell{0, -1})), down(test(c + cell{0, 1})), left(test(c + cell{-1, 0})), right(test(c + cell{1, 0}))
    {
    }
    bool any() const { return up || down || left || right; }
    bool all() const { return up && down && left && right; }
    int pattern() const { return up + 2 * down + 4 * left + 8 * right; }  // from 0 to 15, as an index for tables
};

inline int draw_whole(int from, int to) { return static_cast<int>(game_random().whole(from, to)); }
inline bool draw_chance(double percent) { return game_random().chance(percent); }
inline cell draw_cell(const cell_area& among)
{
    return {draw_whole(among.left, among.right), draw_whole(among.top, among.bottom)};
}

}
