// Trees and bushes of the forest, bare, dead, fallen and under snow. Every frame is another tree.

#include "album.h"
#include "growth.h"
#include "weathering.h"

namespace {

void spruce(canvas& c, double width, int top, double gaps = 0.16)
{
    const double lean = c.random(-7, 7) * (78 - top) / 78;
    trunk(c, 32, 78, top + 6, width > 14 ? 5 : 3, lean, bark, 1, 4);
    boughs(c, 32, top, 73, width, lean, pine, gaps);
}

void scots_pine(canvas& c, double lean, double size)
{
    trunk(c, 32, 78, 18, 6, lean, rust, 1, 4);
    trunk(c, 32, 78, 50, 6, lean * 0.2, bark, 1, 4);
    const double x = 32 + lean;
    c.line(x, 34, x - 13, 27, bark[2], 2);
    c.line(x, 30, x + 12, 24, bark[2], 2);
    foliage(c,
        {{x + 13 * size, 25, 9 * size, 6}, {x - 13 * size, 27, 10 * size, 6}, {x + 5, 18, 13 * size, 8},
            {x - 6, 13, 12 * size, 8}, {x + 2, 8, 8 * size, 5}},
        pine, 0.16, 0.95);
}

void silver_birch(canvas& c, double lean, double size)
{
    trunk(c, 32, 78, 14, 5, lean, linen, 2, 6);
    for (int y = 20; y < 76; y += 4) {
        const double t = (78 - y) / 64.0;
        c.box(int(32 + lean * t * t) - 2 + int(speck(y, 1, c.seed()) * 3), y, 2, 1 + int(speck(y, 2, c.seed()) * 2), bark[0]);
    }
    const double x = 32 + lean;
    foliage(c,
        {{x + 9, 40, 8 * size, 9}, {x - 11, 38, 9 * size, 10}, {x + 12, 27, 10 * size, 10}, {x - 9, 24, 12 * size, 11},
            {x + 2, 14, 12 * size, 10}},
        birch, 0.14, 0.72);
}

void oak(canvas& c, double size)
{
    trunk(c, 32, 78, 38, 9, 1, bark, 1, 4);
    c.line(32, 50, 20, 38, bark[2], 3);
    c.line(33, 50, 45, 37, bark[1], 3);
    foliage(c,
        {{46, 40, 12 * size, 10}, {18, 40, 13 * size, 10}, {48, 25, 12 * size, 12}, {17, 25, 13 * size, 12},
            {32, 32, 16 * size, 13}, {32, 16, 17 * size, 12}},
        moss, 0.12, 0.76);
}

// A forest has a tree on every fifth cell. Most of them are young and slim, or nobody would see the ground between the old ones.
constexpr int old_trees = 8;
enum class sapling { spruce, birch, pine };
sapling sapling_of(int frame) { return sapling(frame % 4 % 3); }

void young_tree(canvas& c, int frame)
{
    const double age = (frame - old_trees) / 24.0, lean = c.random(-2, 2), x = 32 + lean;
    switch (sapling_of(frame)) {
    case sapling::spruce: spruce(c, 7 + 5 * age, int(54 - 20 * age)); break;
    case sapling::birch: {
        const double crown = 56 - 16 * age, size = 4.2 + 2.2 * age;
        trunk(c, 32, 78, int(crown), 3, lean, linen, 2, 6);
        for (int y = int(crown) + 8; y < 76; y += 4)
            c.box(31 + int(speck(y, 1, c.seed()) * 2), y, 1, 1, bark[0]);
        foliage(c,
            {{x + size * 0.6, crown + 3, size, size}, {x - size * 0.6, crown + 1, size, size}, {x, crown - size, size, size}},
            birch, 0.14, 0.7);
        break;
    }
    case sapling::pine: {
        const double crown = 48 - 18 * age, size = 5 + 2.5 * age;
        trunk(c, 32, 78, int(crown), 3, lean, rust, 1, 4);
        c.line(x, crown + 13, x + (frame % 8 < 4 ? 4 : -4), crown + 10, bark[2]);
        foliage(c, {{x + 4, crown + 2, size, 3.6}, {x - 4, crown, size, 3.6}, {x, crown - 4, size, 4.2}}, pine, 0.16, 0.95);
        break;
    }
    }
}

void draw_tree(canvas& c, int frame)
{
    if (frame >= old_trees)
        return young_tree(c, frame);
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
}

// Nothing is left of it but the pole and the stubs of its boughs.
void snag(canvas& c, int top, const ramp& colours)
{
    const double lean = c.random(-8, 8) * (78 - top) / 70, height = 78 - top;
    for (int y = top + 4; y < 66; y += c.random_whole(3, 6)) {
        const double up = (78 - y) / height, x = 32 + lean * up * up, reach = (3 + height * 0.22 * (1 - up)) * c.random(0.5, 1.2);
        const int way = y % 2 ? 1 : -1;
        c.line(x, y, x + way * reach * 0.6, y + 2, colours[way < 0 ? 4 : 3]);
        c.line(x + way * reach * 0.6, y + 2, x + way * reach, y + c.random(-1, 4), colours[way < 0 ? 4 : 3]);
    }
    trunk(c, 32, 78, top, height > 50 ? 5 : 3, lean, colours, 2, 4);
}

void bare_crown(canvas& c, int fork, double width, const ramp& colours)
{
    const double lean = c.random(-3, 3), length = (78 - fork) * 0.8;
    trunk(c, 32, 78, fork, width, lean, colours, 2, 5);
    for (const double angle : {0.8, 1.55, 2.3})
        bare_bough(c, {32 + lean, fork + 1.0}, {angle + c.random(-0.15, 0.15), length, width > 4 ? 3.0 : 1.6}, colours);
}

constexpr int living_trees = 32;

// The same trees where the poison stands: needles rust-red, leaves fallen, and crystal between some roots.
void draw_poisoned_tree(canvas& c, int frame)
{
    const bool young = frame >= old_trees;
    if (frame == 1 || (young && frame % 8 == 3))
        snag(c, young ? 56 - frame : 8, khaki);
    else if (frame == 6 || frame == 7 || (young && frame % 8 == 1))
        bare_crown(c, young ? 58 : 42, young ? 3 : frame == 7 ? 8 : 5, frame == 7 ? khaki : linen);
    else if (frame == 0 || frame == 2)
        spruce(c, 21, 3, 0.36);
    else
        draw_tree(c, frame);
    for (int step = 0; step < 7; ++step) {
        c.recolour(pine[step], mix(rust[step], bark[step], 0.22));
        c.recolour(birch[step], mix(brass[step], khaki[step], 0.4));
    }
    if (frame == 7 || frame == 1) {
        crystal_cluster(c, 35, 77, frame == 7 ? 21 : 14);
        c.line(30, 70, 24, 78, khaki[4], 2);
        c.line(32, 73, 41, 78, khaki[3]);
    }
}

void draw_forest_tree(canvas& c, int frame)
{
    const bool lives = frame < living_trees && frame != 19 && frame != 25;  // a few have died even in the green
    if (lives)
        draw_tree(c, frame);
    else
        draw_poisoned_tree(c, frame % living_trees);
    c.outline(lives ? pine[0] : bark[0]);
}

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

void draw_fallen_tree(canvas& c, int frame)
{
    const ramp& colours = frame % 5 == 0 && frame ? linen : frame % 3 == 1 ? khaki : bark;
    const auto limb = [&](double x, double y, double angle, double length) {
        bare_bough(c, {x, y}, {angle, length, 2, 0.4}, colours);
    };
    switch (frame) {
    case 0:
        limb(27, 19, 1.2, 11);
        lay_trunk(c, 9, 42, 17, 9, 1, colours);
        tear_roots(c, 8, 20, 8);
        grow_moss(c, 13, 36, 0.62);
        for (const int x : {19, 22, 31}) {
            c.box(x, 15, 3, 1, rust[5]);
            c.box(x - 1, 16, 4, 1, rust[4]);
            c.set(x + 1, 17, linen[5]);
        }
        return;
    case 1:
        limb(14, 18, 2.2, 11);
        limb(25, 18, 1.1, 10);
        lay_trunk(c, 5, 40, 18, 8, -1, colours);
        return limb(33, 21, 0.9, 9);
    case 2:  // the storm broke it, and its top lies beside it
        lay_trunk(c, 24, 43, 21, 6, -2, bark);
        for (const double way : {-1.0, 1.0})
            c.line(18 + way * 3, 25, 18 + way * 9, 28, bark[way < 0 ? 3 : 1], 2);
        trunk(c, 18, 28, 14, 11, 0, bark, 1, 4);
        c.polygon({{14, 16}, {15, 5}, {18, 15}}, wood[4]);
        c.polygon({{17, 16}, {20, 9}, {22, 16}}, wood[3]);
        return grow_moss(c, 24, 40, 0.5);
    case 3:
        limb(34, 17, 1.0, 11);
        lay_trunk(c, 27, 42, 17, 8, 3, colours);
        lay_trunk(c, 8, 25, 18, 8, -1, colours);
        tear_roots(c, 8, 21, 7);
        return grow_moss(c, 12, 40, 0.5);
    default: break;
    }
    // What is left of young trees.
    const double size = speck(frame, 3, 5);
    if (frame % 2) {
        draw_stump(c, 24, 28, 6 + int(6 * size), 4 + int(5 * speck(frame, 4, 5)), colours);
        if (frame == 9 || frame == 15)  // it isn't quite dead
            for (const double angle : {1.6, 1.9, 2.4})
                bare_bough(c, {18, 27}, {angle, 9, 1, 0}, birch, false);
        return;
    }
    const int half = 7 + int(4 * size);
    if (frame % 4 == 2) {  // dry boughs
        bare_bough(c, {24.0 - half, 26}, {0.1, 2.0 * half, 2, 0.2}, colours);
        return limb(24.0 + half, 27, 2.9, half);
    }
    lay_trunk(c, 24 - half, 24 + half, 23, 5, size * 4 - 2, colours);
    grow_moss(c, 24 - half, 24 + half, 0.4);
    limb(22, 23, 1.1, 6);
}

// Fronds that arch out of one root, the far ones first.
void draw_fern(canvas& c, const ramp& colours)
{
    constexpr double x = 12, foot = 18;
    for (const double way : {-0.3, 0.35, -0.7, 0.75, -1.0, 1.0}) {
        const double reach = 10.5 * way, rise = 15 - 5 * std::abs(way) + c.random(-1, 1), droop = 0.9 + 0.75 * std::abs(way);
        for (double t = 0; t <= 1; t += 0.04) {
            const int u = int(x + reach * t), v = int(foot - rise * (1.9 * t - droop * t * t));
            const double light = 0.55 - 0.16 * way + 0.14 * t;
            c.set(u, v, colours.at(light));
            if (t > 0.25 && t < 0.95 && u % 2)
                for (const int leaf : {-1, 1, 2})
                    c.set(u, v + leaf, colours.at(light - 0.1 * leaf));
        }
    }
}

void draw_bush(canvas& c, int frame)
{
    const auto leaves = [&](const ramp& colours, double height) {
        foliage(c,
            {{18, 14, 4.5, 4}, {6, 14, 4.5, 4}, {12, 15, 6, 3}, {16, 17 - height * 0.6, 5, 4}, {8, 17 - height * 0.6, 5, 4},
                {12, 16 - height, 5, 4}},
            colours, 0.14, 0.8);
    };
    const auto dot = [&](const ramp& colours) {
        for (const spot at : {spot{6, 12}, {9, 8}, {13, 11}, {16, 7}, {18, 13}, {11, 15}}) {
            c.set(int(at.x), int(at.y), colours[5]);
            c.set(int(at.x), int(at.y) + 1, colours[3]);
        }
    };
    const auto twigs = [&](const ramp& colours, int count) {
        for (int i = 0; i < count; ++i)
            bare_bough(c, {12, 17}, {0.5 + 2.1 * i / (count - 1), c.random(10, 15), 1, c.random(-0.5, 0.5)}, colours);
    };
    switch (frame) {
    case 0: return leaves(pine, 9);
    case 1: leaves(pine, 8); return dot(crimson);
    case 2: twigs(bark, 5); return leaves(birch, 10);
    case 3: return draw_fern(c, moss);
    case 4: return twigs(bark, 7);
    case 5:  // wild roses
        leaves(moss, 9);
        return dot(flesh);
    case 6: return draw_fern(c, khaki);
    default: return boughs(c, 12, 3, 19, 9, 0, pine, 0.1);
    }
}

// The top catches the light, the right lies in shadow, and each face has broken into smaller ones.
void draw_rock(canvas& c, int frame)
{
    const double w = c.width() / 32.0, h = c.height() / 28.0, wobble = 3;
    const bool flat = frame == 1, tall = frame == 2, large = c.width() > 20;
    const auto at = [&](double x, double y) {
        if (flat)
            y = 28 - (28 - y) * 0.72;
        if (tall)
            x = 16 + (x - 16) * 0.78;
        return spot{(x + c.random(-wobble, wobble) / 2) * w, (y + c.random(-wobble, wobble) / 2) * h};
    };
    const auto between = [](spot a, spot b, double share) { return spot{a.x + (b.x - a.x) * share, a.y + (b.y - a.y) * share}; };
    const spot left = at(3, 13), back = at(10, 4), peak = at(20, 2.5), right = at(28, 10), ridge = at(20, 13), chin = at(9, 15.5),
               foot_left = at(3, 22), foot = at(8, 26.4), foot_middle = at(19, 26.6), foot_right = at(28, 23.5);
    c.polygon({left, chin, ridge, foot_middle, foot, foot_left}, stone[3]);
    c.polygon({right, ridge, foot_middle, foot_right}, stone[2]);
    c.polygon({left, back, peak, right, ridge, chin}, stone[4]);
    c.polygon({left, back, peak, between(peak, ridge, 0.5), between(left, chin, 0.5)}, stone[5]);
    if (!large)
        return;
    const spot notch = between(chin, foot_middle, 0.45), step = between(ridge, foot_right, 0.4);
    c.polygon({left, chin, notch, foot_left}, mix(stone[3], stone[4], 0.6));
    c.polygon({notch, foot_middle, foot}, mix(stone[2], stone[3], 0.4));
    c.polygon({step, foot_right, foot_middle}, stone[1]);
    c.polygon({back, peak, between(back, ridge, 0.4)}, mix(stone[5], stone[6], 0.45));
    c.line(left.x + 1, left.y, chin.x, chin.y, stone[5]);
    c.line(chin.x, chin.y, ridge.x, ridge.y, stone[5]);
    c.line(ridge.x, ridge.y, right.x - 1, right.y, stone[3]);
    crack(c, ridge.x - 3, ridge.y + 2, 1.8, 9, with_alpha(stone[1], 220), c.seed());
    crack(c, back.x + 4, back.y + 3, 0.9, 6, with_alpha(stone[3], 220), c.seed() + 1);
    c.each(0, 0, c.width(), int(ridge.y) + 3, [&](int x, int y) {
        const double cover = hills(x, y, 5, c.seed() + 4) + 0.3 * (speck(x / 2, y, c.seed()) - 0.5);
        return c.filled(x, y) && cover > 0.64 ? moss[cover > 0.78 ? 5 : 4 - (y > ridge.y)] : clear;
    });
    if (frame >= 4) {  // split by what grows in it
        c.line(17, 14, 14, 26, stone[0], 2);
        crystal_cluster(c, 16, 19, 17);
    }
}

// Stones one steps over: single ones, pairs, slabs and shards.
void draw_small_rock(canvas& c, int frame)
{
    const auto stone_at = [&](double x, double y, double wide, double high) {
        c.polygon({{x, y - high * 0.6}, {x + wide * 0.4, y - high}, {x + wide * 0.8, y - high * 0.9}, {x + wide, y - high * 0.4},
                      {x + wide * 0.9, y}, {x + wide * 0.1, y}},
            stone[2]);
        c.polygon({{x, y - high * 0.6}, {x + wide * 0.4, y - high * 0.4}, {x + wide * 0.45, y}, {x + wide * 0.1, y}}, stone[3]);
        c.polygon({{x, y - high * 0.6}, {x + wide * 0.4, y - high}, {x + wide * 0.8, y - high * 0.9},
                      {x + wide * 0.75, y - high * 0.45}, {x + wide * 0.4, y - high * 0.4}},
            stone[5]);
    };
    switch (frame) {
    case 4: stone_at(7, 9, 8, 7); return stone_at(1, 11, 7, 5);
    case 5:
        stone_at(1, 11, 14, 5);
        return c.each(
            2, 5, 8, 3, [&](int x, int y) { return c.filled(x, y) && hills(x, y, 3, c.seed()) > 0.4 ? moss[4] : clear; });
    case 6:
        stone_at(9, 6, 5, 4);
        stone_at(1, 8, 5, 4);
        return stone_at(7, 11, 6, 4);
    case 7:
        c.polygon({{3, 11}, {6, 1}, {9, 3}, {11, 11}}, stone[2]);
        c.polygon({{3, 11}, {6, 1}, {7, 11}}, stone[4]);
        return stone_at(9, 11, 6, 4);
    default: return draw_rock(c, frame);
    }
}

// Snow lies where the light falls; leaves are long gone.
void draw_snowy_tree(canvas& c, int frame)
{
    if (frame >= old_trees && sapling_of(frame) == sapling::birch) {
        trunk(c, 32, 78, 58, 3, 0, linen, 2, 6);
        for (const double angle : {1.1, 2.0})
            bare_bough(c, {32, 59}, {angle, 16, 1.6}, bark);
        return c.snow_cover(1, 1);
    }
    if (frame < 5 || frame >= old_trees) {
        draw_tree(c, frame);
        for (int step = 3; step < 7; ++step)
            c.recolour(pine[step], step == 3 ? pine[2] : snow[step == 4 ? 3 : step]);
        return;
    }
    const ramp& colours = frame == 7 ? bark : linen;
    const int top = frame == 7 ? 44 : 34;
    trunk(c, 32, 78, top, frame == 7 ? 9 : 5, 1, colours, frame == 7 ? 1 : 2, frame == 7 ? 4 : 6);
    for (const double angle : {1.2, 1.9, 0.6, 2.5})
        bare_bough(c, {33, top + std::abs(angle - 1.57) * 8}, {angle, 27, frame == 7 ? 4.0 : 2.4}, bark);
    c.snow_cover(1, 1);
}

// The game sorts by the lower edge, so nothing but the edge itself stands below the foot.
std::function<void(canvas&, int)> edged(void (*draw)(canvas&, int), rgba edge, int snow_depth = 0)
{
    return [=](canvas& c, int frame) {
        draw(c, frame);
        if (snow_depth)
            c.snow_cover(snow_depth);
        c.outline(edge);
    };
}

}

void trees(album& art)
{
    art.draw("s_tree", draw_forest_tree);
    art.draw("s_tree_snow", edged(draw_snowy_tree, pine[0]));
    art.draw("s_tree_distrutto", edged(draw_fallen_tree, bark[0]));
    art.draw("s_tree_distrutto_snow", edged(draw_fallen_tree, bark[0], 3));
    art.draw("s_bush", edged(draw_bush, pine[0])).count(8);
    art.draw("s_hub_bush", edged(draw_bush, pine[0])).count(8);
    art.draw("s_rock_small", edged(draw_small_rock, stone[0])).count(8);
    art.draw("s_rock_big", edged(draw_rock, stone[0]));
}
