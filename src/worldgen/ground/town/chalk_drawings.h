#pragma once
// What children have drawn on the squares of the city.

class map_generator;

void draw_chalk(const map_generator& map);
