#pragma once
// Who comes home from a raid, or what is left of him, before the sun or the moon. He stands, sits or lies buried at `at`.

#include "horizons.h"

void homecomer(canvas& c, const mood& m, spot at);
void armed_homecomer(canvas& c, const mood& m, spot at);  // the rifle over his shoulder
// His legs hang over an edge that is `seat_edge` pixels to the right.
inline constexpr int seat_edge = 28;
void resting_homecomer(canvas& c, const mood& m, spot at);
void grave(canvas& c, const mood& m, spot at);
