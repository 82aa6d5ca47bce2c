#pragma once
// Paths, and the grid that finds them.

#include "core/geometry.h"
#include "core/grid.h"
#include "engine/world/kinds.h"

#include <cstdint>
#include <vector>

// A line of points in room pixels. Points have no speed of their own.
class path {
public:
    void clear();
    void add(point p);
    int count() const { return static_cast<int>(points_.size()); }
    point at(int index) const;  // clamped to the ends; the origin when empty
    void move(int index, point to);
    double length() const { return distances_.empty() ? 0 : distances_.back(); }
    point position(double fraction) const;   // 0 to 1 of the length
    point position_after(double way) const;  // the same in pixels from the start
    const std::vector<point>& points() const { return points_; }

private:
    std::vector<point> points_;
    std::vector<double> distances_;  // from the start, one for each point
};

// Finds ways through a grid of cells of 16 px, which are all free at first. A search is done when the call returns, and reuses
// the arrays of the grid.
class path_grid {
public:
    static constexpr int cell_size = 16;

    path_grid(double room_width, double room_height);

    int columns() const { return columns_; }
    int rows() const { return rows_; }
    bool is_free(int column, int row) const;  // outside is not free
    bool is_free_at(point p) const { return is_free(cell_of(p.x, cell_size), cell_of(p.y, cell_size)); }
    void block_cell(int column, int row);
    void free_cell(int column, int row);
    void block_kind(const kind_filter& kinds);  // every cell that a precise mask of theirs overlaps

    // Finds the shortest way from pixel to pixel in eight directions; a diagonal step needs both cells beside it to be free.
    // The path holds the exact start, every turn and the exact goal, and no leg is longer than 384 px. False, with an empty
    // path, when an end is blocked or outside or when there is no way. Test this result and not the path's length, which may be
    // 0 for a path that was found.
    bool search(point from, point to, path& way);
    bool may_connect(point from, point to);  // without a search; false only where there surely is no way

    grid<std::int8_t> motion_grid() const;  // a plain copy: -1 blocked or outside, 0 free

private:
    // Holds one bit for each cell, set when it is free, with a blocked rim around them. The grid keeps its cells by rows and by
    // columns, so that following a straight line reads only a few words in every direction.
    class free_lines {
    public:
        free_lines(int length, int lines);
        bool get(int along, int line) const { return words_[place(along, line)] >> ((along + 1) & 63) & 1; }
        void set(int along, int line, bool free);
        // Goes from `along` forward (1) or back (-1). Returns the goal or the next cell where the way may bend, or
        // -1 when a wall comes first.
        int run(int along, int line, int step, int goal) const;

    private:
        std::size_t place(int along, int line) const { return std::size_t(line + 1) * stride_ + (along + 1) / 64; }
        int stride_;
        std::vector<std::uint64_t> words_;
    };
    struct cell {
        std::int16_t column = -1, row = -1;  // -1: none
        cell() = default;
        cell(int column, int row) : column(std::int16_t(column)), row(std::int16_t(row)) {}
        explicit operator bool() const { return column >= 0; }
        friend bool operator==(cell, cell) = default;
    };
    struct node {
        float cost;
        std::uint32_t search;
        cell from;
    };
    struct open_node {
        float estimate;
        cell at;
        // The heap's top is the least.
        friend bool operator<(const open_node& a, const open_node& b) { return a.estimate > b.estimate; }
    };

    static cell cell_at(point p) { return {cell_of(p.x, cell_size), cell_of(p.y, cell_size)}; }  // of the grid
    std::int32_t index(cell c) const { return c.row * columns_ + c.column; }
    void set(int column, int row, bool free);
    std::int32_t region_of(std::int32_t cell);
    void label_regions();
    void join_regions(std::int32_t a, std::int32_t b);
    cell jump(cell from, int x, int y, cell goal) const;  // none when there is nothing in that direction
    bool find_way(cell from, cell to);
    void offer(cell next, cell from, cell goal);
    void write_way(point from, point to, path& way);

    int columns_, rows_;
    free_lines by_row_, by_column_;
    std::vector<std::int32_t> regions_;  // the region of each cell; two regions are connected only if `joined_` says so
    std::vector<std::int32_t> joined_;   // regions that became one when a cell was freed
    bool labelled_ = false, may_be_split_ = false;
    std::vector<node> nodes_;
    std::uint32_t search_ = 0;
    std::vector<open_node> open_;
    std::vector<cell> trail_;  // the turns of the last way found, goal first
};

// The grid of the room, null until it is created. It ends with the room.
path_grid* room_path_grid();
path_grid& create_room_path_grid();  // as large as the room, all free
void remove_room_path_grid();
