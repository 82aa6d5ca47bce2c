#pragma once

#include "worldgen/steps/cells.h"

#include <vector>

class map_generator;

// Most views of the swamp have something that one remembers, such as a spring, a sunken punt or a ring of toadstools.
void draw_bog_places(const map_generator& map, const worldgen::cell_area& view);

// The middles of those that reach into an area, where no grass hides them.
std::vector<point> bog_places_in(const map_generator& map, const rectangle& area);
bool lies_on_bog_place(point at, point middle);
