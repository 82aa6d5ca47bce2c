#include "overgrowth.h"

#include "growth.h"

#include <algorithm>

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
constexpr ramp withered = between(mix(earth[1], olive[2], 0.35), mix(withered_meadow[4], earth[3], 0.55));

constexpr bool is_crystal(rgba c) { return c.r > c.g && c.b * 10 > c.g * 14; }

// How high the thicket is in each column: it follows what lies below, and covers the ground that is blocked.
std::vector<int> heights_over(const canvas& below, const std::array<int, 4>& box, int highest)
{
    constexpr int reach = 3;
    const auto [left, top, right, foot] = box;
    const auto height_at = [&, foot = foot](int x) {
        for (int y = 0; y < foot; ++y)
            if (below.filled(x, y))
                return foot - y;
        return 0;
    };
    std::vector<int> heights;
    for (int x = 0; x < below.width(); ++x) {
        int sum = 0;
        for (int i = x - reach; i <= x + reach; ++i)
            sum += height_at(i);
        const double aside = std::min(1.0, std::abs((x + 0.5 - left) / (right - left) * 2 - 1));
        const double round = std::pow(1 - aside * aside, 0.45), blocked = round * std::min(highest, foot - top);
        heights.push_back(int(std::max(sum / (2 * reach + 1.0) * std::min(1.0, 0.25 + round), blocked) + 3 * hills(x, 0, 7, below.seed() + 41) - 1));
    }
    return heights;
}

void grow_over(canvas& c, const std::array<int, 4>& box, int highest, const ramp& green)
{
    constexpr double tuft = 6, row = 5;
    const int foot = box[3];
    canvas below(c.width(), c.height(), c.seed());
    below.draw(c, 0, std::max(1, std::min(c.height(), highest) / 8));
    below.erase(0, foot, c.width(), c.height() - foot);
    const std::vector<int> heights = heights_over(below, box, highest);
    const auto height_at = [&](double x) { return heights[std::size_t(std::clamp(int(x), 0, c.width() - 1))]; };

    c.erase(0, 0, c.width(), c.height());
    c.each(0, 0, c.width(), foot - 1, [&](int x, int y) {
        if (foot - y > height_at(x) - 2)
            return clear;
        return below.filled(x, y) ? mix(below.get(x, y), green[2], 0.4) : green[1];
    });
    const int tallest = *std::ranges::max_element(heights);
    std::vector<clump> thicket;
    for (double up = tallest - 2; up > 1; up -= row)
        for (double x = c.random(1, tuft); x < c.width(); x += c.random(0.9, 1.5) * tuft) {
            const clump one{x, foot - up + c.random(-1, 1), c.random(0.8, 1.3) * tuft, c.random(3, 4.4)};
            const bool is_inside = up <= height_at(x) && one.x - one.rx > -2 && one.x + one.rx < c.width() + 2;
            const bool is_gap = tallest > 12 && up < 0.85 * height_at(x) && hills(x, up, 12, c.seed() + 43) > 0.6;
            if (is_inside && !is_gap)
                thicket.push_back({one.x, std::min(one.y, foot - one.ry), one.rx, one.ry});
        }
    foliage(c, thicket, green, 0.25, 0.95);
    for (int x = 0; x < c.width(); ++x)  // the sky lights its top, and what lies below still gives it a shape
        for (int up = 1; up <= foot; ++up) {
            const rgba thing = below.get(x, foot - up);
            const double shape = below.filled(x, foot - up) ? 0.35 - (thing.r + thing.g + thing.b) / 765.0 : 0;
            const double shade = 0.6 * (1 - double(up) / std::max(9, height_at(x))) + shape;
            c.tint(x, foot - up, green[0], std::clamp(std::round(shade * 6) / 6, 0.0, 0.6));
        }
    for (int x = 0; x < c.width(); ++x) {  // its foot is round, too
        const double aside = std::min(1.0, std::abs((x + 0.5 - box[0]) / (box[2] - box[0]) * 2 - 1));
        const int bare = int(4 * std::pow(aside, 5) + 1.5 * hills(x, 0, 4, c.seed() + 44));
        c.erase(x, foot - bare, 1, c.height());
    }
    c.each(0, 0, c.width(), foot, [&](int x, int y) { return is_crystal(below.get(x, y)) ? below.get(x, y) : clear; });
}

}

void let_overgrow(sheet& things, int left)
{
    const int whole = things.frame_count;
    const std::array<int, 4> box = things.mask.value_or(std::array{0, things.height / 2, things.width, things.height});
    things.drawing = [=, draw = things.drawing](canvas& c, int frame) {
        draw(c, frame % whole);
        if (frame < whole)
            return;
        c.erase(0, 0, c.width(), box[3] - left);
        grow_over(c, box, left, frame < 2 * whole ? living : withered);
    };
    things.count(3 * whole);
}
