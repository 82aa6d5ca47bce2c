#pragma once
// What has grown on wild land, by half cells, which give it a round outline.

#include "worldgen/steps/cells.h"

class map_generator;

namespace glade_land {

// In the order in which they are laid. `carpet_pictures.h` has their pictures.
enum carpet { thicket, dead_thicket, glade, straw, carpets, bare = carpets };

constexpr int half_cell = worldgen::tile_size / 2;
inline point middle_of(worldgen::cell half) { return {(half.column + 0.5) * half_cell, (half.row + 0.5) * half_cell}; }

// Each carpet has a few flat tones, from the darkest up. A tone lies in one large shape, and lighter ones lie on top.
constexpr int tones = 4, tones_of_thickets = 3;
struct land {
    carpet lies = bare;
    int tone = 0;
    friend bool operator==(land, land) = default;
};
land land_on(const map_generator& map, worldgen::cell half);

}
