/*
 * Tests one point at a time against a union of simple shapes, with `y` growing downwards, so a
 * caller can draw the eagle at any size.
 */
#pragma once
// What is woven into flags and carpets.

#include <cmath>

// A heraldic eagle with raised wings in a square from -1 to 1.
inline bool is_eagle(double x, double y)
{
    // Body, tail and wings are mirrored through `aside`; head and beak take `x` itself, so the
    // bird looks towards positive `x`.
    const double aside = std::abs(x);
    const bool is_body = std::hypot(aside / 0.15, (y + 0.04) / 0.5) < 1;
    const bool is_head = std::hypot((x - 0.02) / 0.1, (y + 0.68) / 0.17) < 1;
    const bool is_beak = x > 0.05 && x < 0.2 && std::abs(y + 0.66) < 0.1 - 0.4 * (x - 0.05);
    const bool has_gap_in_tail = y >= 0.6 && std::fmod(aside + 0.04, 0.11) <= 0.03;
    const bool is_tail = y > 0.3 && y < 0.92 && aside < 0.05 + 0.42 * (y - 0.3) && !has_gap_in_tail;
    const double top = -0.3 - 0.62 * std::sin(aside * 2.3) + (aside > 0.75 ? 1.6 * (aside - 0.75) : 0);
    const double feather = std::fmod(aside, 0.15) / 0.15, foot = 0.34 - 0.42 * aside - 0.2 * feather;
    const bool is_wing = aside > 0.08 && aside < 0.98 && y > top && y < foot && (feather > 0.14 || y < top + 0.4);
    return is_body || is_head || is_beak || is_tail || is_wing;
}
