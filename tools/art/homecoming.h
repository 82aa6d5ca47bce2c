#pragma once
// Who comes home from a raid, before the sun. He stands or sits at `at`.

#include "backlight.h"

void homecomer(canvas& c, const mood& m, spot at, const disk_of_light& sun);
void resting_homecomer(
    canvas& c, const mood& m, spot at, const disk_of_light& sun);  // his legs hang over an edge 28 px to the right
void playing_homecomer(canvas& c, const mood& m, spot at, const disk_of_light& sun);
