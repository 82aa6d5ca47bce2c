/*
 * Draws the rocks of wild land, either a heap of boulders or a carved figure. Both share one
 * `rock_surface`, which holds faded stone colours, the plants' colours and how much of them lies
 * on the rock. The proportions of the canvas choose a set of heaps and `form` picks within it.
 * What lies behind is painted first: grass, then stone, then soil, crystals and the tufts at the
 * foot, so changing the order changes what hides what.
 */
#include "outcrops.h"

#include "boulders.h"
#include "shrubs.h"

namespace {

using enum boulder_form;
// A boulder is its left edge, foot, width and height, then its form. Here they are parts of the
// canvas: `{0.3, 0.34, 0.7, 0.32}` ends at the right edge, since 0.3 + 0.7 = 1, and its top is at
// 0.34 - 0.32 = 0.02. Keep left + width at most 1 and height at most the foot, or the stone is cut
// off.
const piles outcrops{
    .narrow{
        {{0.16, 0.62, 0.84, 0.6, worn}, {0, 0.99, 0.94, 0.64, shelf}},
        {{0, 0.4, 0.74, 0.36, worn}, {0.26, 0.7, 0.74, 0.48, worn}, {0, 0.99, 0.8, 0.42, block}, {0.62, 0.99, 0.38, 0.22, worn}},
        {{0, 0.6, 0.8, 0.58, shelf}, {0.12, 0.99, 0.88, 0.58, worn}, {0, 0.98, 0.4, 0.3, worn}},
        {{0.3, 0.34, 0.7, 0.32, worn}, {0, 0.56, 0.7, 0.4, block}, {0.3, 0.84, 0.7, 0.44, worn}, {0, 0.99, 0.66, 0.34, worn}},
        {{0.1, 0.5, 0.9, 0.46, worn}, {0, 0.88, 0.9, 0.66, shelf}, {0.36, 0.99, 0.64, 0.3, worn}},
        {{0.1, 0.44, 0.8, 0.42, block}, {0, 0.76, 0.62, 0.42, worn}, {0.34, 0.82, 0.66, 0.4, worn}, {0, 0.99, 0.74, 0.32, worn}},
    },
    .low{
        {{0, 0.97, 0.64, 0.97, block}, {0.5, 1, 0.5, 0.78, worn}},
        {{0, 0.96, 1, 0.96, worn}, {0.68, 1, 0.32, 0.42}},
        {{0, 0.86, 0.5, 0.78, worn}, {0.38, 0.94, 0.62, 0.94, worn}, {0.12, 1, 0.42, 0.5}},
        {{0, 1, 0.5, 0.7, worn}, {0.3, 0.96, 0.7, 0.96, worn}},
        {{0.1, 0.86, 0.64, 0.86, block}, {0.56, 0.96, 0.44, 0.7, worn}, {0, 1, 0.44, 0.56, worn}},
        {{0, 0.84, 0.44, 0.7, worn}, {0.3, 0.98, 0.7, 0.98, block}, {0, 1, 0.4, 0.48, worn}},
    },
    .broad{
        {{0, 0.94, 1, 0.94, worn}, {0, 1, 0.34, 0.28, worn}, {0.76, 1, 0.24, 0.2}},
        {{0, 0.7, 0.6, 0.62, worn}, {0.36, 0.82, 0.64, 0.82, worn}, {0, 1, 0.66, 0.46, worn}, {0.62, 1, 0.38, 0.28}},
        {{0.2, 0.92, 0.8, 0.92, block}, {0, 0.74, 0.42, 0.5, worn}, {0, 1, 0.5, 0.46, worn}},
        {{0.3, 0.66, 0.7, 0.6, worn}, {0, 0.94, 0.9, 0.74, block}, {0.6, 1, 0.4, 0.36, worn}},
        {{0, 0.88, 0.72, 0.88, pointed}, {0.46, 0.9, 0.54, 0.6, worn}, {0.2, 1, 0.5, 0.36, worn}},
        {{0, 0.96, 1, 0.96, worn}, {0.56, 1, 0.44, 0.36, slab}},
    },
    .high{
        {{0, 0.98, 1, 0.98, ridge}, {0.64, 1, 0.36, 0.24, worn}},
        {{0, 0.94, 1, 0.94, block}, {0, 1, 0.44, 0.26, worn}, {0.62, 1, 0.38, 0.2}},
        {{0, 0.5, 0.62, 0.42, worn}, {0.3, 0.64, 0.7, 0.64, worn}, {0, 1, 0.9, 0.54, worn}, {0.66, 0.98, 0.34, 0.26}},
        {{0, 0.82, 0.9, 0.82, pointed}, {0.5, 0.86, 0.5, 0.44, worn}, {0, 1, 0.66, 0.36, worn}},
        {{0, 0.8, 0.7, 0.8, block}, {0.4, 0.74, 0.6, 0.5, worn}, {0.2, 1, 0.8, 0.5, worn}},
        {{0, 0.9, 0.9, 0.9, ridge}, {0.52, 1, 0.48, 0.4, worn}, {0, 1, 0.3, 0.18, worn}},
    },
};
const std::vector<pile> split_rocks{
    {{0.4, 0.5, 0.6, 0.36, worn}, {0, 0.84, 0.74, 0.82, worn}, {0.3, 0.86, 0.7, 0.64, block}},
    {{0, 0.86, 1, 0.82, ridge}, {0.5, 0.88, 0.5, 0.4, block}},
    {{0, 0.4, 0.5, 0.3, worn}, {0.2, 0.82, 0.8, 0.82, pointed}, {0, 0.86, 0.6, 0.54, block}},
};

// Somebody has carved it long before there were towns. Digits are steps of the rock's colours.
constexpr std::string_view stone_idol = R"(
....1111111...
..11666666511.
.1666666655431
.1555555544331
.1111111111111
11333333322221
.1566666654431
.1622265222431
.1611651114431
.1566654554331
.1565654344331
.1556543354331
.1552222224331
..15544443331.
..11555443311.
.1566555544331
16655555444331
16222255222221
16555522544331
16522255222331
16555555444331
16555554443331
15555554444331
15222222222231
15555544443331
15555444433331
)";

