#pragma once
// Parts of a figure that is drawn large: outlines whose corners are rounded like cloth, or left sharp like metal.

#include "horizons.h"

// Cuts each corner off twice, so that a few spots make a curve.
std::vector<spot> curved(std::vector<spot> corners);

struct contour {
    rgba colour;
    std::vector<spot> corners;  // `y` is the height above `at`
    bool sharp = false;
};
void draw_contours(canvas& c, spot at, const std::vector<contour>& parts);

// What stands before a light: `dark` takes most of its own colours, and edges that `shines(x, y)` reaches, from 0 to 1, turn to
// `rim`.
template <typename Shines> void darken_before(canvas& thing, rgba dark, double share, rgba rim, Shines shines)
{
    const canvas before = thing;
    thing.each(0, 0, thing.width(), thing.height(), [&](int x, int y) {
        if (!before.filled(x, y))
            return clear;
        const rgba front = mix(before.get(x, y), dark, share);
        const bool edge = !before.filled(x, y - 1) || !before.filled(x - 1, y) || !before.filled(x + 1, y);
        return edge ? mix(front, rim, shines(x, y)) : front;
    });
}
