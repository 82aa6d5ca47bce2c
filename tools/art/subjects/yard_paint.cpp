// What lies on the yards of the works in large forms: signs painted with a broad roller, and heaps that have run out flat. The
// game puts both together out of small pieces and colours them (src/worldgen/ground/town/yard_composition.cpp).

#include "album.h"
#include "tiles.h"
#include "weathering.h"

namespace yard_paint {

namespace {

constexpr rgba paint_tone = mix(white, stone[4], 0.12);

// The shapes that a piece of paint may have, one after the other.
enum class piece { full, upper_left, upper_right, lower_left, lower_right, hazard, line, upright_line, count };
constexpr int variants = 4;

bool is_painted(piece shape, int x, int y)
{
    switch (shape) {
    case piece::upper_left: return x + y >= cell - 1;  // the corner that is cut off
    case piece::upper_right: return y >= x;
    case piece::lower_left: return y <= x;
    case piece::lower_right: return x + y <= cell - 1;
    case piece::hazard: return (x + y) % cell < cell / 2;
    case piece::line: return y >= 6 && y < 10;
    case piece::upright_line: return x >= 6 && x < 10;
    default: return true;
    }
}

// It has come off in a few large flakes.
void paint_piece(canvas& c, int frame)
{
    const piece shape = piece(frame / variants);
    const double loss = 0.12 + 0.07 * (frame % variants);
    c.each(0, 0, cell, cell, [&](int x, int y) {
        if (!is_painted(shape, x, y))
            return shape == piece::hazard && hills(x, y, 7, c.seed()) > loss ? with_alpha(stone[0], 150) : clear;
        return hills(x, y, 7, c.seed()) < loss ? clear : with_alpha(paint_tone, 230);
    });
}

// A blot of something that lies flat, in tones of white that the game colours. Grains have rolled on from its ragged edge, and
// the second half of the frames shows nothing but grains.
void spilled(canvas& c, int frame)
{
    constexpr int blots = 6;
    const double middle = c.width() / 2.0;
    if (frame >= blots)
        return c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
            const double in = 1 - std::hypot(x + 0.5 - middle, y + 0.5 - middle) / middle;
            const double lump = 0.5 * hills(x, y, 4, c.seed()) + 0.5 * speck((x + y % 2) / 2, y, c.seed() + 1);
            return lump < 0.12 + 0.4 * in && in > 0 ? mix(white, stone[3], speck(x / 2, y, c.seed() + 2) < 0.3 ? 0 : 0.3) : clear;
        });
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double out = std::hypot(x + 0.5 - middle, (y + 0.5 - middle) * 1.15) / middle
            + 0.55 * (hills(x, y, 7, c.seed()) - 0.5) + 0.5 * (hills(x, y, 3, c.seed() + 3) - 0.5);
        if (out > 0.66)  // the farther, the fewer
            return speck((x + y % 2) / 2, y, c.seed() + 4) < 1.5 * (0.98 - out) ? mix(white, stone[3], 0.3) : clear;
        const auto lump = [&](int i, int j) { return hills(i, j, 4, c.seed() + 1) + 0.25 * speck(i / 2, j, c.seed() + 2); };
        const double slope = lump(x + 1, y + 1) - lump(x - 1, y - 1);
        return slope > 0.3 ? white : slope < -0.34 ? mix(white, stone[1], 0.38) : mix(white, stone[3], slope < 0 ? 0.24 : 0.14);
    });
}

}

void draw(album& art)
{
    art.draw("s_floor_paint_pieces", paint_piece);
    art.draw("s_floor_spilled", spilled);
}

}
