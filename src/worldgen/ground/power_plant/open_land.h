#pragma once
// How far the power plant's open land is from its paving, roads and rails, and what stands there.

#include "core/geometry.h"
#include "worldgen/steps/cells.h"

class map_generator;

// In cells, up to 9, and smooth between them. It is negative on paving and ways, where it counts from the land.
double distance_from_ways(const map_generator& map, point place);

// The same from one of them alone, up to 4.
double distance_from_paving(const map_generator& map, point place);
double distance_from_roads(const map_generator& map, point place);
double distance_from_car_parks(const map_generator& map, point place);

// Does anything but a crystal stop people there?
bool has_scenery(const rectangle& area);

// Neither pools nor marks lie across a fence, be it a yard's or the one around the map. The distance varies, so that nothing ends
// along a line beside it.
bool is_near_a_fence(const map_generator& map, point place);
