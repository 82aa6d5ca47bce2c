#pragma once
// What lies where the power plant's car parks and roads end: banks of ash, and plates of asphalt.

class map_generator;

void draw_ash_on_ways(const map_generator& map);
