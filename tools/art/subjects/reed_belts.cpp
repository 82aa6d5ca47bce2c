// Belts of reeds that stand in lakes, in groups between which one sees the water. The wind leans all of them the same way.

#include "album.h"
#include "pond.h"
#include "weathering.h"

#include <algorithm>
#include <vector>

namespace {

constexpr ramp blades = faded(faded(moss, olive, 0.35), birch, 0.25), plumes = faded(khaki, brass, 0.25);
constexpr rgba shaded_water = with_alpha(mix(pond::deepest, moss[1], 0.4), 200), lit_water = mix(water[6], lamp[4], 0.4);

void belt(canvas& c, int frame)
{
    constexpr int large_ones = 3;  // see ponds_in_view.cpp
    const bool is_large = frame < large_ones;
    const double middle = c.width() / 2.0, level = c.height() - 9, half = is_large ? 23 : 12, deep = is_large ? 6 : 4;
    const auto out = [&](double x, double y) {
        return std::hypot((x - middle) / half, (y - level) / deep) + 0.6 * (hills(x * 0.8, y, 6, c.seed()) - 0.5);
    };
    c.each(0, 0, c.width(), c.height(),
        [&](int x, int y) { return out(x, y - 2) < 1 && speck(x / 6, y, 5) > 0.15 ? shaded_water : clear; });
    struct stem {
        double x, foot;
    };
    std::vector<stem> stems;
    for (int i = is_large ? 250 : 90; i > 0; --i)
        if (const stem one{c.random(2, c.width() - 4), c.random(level - deep, level + deep)};
            out(one.x, one.foot) < 0.9 && hills(one.x, one.foot * 1.4, 9, c.seed() + 3) > 0.54)
            stems.push_back(one);
    std::ranges::sort(stems, {}, &stem::foot);
    for (const auto& [x, foot] : stems) {
        const double inside = 1 - out(x, foot), crest = hills(x, 0, 9, c.seed() + 2);
        const double tall = std::min(foot - 1, (6 + 9 * crest + 5 * std::min(inside, 0.6)) * c.random(0.75, 1));
        const int light = (crest > hills(x - 3, 0, 9, c.seed() + 2)) + (foot > level);
        c.line(x, foot, x + tall * 0.12, foot - tall, mix(blades[1], blades[2], 0.3 + 0.3 * light));
        c.line(x + tall * 0.07, foot - tall * 0.55, x + tall * 0.12, foot - tall, mix(blades[3], blades[4], 0.4 * light));
        if (c.random() < 0.1)
            c.line(x + tall * 0.12, foot - tall, x + tall * 0.12 + 1, foot - tall + 2, plumes[light ? 5 : 4]);
    }
    for (int x = 2; x < c.width() - 2; ++x)  // light lies where the front stems stand in the water
        for (int y = c.height() - 2; y > level; --y)
            if (out(x, y) < 0.9) {
                if (speck(x / 3, frame, 7) < 0.5)
                    c.set(x, y + 1, lit_water);
                break;
            }
}

}

void reed_belts(album& art) { art.draw("s_pond_reed_belt", belt); }
