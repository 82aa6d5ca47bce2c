// Fences: one cell wide, a frame for each way in which a piece links to its neighbours. Eight such sets, `stretch` cells that
// follow one another, let posts, sagging wire and creepers spread over several cells. Eight more are for withered land.

#include "album.h"
#include "growth.h"
#include "weathering.h"
#include "winter.h"

#include <algorithm>
#include <span>

namespace {

enum : unsigned { up = 1, down = 2, left = 4, right = 8 };
constexpr unsigned links[] = {0, down | right, down | left, up | down, up | down | right, up | down | left, 0, up | right,
    up | left, left | right, up | left | right, down, 0, up | down | left | right, up, down | left | right, left, right};
constexpr int cell = 16, stretch = 8, period = stretch * cell;

// The piece stands at the front of its cell, 27 px down, where people are stopped. `along` is the place of the picture's first
// pixel in the stretch, so that `along + x`, or `along + y`, is the same for the last pixel of a piece and the first of the next.
struct fence_look {
    void (*across)(canvas& c, int x, int width, int along);  // from left to right
    rgba (*away)(int x, int at);                             // what one sees where it runs up the view, pixel by pixel
    int rise;                                                // how far above the ground that lies, in px
    void (*post)(canvas& c);
    void (*end)(canvas& c);                 // the front of a fence that ran up the view
    int posts_apart;                        // in cells; 0 where only ends and corners have one
    void (*post_away)(canvas& c, int top);  // what stands out of a fence that runs up the view
};

constexpr int foot = 27, posts_apart_away = 4;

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

// Ivy that has climbed a fence which runs up the view, in one place of the stretch. It leaves its top free, or one sees a hedge.
rgba ivy_over(int x, int at)
{
    static const canvas ivy = [] {
        canvas c(cell, period);
        c.seed(5);
        foliage(c, {{13, 21, 2, 3}, {12, 27, 3, 4}, {13, 33, 2, 3}}, ivy_leaves, 0.15, 0.68);
        return c;
    }();
    return ivy.get(x, at);
}

// A fence that runs up the view shows its top in the sun, from `left` to before `edge`, and to the right of that its flank in the
// shade, down to the ground at `right`. Together they are as wide as what stops people. No snow lies on the left edge, or one
// couldn't tell the fence from the land.
struct slant {
    int left, edge, right;
};

rgba seen_aslant(int x, const slant& form, rgba top, rgba flank)
{
    if (x < form.left || x > form.right + 1)
        return clear;
    if (x > form.right)
        return with_alpha(ink, 90);
    if (x < form.edge)
        return x == form.left ? with_alpha(mix(top, khaki[6], 0.3), 255) : top;
    return x == form.edge ? mix(flank, ink, 0.4) : flank;
}

// How far behind the last joint of what covers its top.
int since_joint(int at, std::span<const int> joints)
{
    const auto next = std::ranges::upper_bound(joints, at);
    return at - (next == joints.begin() ? joints.back() - period : *(next - 1));
}

// A rail covers the middle of the boards' tips. To the left of it the sun falls on them, so that one knows the fence from a beam
// that lies there.
rgba boards_aslant(int x, int at)
{
    constexpr int joints[] = {12, 76}, rail = 4, flank = 9, right = 14, lower_rail = 11;
    if (const rgba leaf = ivy_over(x, at); leaf.a)
        return leaf;
    const int board = at / 4, behind_joint = since_joint(at, joints);
    const bool is_gap = at % 4 == 3, is_nail = behind_joint == 3 && (x == 5 || x == 7);
    if (x < rail) {
        const int left = int(speck(board, 3, 1) * 2);
        const rgba timber = speck(board, 1, 1) > 0.8 ? stone[3] : bark[x == left ? 4 : 3];
        return x < left ? clear : is_gap ? bark[1] : mix(timber, khaki[3], 0.3);
    }
    if (x > right)
        return with_alpha(ink, 90);
    if (x == flank || x == lower_rail)
        return x == flank ? mix(bark[1], ink, 0.4) : bark[2];
    if (x > flank)
        return is_gap ? bark[0] : mix(bark[1], bark[2], 0.3 + 0.6 * speck(board, 0, 24));
    const double worn = hills(at, x / 2, 16, 23, period / 16);
    const rgba top = mix(mix(bark[3], khaki[3], 0.2), stone[3], 0.2 + 0.3 * worn);
    return behind_joint == 0 || is_nail ? bark[2] : snow_on_roof(top, x, at, 23);
}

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
    boards_aslant, 16,
    [](canvas& c) {
        c.box(6, foot - 16, 4, 17, bark[3]);
        c.box(6, foot - 16, 1, 17, bark[4]);
        c.box(9, foot - 16, 1, 17, bark[1]);
        c.box(6, foot - 17, 4, 1, bark[5]);
    },
    [](canvas& c) {
        c.box(1, foot - 16, 14, 17, bark[2]);
        c.box(1, foot - 16, 1, 17, bark[4]);
        for (const int gap : {4, 10, 14})
            c.box(gap, foot - 16, 1, 17, bark[1]);
    },
    0,
    [](canvas& c, int top) {
        c.box(0, top, 11, 6, mix(mix(bark[3], bark[4], 0.5), stone[4], 0.3));
        c.box(0, top + 6, 11, 4, bark[3]);
        c.box(9, top, 2, 10, bark[1]);
        c.box(0, top + 10, 11, 1, bark[1]);
    }};

