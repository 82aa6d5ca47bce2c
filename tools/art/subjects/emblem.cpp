// The picture that stands for the game in the desktop's task bar.

#include "album.h"

namespace emblem {

namespace {

canvas night()
{
    canvas c(32, 32);
    c.each(0, 0, 32, 32, [](int, int y) { return water[y < 10 ? 2 : y < 20 ? 3 : 4]; });
    c.disk(19, 13, 12, 12, linen[5]);
    c.disk(18, 12, 11, 11, linen[6]);
    c.frame(0, 0, 32, 32, ink);
    for (const int x : {0, 31})
        for (const int y : {0, 31})
            c.set(x, y, clear);
    return c;
}

// Hood, gas mask and scarf. Whatever matters is at least four pixels wide, so that it is still there at a quarter of the size.
canvas hunter()
{
    canvas c(32, 32);
    c.polygon({{2, 32}, {4, 27}, {9, 24}, {23, 24}, {28, 27}, {30, 32}}, khaki[2]);
    c.polygon({{15, 2}, {20, 4}, {25, 9}, {27, 17}, {26, 26}, {6, 26}, {5, 17}, {7, 9}, {11, 4}}, khaki[3]);
    c.polygon({{15, 2}, {11, 4}, {7, 9}, {5, 17}, {6, 24}, {9, 24}, {8, 17}, {10, 11}, {16, 6}}, khaki[5]);
    c.disk(16, 16.5, 8, 9, ink);
    c.disk(16, 17.5, 7, 7, gunmetal[2]);
    for (const double x : {12.5, 19.5}) {
        c.disk(x, 15.5, 3.2, 3.2, violet[3]);
        c.disk(x, 15.5, 2.5, 2.5, violet[5]);
        c.box(int(x) - 1, 14, 2, 2, violet[6]);
    }
    c.disk(16, 21.5, 3.6, 3.6, gunmetal[3]);
    c.disk(16, 21, 3, 3, gunmetal[5]);
    c.box(15, 20, 2, 2, gunmetal[1]);
    c.polygon({{5, 24}, {11, 25}, {21, 25}, {27, 24}, {28, 28}, {21, 30}, {11, 30}, {4, 28}}, lamp[4]);
    c.line(6, 24, 12, 26, lamp[5]);
    c.line(12, 26, 20, 26, lamp[5]);
    c.line(8, 28, 15, 29, lamp[3]);
    c.line(17, 29, 26, 27, lamp[3]);
    c.outline();
    return c;
}

}

void draw(album& art)
{
    canvas c = night();
    c.draw(hunter(), 0, 0);
    art.draw("s_window_icon", c.scaled(2));
}

}
