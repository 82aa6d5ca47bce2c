#pragma once
// What fire, frost and shells have left of houses. A ruin keeps its outline low, and so does its shadow.

#include "canvas.h"

// The upper storeys of one end have come down. One looks into the flats below them, which keep their wallpaper and some
// furniture. The roof lay between `far` and `eaves`. The ruin is `storeys` + 1 rooms wide.
constexpr int ruined_room = 28;  // px
void break_off(canvas& c, int far, int eaves, int storeys, bool right);

// No roof and no floors are left, only walls, and beams that have fallen into them.
void burnt_shell(canvas& c, int eaves, int far);
// Soot that has spread over a front, above all below its eaves.
void soot_over_front(canvas& c, int eaves, int foot);

// A shell has gone through the front: one sees the floors behind it, and the bars that hang out of them.
void shell_hole(canvas& c, double x, double y, double half_width, double half_height, int storey);
