// Fences: one cell wide, a frame for each way in which a piece links to its neighbours. Eight such sets, `stretch` cells that
// follow one another, let posts, sagging wire and creepers spread over several cells. Eight more are for withered land.

#include "album.h"
#include "growth.h"
#include "masonry.h"
#include "weathering.h"
#include "winter.h"

#include <algorithm>
#include <array>

namespace {

enum : unsigned { up = 1, down = 2, left = 4, right = 8 };
constexpr unsigned links[] = {0, down | right, down | left, up | down, up | down | right, up | down | left, 0, up | right,
    up | left, left | right, up | left | right, down, 0, up | down | left | right, up, down | left | right, left, right};
constexpr int cell = 16, stretch = 8, period = stretch * cell;

// Where a fence runs up the view, one looks down on it and on the stones along its foot.
struct run_away {
    canvas foot, whole;  // of the stretch
};

// The piece stands at the front of its cell, 27 px down, where people are stopped. `along` is the place of the picture's first
// pixel in the stretch, so that `along + x` is the same for the last pixel of a piece and the first of the next.
struct fence_look {
    void (*across)(canvas& c, int x, int width, int along);  // from left to right
    const run_away& away;
    void (*post)(canvas& c);
    int posts_apart;  // in cells; 0 where only ends and corners have one
};

constexpr int foot = 27;

// Leaves that have climbed a part of the fence, up to `height` px.
void creepers(canvas& c, int x, int width, int along, int height, std::uint32_t seed)
{
    for (int i = x; i < x + width; ++i) {
        const int at = (along + i) % period;
        const double thick = hills(at, 0, 16, seed, period / 16) + 0.5 * (hills(at, 0, 4, seed + 1, period / 4) - 0.5) - 0.52;
        const int top = foot - int(std::min(1.0, thick * 3.4) * height);
        for (int y = std::max(top, 0); y <= foot; ++y)
            if (const double leaf = speck(at / 2, (y + at / 2 % 2) / 2, seed + 2); leaf < 0.72)
                c.set(i, y, mix(moss[y < top + 2 ? 4 : leaf < 0.3 ? 3 : 2], olive[3], 0.25));
    }
}

// Slim as a fence is, it is solid as wide as its cell. So stones lie along it, with grass between them.
canvas footing(const ramp& stones, rgba soil, std::uint32_t seed)
{
    canvas c(cell, period, seed);
    for (int y = 0; y < period; ++y) {
        const int from = int(1.7 * hills(y, 0, 4, seed, period / 4)),
                  until = cell - int(1.7 * hills(y, 9, 4, seed + 1, period / 4));
        for (int x = from; x < until; ++x)
            c.set(x, y, speck(x / 2, y, seed) < 0.25 ? mix(moss[2], moss[3], speck(x, y / 2, seed)) : with_alpha(soil, 130));
    }
    constexpr int stones_a_side = 16, apart = period / stones_a_side;
    for (int i = -1; i <= stones_a_side; ++i)
        for (const int side : {0, 1}) {
            const auto random = [&](int salt) { return speck((i + stones_a_side) % stones_a_side, 2 * salt + side, seed); };
            if (random(1) < 0.8)
                field_stone(c, stones, side ? 12.6 + random(2) : 2.6 + random(2), (i + random(3)) * apart, 2 + 1.4 * random(4),
                    1.6 + 1.2 * random(5), 1.2 + random(6) + 0.5 * side);
        }
    return c;
}

void ivy_over(canvas& c, const std::vector<clump>& clumps) { foliage(c, clumps, ivy_leaves, 0.2, 0.55); }

const run_away boards_from_above = [] {
    const canvas foot = footing(faded(faded(stone, earth, 0.5), moss, 0.2), mix(moss[2], earth[2], 0.5), 61);
    canvas c = foot;
    for (int y = 0; y < period; ++y) {
        const int board = y / 4, inside = y % 4;
        const double fate = speck(board, 0, 1), age = speck(board, 1, 1);
        c.set(9, y, bark[3]);
        c.set(10, y, bark[1]);
        if (fate > 0.95)
            continue;
        const rgba wood = mix(mix(bark[3], (age > 0.8 ? stone : bark)[4], 0.7 * age), khaki[3], 0.25);
        const int from = 5 + (speck(board, 3, 1) < 0.3);
        for (int x = from; x < 9; ++x)
            c.set(x, y, inside == 3 ? mix(wood, bark[1], 0.5) : x == from ? mix(wood, khaki[5], 0.3) : wood);
    }
    for (int y = 10; y < period; y += 64) {
        c.box(5, y, 6, 5, mix(bark[4], khaki[3], 0.3));
        c.box(5, y, 6, 1, mix(bark[5], khaki[4], 0.3));
        c.box(5, y + 5, 6, 4, bark[2]);
        c.box(10, y, 1, 9, bark[1]);
    }
    // A board that has come off leans against it.
    c.line(8, 102, 14, 113, bark[1], 3);
    c.line(8, 101, 13, 111, mix(bark[3], khaki[3], 0.3), 2);
    ivy_over(c, {{11, 60, 4, 5}, {9, 67, 5, 5}, {5, 73, 4, 5}});
    return run_away{foot, c};
}();

// Nailed from whatever was at hand; boards have slipped, broken or gone to a fire.
const fence_look wooden{
    [](canvas& c, int x, int width, int along) {
        for (const int down : {12, 5}) {
            c.box(x, foot - down, width, 1, bark[3]);
            c.box(x, foot - down + 1, width, 1, bark[1]);
        }
        c.each(x, foot - 16, width, 17, [along](int i, int j) {
            const int at = (along + i) % period, board = at / 4, inside = at % 4;
            const double fate = speck(board, 0, 1), age = speck(board, 1, 1);
            const int top = foot - 15 + int(speck(board, 2, 1) * 3) + (fate < 0.1 ? 6 + inside : 0);
            if (inside == 3 || fate > 0.93 || j < top || (j == top && inside != 1) || j > foot - (age < 0.3))
                return clear;
            const ramp& timber = age > 0.86 ? stone : bark;
            const int step = inside == 0 ? 4 : age < 0.35 ? 2 : 3;
            const rgba plank = mix(timber[j <= top + 1 ? step + 1 : step], khaki[3], 0.25);
            return j > foot - 4 ? mix(plank, moss[1], 0.5) : (j == foot - 12 || j == foot - 5) && inside == 1 ? bark[1] : plank;
        });
        creepers(c, x, width, along, 9, 21);
    },
    boards_from_above,
    [](canvas& c) {
        c.box(6, foot - 16, 4, 17, bark[3]);
        c.box(6, foot - 16, 1, 17, bark[4]);
        c.box(9, foot - 16, 1, 17, bark[1]);
        c.box(6, foot - 17, 4, 1, bark[5]);
    },
    0};

// Cast panels of two cells between posts, each with a sunken field. Damp climbs them, and some have lost a corner.
constexpr rgba cast = mix(mix(stone[3], stone[4], 0.35), khaki[3], 0.3);

const run_away panels_from_above = [] {
    const canvas foot = footing(faded(stone, khaki, 0.3), mix(moss[2], stone[2], 0.5), 62);
    canvas c = foot;
    constexpr int panel = 32;
    for (int number = 0; number < period / panel; ++number) {
        const int y = number * panel, aside = int(speck(number, 1, 63) * 3) - 1;
        c.box(5 + aside, y, 4, panel, mix(cast, stone[5], 0.35));
        c.box(5 + aside, y, 1, panel, mix(cast, khaki[6], 0.55));
        c.box(9 + aside, y, 2, panel, mix(cast, stone[1], 0.65));
        c.box(11 + aside, y, 1, panel, mix(stone[0], moss[1], 0.4));
    }
    for (int y = 0; y < period; y += panel) {
        c.box(4, y, 8, 4, mix(cast, stone[5], 0.35));
        c.box(4, y, 8, 1, mix(cast, khaki[6], 0.5));
        c.box(4, y + 4, 8, 5, mix(cast, stone[2], 0.35));
        c.box(4, y, 1, 9, mix(cast, khaki[6], 0.35));
        c.box(11, y, 1, 9, stone[1]);
    }
    // One panel has fallen, and its pieces close the gap.
    constexpr int gap = 73, until = 96;
    c.draw(foot.part(0, gap, cell, until - gap), 0, gap);
    c.box(5, gap, 6, 6, mix(cast, stone[2], 0.4));
    for (int i = 0; i < 14; ++i)
        field_stone(c, faded(stone, khaki, 0.35), 4 + 8 * speck(i, 1, 66), gap + 6 + i * 1.2, 2 + 1.4 * speck(i, 2, 66),
            1.6 + speck(i, 3, 66), 0.9 + speck(i, 4, 66));
    ivy_over(c, {{12, 15, 3, 5}, {11, 22, 4, 5}});
    return run_away{foot, c};
}();

const fence_look concrete{
    [](canvas& c, int x, int width, int along) {
        c.each(x, foot - 17, width, 18, [along](int i, int j) {
            constexpr int panel = 32;
            const int at = (along + i + 3 * cell / 2) % period, number = at / panel, in = at % panel, down = j - foot + 17;
            const int broken = std::max(0, number == 2 ? int(8 - 0.55 * in + 3 * hills(at, 0, 4, 32)) : 0);
            if (down < broken)  // the bars in it have stayed
                return in % 5 == 2 && down > broken - 5 ? rust[2] : clear;
            if (down == broken)
                return mix(cast, stone[5], broken ? 0.3 : 0.62);
            if (in == 0 || in == panel - 1)
                return mix(cast, stone[1], 0.6);
            const bool field = in > 4 && in < panel - 5 && down > 4 && down < 13;
            const bool shaded = field && (in == 5 || down == 5), lit = field && (in == panel - 6 || down == 12);
            rgba tone = mix(cast, stone[2], shaded ? 0.7 : field ? 0.3 : 0.1);
            if (lit)
                tone = mix(cast, stone[5], 0.25);
            const double damp = hills(at, 0, 8, 33, period / 8) * 9 + 2 * speck(at / 2, down / 2, 34);
            if (17 - down < damp - 1)
                tone = mix(tone, moss[2], 0.5);
            return down < 2 + 14 * (hills(at, 0, 4, 35, period / 4) - 0.5) ? mix(tone, stone[1], 0.25) : tone;
        });
        creepers(c, x, width, along, 15, 36);
    },
    panels_from_above,
    [](canvas& c) {
        c.box(4, foot - 19, 8, 20, cast);
        c.box(4, foot - 19, 1, 20, mix(cast, stone[5], 0.35));
        c.box(11, foot - 19, 1, 20, stone[1]);
        c.box(4, foot - 20, 8, 2, mix(cast, stone[5], 0.5));
        c.box(4, foot - 1, 8, 2, mix(stone[2], moss[2], 0.6));
    },
    2};

// Mesh between posts on a low wall, with barbed wire on top. One sees the ground through it.
constexpr rgba wire = mix(steel[2], moss[2], 0.45), old_concrete = mix(mix(cast, olive[3], 0.2), stone[2], 0.45);

// By how many px the mesh hangs down between its posts, four cells apart. Every other field has held.
int sag(int at)
{
    constexpr int field = 4 * cell;
    const double in = (at + period - cell / 2) % field / double(field);
    return at < field ? 1 : int(1 + 4 * std::sin(in * 3.14159));
}

// Its arm leans outwards, with the barbed wire.
void post_of_iron(canvas& c)
{
    constexpr int top = foot - 17;
    c.box(6, top, 1, 16, rust[4]);
    c.box(7, top, 2, 16, rust[3]);
    c.box(9, top + 1, 1, 16, rust[0]);
    c.box(6, top, 2, 1, rust[5]);
    c.line(8, top - 1, 10, top - 3, rust[3]);
    c.box(5, foot - 2, 6, 4, mix(cast, stone[3], 0.3));
    c.box(5, foot - 2, 6, 1, mix(cast, khaki[6], 0.35));
    c.box(10, foot - 1, 1, 3, stone[1]);
}

void mesh_across(canvas& c, int x, int width, int along)
{
    for (int i = x; i < x + width; ++i) {
        const int at = (along + i) % period, top = foot - 16 + sag(at);
        const bool somebody_got_in = std::abs(at - 88) < 7;
        for (int y = top + 1; y < foot; ++y) {
            if (y > foot - 9 && somebody_got_in)
                continue;
            if ((at + y - top) % 4 == 0)
                c.set(i, y, with_alpha(wire, 225));
            else if ((at - y + top + period) % 4 == 0)
                c.set(i, y, with_alpha(wire, 130));
        }
        c.set(i, top, mix(steel[5], moss[3], speck(at / 5, 0, 41) < 0.3 ? 0.6 : 0.2));
        c.set(i, top + 1, mix(wire, ink, 0.4));
        c.set(i, top - 3 + (at % 8 == 1) - (at % 8 == 5), with_alpha(at % 8 == 1 ? rust[3] : wire, 230));
    }
    c.box(x, foot - 3, width, 1, mix(old_concrete, khaki[6], 0.3));
    c.box(x, foot - 2, width, 3, mix(old_concrete, stone[2], 0.3));
    creepers(c, x, width, along, 15, 44);
}

const run_away mesh_from_above = [] {
    const canvas foot = footing(faded(stone, earth, 0.3), mix(moss[1], stone[1], 0.5), 64);
    canvas c = foot;
    for (int y = 0; y < period; ++y) {
        for (int x = 9; x < 13; ++x)  // the shadow of its mesh
            if ((x + y) % 4 == 0 || (x - y + period) % 4 == 0)
                c.set(x, y, mix(c.get(x, y), with_alpha(ink, 200), 0.5));
        c.set(6, y, mix(steel[5], wire, y % 4 == 0 ? 0.7 : 0.25));
        c.set(7, y, mix(wire, steel[3], 0.5));
        c.set(8, y, mix(wire, ink, 0.6));
    }
    for (int y = 0; y < period; y += 64) {
        c.box(5, y, 4, 2, rust[5]);
        c.box(5, y + 2, 4, 7, rust[3]);
        c.box(5, y + 2, 1, 7, rust[4]);
        c.box(9, y + 1, 1, 8, rust[0]);
    }
    ivy_over(c, {{9, 30, 4, 5}, {7, 37, 5, 5}, {10, 44, 4, 4}, {6, 92, 4, 5}});
    return run_away{foot, c};
}();

const fence_look military{mesh_across, mesh_from_above, post_of_iron, 4};

// At the power plant, whatever has climbed a fence is dead, and moss has turned to dust.
void wither(canvas& c)
{
    constexpr ramp dead = faded(rust, khaki, 0.6);
    constexpr double fresh = 45;  // how much greener leaves are than moss
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const rgba was = c.get(x, y);
        const int green = was.g - std::max(was.r + 5, was.b + 3);
        return green > 0 ? with_alpha(mix(was, dead.at(was.g / 330.0), std::min(1.0, green / fresh)), was.a) : was;
    });
}