void draw_idol(canvas& c, const rock_surface& surface)
{
    const canvas idol = picture({{"0123456", surface.colours}}, stone_idol);
    c.draw(idol, 1, c.height() - 4 - idol.height());
    // Growth takes hold only on pixels of the lightest step, 6, so the carved lines stay readable.
    // It must come before the boulders, whose own light pixels would match too.
    c.each(0, 0, c.width(), 12, [&](int x, int y) {
        return c.get(x, y) == surface.colours[6] && hills(x, y, 4, c.seed()) > 0.4 ? surface.growth[5] : clear;
    });
    // Unlike in the tables, these measures are pixels. The two stones overlap the lower end of the
    // figure, which stops above the ground.
    draw_boulder(c, {0, c.height() - 1.0, 9, 8, worn}, surface);
    draw_boulder(c, {8, c.height() - 1.0, 8, 6, worn}, surface);
}

// Stones that lie one behind the other would seem to stand on each other without anything green between them.
void lay_on_grass(canvas& c, const ramp& growth)
{
    // Every other row is shifted by one pixel: y = 10 starts at x = 4, y = 12 at x = 3. Going
    // downwards lets nearer tufts cover those behind.
    for (int y = 10; y < c.height() - 2; y += 2)
        for (int x = 3 + y / 2 % 2; x < c.width() - 2; x += 3)
            draw_tussock(c, {double(x), double(y)}, 3, c.random(2, 5), growth, 0.4);
}

}

void draw_rock_of_wild_land(canvas& c, int form, const ramp& growth, bool has_crystals)
{
    constexpr ramp weathered = faded(stone, khaki, 0.3);
    const int w = c.width(), h = c.height();
    const std::vector<pile>& fitting = outcrops.that_fit(c);
    // Compares addresses, so `fitting` has to stay a reference; a copy would never count as
    // narrow.
    const bool is_narrow = &fitting == &outcrops.narrow;
    const rock_surface surface{weathered, growth, c.random(0.15, 0.38) + (is_narrow ? 0.1 : 0)};
    if (form == idol) {
        draw_idol(c, surface);
    } else {
        if (is_narrow)
            lay_on_grass(c, growth);
        // Narrow canvases keep their own heaps even with crystals.
        draw_pile(c, has_crystals && !is_narrow ? split_rocks : fitting, form, surface);
    }
    lay_on_soil(c, int(0.16 * h));
    if (has_crystals)
        split_with_crystals(c, surface);
    // The step is at least 4, so the loop ends.
    for (double x = c.random(0, 5); x < w; x += c.random(4, 9))
        draw_tussock(c, {x, double(h - 1 - c.random_whole(0, 1))}, c.random(3, 5), c.random(2, 4), growth, 0.45);
}
