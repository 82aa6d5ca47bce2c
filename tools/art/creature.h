#pragma once
// Four-legged bodies, put together anew for each frame.

#include "canvas.h"

#include <functional>

struct creature {
    canvas trunk, head;
    int trunk_x, trunk_y, neck_x, neck_y;  // where both are drawn
    double hind, fore, hips, foot;         // x of the legs, y where they begin and end
    int thickness;
    rgba near_leg, far_leg, paw;
};

struct pose {
    double lift[4] = {}, step[4] = {};  // hind far, hind near, fore far, fore near
    int sink = 0, head_x = 0, head_y = 0;
    bool looks_back = false;
};

// Draws without an edge.
void stand(canvas& c, const creature& a, const pose& p);

pose run(int frame, int frames, double reach, double lift);
pose breathe(int frame);

// Thrown down on the side: the trunk on the ground, legs stretched out.
void lie(canvas& c, const creature& a, bool bleeding = true);

// With its edge; the creature must outlive what is returned.
std::function<void(canvas&, int)> standing(const creature& a, std::function<pose(int)> at);
