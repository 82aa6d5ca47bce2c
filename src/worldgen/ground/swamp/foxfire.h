#pragma once
// The swamp's glowing fungi. They stand in small groups, far from each other, and shine at night without showing anybody.

#include "core/geometry.h"

#include <vector>

class map_generator;

std::vector<point> foxfire_around(const rectangle& area);  // none on other maps

void draw_foxfire(const map_generator& map);
