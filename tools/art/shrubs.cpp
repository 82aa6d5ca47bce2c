#include "shrubs.h"

#include "growth.h"
#include "winter.h"

#include <algorithm>
#include <cmath>

namespace {

// How wide the crown is and how far up it begins, in shares of the height.
struct habit {
    double width, clear_stem;
};

// What covers the lit side of a crown. `share` of 1 would hide all of its leaves.
struct adornment {
    const ramp& colours;
    double share;
    bool is_flat;  // level umbels instead of dots
};

struct species {
    ramp leaves;
    const ramp& stems;
    habit shape;
    adornment best;
};

constexpr ramp hawthorn = faded(pine, moss, 0.5), elder = faded(birch, moss, 0.45), hazel = faded(birch, moss, 0.15);
constexpr ramp rowan = faded(pine, birch, 0.3), osier = faded(brass, khaki, 0.3), rose = faded(rust, olive, 0.35);
constexpr ramp sumach = faded(rust, brass, 0.3), sloe = faded(olive, moss, 0.4);

const species all_species[] = {
    {hawthorn, bark, {0.78, 0.16}, {linen, 0.62, false}},
    {elder, bark, {0.8, 0.14}, {khaki, 0.5, true}},
    {hazel, wood, {0.76, 0.2}, {birch, 0.2, false}},
    {rowan, stone, {0.68, 0.3}, {crimson, 0.34, false}},
    {osier, wood, {0.76, 0.18}, {brass, 0.2, false}},
    {rose, bark, {0.78, 0.12}, {crimson, 0.25, false}},
    {sumach, bark, {0.75, 0.26}, {rust, 0.2, false}},
    {sloe, bark, {0.76, 0.14}, {blue, 0.25, false}},
};

constexpr std::array<int, shrub_sizes> heights{57, 46, 38, 31, 25, 19};

// Masses of leaves, from the dark ones at the back and below to the lit one on top.
std::vector<clump> crown_of(canvas& c, spot foot, double height, const habit& shape)
{
    struct mass {
        double aside, up, width, height;  // shares of the crown
    };
    constexpr mass masses[] = {{0.62, 0.16, 0.34, 0.15}, {-0.6, 0.2, 0.36, 0.16}, {0.04, 0.22, 0.42, 0.17}, {0.66, 0.45, 0.33, 0.16},
        {-0.66, 0.5, 0.34, 0.16}, {0.2, 0.52, 0.42, 0.18}, {0.38, 0.74, 0.36, 0.15}, {-0.3, 0.76, 0.42, 0.17}, {0.02, 0.88, 0.34, 0.12}};
    constexpr double smallest_width = 3.4, smallest_height = 2.4;
    const double half = height * shape.width / 2, bottom = foot.y - height * shape.clear_stem, high = bottom - (foot.y - height);
    std::vector<clump> crown;
    for (const mass& m : masses)
        if (height > 28 || &m - masses != 5)
            crown.push_back({foot.x + half * (m.aside + c.random(-0.1, 0.1)), bottom - high * (m.up + c.random(-0.05, 0.05)),
                std::max(smallest_width, half * m.width * c.random(0.9, 1.15)),
                std::max(smallest_height, high * m.height * c.random(0.9, 1.1))});
    return crown;
}

// Blossoms and berries sit in clusters on the leaves that face the light.
void adorn(canvas& c, const ramp& leaves, const adornment& best, double share)
{
    const canvas bare = c;
    const auto light_at = [&](int x, int y) {
        const rgba at = bare.get(x, y);
        int step = 0;
        while (step < 6 && (leaves[step].r != at.r || leaves[step].g != at.g))
            ++step;
        return step;
    };
    for (int y = 0; y < c.height(); y += 2)
        for (int x = 0; x < c.width(); x += 2) {
            const int column = x + (y / 2 % 2), light = bare.filled(column, y) ? light_at(column, y) : 0;
            const double cluster = 0.6 * hills(x, y, 7, c.seed() + 9) + 0.4 * speck(x, y, c.seed() + 10);
            if (light < 3 || cluster > share * (0.55 + 0.15 * light))
                continue;
            c.box(column, y, best.is_flat ? 3 : 2, 1, best.colours[light > 3 ? 5 : 4]);
            c.set(column, y + 1, best.colours[light > 3 ? 4 : 3]);
        }
}

struct flowers {
    const ramp& colours;
    ramp leaves;
};
const flowers cushions[kinds_of_cushion] = {
    {brass, faded(moss, olive, 0.2)},
    {linen, faded(moss, olive, 0.35)},
    {flesh, faded(moss, pine, 0.25)},
    {flesh, faded(faded(khaki, olive, 0.5), moss, 0.2)},
};

}

