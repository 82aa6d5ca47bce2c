#pragma once
// Where a centrepiece has most room.

#include "worldgen/steps/cells.h"

#include <cmath>
#include <span>
#include <vector>

class map_generator;

enum class bedding { lawn, paving, car_park };

namespace centrepiece_sites {

constexpr worldgen::cell stretch{33, 21};       // the cells that have one centrepiece at most
constexpr int half_width = 6, half_height = 5;  // of a centrepiece, in cells
constexpr worldgen::cell first_fire{48, 106};   // where the prologue begins

constexpr double room_for_a_figure = 0.84;  // in the woods; where there is less, flowers grow

struct site {
    worldgen::cell middle;
    bedding below = bedding::paving;
    double room = 0;  // the share of it that one sees
    point shift = {};
};

// The place with most room among some cells. `is_taken` says where something else lies already, and only every cell in `step`
// is tried.
using cell_test = bool (*)(const map_generator& map, worldgen::cell c);
site best_among(const map_generator& map, const worldgen::cell_area& middles, std::span<const bedding> beddings,
    cell_test is_taken = nullptr, int step = 1);

// The best of a stretch of the city.
site best_in(const map_generator& map, worldgen::cell stretch);

// Clearings lie anywhere, so the woods are searched as a whole: the places with most room come first, a view apart.
const std::vector<site>& clearings_on(const map_generator& map);

// The same on the mall's car parks, where the places lie between the cars.
const std::vector<site>& gaps_in_car_parks(const map_generator& map);

bool is_bedding(const map_generator& map, worldgen::cell c, bedding wanted);

// The cells of a centrepiece around the corner `middle`.
template <typename Visit> void each_cell_around(worldgen::cell middle, Visit visit)
{
    using namespace worldgen;
    each_cell(area_of(middle + cell{-half_width, -half_height}, 2 * half_width, 2 * half_height), [&](cell c) {
        const double across = (c.column - middle.column + 0.5) / half_width, down = (c.row - middle.row + 0.5) / half_height;
        if (std::hypot(across, down) < 1.1)
            visit(c);
    });
}

}
