#include "overgrowth.h"

#include "growth.h"

#include <algorithm>
#include <cmath>

namespace {

// Seven tones between two that hardly differ, so that a thicket is one with the ground around it.
constexpr ramp between(rgba dark, rgba light)
{
    ramp tones{};
    for (std::size_t i = 0; i < tones.steps.size(); ++i)
        tones.steps[i] = mix(dark, light, double(i) / double(tones.steps.size() - 1));
    return tones;
}
constexpr ramp living = between(mix(moss[1], earth[1], 0.3), mix(meadow[4], earth[3], 0.25));
constexpr ramp withered = between(mix(earth[1], olive[2], 0.35), mix(withered_meadow[4], earth[3], 0.7));

constexpr bool is_crystal(rgba c) { return c.r > c.g && c.b * 10 > c.g * 14; }

using sides = std::array<int, 4>;  // left, top, right, bottom

// From 0 in the middle of the box to 1 at its ends and beyond.
double aside(int x, const sides& box) { return std::min(1.0, std::abs((x + 0.5 - box[0]) / (box[2] - box[0]) * 2 - 1)); }

// How high the thicket is in each column: it follows what lies below, and covers the ground that is blocked.
std::vector<int> heights_over(const canvas& below, const sides& box, int highest)
{
    constexpr int reach = 3;
    const int foot = box[3];
    const auto height_at = [&](int x) {
        for (int y = 0; y < foot; ++y)
            if (below.filled(x, y))
                return foot - y;
        return 0;
    };
    std::vector<int> heights;
    for (int x = 0; x < below.width(); ++x) {
        double thing = 0;
        for (int i = x - reach; i <= x + reach; ++i)
            thing += height_at(i) / (2 * reach + 1.0);
        const double round = std::pow(1 - std::pow(aside(x, box), 2), 0.45), blocked = std::min(highest, foot - box[1]);
        const double bumps = 3 * hills(x, 0, 7, below.seed() + 41) - 1;
        heights.push_back(int(std::max(thing * std::min(1.0, 0.25 + round), blocked * round) + bumps));
    }
    return heights;
}

// Tufts of leaves row by row, the nearest last. High thickets have gaps.
std::vector<clump> tufts_of(canvas& c, const std::vector<int>& heights, int foot)
{
    constexpr double wide = 6, row = 5;
    const int tallest = *std::ranges::max_element(heights);
    std::vector<clump> tufts;
    for (double up = tallest - 2; up > 1; up -= row)
        for (double x = c.random(1, wide); x < c.width(); x += c.random(0.9, 1.5) * wide) {
            const double rx = c.random(0.8, 1.3) * wide, ry = c.random(0.7, 1) * std::min(4.4, tallest / 2.0);
            const double y = std::min(foot - up + c.random(-1, 1), foot - ry);
            const int height = heights[std::size_t(x)];
            const bool is_inside = up <= height && x - rx > -2 && x + rx < c.width() + 2;
            const bool is_gap = tallest > 12 && up < 0.85 * height && hills(x, up, 12, c.seed() + 43) > 0.6;
            if (is_inside && !is_gap)
                tufts.push_back({x, y, rx, ry});
        }
    return tufts;
}

void grow_over(canvas& c, const sides& box, int highest, const ramp& green)
{
    const int foot = box[3];
    canvas below(c.width(), c.height(), c.seed());
    below.draw(c, 0, std::max(1, highest / 8));  // it has sunk in
    below.erase(0, foot, c.width(), c.height() - foot);
    const std::vector<int> heights = heights_over(below, box, highest);

    c.erase(0, 0, c.width(), c.height());
    c.each(0, 0, c.width(), foot - 1, [&](int x, int y) {
        if (foot - y > heights[std::size_t(x)] - 2)
            return clear;
        return below.filled(x, y) ? mix(below.get(x, y), green[2], 0.4) : green[1];
    });
    foliage(c, tufts_of(c, heights, foot), green, 0.25, 0.95);
    for (int x = 0; x < c.width(); ++x) {
        for (int y = 0; y < foot; ++y) {  // the sky lights its top, and what lies below still gives it a shape
            const rgba thing = below.get(x, y);
            const double shape = below.filled(x, y) ? 0.35 - (thing.r + thing.g + thing.b) / 765.0 : 0;
            const double shade = 0.6 * (1 - double(foot - y) / std::max(9, heights[std::size_t(x)])) + shape;
            c.tint(x, y, green[0], std::clamp(std::round(shade * 6) / 6, 0.0, 0.6));
        }
        const int bare = int(4 * std::pow(aside(x, box), 5) + 1.5 * hills(x, 0, 4, c.seed() + 44));  // its foot is round, too
        c.erase(x, foot - bare, 1, c.height());
    }
    c.each(0, 0, c.width(), foot, [&](int x, int y) { return is_crystal(below.get(x, y)) ? below.get(x, y) : clear; });
}

}

void let_overgrow(sheet& things, int left)
{
    const int whole = things.frame_count;
    const sides box = things.mask.value_or(sides{0, things.height / 2, things.width, things.height});
    things.drawing = [=, draw = things.drawing](canvas& c, int frame) {
        draw(c, frame % whole);
        if (frame < whole)
            return;
        const int highest = left == 0 ? c.height() : c.random_whole(left / 2, left);
        c.erase(0, 0, c.width(), box[3] - highest);
        grow_over(c, box, highest, frame < 2 * whole ? living : withered);
    };
    things.count(3 * whole);
}
