#pragma once
// What is right before the eye after a raid: at the left something to stand on, at the lower right what lies about in such a
// place. All of it is dark and quiet, and the light catches its edges.

#include "backlight.h"

void rock_ledge(canvas& c, const mood& m, const disk_of_light& sun);
void grassy_hill(canvas& c, const mood& m, const disk_of_light& sun);
void boardwalk(canvas& c, const mood& m, const disk_of_light& sun);
void reed_bank(canvas& c, const mood& m, const disk_of_light& sun);  // nothing to stand on
void crystal_shore(canvas& c, const mood& m, const disk_of_light& sun);