// What people have left on the panels: pictures, words and orders. Their paint has faded.
constexpr int panel_width = 24, panel_height = 17;  // between posts

void sunflowers(canvas& c)
{
    struct flower {
        int x, y, size;
    };
    for (const flower f : {flower{6, 7, 5}, {18, 6, 4}, {12, 11, 3}}) {
        c.line(f.x, f.y, f.x, panel_height - 2, moss[5]);
        c.line(f.x, f.y + 5, f.x + 3, f.y + 4, birch[4]);
        c.disk(f.x + 0.5, f.y + 0.5, f.size, f.size, brass[4]);
        c.disk(f.x, f.y, f.size - 1.5, f.size - 1.5, brass[5]);
        c.disk(f.x + 0.5, f.y + 0.5, f.size - 2, f.size - 2, rust[1]);
    }
}

void whale(canvas& c)
{
    c.disk(10, 9, 8, 4, blue[3]);
    c.disk(10, 8, 7, 3, blue[4]);
    c.box(5, 10, 10, 2, linen[4]);
    c.polygon({{17, 9}, {22, 4}, {21, 9}, {23, 11}}, blue[3]);
    c.set(5, 8, ink);
    for (const int x : {5, 9})
        c.line(7, 4, x, 2, lamp[5]);
}

void words(canvas& c)
{
    c.text(4, 3, "COME", linen[6]);
    c.text(5, 9, "BACK", linen[6]);
}

