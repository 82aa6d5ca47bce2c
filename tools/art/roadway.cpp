/*
 * Gives the distance of a point from the middle line of a road, and puts the pieces for the
 * different ways into one row of tiles. A painter passed to draw_ways can use from_middle with the
 * ways it is given.
 */
#include "roadway.h"

#include "album.h"
#include "tiles.h"

#include <algorithm>
#include <cmath>

double from_middle(double x, double y, unsigned ways)
{
    const double u = x - 48, v = y - 48;
    switch (ways) {
    // A bend is a quarter circle of radius 48 around the corner between its two ways, so it meets
    // both edges at their middle, where a straight road arrives.
    case go_right | go_down: return std::abs(std::hypot(x - 96, y - 96) - 48);
    case go_left | go_down: return std::abs(std::hypot(x, y - 96) - 48);
    case go_right | go_up: return std::abs(std::hypot(x - 96, y) - 48);
    case go_left | go_up: return std::abs(std::hypot(x, y) - 48);
    default: break;
    }
    // The centre alone gives a round end; each open way adds a half-line from it. At (80, 50) a
    // road to the right is 2 px away, but without that way it is about 32.
    double d = std::hypot(u, v);
    if (ways & go_right && u >= 0)
        d = std::min(d, std::abs(v));
    if (ways & go_left && u <= 0)
        d = std::min(d, std::abs(v));
    if (ways & go_down && v >= 0)
        d = std::min(d, std::abs(u));
    if (ways & go_up && v <= 0)
        d = std::min(d, std::abs(u));
    return d;
}

canvas draw_ways(const std::function<canvas(unsigned ways, int variant)>& draw)
{
    struct numbered {
        int tile;
        unsigned ways;
        int variant;
    };
    constexpr numbered tiles[] = {{1, go_left | go_right, 0}, {2, go_right | go_down, 0}, {3, go_left | go_down, 0}, {4, 15, 0},
        {5, go_up | go_down, 0}, {6, go_right | go_up, 0}, {7, go_left | go_up, 0}, {8, go_up | go_down | go_right, 0},
        {9, go_up | go_left | go_right, 0}, {10, go_down | go_left | go_right, 0}, {11, go_up | go_down | go_left, 0},
        {12, go_left | go_right, 1}, {13, go_left | go_right, 2}, {14, go_up | go_down, 1}, {15, go_up | go_down, 2}};
    // Numbers begin at 1, so the row has one more place than there are pieces, and place 0 gets
    // none.
    canvas set((std::size(tiles) + 1) * piece_of_road, piece_of_road);
    in_parallel(std::size(tiles), [&](std::size_t i) { place(set, tiles[i].tile, draw(tiles[i].ways, tiles[i].variant)); });
    return set;
}
