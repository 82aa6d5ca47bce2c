#pragma once

#include "core/geometry.h"

class map_generator;

// What one remembers of the mall's car parks: meadows that have burst the tar, and signs that people have painted on it.
void draw_car_park_places(const map_generator& map);

// How high the grass stands around the flowers of such a meadow, from 0 to 1.
double grass_on_car_parks(const map_generator& map, point place);
