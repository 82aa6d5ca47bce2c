#include "outskirts_tiles.h"

#include "weathering.h"

namespace {

constexpr int cell = 16;

rgba sewage(int x, int y)
{
    const rgba slime = mix(water[3], olive[2], 0.3);
    const int crest = (x + y / 4 * 7) % cell;
    if (crest < 5 && y % 8 == 2 - (crest > 0 && crest < 4))
        return mix(slime, water[6], 0.45);
    return y % 4 == 3 && crest > 7 ? mix(slime, water[0], 0.5) : slime;
}

// Slats over two beams, for one who walks along x.
rgba duckboard(int x, int y)
{
    const int slat = x / 4, from = 1 + slat % 2, to = 13 + slat * 3 % 2;
    if (y < from || y > to)
        return clear;
    if (x % 4 == 3)
        return y == 4 || y == 11 ? bark[2] : bark[0];
    return y == to ? bark[1] : mix(bark[4], khaki[3 + slat % 2], 0.5);
}

rgba track(int x, int y)
{
    if (y == 3 || y == 12)
        return steel[4];
    if (y == 4 || y == 13)
        return rust[2];
    return x % 8 < 3 ? bark[x % 8 == 2 ? 1 : 3] : clear;
}

rgba marking(int x, int y) { return y > 6 && y < 9 && speck(x / 3, y, 4) > 0.15 ? with_alpha(brass[4], 170) : clear; }

rgba raw_flesh(int x, int y)
{
    const double out = std::hypot(x - 7.5, y - 7.5) / 8, vein = std::abs(hills(x, y, 5, 6) - 0.5);
    if (out + 0.7 * hills(x, y, 3, 5) < 0.75)
        return flesh[speck(x / 2, y / 2, 7) < 0.3 ? 3 : 2];
    return out < 1 && vein < 0.06 ? blood[2] : clear;
}

canvas tile_of(rgba (*colour)(int, int))
{
    canvas c(cell, cell);
    c.each(0, 0, cell, cell, colour);
    return c;
}

}

std::vector<std::pair<int, canvas>> outskirts_tiles()
{
    return {{105, tile_of(sewage)}, {800, tile_of(duckboard)}, {801, tile_of(duckboard).turned(3)}, {802, tile_of(track)},
        {803, tile_of(marking)}, {804, tile_of(marking).turned(1)}, {805, tile_of(raw_flesh)}};
}
