// What is left of houses. In towns it lies about in heaps of broken concrete and bricks; in wild land, boulders have come out of
// the ground in its place. It stops whoever walks into it, so it covers its box to the edges.

#include "album.h"
#include "boulders.h"
#include "clutter.h"
#include "shrubs.h"
#include "weathering.h"

namespace {

constexpr ramp concrete = faded(stone, khaki, 0.42), old_brick = faded(brick, rust, 0.15), iron = faded(rust, stone, 0.25);

struct piece {
    double x, foot, width, height;  // x: its left end
    int form;
};

// Those behind come first. Positions are shares of a low canvas.
const std::vector<std::vector<piece>> piles = {
    {{0.3, 0.8, 0.7, 0.8, 2}, {0, 1, 0.58, 0.72, 0}, {0.52, 1, 0.34, 0.42, 3}},
    {{0, 1, 1, 1, 1}, {0.62, 1, 0.38, 0.5, 0}},
    {{0, 0.86, 0.6, 0.86, 1}, {0.42, 1, 0.58, 0.8, 2}, {0.08, 1, 0.36, 0.4, 3}},
    {{0, 1, 1, 0.96, 3}, {0, 1, 0.3, 0.46, 0}},
};

std::vector<piece> pile_on(const canvas& c, int variant)
{
    constexpr int edge = 1;  // px, for the dark line around them
    const double w = c.width() - 2 * edge, h = c.height() - 2 * edge;
    std::vector<piece> all = piles[std::size_t(variant) % piles.size()];
    const bool is_mirrored = variant / int(piles.size()) % 2;
    for (piece& p : all)
        p = {edge + (is_mirrored ? 1 - p.x - p.width : p.x) * w, edge + p.foot * h, p.width * w, p.height * h,
            p.form + variant / 2};
    return all;
}

// A broken piece of a wall or a ceiling that lies askew: one sees its top and two of its broken sides.
void draw_slab(canvas& c, const piece& b, const ramp& colours)
{
    const double thick = std::min(6.0, b.height * 0.4);
    const bool is_mirrored = b.form % 2;
    const auto at = [&](double x, double y) {
        return spot{b.x + b.width * (is_mirrored ? 1 - x : x), b.foot - thick - (b.height - thick) * (1 - y)};
    };
    const auto below = [&](spot s) { return spot{s.x, s.y + thick}; };
    const spot near = at(c.random(0.6, 0.8), 1), far = at(c.random(0.2, 0.4), 0), end = at(0, c.random(0.5, 0.7)),
               other_end = at(1, c.random(0.3, 0.5));
    c.polygon({end, near, below(near), below(end)}, colours[is_mirrored ? 2 : 3]);
    c.polygon({near, other_end, below(other_end), below(near)}, colours[is_mirrored ? 3 : 2]);
    c.polygon({end, far, other_end, near}, colours[4]);
    c.line(end.x, end.y, far.x, far.y, colours[5]);
}

// Mortar between the courses of whatever is there.
void lay_in_courses(canvas& c)
{
    constexpr int high = 3, wide = 6;
    for (int y = 0; y < c.height(); ++y)
        for (int x = 0; x < c.width(); ++x)
            c.tint(x, y, old_brick[1], y % high == 0 || (x + y / high % 2 * wide / 2) % wide == 0 ? 0.45 : 0);
}

// Small chunks in dust cover the ground, with a ragged edge.
void strew_chunks(canvas& c, const ramp& colours)
{
    const int w = c.width(), h = c.height();
    constexpr int behind = 5;  // px, which only large pieces reach
    c.each(0, 0, w, h, [&](int x, int y) {
        const facet chunk = facet_at(x, y, 8, 6, c.seed());
        const int in = std::min({x, w - 1 - x, y - behind, h - 1 - y});
        if (in < 3 * hills(x, y, 3, c.seed() + 1) - 1)
            return clear;
        if (chunk.edge < 0.14)
            return colours[1];
        return colours[chunk.dy > 0.12 ? 2 : chunk.tone > 0.4 ? 5 : 4];
    });
}

// A piece of a wall that has fallen lengthwise, away from the viewer, and lies askew on what broke before it.
void draw_fallen_wall(canvas& c, int variant, const ramp& colours)
{
    const bool is_mirrored = variant % 2;
    const double w = c.width(), h = c.height(), thick = 3;
    const auto at = [&](double x, double y) {
        return spot{1 + (is_mirrored ? 1 - x : x) * (w - 2) + c.random(-0.6, 0.6), 1 + y * (h - 2 - thick) + c.random(-1, 1)};
    };
    const auto below = [&](spot s) { return spot{s.x, s.y + thick}; };
    const double lean = c.random(-0.14, 0.1);
    const spot far = at(0.42 + lean, 0.13), tip = at(0.64, 0.09), far_side = at(1, 0.01), side = at(0.88, 0.5),
               near_side = at(0.56, 0.96), near = at(0, 0.78), bend = at(0.24, 0.5);
    c.polygon({near, near_side, below(near_side), below(near)}, colours[is_mirrored ? 2 : 3]);
    c.polygon({near_side, side, far_side, below(far_side), below(side), below(near_side)}, colours[is_mirrored ? 3 : 2]);
    c.polygon({far, tip, far_side, side, near_side, near, bend}, colours[4]);
    c.line(near.x, near.y, bend.x, bend.y, colours[5]);
    c.line(bend.x, bend.y, far.x, far.y, colours[5]);
    const spot split = at(0.5, 0.56), end_of_split = at(0.66, 0.44);
    c.line(bend.x, bend.y, split.x, split.y, colours[2]);
    c.line(split.x, split.y, end_of_split.x, end_of_split.y, colours[2]);
}

void draw_pipe(canvas& c)
{
    const int wide = c.width() - 6, high = c.height() - 6;
    const double half = high / 2.0, middle = 4 + half;
    c.layer(concrete[1], [&](canvas& one) {
        one.tube(1, 4, wide, high, concrete, 2, 5, false);
        one.box(c.random_whole(8, 16), 4, 1, high, concrete[2]);
        one.disk(wide + 1, middle, 4, half, concrete[5]);
        one.disk(wide + 1.4, middle, 2.4, half - 2, concrete[0]);
    });
}

// Bars that held the concrete together stick out where it broke.
void bare_bars(canvas& c)
{
    const canvas bare = c;
    for (int x = 3 + c.random_whole(0, 3); x < c.width() - 4; x += c.random_whole(5, 14)) {
        int top = 0;
        while (top < c.height() / 2 && !bare.filled(x, top))
            ++top;
        const int bent = x % 2 ? 1 : -1, long_ones = std::min(top, 4);
        c.line(x, top + 1, x, top + 2 - long_ones, iron[3]);
        c.set(x + bent, top + 1 - long_ones, iron[5]);
    }
}

// Large pieces lie on small ones.
void draw_heap(canvas& c, int variant, bool of_bricks)
{
    const ramp& colours = of_bricks ? old_brick : concrete;
    strew_chunks(c, colours);
    if (!of_bricks && variant / 2 % 2 && c.width() > c.height()) {  // others would seem to stand
        draw_pipe(c);
        return;
    }
    const auto lay = [&](auto draw_piece) {
        c.layer(colours[1], [&](canvas& one) {
            draw_piece(one);
            if (of_bricks)
                lay_in_courses(one);
        });
    };
    std::vector<piece> slabs;
    if (const double w = c.width(), h = c.height(); w > h) {
        slabs = pile_on(c, variant);
    } else {
        lay([&](canvas& one) { draw_fallen_wall(one, variant, colours); });
        const double wide = w * c.random(0.4, 0.6), high = std::min(h * 0.34, wide * 0.8);
        slabs = {{variant % 2 ? 1 : w - 1 - wide, h + 1, wide, high + 3, variant / 2}};
    }
    for (piece p : slabs) {
        p.foot -= 3;
        p.height -= 3;
        lay([&](canvas& one) { draw_slab(one, p, colours); });
    }
    if (of_bricks)
        return;
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const bool is_top = c.get(x, y) == concrete[4] || c.get(x, y) == concrete[5];
        return is_top && hills(x, y, 6, c.seed() + 3) > 0.66 ? moss[hills(x, y, 3, c.seed() + 4) > 0.55 ? 5 : 4] : clear;
    });
    bare_bars(c);
}

