// What the market has left on a square: the dark places where stalls stood, their awnings, a pallet and spilt apples.

#include "album.h"
#include "weathering.h"

#include <array>

namespace market_stalls {

namespace {

// Rain and sun never got there, so the slabs have kept their colour. It is half a stall.
void place_of_a_stall(canvas& c)
{
    constexpr rgba unbleached = mix(stone[1], blue[2], 0.3);
    c.each(0, 2, c.width(), c.height() - 4, [&](int x, int y) {
        const int from_rim = std::min(y - 2, c.height() - 3 - y);
        return from_rim < 2 && hills(x, y, 4, c.seed()) > 0.55 ? clear : with_alpha(unbleached, from_rim < 2 ? 50 : 85);
    });
}

// It has come down flat, still stretched on its frame. The scalloped hem lies to the front, and one corner has torn off.
void awning(canvas& c, const ramp& stripes)
{
    constexpr int left = 1, top = 3, wide = 28, high = 15, stripe = 4, hem = 4;
    c.line(left + 2, top + 1, left, top + high + 3, wood[3]);
    c.line(left + wide - 3, top + 1, left + wide, top + high + 3, wood[2]);
    c.each(left, top, wide, high + 1, [&](int x, int y) {
        const int u = x - left, v = y - top;
        const bool is_cut = u % stripe == 0 && v >= high - 1;
        if (is_cut || u + v < 3 || (wide - u) + 1.4 * (high - v) < 10)
            return clear;
        const ramp& own = u / stripe % 2 ? stripes : linen;
        return v == high ? mix(own[1], stone[1], 0.5) : own[v == 0 ? 5 : v >= high - hem ? (v == high - hem ? 1 : 3) : 4];
    });
}

void pallet(canvas& c)
{
    for (int plank = 0; plank < 4; ++plank) {
        const int y = 4 + plank * 4, left = 4 + int(3 * speck(plank, 1, c.seed()));
        c.box(left, y + 2, 22, 1, wood[1]);
        c.box(left, y, 22, 2, wood[3]);
        c.box(left, y, 22 - plank * 3, 1, wood[4]);
    }
    c.box(7, 4, 2, 14, wood[2]);
    c.box(21, 4, 2, 14, wood[2]);
}

void spilt_apples(canvas& c)
{
    for (int i = 0; i < 19; ++i) {
        const double far = c.random() * c.random(0.3, 1), angle = c.random(0, 6.28);
        const int x = int(15 + 12 * far * std::cos(angle)), y = int(12 + 8 * far * std::sin(angle));
        const ramp& colours = i % 3 ? crimson : brass;
        c.box(x, y + 1, 3, 2, colours[2]);
        c.box(x, y, 2, 2, colours[4]);
    }
}

}

void draw(album& art)
{
    art.draw("s_floor_market", [](canvas& c, int frame) {
        constexpr std::array<const ramp*, 3> awnings{&crimson, &paint, &brass};
        switch (frame) {
        case 0: return place_of_a_stall(c);
        case 1: return pallet(c);
        case 2: return spilt_apples(c);
        default: return awning(c, *awnings[std::size_t(frame - 3)]);
        }
    });
}

}
