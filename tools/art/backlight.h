#pragma once
// How light falls on what stands between it and the eye.

#include "growth.h"
#include "horizons.h"

// The sun, or the moon after a death.
struct disk_of_light {
    double x, y, size;
};

// Leaves little of its colours, and a thin bright rim on its edges.
void against_light(canvas& thing, const mood& m, double dark);
// A lamp lights what is filled around it, most of all the edges that face it.
void shine_on(canvas& things, spot lamp, double reach, rgba colour);
// Clouds or smoke, made of `lumps`; the colours run from their shadow to the edge on which the light falls. Nothing is below
// `base`.
void billows(canvas& c, const std::vector<clump>& lumps, spot light, const std::array<rgba, 4>& colours, double base = tall);