void stop(canvas& c)
{
    c.box(2, 4, 19, 9, crimson[3]);
    c.box(2, 4, 19, 1, crimson[4]);
    c.text(4, 6, "STOP", linen[6]);
    c.line(4, 13, 4, 14, rust[3]);
    c.line(18, 13, 18, 15, rust[3]);
}

void childs_drawing(canvas& c)
{
    c.frame(4, 8, 7, 6, linen[5]);
    c.line(4, 8, 7, 4, linen[5]);
    c.line(7, 4, 10, 8, linen[5]);
    c.disk(18, 5, 2.5, 2.5, brass[5]);
    for (const int x : {14, 18}) {
        c.set(x, 9, flesh[5]);
        c.line(x, 10, x, 13, x == 14 ? crimson[4] : blue[5]);
        c.line(x - 1, 11, x + 1, 11, x == 14 ? crimson[4] : blue[5]);
    }
}

void posters(canvas& c)
{
    for (const int i : {0, 1, 2}) {
        c.box(3 + i * 6, 4 + i % 2, 5, 8 - 3 * (i == 2), linen[4]);
        c.box(4 + i * 6, 5 + i % 2, 3, 2, i == 1 ? crimson[4] : blue[3]);
        c.box(4 + i * 6, 8 + i % 2, 3, 1, linen[2]);
    }
}

