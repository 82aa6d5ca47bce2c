#pragma once
// Rain gathers in the hollows of paving, roads and bare earth. The water mirrors the sky, and what shines nearby. As the ground
// dries, puddles shrink to their deepest places.

class map_generator;

void draw_rain_water(const map_generator& map);
