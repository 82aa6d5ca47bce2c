// Fences: one cell wide, a frame for each way in which a piece links to its neighbours.

#include "album.h"

#include <array>

namespace {

enum : unsigned { up = 1, down = 2, left = 4, right = 8 };
constexpr unsigned links[18] = {0, down | right, down | left, up | down, up | down | right, up | down | left, 0, up | right,
    up | left, left | right, up | left | right, down, 0, up | down | left | right, up, down | left | right, left, right};

// The piece stands on the middle of its cell, 24 px down; `height` is how tall it is.
struct fence_look {
    int height;
    void (*across)(canvas& c, int x, int width);  // from left to right
    void (*away)(canvas& c, int from, int to);    // from the back to the front, seen from its end
    void (*post)(canvas& c);
};

constexpr int foot = 25;

const fence_look wooden{15,
    [](canvas& c, int x, int width) {
        c.box(x, foot - 12, width, 2, bark[2]);
        c.box(x, foot - 5, width, 2, bark[2]);
        c.each(x, foot - 15, width, 15, [](int i, int j) {
            const int board = i / 4, inside = i % 4, top = foot - 15 + int(speck(board, 0, 1) * 3);
            if (inside == 3 || j < top || (j == top && inside != 1))
                return clear;
            return bark[inside == 0 ? 5 : j > foot - 4 ? 2 : 4 - (speck(board, 1, 1) < 0.3)];
        });
    },
    [](canvas& c, int from, int to) {
        for (int y = from; y < to; ++y) {  // of each board one sees the tip
            c.box(6, y - 14, 4, 1, bark[std::array{5, 4, 3, 1}[std::size_t(y % 4)]]);
            c.box(9, y - 14, 1, 1, bark[1]);
        }
        c.box(6, to - 14, 4, 14, bark[3]);
        c.box(6, to - 14, 1, 14, bark[4]);
        c.box(9, to - 14, 1, 14, bark[1]);
    },
    [](canvas& c) {
        c.box(6, foot - 16, 4, 17, bark[3]);
        c.box(6, foot - 16, 1, 17, bark[5]);
        c.box(9, foot - 16, 1, 17, bark[1]);
        c.box(6, foot - 17, 4, 1, bark[5]);
    }};

const fence_look concrete{18,
    [](canvas& c, int x, int width) {
        c.each(x, foot - 17, width, 17, [](int i, int j) {
            const int from_top = j - foot + 17;
            if (from_top < 2)
                return stone[6];
            const bool relief = (i / 4 + from_top / 4) % 2;
            return from_top > 13 ? stone[3] : mix(stone[relief ? 5 : 4], moss[3], hills(i, j, 5, 2) > 0.75 ? 0.4 : 0);
        });
    },
    [](canvas& c, int from, int to) {
        for (int y = from; y < to; ++y) {  // the coping, slab by slab
            const bool joint = y % 16 == 8, mossy = hills(6, y, 5, 3) > 0.7;
            c.box(6, y - 17, 4, 1, stone[joint ? 2 : 4]);
            c.box(6, y - 17, 1, 1, joint ? stone[3] : mossy ? mix(stone[4], moss[4], 0.5) : stone[5]);
            c.box(9, y - 17, 1, 1, stone[2]);
        }
        c.box(6, to - 17, 4, 17, stone[4]);
        c.box(9, to - 17, 1, 17, stone[2]);
    },
    [](canvas& c) {
        c.box(5, foot - 19, 6, 20, stone[4]);
        c.box(5, foot - 19, 1, 20, stone[6]);
        c.box(10, foot - 19, 1, 20, stone[2]);
        c.box(5, foot - 20, 6, 2, stone[6]);
    }};

// Mesh with barbed wire on top.
const fence_look military{18,
    [](canvas& c, int x, int width) {
        c.each(x, foot - 15, width, 15, [](int i, int j) {  // one light wire and one dark, to show on any ground
            return (i + j) % 4 == 0 ? steel[5] : (i - j + 64) % 4 == 0 ? steel[1] : clear;
        });
        c.box(x, foot - 16, width, 1, steel[6]);
        c.box(x, foot - 15, width, 1, rust[2]);
        c.box(x, foot - 2, width, 2, rust[2]);
        for (int i = x; i < x + width; ++i)
            c.set(i, foot - 18 - (i % 4 == 1) + (i % 4 == 3), steel[i % 4 == 1 ? 6 : 4]);
    },
    [](canvas& c, int from, int to) {
        for (int y = from; y < to; ++y) {
            c.box(7, y - 16, 3, 1, rust[1]);
            c.box(7, y - 16, 2, 1, y % 8 ? steel[5] : rust[4]);
            c.set(6 + y % 4, y - 17, steel[5]);
        }
        for (int y = to - 15; y < to; y += 2)
            c.set(7 + y / 2 % 2, y, steel[3]);
    },
    [](canvas& c) {
        c.box(7, foot - 17, 2, 18, steel[4]);
        c.box(8, foot - 17, 1, 18, steel[2]);
        c.line(8, foot - 17, 10, foot - 20, steel[5]);
    }};

void draw_fence(canvas& c, int frame, const fence_look& look)
{
    const unsigned to = links[frame];
    if (to & up)
        look.away(c, 16, foot);
    if (to & left)
        look.across(c, 0, 8);
    if (to & right)
        look.across(c, 8, 8);
    // Posts stand at ends and corners, and along the way at every other cell by themselves.
    if (to != (left | right) && to != (up | down))
        look.post(c);
    if (to & down)
        look.away(c, foot, 32);
}

}

void fences(album& art)
{
    art.draw("s_tileset_fence_wood_big", [](canvas& c, int frame) { draw_fence(c, frame, wooden); });
    art.draw("s_tileset_fence_concrete1", [](canvas& c, int frame) { draw_fence(c, frame, concrete); });
    art.draw("s_tileset_fence_military", [](canvas& c, int frame) { draw_fence(c, frame, military); });
}
