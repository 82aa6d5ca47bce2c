#pragma once
// Where it always rains, water stands in the ruts of roads and parking spaces and mirrors the sky.

class map_generator;

void draw_wet_roads(const map_generator& map);
