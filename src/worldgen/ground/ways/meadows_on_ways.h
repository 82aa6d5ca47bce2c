#pragma once
// Where land has closed over the roads and railways of the wild. Green hangs over their verges in long waves, and here and there
// a meadow in flower has crossed them.

#include "worldgen/ground/ways/straight_ways.h"
#include "worldgen/ground/wild/glade_land.h"

#include <optional>

namespace meadows_on_ways {

constexpr double stretch = 6 * worldgen::way_size;  // in which there is one thing to remember

struct meadow {
    double middle, half_length;
    bool has_brook;
    int flowers;  // the first of their frames
};
std::optional<meadow> meadow_on(const map_generator& map, const place_on_way& way);

// How far a meadow reaches inwards from the verges, in px. It crosses the way aslant.
double reach_of(const meadow& here, const place_on_way& way);

// How far inside the green a place lies, in px. It is negative on bare asphalt.
double depth_in_green(const map_generator& map, const place_on_way& way, const std::optional<meadow>& crossing);

// What has grown over a half cell of a way.
glade_land::land green_on(const map_generator& map, worldgen::cell half);

}
