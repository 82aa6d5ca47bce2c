#pragma once
// Paving outdoors: one pattern of 32 x 32 cells, larger than a view, that repeats without a seam, cut into a frame for each cell.

#include "album.h"
#include "weathering.h"

namespace paving {

constexpr int side = 32, period = side * 16, hang = 4;

// Slabs in rows of `height`, each row moved by a third; every so often two have been cast as one.
struct slab {
    int column, row;
    int to_edge;  // px to its nearer edge on the left and above
};
inline slab slab_at(int x, int y, int width, int height)
{
    const int row = y / height, u = (x + row * width / 3) % period;
    return {u / width, row, std::min(u % width, y % height)};
}

// How much a place was walked and driven on (light and sandy), how damp it lies, and where plants have come up.
inline double worn(int x, int y) { return clouds(x, y, 64, 301, period); }
inline double damp(int x, int y) { return clouds(x, y * 2, 64, 302, period); }
inline double green(int x, int y) { return clouds(x, y, 32, 303, period); }

template <typename Colour> void lay(album& art, std::string_view name, Colour colour)
{
    art.draw(name,
           [colour](canvas& c, int frame) {
               const int left = frame % side * 16 - hang + period, top = frame / side * 16 - hang + period;
               c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
                   const int beyond = std::max({0, hang - x, x - (hang + 15), hang - y, y - (hang + 15)});
                   return beyond > 3 * hills(x, y, 4, c.seed()) ? clear : colour((left + x) % period, (top + y) % period);
               });
           })
        .count(side * side);
}

}
