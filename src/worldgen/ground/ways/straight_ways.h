#pragma once
// Places on the straight pieces of roads and railways, for what follows them over several tiles.

#include "worldgen/steps/cells.h"

#include <cmath>
#include <optional>

class map_generator;

struct place_on_way {
    bool is_level = true, is_rail = false;
    int line = 0;                            // the row or column of the way
    double along = 0, aside = 0;             // px on the map, and from the middle of the way
    double to_its_end = worldgen::way_size;  // px to the next crossing or bend; no more than a tile

    double half_width() const { return is_rail ? 36 : 34; }
    double to_the_verge() const { return half_width() - std::abs(aside); }
};

// None on crossings and bends, and where there is no way.
std::optional<place_on_way> way_at(const map_generator& map, point place);

// Does wild land or the wood lie on one side of the way, -1 or 1?
bool is_wild_beside(const map_generator& map, const place_on_way& way, double along, int side);
