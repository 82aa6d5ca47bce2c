/*
 * Plants a wood of single tree pictures on a square tile and then answers lookups from it.
 * `draw_top` paints one tree, `extent` measures it, and `plant` lays 126 of them over each other,
 * keeping for a pixel the colour and reach of the tree seen there. `treetop_at` wraps a position
 * into the tile.
 */
#include "woodland.h"

#include "growth.h"

#include <vector>

namespace {

constexpr int period = woodland_period;
constexpr int width = 52, height = 76;  // of the picture of a tree

// Firs for the most part. `kind` runs from 0 to 1, and the rare ones lie at its end.
canvas draw_top(std::uint32_t seed, double kind, bool dying)
{
    constexpr int middle = width / 2, foot = height - 2;
    constexpr ramp leaves = faded(pine, moss, 0.5), withered = faded(pine, bark, 0.5),
                   dry = faded(faded(bark, rust, 0.3), pine, 0.25);
    canvas c(width, height, seed);
    const double size = c.random(0.6, 1.05);
    const auto fir = [&](double half_width, const ramp& colours, double gaps) {
        boughs(c, middle, foot - int(62 * size), foot, half_width * size, c.random(-3, 3), colours, gaps);
    };
    const auto crown = [&](std::vector<clump> clumps, const ramp& colours, double lightest) {
        // The clumps are laid out with the ground at 50 and shrink towards the foot: y 17 lies 33
        // px above it at size 1, and about 20 at size 0.6.
        for (clump& k : clumps)
            k = {middle + k.x * size, foot + (k.y - 50) * size, k.rx * size, k.ry * size};
        foliage(c, clumps, colours, 0.1, lightest);
    };
    // If `kind` is spread evenly, a green wood gets 74% firs, 12% crowns in pine colours, 11%
    // leafy ones and 3% withered firs; a dying one gets 50, 10, 10 and 30.
    if (kind < (dying ? 0.5 : 0.74))
        fir(18, pine, 0.12);
    else if (kind < (dying ? 0.6 : 0.86))
        crown({{12, 17, 9, 5}, {-12, 15, 10, 5}, {4, 10, 12, 6}, {-5, 6, 10, 6}, {2, 2, 7, 4}}, pine, 0.72);
    else if (kind < (dying ? 0.7 : 0.97))
        crown({{12, 24, 9, 8}, {-13, 22, 9, 8}, {9, 13, 10, 8}, {-9, 12, 10, 8}, {1, 4, 10, 7}}, leaves, 0.62);
    else
        fir(14, dying && kind < 0.9 ? dry : withered, 0.4);
    c.outline(pine[0]);
    return c;
}

// How far the filled part of a tree's picture reaches.
struct extent {
    int left = width, top = height, right = 0;

    explicit extent(const canvas& tree)
    {
        for (int y = 0; y < height; ++y)
            for (int x = 0; x < width; ++x)
                if (tree.filled(x, y)) {
                    left = std::min(left, x);
                    top = std::min(top, y);
                    right = std::max(right, x);
                }
    }
};

std::vector<treetop> plant(bool dying)
{
    constexpr int columns = 9, rows = 14;
    std::vector<treetop> wood(std::size_t(period * period), {pine[0]});
    std::vector<int> nearest(wood.size());  // how far below each pixel stands the foot of the tree that one sees there
    for (int number = 0; number < columns * rows; ++number) {
        const int column = number % columns, row = number / columns;
        const double aside = row % 2 * 0.5 + 0.7 * speck(column, row, 611), down = 0.9 * speck(column, row, 612);
        const int left = int((column + aside) * period / columns), top = int((row + down) * period / rows);
        // Steps of the golden ratio keep trees of a kind apart within a row.
        const canvas tree = draw_top(std::uint32_t(number) + 900, std::fmod(column * 0.618 + speck(row, 0, 613), 1.0), dying);
        const extent all(tree);
        for (int y = 0; y < height; ++y)
            for (int x = 0; x < width; ++x) {
                // Positions never fall below 0 here, so a plain remainder is enough to carry a
                // tree across the seam.
                const auto place = std::size_t((top + y) % period * period + (left + x) % period);
                // The tree whose foot lies farthest below this pixel stands in front, whatever the
                // order of planting: 56 px beats 26. In a tie the later tree wins.
                if (!tree.filled(x, y) || nearest[place] > height - y)
                    continue;
                nearest[place] = height - y;
                // The top 4 px are mixed with 0.25 of the dark tone, which rises to 0.9 at 38 px
                // down.
                const double gloom = std::clamp((y - all.top - 4) / 34.0, 0.0, 1.0);
                wood[place] = {mix(tree.get(x, y), pine[0], 0.25 + 0.65 * gloom), x - all.left, y - all.top, all.right - x};
            }
    }
    return wood;
}

}

const treetop& treetop_at(int x, int y, bool dying)
{
    // Both woods are planted at the first call, whichever is asked for, and last until the program
    // ends, so the returned reference stays valid.
    static const std::vector<treetop> green = plant(false), brown = plant(true);
    const auto wrapped = [](int i) { return (i % period + period) % period; };
    return (dying ? brown : green)[std::size_t(wrapped(y) * period + wrapped(x))];
}
