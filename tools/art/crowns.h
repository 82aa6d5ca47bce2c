#pragma once
// The leafy crowns of trees.

#include "growth.h"

// A crown of overlapping clouds of leaves, the lowest first. Each has a sunny top and lies in the shade of the next one, and all
// of them are lit as one body. Boughs that were drawn before show darkly in the gaps.
void full_crown(canvas& c, const std::vector<clump>& clouds, const ramp& colours, double darkest = 0.12, double lightest = 0.9);
