#pragma once
// A segment, prepared for tests with many boxes.

#include "core/geometry.h"

struct segment {
    point from, way;
    double x_inverse, y_inverse;

    segment(point from, point to) : from(from), way(to - from), x_inverse(1 / way.x), y_inverse(1 / way.y) {}
    point at(double share) const { return from + way * share; }

    // The part of the way that lies inside a box, from one share to another. The left and top edges belong to the box, the
    // right and bottom ones do not; both ends belong to the segment.
    struct part {
        double first, last;
        bool any;
        explicit operator bool() const { return any; }
    };
    part inside(const rectangle& box) const
    {
        // On an axis along which it doesn't move, a segment is inside all the time or never.
        const part x = way.x != 0 ? between((box.left - from.x) * x_inverse, (box.right - from.x) * x_inverse)
                                  : part{0, 1, box.left <= from.x && from.x < box.right};
        const part y = way.y != 0 ? between((box.top - from.y) * y_inverse, (box.bottom - from.y) * y_inverse)
                                  : part{0, 1, box.top <= from.y && from.y < box.bottom};
        const double first = larger(larger(x.first, y.first), 0), last = smaller(smaller(x.last, y.last), 1);
        if (first == last)
            return {first, last, box.contains(at(first))};
        return {first, last, bool(int(first < last) & int(x.any) & int(y.any))};
    }

private:
    // By value, so that they become single instructions: a branch here could not be predicted.
    static double smaller(double a, double b) { return a < b ? a : b; }
    static double larger(double a, double b) { return a > b ? a : b; }
    static part between(double a, double b) { return {smaller(a, b), larger(a, b), true}; }
};
