#pragma once
// Old saves place stacks by their pixels on the first inventory screen.

#include "core/geometry.h"

#include <span>

struct legacy_hotspot {
    const char* name;  // the placement that it stands for
    bool is_grid;      // of cells of 16 pixels; else a single slot
    double x, y, width, height;
};
std::span<const legacy_hotspot> legacy_inventory_hotspots();

point inventory_clean_up_position(point at, point size);  // unchanged when no place is near
point chest_clean_up_position(point at);                  // the nearest cell of a stash page
