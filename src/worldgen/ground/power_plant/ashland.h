#pragma once
// How the power plant's land differs from place to place, besides landscape.h.

#include "core/geometry.h"

namespace worldgen {

// The regions, wider than a view, lie between contour lines of the first hills. A river has run along a line of the second ones.
// Both go from 0 to 1.
double waste_at(point place);
constexpr double salt_from = 0.58, red_grass_below = 0.42;
double river_at(point place);

// What lies on salt pans, in pixels from its edge, more or less, and negative outside: shallow brine in hollows, and drifts that
// the wind has drawn out. Salt has crept up along the cracks between plates in long stretches, from 0 where they have faded to 1.
double brine_at(point place);
double salt_drift_at(point place);
double crust_at(point place);

// Bends the net of those cracks, so that plates are small here and large there.
point bend_of_cracks(point place);

// How far a place lies in one of the quiet hollows between the crests of red grass, in pixels, more or less.
double hollow_at(point place);

// How thick poppies grow, from 0 to 1, in a few round drifts on the ash between salt and red grass.
double poppies_at(point place);

}
