#pragma once
// Who comes home from a raid, or what is left of him, on a hill before the sun or the moon.

#include "horizons.h"

inline constexpr int standpoint = 78, hilltop = 194;

void homecomer(canvas& c, const mood& m);
void grave(canvas& c, const mood& m);
