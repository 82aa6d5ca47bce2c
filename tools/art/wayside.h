#pragma once
// The near ground of a painted view: a path through the grass, a fence, a wreck, and mist that lies low.

#include "horizons.h"

inline constexpr int near_ground = 208;  // where it begins

struct wayside {
    void (*wreck)(canvas& c, const mood& m, int x, int foot);
    int x, foot;
};

void wrecked_car(canvas& c, const mood& m, int x, int foot);
void stranded_boat(canvas& c, const mood& m, int x, int foot);

void near_meadow(canvas& c, const mood& m, int top, const wayside& lost);
// Blades right before the eye, along the lower edge.
void nearest_grass(canvas& c, const mood& m);
// A tuft whose tips catch `light`; it also buries the feet of what stands behind it.
void lit_tuft(canvas& c, int x, int foot, int height, rgba body, rgba light);