void draw_shrub(canvas& c, thicket where, spot foot, int size)
{
    const species& kind = all_species[int(where)];
    const double height = heights[std::size_t(size)];
    canvas shrub(c.width(), c.height(), c.seed());
    const double spread = height * kind.shape.width * 0.24;
    for (const double way : {-1.0, 0.9, -0.35, 0.3})
        for (int up = 0; up < int(height * 0.6); ++up) {
            const double t = up / (height * 0.6);
            const int x = int(std::floor(foot.x + way * (1.5 + spread * std::pow(t, 1.3))));
            shrub.box(x, int(foot.y) - 1 - up, height > 30 ? 2 : 1, 1, kind.stems[way < 0 ? 3 : 2]);
            if (way < 0)
                shrub.set(x, int(foot.y) - 1 - up, kind.stems[4]);
        }
    canvas crown(c.width(), c.height(), c.seed());
    foliage(crown, crown_of(shrub, foot, height, kind.shape), kind.leaves, 0.1, 0.92);
    if (size % 3 == 0)
        adorn(crown, kind.leaves, kind.best, size == 0 ? kind.best.share : kind.best.share * 0.6);
    shrub.draw(crown, 0, 0);
    shrub.outline(kind.leaves[0]);
    c.draw(shrub, 0, 0);
}

void draw_cushions(canvas& c, int left, int top, int right, int bottom, int kind)
{
    const auto& [colours, leaves] = cushions[kind];
    constexpr double wide = 6.5, high = 4;  // half a cushion
    canvas meadow(c.width(), c.height(), c.seed());
    const double middle = (left + right) / 2.0, half = (right - left) / 2.0;
    for (double y = std::min<double>(top + high, bottom - high); y <= bottom - high + 0.5; y += 3.4) {
        const double share = (y - top) / std::max(1, bottom - top) * 2 - 1;
        const double reach = std::max(1.0, half * std::pow(1 - std::pow(std::abs(share), 4), 0.5) - wide);
        for (double x = middle - reach + meadow.random(0, 2); x <= middle + reach; x += meadow.random(6, 9)) {
            const double rx = std::min(wide, half - 1) * meadow.random(0.8, 1.1), ry = high * meadow.random(0.7, 1.05);
            meadow.each(int(x - rx), int(y - ry), int(2 * rx) + 2, int(2 * ry) + 2, [&](int i, int j) {
                const double u = (i + 0.5 - x) / rx, v = (j + 0.5 - y) / ry;
                if (u * u + v * v > 1 + 0.5 * (speck(i, j / 2, c.seed()) - 0.5))
                    return clear;
                const double light = 0.42 - 0.14 * u - 0.26 * v + 0.14 * (speck(i, j / 2, c.seed() + 1) - 0.5);
                return snow_on_leaf(leaves.at(light), light + 0.2);
            });
            if (hills(x, y, 14, c.seed() + 2) < 0.42)
                continue;
            for (int flower = 0; flower < 3; ++flower) {
                const int at = int(x - rx * 0.6 + flower * 3 + meadow.random(0, 2)), up = int(y - ry * meadow.random(0.1, 0.9));
                meadow.set(at, up, colours[flower ? 4 : 5]);
                meadow.set(at, up + 1, colours[3]);
            }
        }
    }
    meadow.outline(leaves[1]);
    c.draw(meadow, 0, 0);
}
