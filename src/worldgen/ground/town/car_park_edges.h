#pragma once

class map_generator;

// The kerb of the mall's car parks. Grass has crept over it in long waves, so that they don't end along a ruler.
void draw_car_park_edges(const map_generator& map);
