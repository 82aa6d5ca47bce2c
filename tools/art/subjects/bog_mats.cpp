// Floating mats of moss and sedge, which the swamp's lakes have along their banks. Yellow irises bloom on them.

#include "album.h"
#include "weathering.h"

#include <algorithm>
#include <vector>

namespace {

// Both ramps grow out of moss and birch, so changing either of those shifts the cushions and the
// blades together, and they stay related.
constexpr ramp cushion = faded(moss, birch, 0.3), sedge = faded(faded(moss, birch, 0.5), khaki, 0.1);
constexpr rgba in_the_water = with_alpha(mix(water[1], lamp[1], 0.4), 190), soaked = mix(bark[1], moss[1], 0.5),
               waterline = mix(mix(khaki[3], lamp[3], 0.3), moss[3], 0.35);

// Blades arch outwards, and some end in a flower.
void clump(canvas& c, double x, double foot, double tall, bool blooms)
{
    // Seven blades, whose feet stand 0.7 pixels apart and whose tips 1.5. The outermost reach 64%
    // of the middle one's height before chance shortens each.
    for (int i = -3; i <= 3; ++i) {
        const double high = tall * (1 - 0.12 * std::abs(i)) * c.random(0.65, 1), tip = x + i * 1.5;
        c.line(x + i * 0.7, foot, tip, foot - high, sedge[i < 0 ? 3 : 2]);
        // At half its height a blade is at x + 1.1 * i, between 0.7 and 1.5, so this lights
        // precisely its upper half, for i = -2 and 0.
        if (i % 2 == 0 && i < 2)
            c.line(x + i * 1.1, foot - high / 2, tip, foot - high, sedge[4]);
        // In C++, -3 % 2 is -1, so the test has to be against 0. Flowers sit at i = -3, -1 and 1.
        if (blooms && i % 2 != 0 && i < 3) {
            c.box(int(tip) - 1, int(foot - high) - 1, 3, 2, brass[4]);
            c.box(int(tip) - 1, int(foot - high) - 1, 2, 1, brass[5]);
        }
    }
}

void mat(canvas& c, int frame)
{
    constexpr int large_ones = 3;  // see ponds_in_view.cpp
    const bool is_large = frame < large_ones;
    const double middle = c.width() / 2.0, level = c.height() - 10, half = is_large ? 24 : 13, deep = is_large ? 7 : 4.5;
    // An ellipse's distance, 0 in the middle, which noise pushes in and out. What is below 0.92 is
    // the mat.
    const auto out = [&](double x, double y) {
        return std::hypot((x - middle) / half, (y - level) / deep) + 0.5 * (hills(x * 0.7, y, 6, c.seed()) - 0.5);
    };
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        if (const double here = out(x, y); here < 0.92) {
            const double height = hills(x, 1.6 * y, 5, c.seed() + 1), above = hills(x, 1.6 * (y - 2), 5, c.seed() + 1);
            // The edge comes first, so that the lowest two rows are wet whatever cushion is there.
            return out(x, y + 2) > 0.92 ? soaked
                : height < above - 0.1  ? cushion[2]
                : height > 0.6          ? cushion[3]
                                        : mix(cushion[2], cushion[3], 0.5);
        }
        return out(x, y - 1) < 0.92 ? waterline : out(x, y - 4) < 0.92 ? in_the_water : clear;
    });
    struct plant {
        double x, y;
    };
    std::vector<plant> plants;
    for (int i = is_large ? 7 : 3; i > 0; --i) {
        // The root spreads plants evenly over the area; without it they would crowd in the middle.
        // They stand 0.32 to 0.79 of the way out.
        const double angle = c.random(0, 6.283), far = std::sqrt(c.random(0.1, 0.62));
        plants.push_back({middle + half * far * std::cos(angle), level + deep * far * std::sin(angle)});
    }
    // From far to near, so that nearer clumps cover those behind them.
    std::ranges::sort(plants, {}, &plant::y);
    for (const auto& [x, y] : plants)
        clump(c, x, y + 1, c.random(7, 14), frame % large_ones == 0 && c.random() < 0.6);
}

}

void bog_mats(album& art) { art.draw("s_bog_mat", mat); }
