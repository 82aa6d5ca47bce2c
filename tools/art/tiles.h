#pragma once
// Functions that draw tile sets.

#include "canvas.h"

// A seamless surface of one cell: `marks` are tufts of a few pixels in a neighbouring tone.
inline rgba surface(int x, int y, rgba base, rgba light, rgba dark, std::uint32_t seed, double marks = 0.1)
{
    const int i = (x % cell + cell) % cell, j = (y % cell + cell) % cell;
    const auto mark = [&](int a, int b) { return speck((a + cell) % cell, (b + cell) % cell, seed); };
    if (mark(i, j) < marks || mark(i - 1, j) < marks * 0.7)
        return light;
    if (mark(i, j) > 1 - marks || mark(i + 1, j) > 1 - marks * 0.7)
        return dark;
    return base;
}

// A tile for one frame of a set whose frames are a square of `side` cells. `colour` gets a pixel's place in the tile, then its
// place in the square.
template <typename Colour> canvas patterned_tile(int frame, int side, Colour colour)
{
    canvas c(cell, cell);
    c.each(0, 0, cell, cell, [&](int x, int y) { return colour(x, y, frame % side * cell + x, frame / side % side * cell + y); });
    return c;
}

inline void place(canvas& set, int tile, const canvas& picture)
{
    set.draw(picture, tile % 32 * picture.width(), tile / 32 * picture.height());
}
