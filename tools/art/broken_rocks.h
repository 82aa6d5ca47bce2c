#pragma once
// Rocks and slabs that have broken along flat faces, given by the corners of each: light on top, dark on the side away from the
// light.

#include "boulders.h"

enum class rock_side { sky, left, front, right, shade, hollow };

struct rock_face {
    rock_side way;
    std::vector<spot> corners;
};

// It has an edge of its own. Later faces lie on earlier ones, and where two look the same way, there is a crack.
using broken_rock = std::vector<rock_face>;
using broken_rocks = std::vector<broken_rock>;  // those behind first

// A broken piece that has fallen off. It lies on its `foot`, and its top is towards one side.
broken_rock splinter(double x, double foot, double width, double height, double top = 0.35);

// Corners are those of its upper side, clockwise.
broken_rock plate(const std::vector<spot>& corners, double thick);

// Corners are pixels of a canvas of this size, and are stretched to others.
struct rock_forms {
    spot size;
    std::vector<broken_rocks> all;
};

// The forms for ground that is 1 x 2, 2 x 1, 2 x 2 or 2 x 3 cells large, as the canvas is.
const rock_forms& that_fit(
    const canvas& c, const rock_forms& narrow, const rock_forms& low, const rock_forms& broad, const rock_forms& high);
// Each form comes twice, once mirrored, so that the light falls on its other side.
void draw_broken_rocks(canvas& c, const rock_forms& forms, int form, const rock_surface& surface);
