#pragma once
// Paths, and the grid that finds them.

#include "core/geometry.h"
#include "core/grid.h"
#include "engine/kinds.h"

#include <cstdint>
#include <vector>

// A line of points in room pixels. Points have no speed of their own.
class path {
public:
    void clear();
    void add(point p);
    int count() const { return static_cast<int>(points_.size()); }
    point at(int index) const;                     // clamped to the ends; the origin when empty
    void move(int index, point to);
    double length() const { return distances_.empty() ? 0 : distances_.back(); }
    point position(double fraction) const;         // 0 to 1 of the length
    point position_after(double way) const;        // the same in pixels from the start
    const std::vector<point>& points() const { return points_; }

private:
    std::vector<point> points_;
    std::vector<double> distances_;                // from the start, one for each point
};

// Cells of 16 px, all free at creation. A search answers at once and reuses the grid's own arrays.
class path_grid {
public:
    static constexpr int cell_size = 16;

    path_grid(double room_width, double room_height);

    int columns() const { return blocked_.columns(); }
    int rows() const { return blocked_.rows(); }
    bool is_free(int column, int row) const { return blocked_.get(column, row, 1) == 0; }      // outside is not free
    bool is_free_at(point p) const { return is_free(cell_of(p.x, cell_size), cell_of(p.y, cell_size)); }
    void block_cell(int column, int row) { set(column, row, 1); }
    void free_cell(int column, int row) { set(column, row, 0); }
    void block_kind(const kind_filter& kinds);     // every cell that a precise mask of theirs overlaps

    // From pixel to pixel in eight directions; a diagonal only where both cells beside it are free. The path holds the exact start,
    // every turn and the exact goal, no leg longer than 384 px. False, with an empty path, when an end is blocked or outside or
    // there is no way: test the answer, not the length.
    bool search(point from, point to, path& way);
    bool connected(point from, point to);          // the yes or no of the same question

private:
    void set(int column, int row, std::uint8_t blocked);
    void label_regions();

    struct node { float cost; std::int32_t from; std::uint32_t visit; };
    grid<std::uint8_t> blocked_;
    std::vector<std::int32_t> regions_;            // cells with the same number are connected; made when a search needs it
    bool regions_stand_ = false;
    std::vector<node> nodes_;
    std::uint32_t visit_ = 0;
    std::vector<std::pair<float, std::int32_t>> open_;
    std::vector<std::int32_t> trail_;
};

// The room's own, absent until somebody creates it; it goes with the room.
path_grid* room_path_grid();
path_grid& create_room_path_grid();                // as large as the room, all free
void remove_room_path_grid();
