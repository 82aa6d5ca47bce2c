#pragma once
// The city after a death, at the left of the picture: a street lamp burns in the rain.

#include "backlight.h"

void embankment(canvas& c, const mood& m, const disk_of_light&);
// Kerbstones, and the sign of a street for a cross.
void street_grave(canvas& c, const mood& m, spot at, const disk_of_light&);
