#pragma once
// The yard of the works after a raid, at the left of the picture: a fire burns in a barrel, and lights a wall.

#include "backlight.h"

void yard(canvas& c, const mood& m, const disk_of_light&);
void warming_homecomer(canvas& c, const mood& m, spot at, const disk_of_light&);
// Pipes for a cross, and the wheel of a valve for a wreath.
void pipe_grave(canvas& c, const mood& m, spot at, const disk_of_light&);
