#include "outskirts_tiles.h"

#include "weathering.h"

#include <array>

namespace {

rgba sewage(int x, int y)
{
    const rgba slime = mix(water[3], olive[2], 0.3);
    const int crest = (x + y / 4 * 7) % cell;
    if (crest < 5 && y % 8 == 2 - (crest > 0 && crest < 4))
        return mix(slime, water[6], 0.45);
    return y % 4 == 3 && crest > 7 ? mix(slime, water[0], 0.5) : slime;
}

// Weathered slats over two beams, for one who walks along x. They differ little, since each tile is like the next.
rgba duckboard(int x, int y)
{
    constexpr ramp boards = faded(faded(bark, khaki, 0.4), stone, 0.12);
    constexpr std::array from{1, 2, 1, 2}, to{14, 13, 14, 14};
    const auto slat = std::size_t(x / 4);
    if (y < from[slat] || y > to[slat])
        return clear;
    if (x % 4 == 3)
        return boards[y == 4 || y == 11 ? 1 : 0];
    const bool is_worn = y > 3 + x / 4 % 2 && y < 11 + x / 4 % 2, is_lit = x % 4 == 0;  // by feet, along the middle
    const rgba tone = is_worn ? mix(boards[3], boards[4], 0.35) : mix(boards[2], boards[3], 0.5);
    return y == to[slat] ? boards[1] : is_lit ? mix(tone, boards[5], 0.12) : tone;
}

// Sleepers and rails on gravel, whose edges are ragged.
rgba track(int x, int y)
{
    constexpr rgba gravel = mix(earth[2], stone[2], 0.4);
    if (y == 3 || y == 12)
        return steel[4];
    if (y == 4 || y == 13)
        return rust[2];
    if (x % 8 < 3 && y > 0)
        return bark[x % 8 == 2 ? 1 : 3];
    if (std::min(y, cell - 1 - y) < 1 + int(2 * speck(x / 2, y / 8, 5)))
        return with_alpha(gravel, 90);
    const double pebble = speck(x / 2, y, 6);
    return pebble > 0.8 ? mix(gravel, stone[4], 0.4) : pebble < 0.16 ? moss[3] : with_alpha(gravel, 225);
}

rgba marking(int x, int y) { return y > 6 && y < 9 && speck(x / 3, y, 4) > 0.15 ? with_alpha(brass[4], 170) : clear; }

// Low swellings, where the veins that the game draws on the ground meet.
rgba raw_flesh(int x, int y)
{
    struct swelling {
        double x, y, size;
    };
    constexpr swelling swellings[] = {{6.5, 6.5, 4.6}, {11.5, 10, 3}, {4.5, 11.5, 2.2}, {12, 4.5, 1.6}};
    constexpr rgba shade = hex(0x2e141c), body = hex(0x68292f), lit = hex(0x8c4640);  // as dark as the veins look there
    rgba tone = clear;
    for (const auto& [middle_x, middle_y, size] : swellings) {
        const double across = x - middle_x, down = (y - middle_y) * 1.25;
        if (std::hypot(across, down) < size)
            tone = std::hypot(across + size * 0.3, down + size * 0.35) < size * 0.42 ? lit : body;
        else if (std::hypot(across - 1, down - 1) < size && !tone.a)
            tone = shade;
    }
    return tone;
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
