#pragma once
// Reeds or irises that stand in lakes: in drifts along the bank, and in islets far out.

#include "core/random.h"
#include "worldgen/ground/pond_parts.h"

#include <vector>

struct islet {
    point middle;
    double half, deep;  // across and down, from the middle
    random_source looks;

    rectangle area() const { return area_around(middle, half, deep); }
};

// Those that reach into an area. They keep clear of what stands in the lakes already. `share` of the lakes have some, in percent.
std::vector<islet> islets_in(
    const tile_map& water, const worldgen::cell_area& area, const std::vector<on_a_pond>& far_out, double share);

// Tuft by tuft, the far ones first. The higher `bare` is, from -1 to 1, the fewer banks have drifts.
std::vector<on_a_pond> water_plants(
    const tile_map& water, sprite_id picture, double bare, const std::vector<pool>& banks, const std::vector<islet>& islets);

std::vector<on_a_pond> foremost_of(const std::vector<on_a_pond>& plants);  // those whose feet no others hide
