/*
 * Records snow as a mark: an opacity up to 10 below the full 255, with the colour left as it is.
 * The functions for leaves and roofs return marked colours, `shade_snow` weakens marks that are
 * already there, and `snow_on_edges` goes over a whole picture and marks just those pixels that
 * are still fully opaque.
 */
#include "winter.h"

#include <algorithm>

namespace {

// What the shader makes of an opacity so far below the full one. Each kind of snow has four tones, the brightest first.
enum mark { none, deep_snow = 1, first_snow = 5, frost = 9, bare = 10 };
constexpr int tones_of_snow = 4;

rgba marked(rgba colour, int what) { return with_alpha(colour, 255 - what); }
int light_of(rgba c) { return (3 * c.r + 6 * c.g + c.b) / 10; }

}

rgba snow_on_leaf(rgba colour, double light)
{
    struct step {
        double from;
        int what;
    };
    // The first limit passed wins, so they must stand in falling order: light 0.65 passes 0.6 and
    // gives mark 6, an opacity of 249.
    constexpr step steps[] = {{0.72, first_snow}, {0.6, first_snow + 1}, {0.5, deep_snow + 2}, {0.43, deep_snow + 3}};
    for (const auto& [from, what] : steps)
        if (light > from)
            return marked(colour, what);
    return marked(colour, frost);
}

rgba without_snow(rgba colour) { return colour.a == 255 ? marked(colour, bare) : colour; }

rgba snow_on_roof(rgba colour, int x, int y, std::uint32_t seed)
{
    constexpr double thin = 0.3, foot = 0.35, deep = 0.62;
    const double drift = hills(x, y * 1.6, 19, seed + 31) * 0.75 + hills(x, y * 1.6, 6, seed + 32) * 0.25;
    if (colour.a != 255 || drift < thin)
        return colour;
    const double ripple = hills(x + 2 * y, y * 3, 9, seed + 33);
    const int tone = drift < foot ? 3 : ripple > 0.5 ? 2 : 3;
    return marked(colour, (drift > deep ? first_snow : deep_snow) + tone);
}

void shade_snow(canvas& c, int x, int y, double depth)
{
    constexpr double dark = 0.5;
    const rgba colour = c.get(x, y);
    const int what = 255 - colour.a;
    if (what < deep_snow || what >= frost)
        return;
    // Depth 0.3 adds one tone and turns mark 6 into 7. A tone past the fourth becomes frost, since
    // it would otherwise run into the marks of the next kind.
    const int kind = what >= first_snow ? first_snow : deep_snow, tone = what - kind + int(depth * 5);
    c.set(x, y, marked(colour, depth > dark || tone >= tones_of_snow ? frost : kind + tone));
}

void snow_on_edges(canvas& c, std::string_view group)
{
    struct row {
        std::string_view group;
        double most;  // px of snow
    };
    constexpr row rows[] = {{"Dynamic_trees", 1}, {"Dynamic_props", 5}, {"city", 2}, {"city2", 2}, {"mall", 2}, {"plant", 2}};
    const row* const found = std::ranges::find(rows, group, &row::group);
    if (found == std::end(rows))
        return;
    constexpr int dark = 60;  // an edge, on which no snow lies
    constexpr int open = 9;   // px of sky over an edge: lattices stay bare
    const double depth = std::clamp(c.height() / 9.0, 1.0, found->most);
    const canvas before = c;
    for (int x = 0; x < c.width(); ++x) {
        const int on_broad_things = int(depth * (0.55 + 0.9 * hills(x, 0, 4, c.seed() + 9)) + 0.5);
        for (int y = 0, below_edge = 0, here = 0, sky = open; y < c.height(); ++y) {
            const rgba colour = before.get(x, y);
            if (below_edge == 0)
                here = before.filled(x - 2, y + 1) && before.filled(x + 2, y + 1) ? on_broad_things : 1;
            if (!before.filled(x, y)) {
                // A gap of fewer than 9 px keeps the count going, so what lies below it is no new
                // edge.
                if (++sky >= open)
                    below_edge = 0;
                continue;
            }
            sky = 0;
            // Dark pixels at the top, such as an outline, are passed over; the count starts at the
            // first lighter pixel and then runs on through dark ones.
            if (below_edge > 0 || light_of(colour) >= dark) {
                const int tone = below_edge == here - 1 && here > 1 ? 3 : below_edge ? 1 : 0;
                // A layer of 5 gets the marks 5, 6, 6, 2 and 4 from the top down. Pixels marked
                // earlier are left alone but still counted.
                if (below_edge < here && colour.a == 255)
                    c.set(x, y, marked(colour, (below_edge < (here + 1) / 2 ? first_snow : deep_snow) + tone));
                ++below_edge;
            }
        }
    }
}
