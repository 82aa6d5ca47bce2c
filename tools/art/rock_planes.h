#pragma once
// A rock of a few large planes, as one sees it from above and from the front. Its top lies in the sun and its right side in cool
// shade.

#include "canvas.h"

struct rock {
    double left, far, right, near;  // the ground that it covers
    double high;
    double ledge = 0;         // how thick the layers are in which it breaks; 0: it is solid
    bool is_split = false;    // by frost
    double squareness = 0.5;  // of its ground plan: 0 is an ellipse, 1 a box
};

// `moss` lies on its top, the more the higher `share` is. Enough stone stays bare to be no bush.
void draw_rock(canvas& c, const rock& r, const ramp& colours, const ramp& moss, double share);
