#pragma once

class map_generator;

// Grass has crept over the edges of the mall's car parks in long waves, so that they don't end along a ruler.
void draw_car_park_edges(const map_generator& map);
