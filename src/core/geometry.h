#pragma once
// Points, rectangles, angles and colours. Angles are in degrees everywhere, counter-clockwise, with 0 to the right, and y
// grows downwards. A step of length d in direction a leads to (x + d cos a, y - d sin a).

#include <algorithm>
#include <cmath>
#include <cstdint>

struct point {
    double x = 0, y = 0;
    friend point operator+(point a, point b) { return {a.x + b.x, a.y + b.y}; }
    friend point operator-(point a, point b) { return {a.x - b.x, a.y - b.y}; }
    friend point operator*(point a, double f) { return {a.x * f, a.y * f}; }
    friend bool operator==(point, point) = default;
};

// Left and top belong to it, right and bottom do not.
struct rectangle {
    double left = 0, top = 0, right = 0, bottom = 0;

    double width() const { return right - left; }
    double height() const { return bottom - top; }
    point centre() const { return {(left + right) / 2, (top + bottom) / 2}; }
    rectangle grown(double margin) const { return {left - margin, top - margin, right + margin, bottom + margin}; }
    bool contains(point p) const { return left <= p.x && p.x < right && top <= p.y && p.y < bottom; }
    bool overlaps(const rectangle& r) const { return left < r.right && r.left < right && top < r.bottom && r.top < bottom; }
    friend bool operator==(const rectangle&, const rectangle&) = default;
};

inline rectangle area_around(point middle, double half_width, double half_height)
{
    return {middle.x - half_width, middle.y - half_height, middle.x + half_width, middle.y + half_height};
}
inline rectangle square_around(point middle, double half_side) { return area_around(middle, half_side, half_side); }

constexpr double degrees_to_radians = 3.14159265358979323846 / 180;

inline double distance(point a, point b) { return std::hypot(b.x - a.x, b.y - a.y); }
inline point step_towards(double direction, double length)
{
    return {length * std::cos(direction * degrees_to_radians), -length * std::sin(direction * degrees_to_radians)};
}

double direction(point from, point to);       // 0 to below 360
double angle_difference(double a, double b);  // a - b, in -180 to 180
double wrap_angle(double a);                  // into 0 to below 360

// Rounds halves away from zero, as the whole program does.
inline double nearest_whole(double v) { return std::round(v); }
inline point nearest_pixel(point p) { return {std::round(p.x), std::round(p.y)}; }
// Ignores tiny rounding errors: 3.0000000001 becomes 3, not 4.
inline double round_up(double v) { return std::ceil(v - 1e-9); }
inline int cell_of(double position, double cell_size)
{
    constexpr double far = 1 << 30;  // no room has so many cells; beyond, the number would overflow
    return static_cast<int>(std::clamp(std::floor(position / cell_size), -far, far));
}

inline double mix(double a, double b, double share) { return a + (b - a) * share; }
// Maps the range a1 to a2 onto b1 to b2. The result isn't clamped: a value outside the first range lands outside the second.
inline double map_value(double v, double a1, double a2, double b1, double b2) { return b1 + (v - a1) * (b2 - b1) / (a2 - a1); }

bool point_in_triangle(point p, point a, point b, point c);  // edges belong to it
point closest_on_segment(point p, point a, point b);

// Red in the low byte, blue in the high one: 255 is red.
using colour = std::uint32_t;
constexpr colour rgb(int red, int green, int blue) { return static_cast<colour>(red | green << 8 | blue << 16); }
constexpr int red(colour c) { return c & 255; }
constexpr int green(colour c) { return c >> 8 & 255; }
constexpr int blue(colour c) { return c >> 16 & 255; }
colour mix_colours(colour a, colour b, double share);
