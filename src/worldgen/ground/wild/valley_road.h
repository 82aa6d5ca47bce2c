#pragma once
// What makes the road through the prologue's valley a string of small places: a brook that crosses it, things that were left
// beside it, and flowers that lead along it.

#include "core/geometry.h"

#include <vector>

class map_generator;

void draw_valley_road(const map_generator& map);

// The middles of fords, of the field and of what was left, on which the sun falls.
const std::vector<point>& sunny_places_on_the_road(const map_generator& map);

// No grass stands in the brook, nor before what one remembers.
struct bare_spot {
    point middle;
    double half_across, half_down;

    bool covers(point at) const;
};
std::vector<bare_spot> bare_spots_in(const map_generator& map, const rectangle& area);
