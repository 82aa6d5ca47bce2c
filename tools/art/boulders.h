#pragma once
// Boulders with flat faces where they have broken, seen from above and before them: the top lies in the light, the front in the
// shade.

#include "canvas.h"

#include <vector>

// A rounded one is low. A ridge is long, and leads away from the viewer; a shelf does so
// too, and is low. A plate has sharp corners and lies askew, as what is
// left of walls.
enum class boulder_form { block, worn, rounded, slab, pointed, ridge, shelf, plate };

// It fills this box, a dark edge included.
struct boulder {
    double x, foot, width, height;  // x: its left end
    boulder_form form = boulder_form::block;
};

// Boulders that fill a canvas together, those behind first. Their places are shares of it.
using pile = std::vector<boulder>;

// For things on ground that is 1 x 2, 2 x 1, 2 x 2 and 2 x 3 cells large.
struct piles {
    std::vector<pile> narrow, low, broad, high;
    const std::vector<pile>& that_fit(const canvas& c) const;
};

// Where less light falls, each step is darker by a share of one.
constexpr ramp shaded(const ramp& colour, double share)
{
    ramp dark = colour;
    for (std::size_t i = 1; i < colour.steps.size(); ++i)
        dark.steps[i] = mix(colour.steps[i], colour.steps[i - 1], share);
    return dark;
}

struct rock_surface {
    ramp colours, growth;  // growth: of the moss on whatever faces the sky
    double mossy = 0;      // from 0 to 1
};

// The canvas's random numbers decide how it has broken.
void draw_boulder(canvas& c, const boulder& which, const rock_surface& surface);

// Each pile comes twice, once mirrored and broken in another way. Small stones lie in its gaps.
void draw_pile(canvas& c, const std::vector<pile>& all, int form, const rock_surface& surface);
// Bare soil around their foot, from that row on: one sees that no grass grows there.
void lay_on_soil(canvas& c, int from);

// Crystals have split the rock behind them, and its shards lie before their foot.
void split_with_crystals(canvas& c, const rock_surface& surface);
