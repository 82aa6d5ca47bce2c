#include "winter.h"

#include <algorithm>

namespace {

// What the shader makes of an opacity so far below the full one. Each kind of snow has four tones, the brightest first.
enum mark { deep_snow = 1, first_snow = 5, frost = 9 };
constexpr int tones = 4;

void put(canvas& c, int x, int y, int what)
{
    rgba colour = c.get(x, y);
    colour.a = std::uint8_t(255 - what);
    c.set(x, y, colour);
}

int light_of(rgba c) { return (3 * c.r + 6 * c.g + c.b) / 10; }
bool is_solid(const canvas& c, int x, int y) { return c.get(x, y).a == 255; }

// Snow lies where the light falls on leaves and needles. What is left of them is dulled by frost.
bool is_leaf(rgba c)
{
    const bool is_green = c.g > c.r && c.g > c.b && c.g - std::min(c.r, c.b) > 18;
    const bool is_withered = c.r > c.g + 45 && c.g > c.b + 12 && c.r > 120;
    return is_green || is_withered;
}

void mark_leaves(canvas& c)
{
    constexpr int lit = 82, bright = 112, brightest = 140;
    for (int y = 0; y < c.height(); ++y)
        for (int x = 0; x < c.width(); ++x) {
            const rgba here = c.get(x, y);
            if (here.a != 255 || !is_leaf(here))
                continue;
            const int light = light_of(here);
            put(c, x, y, light > brightest ? first_snow : light > bright ? first_snow + 1 : light > lit ? deep_snow + 2 : frost);
        }
}

// Snow lies below every upper edge, and deeper on what is broad.
void mark_upper_edges(canvas& c, double depth)
{
    constexpr int dark = 60;
    const canvas before = c;
    for (int x = 0; x < c.width(); ++x) {
        const int here = int(depth * (0.55 + 0.9 * hills(x, 0, 4, c.seed() + 9)) + 0.5);
        for (int y = 0, below_edge = 99; y < c.height(); ++y) {
            if (!before.filled(x, y)) {
                below_edge = 0;
                continue;
            }
            const bool is_edge = below_edge == 0 && light_of(before.get(x, y)) < dark;
            if (is_edge)
                continue;
            if (below_edge < here && is_solid(before, x, y)) {
                const int tone = below_edge == here - 1 && here > 1 ? 3 : below_edge ? 1 : 0;
                put(c, x, y, (below_edge < (here + 1) / 2 ? first_snow : deep_snow) + tone);
            }
            ++below_edge;
        }
    }
}

}

void mark_snow(canvas& c, std::string_view group)
{
    if (group == "Dynamic_trees") {
        mark_upper_edges(c, 1);
        mark_leaves(c);
    } else if (group == "Dynamic_props") {
        mark_upper_edges(c, std::clamp(c.height() / 9.0, 1.0, 5.0));
    }
}
