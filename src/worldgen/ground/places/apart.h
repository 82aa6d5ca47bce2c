#pragma once
// What is rare keeps its distance from its like, so that a view has one.

#include "core/geometry.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <vector>

// How far apart two places are, measured in views.
inline double views_between(point one, point other)
{
    constexpr double view_width = 480, view_height = 270;
    return std::hypot((other.x - one.x) / view_width, (other.y - one.y) / view_height);
}

// How far the nearest thing of each kind lies from a place.
class distances_to_kinds {
public:
    explicit distances_to_kinds(int kinds) : nearest_(std::size_t(kinds), std::numeric_limits<double>::infinity()) {}

    void add(int kind, double away)
    {
        double& nearest = nearest_[std::size_t(kind)];
        nearest = std::min(nearest, away);
    }

    double to(int kind) const { return nearest_[std::size_t(kind)]; }

    // Of the first `among` kinds, the one whose like lies farthest away. Those that lie nowhere yet take turns, from `start` on.
    int farthest(int among, std::size_t start = 0) const
    {
        const auto in_turn = [&](int number) { return int((start + std::size_t(number)) % std::size_t(among)); };
        int best = in_turn(0);
        for (int number = 1; number < among; ++number)
            if (const int kind = in_turn(number); to(kind) > to(best))
                best = kind;
        return best;
    }

private:
    std::vector<double> nearest_;
};

// Takes the place if none of those taken lies within an ellipse that reaches `around` to each side.
inline bool takes_place_apart(std::vector<point>& taken, point place, point around)
{
    const bool is_free = std::ranges::none_of(
        taken, [&](point other) { return std::hypot((other.x - place.x) / around.x, (other.y - place.y) / around.y) < 1; });
    if (is_free)
        taken.push_back(place);
    return is_free;
}
