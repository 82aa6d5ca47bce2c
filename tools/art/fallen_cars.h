#pragma once
// How wrecks lie in wild land, so that no two of a group have the same outline. Each still covers the ground that it blocks.

#include "car_gardens.h"

// Changes the finished body of a car that stood on its wheels.
using posture = void (*)(canvas& c, const season& now);

// One end has sunk, and earth has gathered over it.
void nose_in_the_earth(canvas& c, const season& now);
void tail_in_the_earth(canvas& c, const season& now);
// A birch has grown through its cabin and has broken since. The car hangs down to it from both sides.
void split_by_a_birch(canvas& c, const season& now);
// Snow and fallen boughs have pressed the roof down to the doors.
void pressed_flat(canvas& c, const season& now);
// The ground has given way below it: one sees its roof, its panes and the upper half of its doors.
void up_to_its_doors(canvas& c, const season& now);

// Paint has gone back to rust or to a dull green, so that the few that have kept theirs lead.
void let_paint_fade(canvas& c);
