#pragma once
// The parts of machines and bunkers, seen from above and the front.

#include "canvas.h"

// A box that stands on `foot`: `depth` pixels of lit top over `height` pixels of front. `top` is the step of the top.
void cuboid(canvas& c, int x, int foot, int width, int depth, int height, const ramp& colours, int top = 5);
// An upright cylinder with hoops and a lid.
void drum(canvas& c, int x, int foot, int width, int height, const ramp& colours);
// Level or upright, with flanges, rust and its shadow on whatever lies behind.
void pipe(canvas& c, int x, int y, int to_x, int to_y, int bore, const ramp& colours);
void wheel_valve(canvas& c, double x, double y, double radius, const ramp& colours);
void gauge(canvas& c, int x, int y);
void rivets(canvas& c, int x, int y, int width, int height, const ramp& colours);  // around a rectangle
void hazard_stripes(canvas& c, int x, int y, int width, int height, int alpha = 255);
// Bleaches the paint of what is drawn there already, and lets rust run down from its seams and creep up from its lower edge;
// `share` from 0 to 1.
void corrode(canvas& c, int x, int y, int width, int height, double share);
