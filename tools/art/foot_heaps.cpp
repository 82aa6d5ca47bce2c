/*
 * Draws what gathers at the bottom of a wall: a shade that deepens downwards, then heaps of ash
 * with crystals and blocks in them, and a ragged lower edge. Each heap is built from back to
 * front, so that the ash hides the roots of the crystals and the blocks lie on the ash. One height
 * curve places both the ash and the blocks.
 */
#include "foot_heaps.h"

#include "weathering.h"

namespace {

constexpr rgba slope = mix(mix(linen[3], khaki[4], 0.4), wool[2], 0.3), shaded = mix(slope, wool[1], 0.5),
               ripple = mix(slope, wool[1], 0.75), bright = mix(slope, linen[4], 0.3), crest = mix(linen[4], wool[3], 0.2),
               fallen_stone = mix(stone[3], wool[3], 0.3);

// A parabola: the full `high` in the middle and nothing at `half_width`, so halfway out 0.75 of it
// is left. With the 2 taken off it can fall below zero near the ends, where drift() finds no rows
// to fill and scatter_blocks() takes 0 instead.
double rise_of(const canvas& c, const foot_heap& heap, int x)
{
    const double along = (x - heap.x) / heap.half_width;
    return heap.high * (1 - along * along) + 3.5 * hills(x, 0, 6, c.seed() + 62) - 2;
}

// Wind has driven the ash into a heap, and ripples run over it.
void drift(canvas& c, const foot_heap& heap)
{
    const auto& [middle, half_width, highest] = heap;
    const int h = c.height();
    const auto tone_at = [&](int x, int y, int top) {
        if (y == top && x < middle + half_width * 0.4)
            return crest;
        if ((y - top + int(5 * hills(x, 0, 12, c.seed() + 66))) % 6 == 5 && hills(x, y, 7, c.seed() + 67) > 0.5)
            return ripple;
        const double light = (middle - x) / half_width - 0.9 * (y - top) / highest + 1.1 * hills(x, y * 2, 9, c.seed() + 63);
        return light > 0.7 ? bright : light > 0.3 ? slope : shaded;
    };
    for (int x = int(middle - half_width); x < middle + half_width; ++x) {
        const int top = h - int(rise_of(c, heap, x));
        for (int y = top; y < h; ++y)
            c.set(x, y, tone_at(x, y, top));
    }
}

// Blocks that have fallen from the wall, with a lit top.
void scatter_blocks(canvas& c, const foot_heap& heap)
{
    for (int i = 0; i < int(heap.half_width / 4); ++i) {
        const double size = c.random(2.5, 6), x = heap.x + heap.half_width * c.random(-0.85, 0.85), flat = size * 0.5;
        const double y = c.height() - 2 - size - c.random(0, 0.6) * std::max(0.0, rise_of(c, heap, int(x)));
        c.polygon({{x - size, y + size}, {x - size, y}, {x + size, y - 1}, {x + size, y + size}}, mix(fallen_stone, ink, 0.5));
        c.polygon({{x - size, y + 1}, {x - flat, y - flat}, {x + size + 1, y - flat - 1}, {x + size, y + 1}},
            mix(fallen_stone, stone[5], 0.5));
    }
}

}

void settle(canvas& c, int highest, const std::vector<foot_heap>& heaps)
{
    constexpr rgba shade = mix(wool[0], ink, 0.4);
    constexpr int steps = 4;
    const int w = c.width(), h = c.height();
    // The division is of whole numbers, so the shade has four even bands: for `highest` 40 the
    // strength is 0.15 in the first ten rows and 0.6 in the last ten.
    for (int y = h - highest; y < h; ++y)
        for (int x = 0; x < w; ++x)
            c.tint(x, y, shade, 0.15 * (1 + steps * (y - h + highest) / highest));
    for (const foot_heap& heap : heaps) {
        const double size = heap.high * c.random(0.9, 1.3);
        const int aside = int(heap.half_width * c.random(-0.4, 0.4));
        crystal_cluster(c, heap.x + aside, h - int(heap.high * 0.5), size);
        drift(c, heap);
        scatter_blocks(c, heap);
    }
    // This comes last, since it bites through shade and heaps alike.
    for (int x = 0; x < w; ++x) {
        const int uneven = int(7 * hills(x, 0, 13, c.seed() + 64) + 3 * hills(x, 0, 4, c.seed() + 65)) - 3;
        if (uneven > 0)
            c.erase(x, h - uneven, 1, uneven);
    }
}
