#pragma once
// The spatial index: where every instance is, in cells of 128 px. Barriers have a grid of their own, so that a search for walls
// passes no other instances. Instances outside the room are kept in the outermost cells.

#include "core/geometry.h"
#include "engine/space/segment.h"
#include "engine/world/world_parts.h"

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

// An instance in the index. It fills one cache line.
struct alignas(64) space_entry {
    rectangle box;  // of the mask; without one a point
    instance* object;
    std::int32_t kind_order;
    float overhang;                         // how far the sprite reaches beyond the box
    bool active, barrier, has_mask, exact;  // exact: the box is the whole mask
    std::int16_t left, top, right, bottom;  // the cells it stands in
};
static_assert(sizeof(space_entry) == 64);

using four_floats = float __attribute__((vector_size(16)));
using four_numbers = std::int32_t __attribute__((vector_size(16)));

// The boxes of four instances in a cell. A query tests all four at once, and passes over most of them without a look at their
// entries. Each box is the part inside the cell, in whole pixels from the cell's corner, rounded outwards.
struct four_items {
    four_numbers edges{};  // left, top, right, bottom, a byte each from the lowest
    four_numbers slot{};
    four_numbers kind_order{-1, -1, -1, -1};  // -1: empty

    four_numbers edge_number(int which) const { return edges >> which * 8 & 255; }
    four_floats edge(int which) const { return __builtin_convertvector(edge_number(which), four_floats); }
};

struct space_item {
    std::int32_t edges, slot, kind_order;
};

// The first eight instances are stored in the cell itself, in two cache lines that the processor fetches as one.
class alignas(128) space_cell {
public:
    int count() const { return count_; }
    std::int32_t slot(int i) const { return fours(i / 4).slot[i % 4]; }
    const four_items& fours(int i) const { return i < fours_here ? here_[i] : more_[i - fours_here]; }

    void add(const space_item& item);
    void remove(std::int32_t slot);
    void change(const space_item& item) { put(place_of(item.slot), item); }

private:
    void put(int place, const space_item& item);
    int place_of(std::int32_t slot) const;

    static constexpr int fours_here = 2;
    four_items here_[fours_here];
    std::unique_ptr<four_items[]> more_;
    std::int32_t count_ = 0, room_ = fours_here * 4;
};
static_assert(sizeof(space_cell) == 128);

class space_grid {
public:
    static constexpr int cell_size = 128;

    void resize(int columns, int rows);
    int columns() const { return columns_; }
    int rows() const { return rows_; }
    int column(double x) const { return index(x, columns_); }
    int row(double y) const { return index(y, rows_); }
    const space_cell& at(int column, int row) const { return cells_[std::size_t(row) * columns_ + column]; }
    space_cell& at(int column, int row) { return cells_[std::size_t(row) * columns_ + column]; }
    // True for the outermost cells. They also hold what lies outside the room, so the boxes of their items
    // must not be used to skip any.
    bool on_rim(int column, int row) const { return column == 0 || row == 0 || column == columns_ - 1 || row == rows_ - 1; }

private:
    static int index(double v, int count)
    {
        return v > 0 ? v < double(count) * cell_size ? static_cast<int>(v) / cell_size : count - 1 : 0;
    }

    int columns_ = 1, rows_ = 1;
    std::vector<space_cell> cells_ = std::vector<space_cell>(1);
};

struct space_index {
    std::vector<space_entry> entries;
    std::vector<rectangle> reaches;  // by entry; the box relative to the instance's position
    std::vector<std::int32_t> free_entries;
    space_grid barriers, others;
    float widest_overhang = 0;  // since the room began
};
space_index& space();  // brought up to date with the sprites

void resize_space(double width, double height);  // all instances take their places anew
void renumber_space();                           // the kinds have new numbers
void enter_space(instance& i);
void leave_space(instance& i);
void place_in_space(instance& i);  // it moved
void shape_in_space(instance& i);  // its mask, scale or angle changed
void space_sleeps(instance& i, bool asleep);
