#pragma once
// The ash that the wind has blown over the edges of the power plant's paving and roads.

class map_generator;

void draw_ash_on_ways(const map_generator& map);
