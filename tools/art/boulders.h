#pragma once
// Boulders with flat faces where they have broken, seen from above and before them: the top lies in the light, the front in the
// shade.

#include "canvas.h"

enum class boulder_form { block, worn };

// It fills this box, a dark edge included.
struct boulder {
    double x, foot, width, height;  // x: its left end
    boulder_form form = boulder_form::block;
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

// Bare soil around their foot, from that row on: one sees that no grass grows there.
void lay_on_soil(canvas& c, int from);

// Crystals have split the rock behind them, and its shards lie before their foot.
void split_with_crystals(canvas& c, const rock_surface& surface);