constexpr std::array paintings{sunflowers, whale, words, stop, childs_drawing, posters};
constexpr int whole_panels[] = {1, 5, 7};  // the cells of a stretch in the middle of them

// Leaves that have climbed the wall cover it.
void draw_painting(canvas& c, int frame)
{
    const int panel = whole_panels[std::size_t(frame) % std::size(whole_panels)];
    paintings[std::size_t(frame) / std::size(whole_panels)](c);
    canvas leaves(panel_width, foot + 1);
    creepers(leaves, 0, panel_width, panel * cell - (panel_width - cell) / 2, 15, 36);
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) { return c.filled(x, y) ? with_alpha(cast, 70) : clear; });
    for (int y = 0; y < c.height(); ++y)
        for (int x = 0; x < c.width(); ++x)
            c.set(x, y, leaves.filled(x, y + foot - panel_height) || speck(x, y, 81) < 0.06 ? clear : without_snow(c.get(x, y)));
}

void draw_fence(canvas& c, int frame, const fence_look& look)
{
    const int set = frame / int(std::size(links)) % stretch, along = set * cell;
    const unsigned to = links[std::size_t(frame) % std::size(links)];
    c.seed(0);
    constexpr int back = 12, front = 28, height = 12;  // of the cell; of the fence
    const bool runs_on = to == (left | right) || to == (up | down);
    const auto run = [&](const canvas& stretch, int from, int until) {
        c.each(0, from, cell, until - from,
            [&](int x, int y) { return without_snow(stretch.get(x, (along + y + height) % period)); });
    };
    if (to & (up | down) && !runs_on)
        run(look.away.foot, to & up ? back - height : back, to & down ? front - height : front);
    if (to & up)
        run(look.away.whole, back - height, front - height);
    const int aside = to == left ? 4 : to == right ? -4 : 0;  // an end reaches nearly as far as it stops people
    if (to & left)
        look.across(c, 0, 8 + aside, along);
    if (to & right)
        look.across(c, 8 + aside, 8 - aside, along);
    canvas post(c.width(), c.height());
    look.post(post);
    if (!runs_on || (to == (left | right) && look.posts_apart && set % look.posts_apart == 0))
        c.draw(post, aside, 0);
    if (frame >= stretch * int(std::size(links)))
        wither(c);
}

}

void fences(album& art)
{
    art.draw("s_tileset_fence_wood_big", [](canvas& c, int frame) { draw_fence(c, frame, wooden); });
    art.draw("s_tileset_fence_concrete1", [](canvas& c, int frame) { draw_fence(c, frame, concrete); });
    art.draw("s_tileset_fence_military", [](canvas& c, int frame) { draw_fence(c, frame, military); });
    art.draw("s_wall_painting", draw_painting).count(int(paintings.size() * std::size(whole_panels)));
}
