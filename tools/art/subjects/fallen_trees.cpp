// Stumps, fallen trunks and dry boughs, bare and under snow.

#include "album.h"
#include "clutter.h"
#include "growth.h"
#include "overgrowth.h"

namespace fallen_trees {

namespace {

// A lying trunk from `left` to `right`, seen from its side; its right end shows the wood. It rises by `rise` to the right.
void lay_trunk(canvas& c, int left, int right, int top, int thick, double rise, const ramp& colours)
{
    const auto top_at = [&](int x) { return top - int(rise * (x - left) / (right - left) + 0.5); };
    c.each(left, 0, right - left, c.height(), [&](int x, int y) {
        const int down = y - top_at(x);
        if (down < 0 || down >= thick)
            return clear;
        const double light = std::array{0.62, 0.8, 0.66}[std::size_t(std::min(down, 2))] - 0.55 * std::max(0, down - 2) / thick;
        const bool furrow = speck((x + 2 * down) / 4, down, c.seed()) < 0.2;
        return colours.at(std::max(0.16, light - 0.17 * furrow));
    });
    const double half = thick / 2.0, y = top_at(right - 1) + half;
    if (thick < 6) {
        c.box(right - 1, int(y - half), 2, thick, wood[4]);
        return c.box(right - 1, int(y), 1, 1, wood[2]);
    }
    c.disk(right, y, half * 0.6, half, wood[4]);
    c.disk(right + 0.5, y, half * 0.4, half * 0.6, wood[2]);
    c.disk(right + 0.5, y, half * 0.25, half * 0.35, wood[3]);
}

// Roots that were torn out of the ground, with the earth between them.
void tear_roots(canvas& c, double x, double y, double size)
{
    c.each(0, 0, int(x + size), c.height(), [&](int i, int j) {
        const double out = std::hypot((i + 0.5 - x) / 0.62, j + 0.5 - y) / size + 0.5 * (hills(i, j, 3, c.seed() + 1) - 0.5);
        return out < 0.85 ? earth.at(0.5 - 0.3 * out - 0.03 * (j - y) + 0.15 * speck(i / 2, j / 2, 6)) : clear;
    });
    for (int i = 0; i < 7; ++i)
        bare_bough(c, {x, y}, {1.3 + i * 0.58, size * c.random(0.9, 1.35), 2, c.random(-0.6, 0.6)}, bark, false);
}

// Moss grows on what faces the sky between two columns, where `cover` allows.
void grow_moss(canvas& c, int left, int right, double cover)
{
    for (int x = left; x < right; ++x)
        for (int y = 0; y < c.height(); ++y)
            if (c.filled(x, y)) {
                for (int down = 0; down < 1 + int(3 * speck(x / 2, 1, c.seed())); ++down)
                    if (hills(x, 0, 5, c.seed() + 3) < cover && c.filled(x, y + down))
                        c.set(x, y + down, moss[down ? 4 : 5]);
                break;
            }
}

// Roots, bark, and the rings of the cut, at whose edge the tree tore off.
void draw_stump(canvas& c, int x, int foot, int width, int height, const ramp& colours)
{
    const int top = foot - height, left = x - width / 2;
    const double half = width / 2.0, middle = left + half;
    for (int y = top; y <= foot; ++y) {
        const int flare = std::max(0, 2 + y - foot);
        c.each(left - flare, y, width + 2 * flare, 1, [&](int i, int) {
            const double aside = (i + 0.5 - middle) / (half + flare);
            return colours[int(3.4 - 1.6 * aside - (speck(i, y / 3, c.seed()) < 0.25))];
        });
    }
    c.disk(middle, top, half, half * 0.45 + 0.5, wood[4]);
    c.disk(middle, top, half * 0.6, half * 0.25 + 0.3, wood[3]);
    c.disk(middle, top, 1, 0.6, wood[2]);
    c.line(left + width - 2, top - 1, left + width - 2, top - c.random_whole(1, 3), wood[3]);
}

// What is left of young trees: stumps, rotten wood and dry boughs.
void draw_remains(canvas& c, int frame, const ramp& colours)
{
    const double size = speck(frame, 3, 5);
    if (frame % 2) {
        draw_stump(c, 24, 28, 6 + int(6 * size), 4 + int(5 * speck(frame, 4, 5)), colours);
        if (frame == 9 || frame == 15)  // it isn't quite dead
            for (const double angle : {1.6, 1.9, 2.4})
                bare_bough(c, {18, 27}, {angle, 9, 1}, birch, false);
        return;
    }
    const int half = 7 + int(4 * size);
    if (frame % 4 == 2) {
        bare_bough(c, {24.0 - half, 26}, {0.1, 2.0 * half, 2, 0.2}, colours);
        bare_bough(c, {24.0 + half, 27}, {2.9, double(half), 2, 0.4}, colours);
        return;
    }
    // It has rotted down to three strips of bark that lie apart.
    lay_trunk(c, 24 - half, 23, 23, 2, 1, colours);
    lay_trunk(c, 21, 24 + half, 26, 2, size * 4 - 2, colours);
    lay_trunk(c, 22 - half / 2, 21 + half / 2, 28, 2, 0, colours);
    grow_moss(c, 24 - half, 24 + half, 0.4);
}

void draw_fallen_tree(canvas& c, int frame)
{
    const auto limb = [&](double x, double y, double angle, const ramp& colours) {
        bare_bough(c, {x, y}, {angle, 11, 2, 0.4}, colours);
    };
    switch (frame) {
    case 0:
        limb(27, 19, 1.2, bark);
        lay_trunk(c, 9, 42, 17, 9, 1, bark);
        tear_roots(c, 8, 20, 8);
        grow_moss(c, 13, 36, 0.62);
        for (const int x : {19, 22, 31}) {  // mushrooms
            c.box(x, 15, 3, 1, rust[5]);
            c.box(x - 1, 16, 4, 1, rust[4]);
            c.set(x + 1, 17, linen[5]);
        }
        return;
    case 1:
        limb(14, 18, 2.2, khaki);
        limb(25, 18, 1.1, khaki);
        lay_trunk(c, 5, 40, 18, 8, -1, khaki);
        return limb(33, 21, 0.9, khaki);
    case 2:  // the storm broke it, and its top lies beside it
        lay_trunk(c, 24, 43, 21, 6, -2, bark);
        for (const double way : {-1.0, 1.0})
            c.line(18 + way * 3, 25, 18 + way * 9, 28, bark[way < 0 ? 3 : 1], 2);
        trunk(c, 18, 28, 14, 11, 0, bark, 1, 4);
        c.polygon({{14, 16}, {15, 5}, {18, 15}}, wood[4]);
        c.polygon({{17, 16}, {20, 9}, {22, 16}}, wood[3]);
        return grow_moss(c, 24, 40, 0.5);
    case 3:  // broken in two
        limb(34, 17, 1.0, bark);
        lay_trunk(c, 27, 42, 17, 8, 3, bark);
        lay_trunk(c, 8, 25, 18, 8, -1, bark);
        tear_roots(c, 8, 21, 7);
        return grow_moss(c, 12, 40, 0.5);
    default: return draw_remains(c, frame, frame % 5 == 0 ? linen : frame % 3 == 1 ? khaki : bark);
    }
}

}

void draw(album& art)
{
    let_vanish(art.draw("s_tree_distrutto", dulled(draw_fallen_tree, 0.25)), 14);
    art.draw("s_tree_distrutto_snow", dulled(draw_fallen_tree, 0.25, 3));
}

}
