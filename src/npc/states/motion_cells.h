/*
 * Converts between room positions and the 16 px cells of the grid: {40, 20} lies in column 2, row
 * 1, whose centre is {40, 24}. A stored 0 marks a free cell.
 */
#pragma once
// The cells of the room's motion grid.

#include "core/geometry.h"
#include "world/room_services.h"

struct motion_cell {
    static constexpr double size = 16;

    point corner() const { return {column * size, row * size}; }
    point centre() const { return corner() + point{size / 2, size / 2}; }
    bool is_free() const { return this_room().grid_motion.get(column, row) == 0; }

    int column = 0, row = 0;
};

inline motion_cell motion_cell_at(point p) { return {cell_of(p.x, motion_cell::size), cell_of(p.y, motion_cell::size)}; }
