#pragma once
// Where something as large as a lorry lies on a wide yard, and what of it one sees.

#include "engine/graphics/sprites.h"
#include "worldgen/steps/cells.h"

#include <vector>

class map_generator;

enum class yard_floor { slabs, ballast };  // coal and tanks stand on ballast
bool has_yard_floor(const map_generator& map, worldgen::cell c, yard_floor kind);

// Each lies somewhere in its box of cells: where houses and containers hide the least of it, and the yard goes on.
struct yard_place {
    worldgen::cell box, middle;
    double hidden = 0;  // the share of it
};
const std::vector<yard_place>& yard_places_on(const map_generator& map);

// Those from which something may reach into an area of cells.
template <typename Visit> void each_yard_place_near(const map_generator& map, const worldgen::cell_area& area, Visit visit)
{
    constexpr int reach = 20;
    for (const yard_place& one : yard_places_on(map))
        if (area.grown(reach).contains(one.middle))
            visit(one);
}

// Draws the cells of a picture that lie in view and on such a floor. `first` is the cell of its upper left corner.
void draw_on_yard(const map_generator& map, const worldgen::cell_area& view, sprite_id picture, double frame,
    worldgen::cell first, yard_floor below = yard_floor::slabs);
void draw_in_the_middle(const map_generator& map, const worldgen::cell_area& view, sprite_id picture, double frame,
    worldgen::cell middle, yard_floor below = yard_floor::slabs);
