// Fences: one cell wide, a frame for each way in which a piece links to its neighbours. Eight such sets, `stretch` cells that
// follow one another, let posts, sagging wire and creepers spread over several cells.

#include "album.h"
#include "weathering.h"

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
    void (*end)(canvas& c);  // under the last post of a fence that ran up the view
    int posts_apart;         // in cells; 0 where only ends and corners have one
    int posts_apart_away;    // the same where it runs up the view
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

// Grass that the mower never reached, along both sides of a fence that runs up the view, `half` px from its middle. In places
// it has grown over the top.
rgba weeds_beside(int x, int at, int half, std::uint32_t seed)
{
    const int side = x < cell / 2, out = side ? cell / 2 - 1 - x : x - cell / 2;
    const double growth = hills(at, side, 16, seed, period / 16) + 0.4 * (hills(at, side, 4, seed + 1, period / 4) - 0.5);
    const int reach = half + int((growth - 0.3) * 6);
    const double leaf = speck((x + at / 2 % 2) / 2, at / 2, seed + 2);
    if (out >= std::min(reach, 8) || (out < half && growth < 0.55 + 0.09 * (half - out)) || leaf > 0.8)
        return clear;
    return mix(moss[leaf < 0.2 ? 4 : leaf < 0.55 ? 3 : 2], olive[3], 0.25);
}

// A fence that runs up the view is a long calm beam, 8 px wide: lit softly on the left, with a dark flank and its shadow on the
// right. So it looks as solid as it is, without a pattern that would draw the eye.
rgba beam(int x, rgba tone)
{
    constexpr int left = 4, right = 11;
    if (x < left || x > right + 2)
        return clear;
    if (x > right)
        return with_alpha(ink, x == right + 1 ? 110 : 60);
    return x == left ? mix(tone, khaki[5], 0.28) : x == right ? mix(tone, ink, 0.6) : x == right - 1 ? mix(tone, ink, 0.3) : tone;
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
    [](int x, int at) {  // a rail covers the tips of the boards; a piece of it is gone
        constexpr rgba timber = mix(mix(bark[3], khaki[3], 0.3), moss[2], 0.2);
        constexpr int joints[] = {22, 70, 109}, gap = 70, gap_length = 7;
        if (const rgba leaf = weeds_beside(x, at, 4, 22); leaf.a)
            return leaf;
        if (at > gap && at < gap + gap_length)
            return x < 6 || x > 9 ? clear : bark[x == 6 ? 3 : 2];
        for (const int joint : joints) {
            if (at == joint)
                return beam(x, bark[1]);
            if (std::abs(at - joint) == 3 && (x == 6 || x == 9))
                return bark[1];  // nails
        }
        const double worn = hills(at, x / 3, 16, 23, period / 16);
        return beam(x, mix(timber, stone[3], 0.45 * worn));
    },
    16,
    [](canvas& c) {
        c.box(6, foot - 16, 4, 17, bark[3]);
        c.box(6, foot - 16, 1, 17, bark[4]);
        c.box(9, foot - 16, 1, 17, bark[1]);
        c.box(6, foot - 17, 4, 1, bark[5]);
    },
    [](canvas& c) {
        c.box(3, foot - 15, 9, 16, bark[2]);
        c.box(3, foot - 15, 1, 16, bark[4]);
        c.box(10, foot - 15, 2, 16, bark[1]);
    },
    0, 0};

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
    [](int x, int at) {  // the coping, slab by slab
        if (const rgba leaf = weeds_beside(x, at, 4, 53); leaf.a)
            return leaf;
        const rgba top = mix(cast, stone[2], 0.3);
        const double mossy = hills(at, x / 3, 16, 3, period / 16);
        return beam(x, at % 64 == 8 ? mix(top, ink, 0.4) : mix(top, moss[2], 0.5 * mossy));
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
        c.box(3, foot - 17, 10, 18, mix(cast, stone[2], 0.3));
        c.box(11, foot - 17, 2, 18, stone[1]);
    },
    2, 0};

// Mesh between rusty posts, with barbed wire on top. One sees the ground through it.
constexpr rgba wire = mix(steel[2], moss[2], 0.45);