void grow_crystals(canvas& c)
{
    const double w = c.width(), h = c.height(), x = w * c.random(0.42, 0.58), size = w > h ? 12 : w < 20 ? 13 : 20;
    const double foot = h - (w > h ? 3 : h * 0.2);
    c.disk(x, foot, size * 0.42, 2.5, stone[0]);
    crystal_cluster(c, x, foot, size);
}

// Boulders that lie on one another, those behind first. Their places are shares of the thing's box.
using enum boulder_form;
using outcrop = std::vector<boulder>;
constexpr int forms_of_outcrop = 12, idol = -1;
const std::vector<outcrop> narrow_outcrops{
    {{0.4, 0.44, 0.6, 0.34, worn}, {0, 0.8, 0.82, 0.78, worn}, {0.3, 0.86, 0.7, 0.54, worn}, {0, 1, 0.88, 0.36, worn}},
    {{0, 0.4, 0.5, 0.3, worn}, {0.14, 0.74, 0.86, 0.72, pointed}, {0, 0.8, 0.58, 0.54, worn}, {0.08, 1, 0.92, 0.36, worn}},
    {{0, 0.6, 0.9, 0.58, ridge}, {0.2, 0.84, 0.8, 0.5, worn}, {0, 1, 0.76, 0.38, worn}},
    {{0.1, 0.56, 0.9, 0.54, worn}, {0, 0.8, 0.66, 0.44, block}, {0.26, 1, 0.74, 0.46, worn}, {0, 1, 0.5, 0.26, worn}},
    {{0.44, 0.46, 0.56, 0.36, worn}, {0, 0.92, 0.9, 0.9, pointed}, {0.34, 0.94, 0.66, 0.58, worn}, {0, 1, 0.56, 0.3, worn}},
    {{0.04, 0.7, 0.96, 0.64, ridge}, {0, 1, 0.82, 0.5, worn}, {0.5, 0.98, 0.5, 0.36, worn}},
};
const std::vector<outcrop> low_outcrops{
    {{0, 0.97, 0.64, 0.97, block}, {0.5, 1, 0.5, 0.78, worn}},
    {{0, 0.96, 1, 0.96, worn}, {0.68, 1, 0.32, 0.42}},
    {{0, 0.86, 0.5, 0.78, worn}, {0.38, 0.94, 0.62, 0.94, worn}, {0.12, 1, 0.42, 0.5}},
    {{0, 1, 0.5, 0.7, worn}, {0.3, 0.96, 0.7, 0.96, worn}},
    {{0.1, 0.86, 0.64, 0.86, block}, {0.56, 0.96, 0.44, 0.7, worn}, {0, 1, 0.44, 0.56, worn}},
    {{0, 0.84, 0.44, 0.7, worn}, {0.3, 0.98, 0.7, 0.98, block}, {0, 1, 0.4, 0.48, worn}},
};
const std::vector<outcrop> broad_outcrops{
    {{0, 0.94, 1, 0.94, worn}, {0, 1, 0.34, 0.28, worn}, {0.76, 1, 0.24, 0.2}},
    {{0, 0.7, 0.6, 0.62, worn}, {0.36, 0.82, 0.64, 0.82, worn}, {0, 1, 0.66, 0.46, worn}, {0.62, 1, 0.38, 0.28}},
    {{0.2, 0.92, 0.8, 0.92, block}, {0, 0.74, 0.42, 0.5, worn}, {0, 1, 0.5, 0.46, worn}},
    {{0.3, 0.66, 0.7, 0.6, worn}, {0, 0.94, 0.9, 0.74, block}, {0.6, 1, 0.4, 0.36, worn}},
    {{0, 0.88, 0.72, 0.88, pointed}, {0.46, 0.9, 0.54, 0.6, worn}, {0.2, 1, 0.5, 0.36, worn}},
    {{0, 0.96, 1, 0.96, worn}, {0.56, 1, 0.44, 0.36, slab}},
};
const std::vector<outcrop> high_outcrops{
    {{0, 0.98, 1, 0.98, ridge}, {0.64, 1, 0.36, 0.24, worn}},
    {{0, 0.94, 1, 0.94, block}, {0, 1, 0.44, 0.26, worn}, {0.62, 1, 0.38, 0.2}},
    {{0, 0.5, 0.62, 0.42, worn}, {0.3, 0.64, 0.7, 0.64, worn}, {0, 1, 0.9, 0.54, worn}, {0.66, 0.98, 0.34, 0.26}},
    {{0, 0.82, 0.9, 0.82, pointed}, {0.5, 0.86, 0.5, 0.44, worn}, {0, 1, 0.66, 0.36, worn}},
    {{0, 0.8, 0.7, 0.8, block}, {0.4, 0.74, 0.6, 0.5, worn}, {0.2, 1, 0.8, 0.5, worn}},
    {{0, 0.9, 0.9, 0.9, ridge}, {0.52, 1, 0.48, 0.4, worn}, {0, 1, 0.3, 0.18, worn}},
};

