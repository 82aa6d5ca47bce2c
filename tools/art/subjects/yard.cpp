// What stands about outdoors: barrels, lamps, barriers, rubble, wood, signs.

#include "album.h"
#include "flames.h"
#include "growth.h"
#include "ironwork.h"
#include "masonry.h"
#include "weathering.h"

namespace {

void barrel(canvas& c, int x, int foot, const ramp& colours, int height = 17, int width = 13)
{
    c.tube(x, foot - height, width, height, colours, 1, 5);
    c.disk(x + width / 2.0, foot - height + 0.5, width / 2.0, 2.6, colours[5]);
    c.disk(x + width / 2.0, foot - height + 0.5, width / 2.0 - 1.5, 1.6, colours[2]);
    for (const int band : {height / 3, height * 2 / 3})
        c.tube(x, foot - band, width, 1, colours, 1, 3);
}

constexpr int fire_frames = 12;

void burning_barrel(canvas& c, int frame)
{
    barrel(c, 1, 23, rust, 15, 14);
    for (const int x : {4, 8, 11})
        c.box(x, 15 + x % 3, 1, 3, fire[4 + (x + frame / 2) % 3 / 2]);  // holes that glow
    c.outline();
    c.disk(8, 8.6, 5.4, 2, fire[3]);
    flames(c, 8, 10, 8.4, frame, fire_frames);
}

void campfire(canvas& c, int frame)
{
    for (int i = 0; i < 7; ++i)
        c.disk(8 + std::cos(i * 0.9) * 6.2, 12 + std::sin(i * 0.9) * 2.6, 1.9, 1.6, stone[3 + (i > 3)]);
    c.line(3, 13, 12, 10, bark[3], 2);
    c.line(4, 10, 13, 13, bark[2], 2);
    c.outline();
    flames(c, 8, 13, 7.8, frame, fire_frames);
}

// A mast with one or two arms.
void street_lamp(canvas& c, int x, std::initializer_list<int> arms, bool lit, const ramp& colours = steel)
{
    const int h = c.height();
    c.box(x, 6, 2, h - 8, colours[4]);
    c.box(x + 1, 6, 1, h - 8, colours[2]);
    c.box(x - 1, h - 8, 4, 7, colours[3]);
    c.box(x - 1, h - 8, 1, 7, colours[5]);
    for (const int arm : arms) {
        c.line(x, 7, x + arm, 3, colours[4]);
        c.box(x + arm - 3, 2, 7, 2, colours[5]);
        c.box(x + arm - 2, 4, 5, 1, lit ? lamp[6] : steel[2]);
    }
    c.outline(colours[0]);
}

void slab(canvas& c, int x, int y, int w, int top, int height, const ramp& colours)
{
    c.each(x, y, w, top, [&](int i, int j) { return colours[speck(i / 3, j / 2, c.seed()) < 0.12 ? 4 : 5]; });
    c.each(x, y + top, w, height, [&](int i, int j) {
        return colours[(j - y - top > height - 3 ? 2 : 3) - (i > x + w - 3) + (speck(i / 3, j / 2, c.seed() + 1) < 0.06)];
    });
    c.box(x, y, w, 1, colours[6]);
}

// One piece of rubble, drawn by itself and given an edge.
template <typename Draw> void piece(canvas& c, const ramp& colours, Draw draw)
{
    canvas one(c.width(), c.height(), c.seed());
    draw(one);
    one.outline(colours[0]);
    c.draw(one, 0, 0);
}

// A slab that lies or leans; its corners run clockwise. The edges that face us are `thick` px high, and it ends in bars after
// `broken`.
void plate(canvas& c, const std::vector<spot>& top, int thick, const ramp& colours, int broken = -1)
{
    piece(c, colours, [&](canvas& one) {
        const auto corner = [&](std::size_t i) { return top[i % top.size()]; };
        if (broken >= 0)
            for (int i = 1; i < 4; ++i) {
                const spot a = corner(std::size_t(broken)), b = corner(std::size_t(broken) + 1),
                           back = corner(std::size_t(broken) + 2);
                const double x = a.x + (b.x - a.x) * i / 4, y = a.y + (b.y - a.y) * i / 4 + 1,
                             long_side = std::hypot(b.x - back.x, b.y - back.y);
                const double reach = 3 + i % 2 * 2;
                one.line(x, y, x + (b.x - back.x) / long_side * reach, y + (b.y - back.y) / long_side * reach - i % 2, rust[4]);
            }
        for (std::size_t i = 0; i < top.size(); ++i)
            if (const spot a = corner(i), b = corner(i + 1); b.x < a.x)
                one.polygon({a, b, {b.x, b.y + thick}, {a.x, a.y + thick}}, colours[b.y < a.y ? 3 : 2]);
        one.polygon(top, colours[5]);
        for (int y = 0; y < one.height(); ++y)
            for (int x = 0; x < one.width(); ++x)
                if (one.get(x, y) == colours[5] && speck(x / 3, y / 2, one.seed()) < 0.16)
                    one.set(x, y, colours[4]);
    });
}

// The stump of a pillar, with its bars.
void pillar(canvas& c, int x, int foot, int width, int height, const ramp& colours)
{
    piece(c, colours, [&](canvas& one) {
        for (int i = 0; i < 3; ++i)
            one.line(x + 2 + i * (width - 4) / 2, foot - height, x + 1 + i * (width - 3) / 2 + (i == 2) * 2,
                foot - height - 7 + i % 2 * 2, rust[4]);
        for (int i = 0; i < width; ++i) {
            const int bitten = int(5 * hills(x + i, 0, 3, one.seed()));
            one.box(x + i, foot - height + bitten, 1, height - bitten, colours[i == 0 ? 4 : i > width * 2 / 3 ? 2 : 3]);
            one.box(x + i, foot - height + bitten - 2, 1, 3, colours[5]);
        }
    });
}

// A ring of a well or a drain, standing or lying.
void ring(canvas& c, int x, int foot, int width, int height, const ramp& colours, bool lying)
{
    piece(c, colours, [&](canvas& one) {
        one.tube(x, foot - height, width - lying * height / 4, height, colours, 2, 5, !lying);
        const spot mouth =
            lying ? spot{x + width - height / 4.0, foot - height / 2.0} : spot{x + width / 2.0, double(foot - height)};
        const double rx = lying ? height / 4.0 : width / 2.0, ry = lying ? height / 2.0 : width / 4.0;
        one.disk(mouth.x, mouth.y, rx, ry, colours[lying ? 4 : 5]);
        one.disk(mouth.x, mouth.y, rx - 1.4, ry - 1.4, ink);
        if (!lying)
            one.box(x, foot - height / 2, width, 1, colours[1]);
    });
}

// Part of a flight of stairs.
void stairs(canvas& c, int x, int foot, int width, int steps, const ramp& colours)
{
    piece(c, colours, [&](canvas& one) {
        for (int i = 0; i < steps; ++i) {
            const int left = x + i * width / steps, wide = width / steps + 1, up = (i + 1) * 3;
            one.box(left, foot - up - 5, wide, 6, colours[5]);
            one.box(left, foot - up, wide, up, colours[i == steps - 1 ? 2 : 3]);
            one.box(left, foot - up - 5, 1, up + 4, colours[6 - (i == 0)]);
        }
    });
}

// What still stands of a wall: it broke along its joints. It is highest at `peak`, from 0 at its left to 1 at its right end.
void wall_stump(canvas& c, int x, int foot, int width, int height, double peak, const ramp& colours, bool hole = false)
{
    const double steep = std::min(0.75, width / 32.0);  // a narrow one hides the ground that it blocks
    piece(c, colours, [&, wall = bricks(colours, c.seed())](canvas& one) {
        for (int i = 0; i < width; ++i) {
            const double fall = std::abs(double(i / 3 * 3) / width - peak);
            const int up = std::max(3, int(height * (1 - steep * fall) - 10 * steep * hills(i / 3 * 3, 0, 5, c.seed()))) / 3 * 3;
            one.each(x + i, foot - up, 1, up, [&](int u, int v) { return wall(u, v - foot + 30); });
            one.box(x + i, foot - up - 3, 1, 3, colours[speck(i / 3, 0, c.seed()) < 0.3 ? 4 : 5]);
        }
        if (hole) {
            one.box(x + width / 2 - 4, foot - height / 2 - 2, 8, 8, ink);
            one.box(x + width / 2 - 5, foot - height / 2 - 3, 10, 2, linen[3]);
        }
    });
}

// Single bricks in a heap; they come in the order in which they hide each other.
void loose_bricks(canvas& c, double middle, int foot, int width, int height, const ramp& colours)
{
    for (int y = foot - height; y <= foot - 4; y += 2) {
        const double reach =
            width / 2.0 * std::pow(std::clamp(double(y - foot + height + 3) / height, 0.0, 1.0), width < 16 ? 0.15 : 0.5);
        for (double x = middle - reach; x < middle + reach - 4; x += c.random(4, 7)) {
            const int left = int(x), up = y + c.random_whole(-1, 1), wide = c.random_whole(3, 6), tone = c.random_whole(-1, 0);
            c.box(left - 1, up, wide + 2, 5, colours[0]);
            c.box(left, up, wide, 2, colours[5 + tone]);
            c.box(left, up + 2, wide, 2, colours[3 + tone]);
        }
    }
}

void age(canvas& c, const ramp& colours)
{
    for (int y = 0; y < c.height(); ++y)
        for (int x = 0; x < c.width(); ++x)
            if (c.get(x, y) != ink && c.get(x, y) != colours[0]) {
                const bool mossy = clouds(x, y, 9, c.seed()) > 0.62;
                c.tint(x, y, mossy ? moss[3] : khaki[2], mossy ? 0.7 : 0.2);
            }
}

void crumbs(canvas& c, const ramp& colours)
{
    for (int i = 0; i < c.width() / 4; ++i)
        c.box(c.random_whole(1, c.width() - 4), c.height() - 4 + i % 2, 2 + i % 2, 2, colours[3 + i % 3]);
}

constexpr int rubble_frames = 8;

// Concrete comes from blocks of flats: slabs, pillars, stairs, rings of drains. It radiates, since crystals grow in it.
void concrete_rubble(canvas& c, int frame)
{
    const int w = c.width(), h = c.height(), foot = h - 1;
    const ramp& s = stone;
    crumbs(c, s);
    if (w > h)
        switch (frame) {
        case 0: plate(c, {{2, 8}, {20, 2}, {29, 7}, {11, 13}}, 5, s, 0); break;
        case 1: ring(c, 3, foot - 1, 25, 15, s, true); break;
        case 2:
            plate(c, {{13, 3}, {19, 2}, {29, 12}, {23, 14}}, 4, s);
            plate(c, {{2, 12}, {13, 2}, {18, 4}, {9, 14}}, 4, s, 1);
            break;
        case 3: stairs(c, 2, foot - 1, 26, 4, s); break;
        case 4:
            plate(c, {{2, 6}, {26, 4}, {28, 10}, {4, 12}}, 6, s, 1);
            for (int x = 7; x < 26; x += 6)  // a hollow floor slab
                c.disk(x, 14.5 - x / 13, 1.9, 1.9, ink);
            break;
        case 5:
            pillar(c, 19, foot - 1, 9, 11, s);
            plate(c, {{2, 10}, {15, 7}, {21, 11}, {7, 14}}, 4, s);
            break;
        case 6: plate(c, {{3, 3}, {14, 5}, {29, 4}, {27, 11}, {16, 10}, {2, 12}}, 5, s); break;
        default:
            plate(c, {{10, 2}, {29, 6}, {26, 11}, {7, 7}}, 4, s, 0);
            plate(c, {{2, 10}, {12, 9}, {16, 13}, {4, 14}}, 4, s);
            break;
        }
    else if (w < 20)
        switch (frame) {
        case 0: plate(c, {{3, 6}, {9, 3}, {13, 21}, {6, 24}}, 6, s, 0); break;
        case 1: ring(c, 1, foot - 1, 13, 19, s, false); break;
        case 2: pillar(c, 3, foot - 1, 10, 20, s); break;
        case 3:
            plate(c, {{4, 4}, {12, 3}, {13, 11}, {5, 13}}, 6, s, 0);
            plate(c, {{1, 15}, {9, 14}, {12, 22}, {3, 24}}, 6, s);
            break;
        case 4:
            plate(c, {{6, 4}, {13, 6}, {11, 16}, {4, 14}}, 5, s, 0);
            plate(c, {{2, 17}, {10, 14}, {14, 22}, {5, 26}}, 4, s);
            break;
        case 5: plate(c, {{2, 5}, {7, 3}, {13, 5}, {11, 14}, {14, 24}, {3, 25}, {5, 13}}, 5, s); break;
        case 6:
            pillar(c, 6, foot - 6, 8, 17, s);
            plate(c, {{1, 20}, {9, 18}, {13, 23}, {4, 26}}, 4, s);
            break;
        default: plate(c, {{8, 3}, {13, 5}, {8, 24}, {2, 22}}, 6, s, 0); break;
        }
    else
        switch (frame) {
        case 0:
            pillar(c, 20, 25, 9, 15, s);
            plate(c, {{3, 20}, {19, 11}, {29, 22}, {13, 32}}, 5, s, 0);
            plate(c, {{2, 34}, {15, 31}, {20, 39}, {6, 42}}, 4, s);
            break;
        case 1:
            plate(c, {{4, 8}, {26, 5}, {29, 17}, {7, 21}}, 5, s, 0);
            ring(c, 3, foot - 1, 25, 19, s, true);
            break;
        case 2:
            stairs(c, 3, 31, 24, 5, s);
            plate(c, {{2, 32}, {21, 28}, {29, 37}, {10, 42}}, 4, s, 1);
            break;
        case 3:  // a wall with a window, and what lay behind it
            plate(c, {{3, 11}, {10, 7}, {29, 9}, {29, 13}, {3, 14}}, 22, s);
            c.box(9, 18, 13, 10, ink);
            c.box(9, 18, 13, 1, s[1]);
            c.line(15, 19, 15, 27, linen[3]);
            plate(c, {{8, 34}, {27, 32}, {29, 38}, {12, 42}}, 4, s, 1);
            break;
        case 4:
            plate(c, {{8, 6}, {15, 4}, {27, 26}, {19, 30}}, 5, s, 0);
            plate(c, {{21, 10}, {27, 13}, {11, 37}, {4, 33}}, 5, s, 0);
            plate(c, {{12, 36}, {25, 33}, {29, 39}, {16, 42}}, 4, s);
            break;
        case 5:
            ring(c, 14, 28, 15, 15, s, false);
            plate(c, {{2, 24}, {13, 20}, {27, 33}, {14, 41}}, 5, s, 0);
            break;
        case 6:
            for (int i = 0; i < 4; ++i)  // floors that fell onto each other
                plate(c,
                    {{3.0 + i % 2 * 2, 31.0 - i * 8}, {24.0 + i % 2 * 3, 27.0 - i * 8}, {29.0 - i % 3, 34.0 - i * 8},
                        {7.0 + i % 3, 39.0 - i * 8}},
                    5, s, i % 2);
            break;
        default:
            pillar(c, 4, 29, 9, 19, s);
            pillar(c, 19, 33, 9, 12, s);
            plate(c, {{3, 32}, {24, 30}, {29, 37}, {8, 41}}, 5, s, 1);
            break;
        }
    age(c, s);
    if (frame % 2 == 0)
        crystal_cluster(c, w * c.random(0.35, 0.65), h - (w > h ? 6 : 9), w > h ? 11 : w < 20 ? 12 : 18);
    c.outline(s[0]);
}

void brick_rubble(canvas& c, int frame)
{
    const int w = c.width(), h = c.height(), foot = h - 2;
    const double peak = std::array{0.0, 1.0, 0.4, 0.8}[std::size_t(frame % 4)];
    crumbs(c, brick);
    switch (frame) {
    case 0:
    case 1: wall_stump(c, 2, foot, w - 4, h - 5, peak, brick, w > 20 && h > 20); break;
    case 2: loose_bricks(c, w / 2.0, foot + 1, w - 4, h - 4, brick); break;
    case 3:
        wall_stump(c, w / 3, foot - 3, w * 2 / 3 - 2, h - 8, 1, brick);
        loose_bricks(c, w * 0.4, foot + 1, w * 3 / 4, h * 2 / 3, brick);
        break;
    case 4:
        wall_stump(c, 2, foot - 3, w / 2, h - 8, 0, brick);
        loose_bricks(c, w * 0.6, foot + 1, w * 3 / 4, h / 2, brick);
        break;
    case 5:  // a piece of wall that fell on its face
        if (w > h)
            plate(c, {{3, 6}, {22, 3}, {29, 8}, {25, 13}, {8, 13}}, 4, brick);
        else
            plate(c, {{3, 6}, {w - 7.0, 3}, {w - 3.0, h * 0.5}, {w - 5.0, h - 8.0}, {2, h - 9.0}}, 4, brick);
        c.each(0, 0, w, h, [&](int x, int y) {
            return c.get(x, y) == brick[5] && ((y + x / 7) % 3 == 0 || (x + y / 3 % 2 * 3) % 6 == 0) ? brick[3] : clear;
        });
        break;
    case 6: wall_stump(c, 2, foot, w - 4, h - 8, 0.5, brick); break;
    default: loose_bricks(c, w * 0.5, foot + 1, w - 2, h - 6, brick); break;
    }
    age(c, brick);
    c.outline(brick[0]);
}

// Skips and cargo boxes that have stood outside for years. Maps scatter hundreds of them, so they are dull, and no two have the
// same outline.
void wrecked_container(canvas& c, int frame)
{
    const ramp& colours = *std::array{&olive, &paint, &brick, &steel, &khaki, &leather, &wool, &rust}[std::size_t(frame)];
    const int w = c.width(), h = c.height(), foot = h - 2, lid = h / 3;
    const auto sheet = [&](int x, int y, int light) {
        if (y > h - 3 - 5 * hills(x, 0, 4, c.seed() + 2))
            return moss[2];
        return hills(x, y, 6, c.seed() + 3) > 0.62 ? rust[std::max(light - 1, 1)] : colours[light];
    };
    // A box whose upper edge runs from `left` to `right` px below the top, open or with a lid.
    const auto box = [&](int from, int to, double left, double right, bool open, int slant = 0) {
        c.each(from, 1, to - from, foot, [&](int x, int y) {
            const double down = y - left - (right - left) * (x - from) / (to - from);
            const int inward = slant * std::max(0.0, down - lid) / (h - lid);
            if (down < 0 || x < from + inward || x >= to - inward)
                return clear;
            if (down < lid && open && down > 1.5 && down < lid - 2 && x > from + 1 && x < to - 3)
                return down < 4 ? ink : hills(x, y, 3, c.seed()) > 0.55 ? moss[3] : colours[1];
            return sheet(x, y,
                down < lid                           ? (down < 1 || down > lid - 1.5 ? 5 : 4)
                    : down < lid + 1.5 || x > to - 4 ? 1
                    : x % 4 < 2                      ? 3
                                                     : 2);
        });
    };
    switch (frame) {
    case 0:  // its door has swung out
        box(1, w - 8, 3, 2, false);
        c.each(w - 9, lid + 1, 7, foot - lid - 1,
            [&](int x, int y) { return y < lid + 1 + (x - w + 9) / 2 ? clear : sheet(x, y, y < lid + 4 ? 5 : 3); });
        c.box(w - 14, lid + 4, 5, foot - lid - 8, colours[1]);
        break;
    case 1:  // a skip with slanting ends
        box(1, w - 1, h * 0.3, h * 0.3, true, w / 6);
        break;
    case 2:  // one end has sunk into the ground
        box(1, w - 1, 1, h * 0.45, false);
        break;
    case 3:  // full of what nobody fetched
        for (int i = 0; i < w / 4; ++i) {
            const int x = c.random_whole(4, w - 11), y = lid - 1 - int(std::sin(3.14 * x / w) * h / 6) + c.random_whole(0, 3);
            cuboid(c, x, y + 4, c.random_whole(4, 8), 3, 3, *std::array{&bark, &stone, &leather, &earth}[std::size_t(i % 4)], 4);
        }
        c.each(2, lid - 1, w - 4, foot - lid + 1, [&](int x, int y) {
            return sheet(x, y, y == lid - 1 ? 5 : x > w - 5 ? 1 : x % 4 < 2 ? 3 : 2);
        });
        break;
    case 4:  // torn apart
        box(1, w * 5 / 9, 2, 5, false);
        box(w * 5 / 9 + 1, w - 1, h * 0.42, h * 0.35, true);
        break;
    case 5:  // its lid stands open
        box(2, w - 2, h * 0.28, h * 0.28, true);
        c.each(3, 1, w - 7, int(h * 0.3),
            [&](int x, int y) { return y < 1 + (x > w / 2) * 2 ? clear : sheet(x, y, y < 4 ? 4 : 2); });
        break;
    case 6:  // on its side: one looks into it
        box(1, w - 1, 4, 2, false);
        c.each(4, lid + 4, w - 10, foot - lid - 6, [&](int x, int y) { return y < lid + 7 ? ink : colours[x % 4 < 2 ? 1 : 0]; });
        c.each(5, foot - 5, w - 12, 4, [&](int x, int y) { return hills(x, y, 4, c.seed()) > 0.45 ? moss[3] : earth[2]; });
        break;
    default:  // a shrub has taken it
        box(1, w - 1, h * 0.4, h * 0.25, true, w / 12);
        foliage(c,
            {{w * 0.3, h * 0.32, w * 0.16, h * 0.17}, {w * 0.52, h * 0.24, w * 0.17, h * 0.2},
                {w * 0.7, h * 0.36, w * 0.13, h * 0.14}},
            moss, 0.2, 0.8);
        break;
    }
    c.outline(colours[0]);
}

void log_pile(canvas& c, bool lying)
{
    const int w = c.width(), h = c.height();
    if (lying) {
        for (int row = 0; row < 4; ++row) {
            c.tube(2 + row * 3, h - 9 - row * 7, w - 9 - row * 6, 8, bark, 1, 4, false);
            c.disk(w - 7 - row * 3, h - 5 - row * 7, 3, 4, wood[5]);
            c.disk(w - 7 - row * 3, h - 5 - row * 7, 1.6, 2.3, wood[3]);
        }
    } else {
        for (int x = 2; x + 9 < w; x += 9)
            c.each(x, 4, 9, h - 12, [&](int i, int) { return bark[std::array{2, 4, 4, 3, 3, 3, 2, 2, 1}[std::size_t(i - x)]]; });
        for (int row = 0; row < 2; ++row)
            for (int x = 6 - row; x + 3 < w; x += 9) {
                c.disk(x + 0.5, h - 6 - row * 7, 4, 4, wood[5]);
                c.disk(x + 0.5, h - 6 - row * 7, 2.4, 2.4, wood[4]);
                c.disk(x + 0.5, h - 6 - row * 7, 1, 1, wood[2]);
            }
    }
    c.outline(bark[0]);
}

void barrier(canvas& c, bool across)
{
    const int w = c.width(), h = c.height();
    if (across)
        slab(c, 1, h - 17, w - 2, 4, 12, stone);
    else
        slab(c, 3, 2, w - 6, h - 12, 9, stone);
    for (int x = 3; x < w - 4; x += 8)
        if (across)
            c.box(x, h - 10, 4, 3, crimson[3]);
    c.outline(stone[0]);
}

void bench(canvas& c, const ramp& colours)
{
    const int w = c.width(), h = c.height();
    for (const int x : {3, w - 6})
        c.box(x, h - 8, 2, 7, steel[3]);
    for (int y = 0; y < 3; ++y)
        c.box(1, h - 18 + y * 3, w - 2, 2, colours[4 - (y == 2)]);
    c.box(1, h - 9, w - 2, 2, colours[5]);
    c.box(1, h - 7, w - 2, 1, colours[2]);
    c.outline(colours[0]);
}

void wheelie_bin(canvas& c, const ramp& colours)
{
    const int w = c.width(), h = c.height();
    side_box(c, 1, 6, w - 2, h - 9, colours);
    c.box(0, 3, w, 3, colours[5]);
    c.box(0, 6, w, 1, colours[1]);
    for (int x = 6; x < w - 4; x += 7)
        c.box(x, 9, 1, h - 14, colours[2]);
    for (const int x : {3, w - 6})
        c.disk(x + 1.5, h - 2.5, 2, 2, ink);
    c.outline();
}

}

