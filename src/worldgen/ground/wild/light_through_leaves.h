#pragma once
// Sun and shade whose edges are made of leaves: light changes in a few clear steps, each in one colour.

#include "core/geometry.h"
#include "engine/graphics/draw.h"
#include "worldgen/steps/cells.h"

#include <functional>
#include <span>
#include <vector>

class light_through_leaves {
public:
    struct light {
        double sun = 0, leaves = 1;  // and how far leaves bend its edge
    };

    // `on_corner` says how much light falls on the upper left corner of a cell. Each step ends where the next of `ends` is
    // reached.
    light_through_leaves(
        const worldgen::cell_area& cells, std::span<const double> ends, const std::function<light(worldgen::cell)>& on_corner);
    void draw_step(std::size_t step, blending how, colour tint) const;

    static double leaves_over(point place);  // how much more light they let through there than elsewhere

private:
    std::vector<std::vector<rectangle>> strips_;  // of each step
};
