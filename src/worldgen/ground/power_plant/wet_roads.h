#pragma once
// Where it always rains, water stands in the ruts of roads and mirrors the sky. Car parks have puddles in their pictures.

class map_generator;

void draw_wet_roads(const map_generator& map);
