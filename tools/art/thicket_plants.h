#pragma once
// What closes over scenery: one plant at a time, as crisp as the trees but duller than they are. Each kind has an outline of its
// own.

#include "canvas.h"

// The first half is green, the second withered.
enum class thicket { bramble, elder, fern, ivy, reeds, heather, dock, creeper };
constexpr int thicket_kinds = 4;  // of each half

// The leaves of a kind. Its edge is their second step, so that it is softer than that of a tree.
const ramp& leaves_of(thicket kind);

struct stature {
    double width, height;
};

// One plant with its edge. `foot` is the middle of its lower end.
void draw_thicket_plant(canvas& c, thicket kind, spot foot, stature size);
