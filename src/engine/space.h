#pragma once
// The index of space: where every instance stands, in cells of 64 px. Barriers have a grid of their own, which sleeping and waking
// never touch. What lies outside the room is kept in the cells of its rim.

#include "core/geometry.h"
#include "engine/segment.h"
#include "engine/world_parts.h"

#include <cstdint>
#include <vector>

// One cache line an instance.
struct alignas(64) space_entry {
    rectangle box;                                 // of the mask; without one a point
    instance* object;
    std::int32_t kind_order;
    float overhang;                                // how far the picture reaches beyond the box
    bool active, barrier, has_mask, exact;         // exact: the box is the whole mask
    std::int16_t left, top, right, bottom;         // the cells it stands in
};
static_assert(sizeof(space_entry) == 64);

class space_grid {
public:
    static constexpr int cell_size = 64;

    void resize(int columns, int rows) { columns_ = columns, rows_ = rows, cells_.assign(std::size_t(columns) * rows, {}); }
    int column(double x) const { return cell(x, columns_); }
    int row(double y) const { return cell(y, rows_); }
    std::vector<std::int32_t>& at(int column, int row) { return cells_[std::size_t(row) * columns_ + column]; }

private:
    static int cell(double v, int count)
    { return v > 0 ? v < double(count) * cell_size ? static_cast<int>(v) / cell_size : count - 1 : 0; }

    int columns_ = 1, rows_ = 1;
    std::vector<std::vector<std::int32_t>> cells_{1};
};

struct space_index {
    std::vector<space_entry> entries;
    std::vector<rectangle> reaches;                // the boxes relative to the positions, beside the entries
    std::vector<std::int32_t> free_entries;
    space_grid barriers, others;
    float widest_overhang = 0;                     // since the room began
};
space_index& space();                              // brought up to date with the sprites

void resize_space(double width, double height);    // all instances take their places anew
void renumber_space();                             // the kinds have new numbers
void enter_space(instance& i);
void leave_space(instance& i);
void place_in_space(instance& i);                  // it moved
void shape_in_space(instance& i);                  // its mask, scale or angle changed
void space_sleeps(instance& i, bool asleep);
