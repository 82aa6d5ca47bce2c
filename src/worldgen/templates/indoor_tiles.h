#pragma once
// The tiles of `ts_indoor` by name, and how walls are made of them; docs/art.md shows the set. For the hub's plan and those of
// templates alike.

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
bool covers_its_cell(tile detail);              // is a piece of floor itself
bool is_strewn(tile detail);                    // stains, litter and what grows, as against cables and duckboards
tile strewn(tile detail, int column, int row);  // which looks different from cell to cell
bool is_sign(tile detail);                      // hangs on a wall
int sign_width(tile sign);                      // in tiles, which follow each other in the set

// Added to the first tile of a row of walls. Each is the upper half of a face, and the lower one follows it.
enum wall_part : tile { wall_face = 0, wall_shut_door = 23, wall_window = 25, wall_vent = 27, wall_lamp = 29 };

tile floor_tile(tile floor, int column, int row);  // boards are a block of four
tile carpet_tile(tile carpet, int x, int y, int width, int height);
tile fringe_tile(const grid<tile>& floors, int column, int row);  // where crystal creeps over the floor beside it; else 0
// The part that a cell of wall shows, where `floors` is 0 in all but the cells of floor. None when no floor is near: there the
// wall is as dark as what lies around the house.
std::optional<tile> wall_tile(const grid<tile>& floors, int column, int row);
bool borders_on_floor(const grid<tile>& floors, int column, int row);  // such cells need a solid

}
