#pragma once
// What fire and lightning have left of the land: burst soil, ash around it, and a rim of singed grass.

#include "core/geometry.h"

#include <vector>

struct burnt_land {
    std::vector<point> soil;     // all pieces, which lie on a pattern
    std::vector<point> burst;    // those whose soil has burst in the heat
    std::vector<point> tongues;  // of ash, which run out into the grass
    std::vector<point> singed;   // grass beside the ash
};

// Finds out what lies around the soil.
burnt_land burnt_land_on(std::vector<point> soil, std::vector<point> burst);

// Paints what reaches into the view.
void paint_burnt_land(const burnt_land& land);

// Land is laid in steps, so that its plates fit those of its neighbours.
point on_pattern_of_land(point place);
double frame_of_land(point place);
