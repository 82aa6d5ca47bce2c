// Trees that the zone has killed. Every frame is another one; the first two also stand in the boot video.

#include "album.h"
#include "growth.h"
#include "weathering.h"

namespace {

constexpr double middle = 24;
constexpr int foot = 62;

struct stem {
    const ramp& colours;
    double width;
    int top;
    double lean = 0;

    spot at(int y) const
    {
        const double up = double(foot - y) / (foot - top);
        return {middle + lean * up * up, double(y)};
    }
};

void stand(canvas& c, const stem& s)
{
    const bool pale = &s.colours == &linen;
    trunk(c, middle, foot, s.top, s.width, s.lean, s.colours, pale ? 2 : 1, pale ? 5 : 4);
}

struct bough_at {
    int y;
    bough shape;
};

void grow(canvas& c, const stem& s, std::initializer_list<bough_at> boughs)
{
    for (const bough_at& b : boughs)
        bare_bough(c, s.at(b.y), b.shape, s.colours);
    stand(c, s);
}

// Stubs of dry boughs that hang on both sides.
void dead_spruce(canvas& c, const ramp& colours, int top, double lean)
{
    const stem s{colours, 4, top, lean};
    for (int y = top + 3; y < 50; y += 3) {
        const double down = double(y - top) / (50 - top), reach = (2 + 9 * down) * c.random(0.35, 1);
        for (const int way : {-1, 1})
            if (c.random() < 0.75)
                bare_bough(c, s.at(y), {way < 0 ? 3.5 : -0.36, reach * c.random(0.6, 1.1), 1, way * 0.5}, colours, false);
    }
    stand(c, s);
}

void birch_marks(canvas& c)
{
    for (int y = 14; y < foot - 2; y += 3)
        for (int x = 14; x < 34; ++x)
            if (c.get(x, y) == linen[5] && speck(x / 2, y, c.seed()) < 0.4)
                c.box(x, y, 2, 1, bark[1]);
}

void overgrow(canvas& c, int from, int to, const ramp& colours, double share)
{
    const canvas bare = c;
    c.each(8, from, 32, to - from, [&](int x, int y) {
        const double light = 0.62 - (x - middle) * 0.05 + 0.2 * (speck(x / 2, y / 2, c.seed() + 2) - 0.5);
        const bool near = bare.filled(x, y) || (bare.filled(x - 1, y) && bare.filled(x - 2, y))
            || (bare.filled(x + 1, y) && bare.filled(x + 2, y));
        return near && hills(x, y, 4, c.seed() + 1) < share ? colours.at(light) : clear;
    });
}

void hang(canvas& c, rgba colour, double share, int longest)
{
    const canvas before = c;
    for (int x = 2; x < 46; ++x)
        for (int y = 8; y < 44; ++y)
            if (before.filled(x, y) && !before.filled(x, y + 1) && std::abs(x - middle) > 5 && speck(x, y, c.seed() + 5) < share)
                c.line(x, y + 1, x, y + c.random_whole(2, longest), colour);
}

void draw_dead_tree(canvas& c, int frame)
{
    constexpr double up = 1.57;
    switch (frame) {
    case 0:
        return grow(c, {bark, 7, 32, 1},
            {{41, {2.7, 18, 3, -0.8}}, {44, {0.4, 17, 2.6, 0.8}}, {34, {2.25, 24, 3, -0.4}}, {33, {0.85, 24, 3, 0.5}},
                {33, {1.6, 20, 2.4, 0}}});
    case 1:
        return grow(c, {bark, 7, 28, -3},
            {{45, {0.45, 18, 2.6, 0.7}}, {38, {2.8, 16, 2.6, -0.8}}, {29, {1.0, 22, 3, -0.3}}, {29, {2.2, 19, 2.6, 0.3}}});
    case 2: {  // struck by lightning
        const stem s{bark, 8, 26, 1};
        grow(c, s, {{44, {0.5, 15, 2.6, 0.7}}});
        c.polygon({{22, 28}, {21, 12}, {25, 26}}, bark[4]);
        c.polygon({{25, 28}, {28, 18}, {28, 30}}, bark[2]);
        return c.line(25, 26, 24, 50, ink, 2);
    }
    case 3:
        grow(c, {linen, 6, 24, 3},
            {{42, {2.5, 17, 2, -0.5}}, {36, {0.6, 17, 2, 0.5}}, {25, {2.0, 20, 2.4, -0.2}}, {25, {0.9, 20, 2.4, 0.3}}});
        return birch_marks(c);
    case 4: return dead_spruce(c, bark, 6, 3);
    case 5:  // the wind has always come from one side
        return grow(c, {khaki, 6, 30, 8},
            {{44, {0.3, 11, 2, 0.5}}, {37, {0.5, 14, 2, -0.2}}, {31, {0.7, 16, 3, -0.5}}, {30, {1.3, 15, 2, -0.8}}});
    case 6:  // cut back to its head every few years, until nobody came
        grow(c, {bark, 9, 38, -1},
            {{39, {2.8, 10, 1.6, -0.9}}, {38, {2.35, 16, 1.6, -0.5}}, {37, {1.9, 20, 1.6, -0.2}}, {37, {up, 22, 1.6, 0}},
                {37, {1.2, 19, 1.6, 0.2}}, {38, {0.8, 16, 1.6, 0.5}}, {39, {0.35, 10, 1.6, 0.9}}});
        return c.ball(middle - 1, 39, 6, 4, bark, 0.25, 0.75, 0.2);
    case 7: {  // snapped, and its crown hangs by the bark
        const stem s{bark, 7, 30, 0};
        bare_bough(c, {27, 30}, {-0.75, 22, 4, -0.5}, bark);
        stand(c, s);
        c.polygon({{21, 32}, {22, 23}, {24, 30}}, bark[5]);
        return c.polygon({{23, 32}, {26, 26}, {27, 32}}, bark[3]);
    }
    case 8:  // two stems from one root
        for (const double way : {-1, 1}) {
            const spot fork = bare_bough(c, {middle + way, 56}, {1.57 - way * 0.4, 22, 6, way * 0.3}, khaki, false);
            bare_bough(c, fork, {1.57 - way * 0.8, 18, 2.6, way * 0.6}, khaki);
            bare_bough(c, fork, {1.57 + way * 0.1, 20, 2.6, 0}, khaki);
        }
        return trunk(c, middle, foot, 54, 8, 0, khaki, 1, 4);
    case 9:  // bearded with lichen
        grow(c, {bark, 6, 30, -4},
            {{40, {0.35, 16, 2.6, 0.3}}, {34, {2.9, 15, 2.6, -0.3}}, {30, {2.0, 14, 2.6, 0}}, {30, {1.0, 17, 2.6, -0.6}}});
        return hang(c, mix(moss[4], linen[3], 0.3), 0.4, 7);
    case 10: {  // hollow
        grow(c, {khaki, 10, 36, 0}, {{41, {2.6, 17, 3, -0.9}}, {39, {0.6, 18, 3, 0.6}}});
        c.polygon({{19, 37}, {21, 28}, {24, 34}, {27, 30}, {29, 38}}, khaki[3]);
        c.disk(24, 49, 2.6, 4.4, khaki[0]);
        return c.line(21, 46, 21, 52, khaki[5]);
    }
    case 11:
        grow(c, {linen, 4, 14, -3},
            {{34, {2.3, 9, 1.4, -0.3}}, {28, {0.9, 10, 1.4, 0.4}}, {21, {2.2, 9, 1.4, -0.4}}, {15, {1.2, 10, 1.6, 0}},
                {15, {2.0, 9, 1.4, 0}}});
        return birch_marks(c);
    case 12:  // burnt
        grow(c, {bark, 7, 20, 2}, {{38, {0.7, 9, 3, 0.3}}, {30, {2.4, 10, 3, -0.3}}, {21, {1.3, 8, 3, 0}}});
        for (int step = 1; step < 7; ++step)
            c.recolour(bark[step], mix(ink, stone[step], 0.5));
        return;
    case 13:  // the last leaves
        grow(c, {bark, 6, 32, 2},
            {{42, {2.6, 16, 2.4, -0.6}}, {39, {0.5, 17, 2.4, 0.7}}, {33, {2.1, 21, 2.4, -0.2}}, {33, {1.0, 20, 2.4, 0.2}}});
        return c.each(2, 6, 44, 40, [&](int x, int y) {
            return c.filled(x, y + 1) && std::abs(x - middle) + (50 - y) > 14 && speck(x / 2, y / 2, 9) < 0.13 ? rust[4 + x % 2]
                                                                                                               : clear;
        });
    case 14:  // ivy has outlived it
        grow(c, {bark, 6, 18, 1}, {{32, {2.4, 10, 2, -0.5}}, {26, {0.7, 11, 2, 0.5}}, {19, {1.8, 9, 2, 0}}});
        return overgrow(c, 26, 61, moss, 0.62);
    case 15: {  // a pine: a bare pole with a flat top
        grow(c, {rust, 5, 14, -2},
            {{24, {2.9, 9, 1.6, -0.4}}, {19, {0.2, 12, 2, 0.6}}, {16, {2.7, 13, 2, -0.7}}, {15, {1.0, 9, 2, -0.8}},
                {15, {1.9, 8, 1.6, 0.6}}});
        return c.recolour(rust, bark);
    }
    case 16: {  // fungi
        grow(c, {bark, 8, 24, 1}, {{36, {2.5, 9, 2.4, -0.6}}});
        c.polygon({{20, 26}, {23, 15}, {24, 22}, {27, 18}, {28, 27}}, bark[3]);
        for (const spot at : {spot{17, 40}, {18, 46}, {27, 34}, {27, 43}, {28, 51}}) {
            c.box(int(at.x), int(at.y), 5, 2, khaki[5]);
            c.box(int(at.x) + 1, int(at.y) + 2, 3, 1, khaki[2]);
        }
        return;
    }
    case 17: return dead_spruce(c, linen, 16, -4);
    case 18:  // it fell against nothing and stayed that way
        return grow(c, {bark, 6, 28, -14},
            {{42, {1.2, 15, 2, 0.3}}, {36, {1.6, 16, 2, 0.2}}, {29, {2.6, 8, 2, -0.5}}, {29, {1.8, 12, 2.4, -0.2}}});
    case 19:
        return grow(c, {khaki, 8, 40, 1},
            {{45, {2.95, 21, 3, -1.0}}, {45, {0.2, 21, 3, 1.0}}, {41, {2.3, 26, 3, -0.5}}, {41, {0.85, 26, 3, 0.5}},
                {41, {up, 26, 3, 0}}});
    case 20: {  // bent by snow when it was young
        const spot bow = bare_bough(c, {24, 58}, {1.9, 30, 6, -1.1}, bark, false);
        bare_bough(c, bow, {0.7, 24, 3, -1.4}, bark);
        bare_bough(c, bow, {1.5, 11, 2, 0.3}, bark);
        return trunk(c, middle, foot, 54, 6, 0, bark, 1, 4);
    }
    case 21:
        grow(c, {linen, 6, 40, -2}, {{46, {0.5, 22, 2.4, 0.9}}, {41, {2.5, 28, 3, -0.8}}, {41, {1.4, 32, 3, 0.1}}});
        return birch_marks(c);
    case 22: {  // an old nest
        grow(c, {bark, 6, 30, 0},
            {{42, {2.7, 15, 2, -0.7}}, {39, {0.5, 14, 2, 0.7}}, {31, {2.3, 22, 3, -0.4}}, {31, {0.85, 22, 3, 0.4}}});
        c.ball(24, 25, 6, 3, khaki, 0.15, 0.6, 0.6);
        for (int i = 0; i < 5; ++i)
            c.line(18 + i * 3, 24 - i % 2, 16 + i * 4, 21 + i % 3, khaki[i % 2 ? 2 : 4]);
        return;
    }
    default: return dead_spruce(c, khaki, 26, 2);
    }
}
constexpr int kinds = 24;

}

void dead_trees(album& art)
{
    const auto drawing = [](bool snowy) {
        return [=](canvas& c, int frame) {
            draw_dead_tree(c, frame);
            if (snowy)
                c.snow_cover(1);
            c.outline(bark[0]);
        };
    };
    art.draw("s_tree_dead", drawing(false)).count(kinds);
    art.draw("s_tree_dead_snow", drawing(true)).count(kinds);
}
