/*
 * Works out angles, hits on triangles, nearest points and colour blends from plain values, without
 * shared state. Other angle functions rely on wrap_angle for the range.
 */
#include "core/geometry.h"

double wrap_angle(double a)
{
    a = std::fmod(a, 360);
    if (a < 0)
        a += 360;
    return a < 360 ? a : 0;  // a hair below 0 was rounded up to 360
}

double direction(point from, point to)
{
    const double a = std::atan2(from.y - to.y, to.x - from.x) / degrees_to_radians;
    // Adding 0.0 turns a negative zero into a plain one.
    return a < 0 ? wrap_angle(a) : a + 0.0;
}

double angle_difference(double a, double b)
{
    // For 10 and 350 the difference -340 wraps to 20; the other way round, 340 becomes -20.
    const double d = wrap_angle(a - b);
    return d > 180 ? d - 360 : d;
}

bool point_in_triangle(point p, point a, point b, point c)
{
    const auto side = [p](point from, point to) { return (to.x - from.x) * (p.y - from.y) - (to.y - from.y) * (p.x - from.x); };
    const double ab = side(a, b), bc = side(b, c), ca = side(c, a);
    // Corners may run either way round, so all signs must agree, whichever they are.
    return (ab >= 0 && bc >= 0 && ca >= 0) || (ab <= 0 && bc <= 0 && ca <= 0);
}

point closest_on_segment(point p, point a, point b)
{
    const point along = b - a;
    const double length = along.x * along.x + along.y * along.y;
    if (length == 0)
        return a;
    const double share = ((p.x - a.x) * along.x + (p.y - a.y) * along.y) / length;
    return a + along * std::clamp(share, 0.0, 1.0);
}

colour mix_colours(colour a, colour b, double share)
{
    const auto part = [&](int from, int to) {
        return static_cast<int>(std::clamp(nearest_whole(mix(from, to, share)), 0.0, 255.0));
    };
    return rgb(part(red(a), red(b)), part(green(a), green(b)), part(blue(a), blue(b)));
}
