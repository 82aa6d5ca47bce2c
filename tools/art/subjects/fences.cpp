// Fences: one cell wide, a frame for each way in which a piece links to its neighbours. Eight such sets, `stretch` cells that
// follow one another, let posts, sagging wire and creepers spread over several cells. Eight more are for withered land.

#include "album.h"
#include "fence_growth.h"
#include "growth.h"
#include "masonry.h"
#include "weathering.h"
#include "winter.h"

#include <algorithm>
#include <array>

namespace fences {

namespace {

using namespace fencing;

enum : unsigned { up = 1, down = 2, left = 4, right = 8 };
constexpr unsigned links[] = {0, down | right, down | left, up | down, up | down | right, up | down | left, 0, up | right,
    up | left, left | right, up | left | right, down, 0, up | down | left | right, up, down | left | right, left, right};

// The piece stands at the front of its cell, 27 px down, where people are stopped. `along` is the place of the picture's first
// pixel in the stretch, so that `along + x` is the same for the last pixel of a piece and the first of the next.
struct fence_look {
    void (*across)(canvas& c, int x, int width, int along);  // from left to right
    void (*away)(canvas& c);                                 // a stretch of it that runs up the view
    void (*post)(canvas& c);
    int posts_apart;  // in cells; 0 where only ends and corners have one
};

// Grass and fallen leaves of many years lie along its foot, as wide as it stops people.
canvas verge()
{
    canvas c(cell, period, 61);
    for (int y = 0; y < period; ++y) {
        const int from = hills(y, 0, 8, 61, period / 8) > 0.55, until = cell - (hills(y, 9, 8, 62, period / 8) > 0.55);
        for (int x = from; x < until; ++x) {
            const double growth = speck(x / 2, y / 2, 61);
            const rgba soil = with_alpha(mix(moss[1], earth[1], 0.5), 110);
            c.set(x, y, growth < 0.25 ? mix(moss[3], olive[3], 0.5) : growth > 0.95 ? mix(rust[3], earth[3], 0.5) : soil);
        }
    }
    return c;
}

// Where a fence runs up the view, one sees its upper edge in the light and its side as a narrow strip in the shade, from `ridge`
// down to `base`. Its boards and panels slant a little, as the foot of each is nearer to the viewer than its top.
constexpr int ridge = 4, base = 14;
int along_side(int x, int y) { return (y + period - (x - ridge) / 2) % period; }

void drape(canvas& c, int from, int until) { foliage(c, draped(ridge - 0.5, from, until, 10), ivy_leaves, 0.2, 0.7); }

void boards_from_above(canvas& c)
{
    constexpr int tips = 3;
    for (int y = 0; y < period; ++y)
        for (int x = ridge; x < base; ++x) {
            const int down = x - ridge - tips;
            const int at = down < 0 ? y : along_side(x, y), board = at / 4, inside = at % 4;
            const bool is_gone = speck(board, 0, 1) > 0.93, is_rail = down == 1 || down == 5,
                       is_short = speck(board, 2, 1) < 0.35;
            const double age = speck(board, 1, 1);
            if (is_rail && (is_gone || inside == 3))
                c.set(x, y, bark[3]);
            if (is_gone || (inside == 3 && is_rail) || (down < 0 && x < ridge + is_short + (inside == 3)))
                continue;
            const rgba plank = mix((age > 0.86 ? stone : bark)[age < 0.35 ? 3 : 4], khaki[down < 0 ? 4 : 2], 0.3);
            if (inside == 3)
                c.set(x, y, bark[1]);
            else if (down < 0)
                c.set(x, y, mix(plank, khaki[5], inside == 0 ? 0.45 : 0.25));
            else
                c.set(x, y, mix(plank, bark[1], is_rail ? 0.1 : 0.45));
        }
    for (int y = 0; y < period; y += 4 * cell) {
        c.box(ridge - 1, y, 5, 4, mix(bark[5], khaki[5], 0.35));
        c.box(ridge - 1, y + 4, 5, 5, bark[3]);
        c.box(ridge - 1, y + 4, 1, 5, bark[4]);
        c.box(ridge + 4, y + 1, 1, 8, bark[1]);
    }
    drape(c, 16, 56);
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
    boards_from_above,
    [](canvas& c) {
        c.box(6, foot - 16, 4, 17, bark[3]);
        c.box(6, foot - 16, 1, 17, bark[4]);
        c.box(9, foot - 16, 1, 17, bark[1]);
        c.box(6, foot - 17, 4, 1, bark[5]);
    },
    0};

// Cast panels of two cells between posts, each with a sunken field. Damp climbs them. One in four has lost a corner, and one has
// slipped.
void panels_from_above(canvas& c)
{
    constexpr int panel = 2 * cell, thick = 5;
    constexpr rgba lit = mix(cast, stone[5], 0.8), top = mix(cast, stone[5], 0.5);
    for (int y = 0; y < period; ++y) {
        c.box(ridge - 2, y, 2, 1, mix(mix(cast, stone[2], 0.5), moss[2], 0.45));
        for (int x = ridge; x < ridge + thick; ++x) {
            const bool is_mossy = hills(y, 2 * x, 8, 67, period / 8) > 0.68;
            c.set(x, y, mix(x == ridge ? lit : top, moss[4], is_mossy ? 0.45 : 0));
        }
        for (int x = ridge + thick; x <= base; ++x) {
            const int down = x - ridge - thick, in = (along_side(x, y) + 2) % panel;
            const bool field = in > 8 && in < panel - 3 && down > 0 && down < 5, is_lit = field && (in == panel - 4 || down == 4);
            const rgba tone = is_lit ? mix(cast, stone[2], 0.3) : mix(cast, stone[1], field ? 0.72 : 0.45);
            c.set(x, y, x == base ? mix(tone, moss[2], 0.5) : tone);
        }
    }
    for (int y = 0; y < period; y += panel) {  // its posts are a little higher
        c.box(ridge - 1, y, 8, 5, lit);
        c.box(ridge, y + 1, 7, 4, top);
        c.box(ridge - 1, y + 5, 8, 3, mix(cast, stone[2], 0.6));
        c.box(ridge + 7, y + 1, 4, 8, mix(cast, stone[1], 0.75));
    }
    drape(c, 36, 84);
}

const fence_look concrete{
    [](canvas& c, int x, int width, int along) {
        c.each(x, foot - 17, width, 18, [along](int i, int j) {
            constexpr int panel = 32;
            const int at = (along + i + 3 * cell / 2) % period, number = at / panel, in = at % panel;
            const int slipped = number == 0 ? 1 + in / 6 : 0, down = j - foot + 17 - slipped;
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
constexpr ramp old_iron = faded(rust, stone, 0.12);
void post_of_iron(canvas& c)
{
    constexpr int top = foot - 17;
    c.box(6, top, 1, 16, old_iron[3]);
    c.box(7, top, 2, 16, old_iron[2]);
    c.box(9, top + 1, 1, 16, old_iron[0]);
    c.box(6, top, 2, 1, old_iron[4]);
    c.line(8, top - 1, 10, top - 3, old_iron[3]);
    c.box(5, foot - 2, 6, 4, mix(cast, stone[2], 0.4));
    c.box(5, foot - 2, 6, 1, mix(cast, khaki[6], 0.2));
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

void mesh_from_above(canvas& c)
{
    for (int y = 0; y < period; ++y) {
        for (int x = ridge + 2; x < base - 2; ++x) {
            const int at = along_side(x, y);
            const bool is_wire = (x + at) % 4 == 0 || (x - at + period) % 4 == 0;
            c.set(x, y, is_wire ? mix(wire, steel[4], 0.4) : with_alpha(ink, 70));
        }
        c.set(ridge, y, mix(steel[6], wire, 0.2));
        c.set(ridge + 1, y, mix(wire, ink, 0.3));
        c.set(ridge - 2 + (y % 8 == 1) - (y % 8 == 5), y, y % 8 == 1 ? rust[3] : wire);
        c.set(base - 2, y, mix(old_concrete, khaki[6], 0.35));
        c.set(base - 1, y, mix(old_concrete, khaki[5], 0.15));
        c.set(base, y, mix(old_concrete, stone[1], 0.5));
    }
    for (int y = 0; y < period; y += 4 * cell) {
        c.box(base - 3, y + 4, 4, 5, mix(cast, khaki[6], 0.2));
        c.box(base - 3, y + 8, 4, 2, mix(cast, stone[2], 0.5));
        for (int x = ridge; x < base - 1; ++x) {
            const int top = y + 1 + (x - ridge) / 2;
            c.set(x, top, old_iron[3]);
            c.set(x, top + 1, old_iron[2]);
            c.set(x, top + 2, old_iron[0]);
        }
        c.box(ridge - 1, y, 3, 3, old_iron[4]);
    }
    drape(c, 14, 50);
}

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

void draw_fence(canvas& c, int frame, const fence_look& look)
{
    const int set = frame / int(std::size(links)) % stretch, along = set * cell;
    const unsigned to = links[std::size_t(frame) % std::size(links)];
    c.seed(0);
    constexpr int back = 12, front = 28, height = 12;  // of the cell; of the fence
    const bool runs_on = to == (left | right) || to == (up | down);
    static const canvas ground = verge();
    canvas away = ground;
    look.away(away);
    const auto run = [&](const canvas& stretch, int from, int until) {
        for (int y = from; y < until; ++y)
            for (int x = 0; x < cell; ++x) {
                const rgba seen = stretch.get(x, (along + y + height) % period);
                const bool is_top = x >= ridge && x < ridge + 4;
                c.set(x, y, without_snow(is_top ? snow_on_roof(seen, x, y + along, 3) : seen));
            }
    };
    if (to & (up | down) && !runs_on)
        run(ground, to & up ? front - height : back, to & down ? front - height : front);
    if (to & up)
        run(away, back - height, front - height);
    if (to == up)  // its side reaches down to the ground
        for (int y = front - height; y < front; ++y)
            for (int x = ridge + (y - front + height); x <= base; ++x)
                c.set(x, y, without_snow(away.get(x, (along + y + height) % period)));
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

void draw(album& art)
{
    art.draw("s_tileset_fence_wood_big", [](canvas& c, int frame) { draw_fence(c, frame, wooden); });
    art.draw("s_tileset_fence_concrete1", [](canvas& c, int frame) { draw_fence(c, frame, concrete); });
    art.draw("s_tileset_fence_military", [](canvas& c, int frame) { draw_fence(c, frame, military); });
}

}