// Somebody has carved it long before there were towns. Digits are steps of the rock's colours.
constexpr std::string_view stone_idol = R"(
....1111111...
..11666666511.
.1666666655431
.1555555544331
.1111111111111
11333333322221
.1566666654431
.1622265222431
.1611651114431
.1566654554331
.1565654344331
.1556543354331
.1552222224331
..15544443331.
..11555443311.
.1566555544331
16655555444331
16222255222221
16555522544331
16522255222331
16555555444331
16555554443331
15555554444331
15222222222231
15555544443331
15555444433331
)";

const outcrop split_rock{{0.4, 0.5, 0.6, 0.36, worn}, {0, 0.84, 0.74, 0.82, worn}, {0.3, 0.86, 0.7, 0.64, worn}};

const std::vector<outcrop>& outcrops_for(const canvas& c)
{
    const int w = c.width(), h = c.height();
    return w < h / 2 ? narrow_outcrops : w > h ? low_outcrops : h > 40 ? high_outcrops : broad_outcrops;
}

void draw_idol(canvas& c, const rock_surface& surface)
{
    const canvas idol = picture({{"0123456", surface.colours}}, stone_idol);
    c.draw(idol, 1, c.height() - 4 - idol.height());
    c.each(0, 0, c.width(), 12, [&](int x, int y) {
        return c.get(x, y) == surface.colours[6] && hills(x, y, 4, c.seed()) > 0.4 ? surface.growth[5] : clear;
    });
    draw_boulder(c, {0, c.height() - 1.0, 9, 8, worn}, surface);
    draw_boulder(c, {8, c.height() - 1.0, 8, 6, worn}, surface);
}

