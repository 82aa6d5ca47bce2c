#pragma once
// A segment prepared for asking many boxes.

#include "core/geometry.h"

struct segment {
    point from, way;
    double x_inverse, y_inverse;

    segment(point from, point to) : from(from), way(to - from), x_inverse(1 / way.x), y_inverse(1 / way.y) {}
    point at(double share) const { return from + way * share; }

    // The shares of the way between which it is inside. The left and top edges belong to a box, the right and bottom ones do not;
    // both ends belong to the segment.
    bool crosses(const rectangle& box, double& first, double& last) const
    {
        first = 0, last = 1;
        if (way.x != 0) {
            const double a = (box.left - from.x) * x_inverse, b = (box.right - from.x) * x_inverse;
            first = std::max(first, std::min(a, b));
            last = std::min(last, std::max(a, b));
        } else if (from.x < box.left || from.x >= box.right) {
            return false;
        }
        if (way.y != 0) {
            const double a = (box.top - from.y) * y_inverse, b = (box.bottom - from.y) * y_inverse;
            first = std::max(first, std::min(a, b));
            last = std::min(last, std::max(a, b));
        } else if (from.y < box.top || from.y >= box.bottom) {
            return false;
        }
        return first < last || (first == last && box.contains(at(first)));
    }
};
