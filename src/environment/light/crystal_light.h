#pragma once
// Crystals shine on the ground and on what stands around them, also by day. They are found in the pictures of the scenery, so
// rubble or a wreck that crystals have grown through shines as well.

#include "core/geometry.h"

#include <vector>

struct crystal_light {
    point place;
    double reach = 0;
};

std::vector<crystal_light> crystals_around(const rectangle& area);

void draw_crystal_light_on_ground();  // by day; the light controller adds what is seen in the dark