void draw_rock_of_wild_land(canvas& c, int form, const ramp& growth, bool has_crystals)
{
    constexpr ramp weathered = faded(stone, khaki, 0.3);
    const std::vector<outcrop>& all = outcrops_for(c);
    const double w = c.width(), h = c.height();
    const rock_surface surface{weathered, growth, c.random(0.15, 0.38)};
    if (form == idol)
        draw_idol(c, surface);
    else
        draw_outcrop(c, {0, h - 1, w, h - 2}, has_crystals ? split_rock : all[std::size_t(form) % all.size()],
            (has_crystals ? form : form / int(all.size())) % 2, surface);
    lay_on_soil(c, int(0.16 * h));
    if (has_crystals)
        split_with_crystals(c, surface);
    for (double x = c.random(0, 5); x < w; x += c.random(4, 9))
        draw_tussock(c, {x, h - 1 - c.random_whole(0, 1)}, c.random(3, 5), c.random(2, 4), growth, 0.45);
}

// Every other picture of concrete has a crystal.
void draw_rubble(album& art, const std::string& name, bool is_brick)
{
    constexpr int looks = 4, in_green = 1, in_a_meadow = 3;  // see `let_overgrow`
    const int states = is_brick ? 1 : 2, variants = states * forms_of_outcrop;
    const bool has_idol = name == "s_brick_1x2";
    const auto draw = [=](canvas& c, int frame) {
        const int look = frame / variants, variant = frame % variants, form = variant / states;
        const bool has_crystals = !is_brick && variant % 2 == 0;
        if (look > 0) {
            const ramp& growth =
                look == in_a_meadow ? blades_of_any_meadow() : blades_of_meadow(look == in_green ? 1 : kinds_of_meadow - 1);
            draw_rock_of_wild_land(
                c, has_idol && look == in_green && form == forms_of_outcrop - 1 ? idol : form, growth, has_crystals);
            return;
        }
        draw_heap(c, form, is_brick);
        recede(c, 0.1);
        if (has_crystals)
            grow_crystals(c);
        sink_in(c, 6);
    };
    art.draw(name, draw).count(looks * variants);
}

}

void rubble(album& art)
{
    for (const char* name : {"s_concrete_32x16", "s_concrete_16x32", "s_concrete_32x48"})
        draw_rubble(art, name, false);
    for (const char* name : {"s_brick_2x1", "s_brick_1x2", "s_brick_2x2"})
        draw_rubble(art, name, true);
}
