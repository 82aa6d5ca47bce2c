#pragma once
// Places for things on the ground that are larger than a cell: there is one at most in each box of cells.

#include "worldgen/ground/land/cell_looks.h"

struct box_of_places {
    int width, height;  // cells
    double chance;
};

// Calls `visit(place, looks)` for those in view and a little beyond. Things of several kinds need a `salt` each, or they would
// lie on top of each other.
template <typename Visit>
void each_large_place(const worldgen::cell_area& view, const box_of_places& boxes, int salt, Visit visit)
{
    const auto [width, height, chance] = boxes;
    const worldgen::cell_area seen{cell_of(view.left, width) - 1, cell_of(view.top, height) - 1, cell_of(view.right, width) + 1,
        cell_of(view.bottom, height) + 1};
    worldgen::each_cell(seen, [&](worldgen::cell box) {
        const worldgen::cell first{box.column * width, box.row * height};
        random_source looks = looks_of(first + worldgen::cell{salt, 0});
        const worldgen::cell place = first + worldgen::cell{int(looks.whole(0, width - 1)), int(looks.whole(0, height - 1))};
        if (looks.chance(chance))
            visit(place, looks);
    });
}