// By how many px the mesh hangs down between its posts, four cells apart. Every other field has held.
int sag(int at)
{
    constexpr int field = 4 * cell;
    const double in = (at + period - cell / 2) % field / double(field);
    return at < field ? 1 : int(1 + 4 * std::sin(in * 3.14159));
}

// Seen from its end, mesh is a thin line. One sees how wide the fence is solid by the low plinth that it stands on, which has
// taken on the tone of the ground.
rgba plinth_under_mesh(int x, int at)
{
    constexpr rgba old_concrete = mix(stone[3], olive[3], 0.4);
    if (const rgba leaf = weeds_beside(x, at, 4, 45); leaf.a)
        return leaf;
    const bool is_mesh = x == 7 || x == 8;
    const rgba tone = beam(x, is_mesh ? mix(old_concrete, x == 7 ? steel[4] : ink, 0.4) : old_concrete);
    return tone.a == 255 && !is_mesh ? with_alpha(tone, 215) : tone;
}

const fence_look military{[](canvas& c, int x, int width, int along) {
                              for (int i = x; i < x + width; ++i) {
                                  const int at = (along + i) % period, top = foot - 16 + sag(at);
                                  const double hole = std::hypot((at - 88) / 7.0, 1.0);
                                  for (int y = top + 1; y < foot; ++y) {
                                      if (y > foot - 9 && hole < 1.35)  // somebody has got in here
                                          continue;
                                      if ((at + y - top) % 4 == 0)
                                          c.set(i, y, with_alpha(wire, 225));
                                      else if ((at - y + top + period) % 4 == 0)
                                          c.set(i, y, with_alpha(wire, 130));
                                  }
                                  c.set(i, top, mix(steel[5], moss[3], speck(at / 5, 0, 41) < 0.3 ? 0.6 : 0.2));
                                  c.set(i, top + 1, mix(wire, ink, 0.4));
                                  if (hole >= 1.35)
                                      c.set(i, foot - 1, mix(rust[2], wire, 0.5));
                                  c.set(
                                      i, top - 3 + (at % 8 == 1) - (at % 8 == 5), with_alpha(at % 8 == 1 ? rust[3] : wire, 230));
                              }
                              creepers(c, x, width, along, 15, 44);
                          },
    plinth_under_mesh, 0,
    [](canvas& c) {
        c.box(7, foot - 17, 2, 18, mix(rust[2], steel[2], 0.45));
        c.box(7, foot - 17, 1, 18, mix(rust[3], steel[3], 0.6));
        c.box(7, foot - 17, 2, 2, mix(rust[4], steel[5], 0.4));
        c.line(8, foot - 17, 10, foot - 20, rust[2]);
    },
    [](canvas& c) {  // stays hold it against the pull of the wire
        for (const int side : {-1, 1}) {
            const double middle = side < 0 ? 7 : 8;
            c.line(middle, foot - 14, middle + side * 5, foot, rust[side < 0 ? 3 : 1]);
            c.line(middle, foot - 13, middle + side * 4, foot, rust[side < 0 ? 2 : 1]);
        }
    },
    4, 2};

void draw_fence(canvas& c, int frame, const fence_look& look)
{
    const int set = frame / int(std::size(links)), along = set * cell;
    const unsigned to = links[std::size_t(frame) % std::size(links)];
    c.seed(0);
    const auto run_away = [&](int from, int until) {
        c.each(0, from - look.rise, cell, until - from,
            [&](int x, int y) { return look.away(x, (along + y + look.rise) % period); });
    };
    if (to & up)
        run_away(16, foot);
    if (to & left)
        look.across(c, 0, 8, along);
    if (to & right)
        look.across(c, 8, 8, along);
    const bool runs_on = to == (left | right) || to == (up | down);
    if (to == up)
        look.end(c);
    const int apart = to == (up | down) ? look.posts_apart_away : look.posts_apart;
    if (!runs_on || (apart && set % apart == 0))
        look.post(c);
    if (to & down)
        run_away(foot, 32);
}

}

void fences(album& art)
{
    art.draw("s_tileset_fence_wood_big", [](canvas& c, int frame) { draw_fence(c, frame, wooden); });
    art.draw("s_tileset_fence_concrete1", [](canvas& c, int frame) { draw_fence(c, frame, concrete); });
    art.draw("s_tileset_fence_military", [](canvas& c, int frame) { draw_fence(c, frame, military); });
}
