#pragma once

#include "core/geometry.h"

#include <vector>

class map_generator;

// Large figures that tell what the power plant's yards were for.
void draw_plant_yards(const map_generator& map);

// Those that glow in the dark: springs, and lids of reactors that are still hot.
std::vector<point> springs_in_yards(const rectangle& area);
std::vector<point> hot_lids_in(const rectangle& area);

// What has seeped into the gutters shines as well.
std::vector<point> shining_gutters_in(const rectangle& area);
