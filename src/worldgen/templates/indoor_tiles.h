#pragma once
// The tiles of `ts_indoor` by name, and how walls are made of them; docs/art.md shows the set. The hub's plan and those of
// templates use the same names.

#include "engine/world/tiles.h"

#include <optional>
#include <span>
#include <string_view>

namespace worldgen {

// Each of these is 0 for an unknown name.
tile floor_by_name(std::string_view name);
tile carpet_by_name(std::string_view name);
tile detail_by_name(std::string_view name);     // lies over a floor, or is a sign
tile walls_by_name(std::string_view name);      // the first tile of the row that holds all parts of these walls
bool covers_its_cell(tile detail);              // true for details that are pieces of floor themselves
bool is_strewn(tile detail);                    // true for stains, litter and plants, false for cables and duckboards
tile strewn(tile detail, int column, int row);  // the detail as it looks in this cell, since strewn ones vary
bool is_sign(tile detail);                      // true for details that hang on a wall
int sign_width(tile sign);                      // in tiles, which follow each other in the set

// Added to the first tile of a row of walls. Each is the upper half of a face, and the lower one follows it.
enum wall_part : tile { wall_face = 0, wall_shut_door = 23, wall_window = 25, wall_vent = 27, wall_lamp = 29 };

tile floor_tile(tile floor, int column, int row);  // the floor as it looks in this cell: boards repeat every 2 x 2 cells
tile carpet_tile(tile carpet, int x, int y, int width, int height);
tile fringe_tile(const grid<tile>& floors, int column, int row);  // the crystal's edge, for floor beside crystal; else 0

// Puddles larger than a cell. Their tiles follow each other row by row.
struct puddle_shape {
    int columns, rows;
    tile first;
};
std::span<const puddle_shape> puddle_shapes();

// The part of a wall that a cell shows. `floors` is 0 in every cell without floor. There is none when no floor is near: that
// cell stays as dark as the surroundings of the house.
std::optional<tile> wall_tile(const grid<tile>& floors, int column, int row);
bool borders_on_floor(const grid<tile>& floors, int column, int row);  // such cells need a solid

}