void yard(album& art)
{
    art.draw("s_barrel", burning_barrel);
    art.draw("s_stick", campfire);
    art.draw("s_falo_1", campfire);
    art.draw("s_barile_red", [](canvas& c, int) {
        barrel(c, 1, 23, crimson, 18, 14);
        c.outline();
    });
    art.draw("s_bidone_metal", [](canvas& c, int) {
        barrel(c, 1, 23, steel, 18, 14);
        c.outline();
    });
    art.draw("s_bidone_wood", [](canvas& c, int) {
        barrel(c, 1, 23, wood, 18, 14);
        c.outline();
    });
    art.draw("s_bidone_piccolo", [](canvas& c, int) {
        barrel(c, 1, 15, paint, 11, 10);
        c.outline();
    });
    art.draw("s_lampione1", [](canvas& c, int) { street_lamp(c, 4, {6}, true, wood); });
    art.draw("s_lampione_2", [](canvas& c, int) { street_lamp(c, 4, {6}, true); });
    art.draw("s_streetlight_l", [](canvas& c, int) { street_lamp(c, 17, {-12}, false); });
    art.draw("s_streetlight_r", [](canvas& c, int) { street_lamp(c, 5, {12}, false); });
    art.draw("s_streetlight_double", [](canvas& c, int) { street_lamp(c, 19, {-14, 14}, false); });

    for (const std::string size : {"16x32", "32x16", "32x48"})
        art.draw("s_concrete_" + size, concrete_rubble).count(rubble_frames);
    for (const std::string size : {"1x2", "2x1", "2x2"})
        art.draw("s_brick_" + size, brick_rubble).count(rubble_frames);
    for (const std::string size : {"big", "small"})
        art.draw("s_container_distrutto_" + size, wrecked_container).count(8);

    art.draw("s_wood_pile_orizzontale", [](canvas& c, int) { log_pile(c, true); });
    art.draw("s_wood_pile_verticale", [](canvas& c, int) { log_pile(c, false); });
    art.draw("s_legna", [](canvas& c, int) { log_pile(c, false); });
    art.draw("s_sawmill_tronco_verticale", [](canvas& c, int) { log_pile(c, false); });
    for (const std::string side : {"sx", "dx"})
        art.draw("s_barrier_" + side, [](canvas& c, int) { barrier(c, true); });
    for (const std::string side : {"su", "giu"})
        art.draw("s_barrier_" + side, [](canvas& c, int) { barrier(c, false); });

    art.draw("s_panchina", [](canvas& c, int) { bench(c, wood); });
    art.draw("s_panchina_wood", [](canvas& c, int) { bench(c, wood); });
    art.draw("s_bench_metallic_green", [](canvas& c, int) { bench(c, moss); });
    art.draw("s_bench_metallic_grey", [](canvas& c, int) { bench(c, steel); });
    art.draw("s_cassonetto", [](canvas& c, int) { wheelie_bin(c, moss); });
    art.draw("s_recycle_bin", [](canvas& c, int) { wheelie_bin(c, blue); });
    art.draw("s_cono", [](canvas& c, int) {
        c.polygon({{4, 1}, {6, 1}, {8.4, 10}, {1.6, 10}}, rust[4]);
        c.box(3, 5, 4, 2, linen[6]);
        c.box(1, 10, 8, 1, rust[3]);
        c.outline();
    });
    art.draw("s_fire_hydrant", [](canvas& c, int) {
        barrel(c, 3, 15, crimson, 10, 6);
        c.disk(6, 5, 3, 2.4, crimson[5]);
        c.box(1, 8, 10, 3, crimson[4]);
        c.outline();
    });
    art.draw("s_postal_letter", [](canvas& c, int) {
        side_box(c, 1, 3, 12, 12, blue);
        c.box(1, 2, 12, 2, blue[5]);
        c.box(3, 6, 8, 1, ink);
        c.box(3, 15, 2, 4, steel[3]);
        c.box(9, 15, 2, 4, steel[2]);
        c.outline();
    });
}
