// Trees and bushes of the forest, bare, dead, fallen and under snow. Every frame is another tree.

#include "album.h"
#include "growth.h"

namespace {

void spruce(canvas& c, double width, int top)
{
    trunk(c, 32, 78, 60, 6, 0, bark, 1, 4);
    needles(c, 32, top, 73, width, pine, 6);
}

void scots_pine(canvas& c, double lean, double size)
{
    trunk(c, 32, 78, 18, 6, lean, rust, 1, 4);
    trunk(c, 32, 78, 50, 6, lean * 0.2, bark, 1, 4);
    const double x = 32 + lean;
    c.line(x, 34, x - 13, 27, bark[2], 2);
    c.line(x, 30, x + 12, 24, bark[2], 2);
    foliage(c, {{x + 13 * size, 25, 9 * size, 6}, {x - 13 * size, 27, 10 * size, 6}, {x + 5, 18, 13 * size, 8}, {x - 6, 13, 12 * size, 8}, {x + 2, 8, 8 * size, 5}}, pine, 0.16, 0.95);
}

void silver_birch(canvas& c, double lean, double size)
{
    trunk(c, 32, 78, 14, 5, lean, linen, 2, 6);
    for (int y = 20; y < 76; y += 4) {
        const double t = (78 - y) / 64.0;
        c.box(int(32 + lean * t * t) - 2 + int(speck(y, 1, c.seed()) * 3), y, 2, 1 + int(speck(y, 2, c.seed()) * 2), bark[0]);
    }
    const double x = 32 + lean;
    foliage(c, {{x + 9, 40, 8 * size, 9}, {x - 11, 38, 9 * size, 10}, {x + 12, 27, 10 * size, 10}, {x - 9, 24, 12 * size, 11}, {x + 2, 14, 12 * size, 10}}, birch, 0.16, 0.85);
}

void oak(canvas& c, double size)
{
    trunk(c, 32, 78, 38, 9, 1, bark, 1, 4);
    c.line(32, 50, 20, 38, bark[2], 3);
    c.line(33, 50, 45, 37, bark[1], 3);
    foliage(c, {{46, 40, 12 * size, 10}, {18, 40, 13 * size, 10}, {48, 25, 12 * size, 12}, {17, 25, 13 * size, 12}, {32, 32, 16 * size, 13}, {32, 16, 17 * size, 12}}, moss, 0.16, 0.9);
}

void draw_tree(canvas& c, int frame)
{
    switch (frame) {
    case 0: spruce(c, 22, 3); break;
    case 1: spruce(c, 18, 10); break;
    case 2: spruce(c, 24, 0); break;
    case 3: scots_pine(c, 3, 1); break;
    case 4: scots_pine(c, -4, 0.9); break;
    case 5: silver_birch(c, 3, 1); break;
    case 6: silver_birch(c, -3, 0.85); break;
    default: oak(c, 1); break;
    }
    c.outline(pine[0]);
}

}

void trees(album& art)
{
    art.draw("s_tree", draw_tree);
}
