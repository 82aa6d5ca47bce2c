#pragma once
// Where the grass of a map grows: some hundred thousand tufts, kept by region.

#include "core/grid.h"
#include "engine/graphics/sprites.h"

#include <cstdint>
#include <vector>

class map_generator;

namespace worldgen {

struct tuft {
    std::int16_t left, top;  // room pixels
    std::uint8_t kind, frame;
};

constexpr int grass_region_size = 100;  // pixels; a tuft belongs to the region of its top-left corner
using grass_regions = grid<std::vector<tuft>>;

std::vector<sprite_id> grass_images();  // by kind

// Scatters the grass for a map, its snow and the setting "amount grass". Draws exactly one number from game_random(), so that
// the setting doesn't change the rest of the raid.
grass_regions scatter_grass(const map_generator& map);

}
