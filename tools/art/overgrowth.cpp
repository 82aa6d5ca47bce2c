#include "overgrowth.h"

#include "growth.h"
#include "weathering.h"

#include <algorithm>

namespace {

// From the dark at the foot to the few leaves that catch the light. They hardly differ from the ground around them.
struct cover {
    std::array<rgba, 5> tones;
    rgba blade;
};
constexpr cover living{{mix(moss[1], earth[1], 0.3), mix(moss[2], olive[1], 0.25), mix(moss[2], olive[3], 0.4),
                           mix(moss[3], olive[3], 0.35), mix(moss[4], olive[3], 0.45)},
    mix(moss[4], olive[4], 0.3)};
constexpr cover withered{{mix(earth[1], olive[1], 0.4), mix(earth[2], olive[1], 0.35), mix(earth[2], olive[3], 0.45),
                             mix(earth[3], olive[3], 0.5), mix(earth[4], olive[3], 0.5)},
    mix(khaki[4], olive[4], 0.4)};

constexpr bool is_crystal(rgba c) { return c.r > c.g && c.b * 10 > c.g * 14; }

double light_of(rgba c) { return (0.3 * c.r + 0.59 * c.g + 0.11 * c.b) / 255; }

// How high the hump is in each column: it follows what lies below, and covers the ground that is blocked.
std::vector<int> heights_over(const canvas& below, const std::array<int, 4>& box)
{
    constexpr int reach = 3;
    const auto [left, top, right, bottom] = box;
    const auto height_at = [&, foot = bottom](int x) {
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
        const double aside = std::min(1.0, std::abs((x + 0.5 - left) / (right - left) * 2 - 1)), arch = std::pow(1 - aside * aside, 0.3);
        const double bumps = 2.4 * hills(x, 0, 5, below.seed() + 41) - 1.2;
        const double thing = sum / (2 * reach + 1.0) * std::min(1.0, 0.25 + arch);
        heights.push_back(int(std::max(thing, arch * (bottom - top)) + bumps));
    }
    return heights;
}

void grow_over(canvas& c, const std::array<int, 4>& box, const cover& green)
{
    const int foot = box[3], sunk = std::max(1, c.height() / 8);
    canvas below(c.width(), c.height(), c.seed());
    below.draw(c, 0, sunk);
    const std::vector<int> heights = heights_over(below, box);
    const auto height_at = [&](int x) { return heights[std::size_t(std::clamp(x, 0, c.width() - 1))]; };
    c.erase(0, 0, c.width(), c.height());
    for (int x = 0; x < c.width(); ++x)
        for (int up = 1; up <= height_at(x); ++up) {
            const int y = foot - up, down = height_at(x) - up;
            const rgba thing = below.get(x, y);
            const double shape = below.filled(x, y) ? light_of(thing) - 0.3 : 0;
            const double leaves = clouds(x, y * 1.3, 7, c.seed() + 42) - 0.5;
            const double slope = std::clamp(height_at(x + 2) - height_at(x - 2), -4, 4);
            const double light = 0.62 - 0.5 * down / std::max(8, height_at(x)) + 0.03 * slope + 0.5 * shape + 0.75 * leaves;
            const bool peeps_out = below.filled(x, y) && down > 2 && clouds(x, y, 11, c.seed() + 43) > 0.64;
            const rgba leaf = green.tones[std::size_t(std::clamp(int(light * 5), 0, 4))];
            c.set(x, y, is_crystal(thing) ? thing : peeps_out ? mix(thing, green.tones[1], 0.45) : leaf);
        }
    for (int x = 1; x < c.width() - 1; x += c.random_whole(2, 5)) {  // grass along the foot and on the crest
        if (height_at(x) < 2)
            continue;
        const int tall = c.random_whole(2, 4), root = foot - 1 - (c.random() < 0.3) * (height_at(x) - 2);
        for (int up = 0; up < tall; ++up)
            if (!is_crystal(c.get(x, root - up)))
                c.set(x, root - up, up == tall - 1 ? green.blade : green.tones[3]);
    }
}

}

void let_overgrow(sheet& things, int stump)
{
    const int whole = things.frame_count;
    const std::array<int, 4> box = things.mask.value_or(std::array{0, things.height / 2, things.width, things.height});
    things.drawing = [=, draw = things.drawing](canvas& c, int frame) {
        draw(c, frame % whole);
        if (frame < whole)
            return;
        c.erase(0, 0, c.width(), std::max(0, c.height() - stump));
        grow_over(c, box, frame < 2 * whole ? living : withered);
    };
    things.count(3 * whole);
}
