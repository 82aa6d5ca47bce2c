#pragma once
// The city after a raid that went well: in a block of flats at the left of the picture, somebody is at home.

#include "backlight.h"

void window_of_flat(canvas& c, const mood& m, const disk_of_light&);
// He has taken the helmet off, and drinks tea.
void resting_in_window(canvas& c, const mood& m, spot at, const disk_of_light&);
