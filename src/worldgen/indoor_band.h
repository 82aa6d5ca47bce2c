#pragma once
// The part of a raid's room below the outdoor map, where the interiors lie side by side.

#include "worldgen/steps/cells.h"

#include <optional>

class map_generator;

constexpr int indoor_margin = 17;  // cells between two interiors

// Finds the first place where an interior of that size fits, row by row from the given cell on. Logs when there is none.
std::optional<worldgen::cell> find_free_indoor(const map_generator& map, int width, int height, int first_column, int first_row);
