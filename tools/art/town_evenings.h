#pragma once
// The city after a raid, at the left of the picture: light comes from a room or from a street lamp.

#include "backlight.h"

void window_of_flat(canvas& c, const mood& m, const disk_of_light&);
// He has taken the helmet off, and drinks tea.
void resting_in_window(canvas& c, const mood& m, spot at, const disk_of_light&);

void embankment(canvas& c, const mood& m, const disk_of_light&);
// Kerbstones, and the sign of a street for a cross.
void street_grave(canvas& c, const mood& m, spot at, const disk_of_light&);
