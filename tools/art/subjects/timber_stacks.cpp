// Trunks that the camp's sawyers have left. No two stacks beside each other are alike: one is high, one half sawn up, one
// covered, and one has slid apart.

#include "album.h"
#include "growth.h"
#include "weathering.h"

namespace timber_stacks {

namespace {

// Paints piles of felled trunks, one arrangement for each frame of a single sprite. Each painter
// passes a list of trunks to stack, which places them by row with top_of_row and draws them with
// trunk_lying. Moss, flowers, a saw or a cover then go on top, mostly placed from the same row
// heights so that they stay on the wood if the canvas changes. The outline comes last, in draw.
constexpr int thick = 8, rise = 7;  // of a trunk, and from one row to the next

constexpr ramp spruce = faded(bark, wood, 0.35), peeled = faded(wood, khaki, 0.35), white_bark = faded(linen, stone, 0.25),
               grey_bark = faded(bark, stone, 0.4), tarpaulin = faded(blue, steel, 0.3);

void end_of_trunk(canvas& c, double x, double y)
{
    c.disk(x, y, 3, 4, wood[3]);
    c.disk(x - 0.3, y - 0.3, 2.5, 3.4, wood[6]);
    c.disk(x, y, 1.5, 2, wood[5]);
    c.set(int(x), int(y), wood[3]);
}

// A trunk that lies from `left` to `right`, where one sees its sawn end.
void trunk_lying(canvas& c, int left, int right, int top, const ramp& colours)
{
    // One step of light for each row of a trunk, from the lit back to the shaded belly, so it
    // needs as many entries as a trunk is thick.
    constexpr std::array light{6, 5, 5, 4, 3, 3, 2, 1};
    const std::uint32_t seed = c.seed() + std::uint32_t(top);
    // Birch is recognised by the colours themselves, so an equal copy of the ramp counts too.
    const bool is_birch = colours.steps == white_bark.steps;
    c.each(left, top, right - left - 2, thick, [&](int x, int y) {
        const int row = y - top;
        if (x == left && (row == 0 || row == thick - 1))
            return clear;
        // Dividing x stretches each speck into a dash, 3 wide on birch and 7 wide on other bark.
        // The seed includes the height, so that rows differ.
        const double cut = speck(x / (is_birch ? 3 : 7), y, seed);
        if (is_birch)
            return cut < 0.13 && row > 0 ? bark[1] : colours[light[std::size_t(row)]];
        return colours[light[std::size_t(row)] - (cut < 0.2) + (cut > 0.92)];
    });
    end_of_trunk(c, right - 3, top + thick / 2.0);
    c.box(left + 1, top + thick - 1, right - left - 5, 1, bark[0]);
}

// Row 0 is the lowest and leaves one pixel free beneath it. On a canvas 48 high the rows start at
// 39, 32, 25 and so on; each overlaps the one below by a pixel.
int top_of_row(const canvas& c, int row) { return c.height() - thick - 1 - row * rise; }

struct trunk_of_stack {
    int row, left, right;
};
void stack(canvas& c, std::initializer_list<trunk_of_stack> trunks, const ramp& colours)
{
    // Lower rows have to be listed first, so that the dark underside of a trunk covers the lit top
    // of the one beneath.
    for (const auto& [row, left, right] : trunks)
        trunk_lying(c, left, right, top_of_row(c, row), colours);
}

void cushions(canvas& c, const std::vector<clump>& clumps) { foliage(c, clumps, faded(moss, birch, 0.4), 0.3, 0.95); }

void high_stack(canvas& c)
{
    stack(c, {{0, 1, 63}, {1, 3, 59}, {2, 8, 57}, {3, 10, 52}}, spruce);
    cushions(c, {{16, 8, 7, 2.6}, {9, 15, 4, 2.4}});
}

// The saw still stands in the trunk, and its dust lies below.
void half_sawn(canvas& c)
{
    stack(c, {{0, 1, 63}, {1, 5, 60}}, peeled);
    const int top = top_of_row(c, 1);
    c.line(36, top, 36, top + thick - 1, bark[0]);
    // Rows 2 to 6 are the blade, with a bright back, and row 7 has a tooth at every other column,
    // already inside the trunk.
    c.each(27, top - 6, 20, 8, [&](int x, int y) {
        const int row = y - top + 6;
        return row == 7 ? (x % 2 ? steel[2] : clear) : row > 1 ? steel[row == 2 ? 6 : 5] : clear;
    });
    for (const int handle : {26, 46})
        c.box(handle, top - 10, 2, 9, rust[4]);
    // The value grows sideways and upwards from the foot of the cut, which gives a heap; the speck
    // frays its edge.
    c.each(24, c.height() - 9, 26, 8, [&](int x, int y) {
        const double out = std::abs(x - 37) / 12.0 + (c.height() - 1 - y) / 8.0;
        return out < 0.9 + 0.3 * speck(x, y, 3) ? (speck(x, y, 4) < 0.3 ? brass[5] : wood[6]) : clear;
    });
}

void birches(canvas& c)
{
    stack(c, {{0, 1, 63}, {1, 2, 55}, {2, 9, 61}}, white_bark);
    foliage(c, {{14, top_of_row(c, 2) - 1.0, 6, 3.6}, {6, top_of_row(c, 1) - 1.0, 4, 3}}, birch, 0.3, 0.95);  // from its roots
}

void slid_apart(canvas& c)
{
    stack(c, {{0, 1, 63}, {1, 1, 44}, {2, 4, 38}}, spruce);
    // It is built column by column because trunk_lying only draws level ones. It sinks one row
    // every two columns, from 8 to 25, so its sawn end is centred at 25 + 4 = 29.
    for (int step = 0; step < 36; ++step) {  // one leans against the others
        const int x = 26 + step, y = 8 + step / 2;
        for (int down = 0; down < thick; ++down)
            c.set(x, y + down, down == thick - 1 ? bark[0] : spruce[down < 1 ? 6 : down < 4 ? 5 : 3]);
    }
    end_of_trunk(c, 60, 29);
}

void old_stack(canvas& c)
{
    stack(c, {{0, 1, 63}, {1, 6, 58}, {2, 18, 50}}, grey_bark);
    cushions(c,
        {{24, top_of_row(c, 2) + 1.0, 9, 3}, {38, top_of_row(c, 2) + 1.0, 8, 2.6}, {10, top_of_row(c, 1) + 1.0, 6, 3},
            {54, top_of_row(c, 1) + 2.0, 4, 2.6}, {4, top_of_row(c, 0) + 2.0, 3, 3}});
    // The third row only starts at 18, so the flowers at 9 and 13 stand on the second.
    for (const int x : {20, 26, 31, 40, 44, 9, 13})
        flower(c, x, x < 15 ? top_of_row(c, 1) : top_of_row(c, 2), linen[5], linen[6], 2);
    for (const auto& [x, y] : {spot{30, 25}, {34, 26}, {46, 18}}) {  // tinder fungi
        c.disk(x, y, 2.6, 1.4, brass[5]);
        c.box(int(x) - 2, int(y) + 1, 4, 1, rust[3]);
    }
}

void covered(canvas& c)
{
    stack(c, {{0, 1, 63}, {1, 3, 60}, {2, 7, 57}, {3, 12, 50}}, spruce);
    const int top = top_of_row(c, 3) - 1;
    c.each(4, top, 38, 27, [&](int x, int y) {
        // The hem waves and rises to the right beyond column 34, while the left edge moves
        // outwards further down, as the pile widens.
        const double hem = top + 18 + 4 * hills(x, 0, 7, 5) - std::max(0, x - 34) * 1.2;
        if (y > hem || x < 11 - (y - top) * 0.32)
            return clear;
        const int fold = (x + y / 3) % 9;
        return tarpaulin[(y < top + 2 ? 6 : y > hem - 1 ? 2 : fold == 0 ? 3 : fold < 4 ? 5 : 4)];
    });
    for (const int rope : {14, 33})
        c.line(rope, top, rope - 3, c.height() - 4, khaki[6]);
}

}

void draw(album& art)
{
    // The frame is the index, so the sprite may have no more frames than there are entries here.
    static constexpr std::array stacks{high_stack, half_sawn, birches, slid_apart, old_stack, covered};
    art.draw("s_wood_pile_orizzontale", [](canvas& c, int frame) {
        stacks[std::size_t(frame)](c);
        c.outline(bark[0]);
    });
}

}