// Cast panels of two cells between posts, each with a sunken field. Damp climbs them, and some have lost a corner.
constexpr rgba cast = mix(mix(stone[3], stone[4], 0.35), khaki[3], 0.3);

const fence_look concrete{
    [](canvas& c, int x, int width, int along) {
        c.each(x, foot - 17, width, 18, [along](int i, int j) {
            constexpr int panel = 32;
            const int at = (along + i + cell / 2) % period, number = at / panel, in = at % panel, down = j - foot + 17;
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
    [](int x, int at) {  // the coping, slab by slab; one has crumbled down to the bars
        constexpr int joints[] = {8, 37, 72, 98}, crumbled = 49, reach = 7;
        if (const rgba leaf = ivy_over(x, at); leaf.a)
            return leaf;
        const int deep = reach - std::abs(at - crumbled) - int(3 * speck(at / 2, 0, 37));
        if (x > 10 - deep && x < 11)
            return x == 11 - deep ? mix(cast, stone[1], 0.75) : x % 3 == 0 ? rust[2] : mix(cast, stone[1], 0.4);
        const double mossy = hills(at, x / 3, 16, 3, period / 16), worn = hills(at, x / 2, 8, 4, period / 8);
        const rgba clean = mix(mix(cast, stone[2], 0.12), stone[5], 0.16 * worn);
        const rgba top = mossy > 0.62 ? mix(clean, moss[3], 0.5) : clean, flank = mix(cast, stone[1], 0.6);
        return seen_aslant(x, {0, 10, 14}, since_joint(at, joints) ? snow_on_roof(top, x, at, 33) : mix(top, stone[1], 0.5),
            mossy > 0.55 || x > 11 ? mix(flank, moss[2], 0.4) : flank);
    },
    16,
    [](canvas& c) {
        c.box(4, foot - 19, 8, 20, cast);
        c.box(4, foot - 19, 1, 20, mix(cast, stone[5], 0.35));
        c.box(11, foot - 19, 1, 20, stone[1]);
        c.box(4, foot - 20, 8, 2, mix(cast, stone[5], 0.5));
        c.box(4, foot - 1, 8, 2, mix(stone[2], moss[2], 0.6));
    },
    [](canvas& c) {
        c.box(0, foot - 17, 15, 18, mix(cast, stone[2], 0.3));
        c.box(12, foot - 17, 3, 18, mix(cast, stone[1], 0.6));
    },
    2,
    [](canvas& c, int top) {
        c.box(0, top, 14, 7, mix(cast, stone[5], 0.3));
        c.box(0, top + 7, 14, 4, mix(cast, stone[2], 0.35));
        c.box(0, top, 1, 11, mix(cast, khaki[6], 0.5));
        c.box(12, top, 2, 11, mix(cast, stone[1], 0.6));
        c.box(0, top + 11, 14, 1, stone[1]);
    }};

// Mesh between posts on a low wall, with barbed wire on top. One sees the ground through it.
constexpr rgba wire = mix(steel[2], moss[2], 0.45), old_concrete = mix(mix(cast, olive[3], 0.2), stone[2], 0.45);

// By how many px the mesh hangs down between its posts, four cells apart. Every other field has held.
int sag(int at)
{
    constexpr int field = 4 * cell;
    const double in = (at + period - cell / 2) % field / double(field);
    return at < field ? 1 : int(1 + 4 * std::sin(in * 3.14159));
}

// Seen aslant, the mesh is a narrow strip between its upper wire and the low wall that it stands on, which shows how wide the
// fence is solid.
rgba mesh_aslant(int x, int at)
{
    constexpr int upper_wire = 6, foot_of_mesh = 13;
    constexpr rgba shade = mix(old_concrete, ink, 0.72);
    if (const rgba leaf = ivy_over(x, at); leaf.a)
        return leaf;
    if (x == upper_wire)
        return mix(wire, steel[5], 0.75);
    if (x > upper_wire && x < foot_of_mesh)
        return (at + x) % 4 == 0 ? mix(wire, steel[4], 0.6) : (at - x + period) % 4 == 0 ? mix(wire, shade, 0.5) : shade;
    const double mossy = hills(at, x / 3, 16, 3, period / 16);
    const rgba top = mossy > 0.6 ? mix(old_concrete, moss[3], 0.5) : old_concrete;
    return seen_aslant(x, {1, foot_of_mesh, 14}, snow_on_roof(top, x, at, 43), shade);
}

void post_of_concrete(canvas& c)
{
    constexpr int height = 19, top = foot + 1 - height;
    c.box(5, top, 5, height, mix(cast, stone[3], 0.2));
    c.box(5, top, 1, height, mix(cast, khaki[6], 0.35));
    c.box(5, top, 5, 2, mix(cast, stone[5], 0.5));
    c.box(9, top, 2, height, stone[1]);
    c.box(4, top, 1, height + 1, stone[2]);
    c.box(5, foot + 1, 6, 1, stone[1]);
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

const fence_look military{mesh_across, mesh_aslant, 4, post_of_concrete,
    [](canvas& c) { c.box(1, foot - 3, 14, 4, mix(old_concrete, stone[2], 0.3)); }, 4,
    [](canvas& c, int) { post_of_concrete(c); }};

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

void draw_fence(canvas& c, int frame, const fence_look& look)
{
    const int set = frame / int(std::size(links)) % stretch, along = set * cell;
    const unsigned to = links[std::size_t(frame) % std::size(links)];
    c.seed(0);
    const auto run_away = [&](int from, int until) {
        c.each(0, from - look.rise, cell, until - from,
            [&](int x, int y) { return without_snow(look.away(x, (along + y + look.rise) % period)); });
    };
    if (to & up)
        run_away(16, foot);
    const int aside = to == left ? 4 : to == right ? -4 : 0;  // an end reaches nearly as far as it stops people
    if (to & left)
        look.across(c, 0, 8 + aside, along);
    if (to & right)
        look.across(c, 8 + aside, 8 - aside, along);
    canvas post(c.width(), c.height());
    look.post(post);
    const bool runs_on = to == (left | right) || to == (up | down);
    if (to & up && !(to & down))
        look.end(c);
    if (!runs_on || (to == (left | right) && look.posts_apart && set % look.posts_apart == 0))
        c.draw(post, aside, 0);
    if (to & down)
        run_away(foot, 32);
    constexpr int top_at_an_end = 7;  // as high as the posts beside it
    if (to & down && (!runs_on || set % posts_apart_away == 0))
        look.post_away(c, runs_on ? 0 : top_at_an_end);
    if (frame >= stretch * int(std::size(links)))
        wither(c);
}

}

void fences(album& art)
{
    art.draw("s_tileset_fence_wood_big", [](canvas& c, int frame) { draw_fence(c, frame, wooden); });
    art.draw("s_tileset_fence_concrete1", [](canvas& c, int frame) { draw_fence(c, frame, concrete); });
    art.draw("s_tileset_fence_military", [](canvas& c, int frame) { draw_fence(c, frame, military); });
}
