// Fences: one cell wide, a frame for each way in which a piece links to its neighbours. Eight such sets, `stretch` cells that
// follow one another, let posts, sagging wire and creepers spread over several cells.

#include "album.h"
#include "weathering.h"

#include <array>

namespace {

enum : unsigned { up = 1, down = 2, left = 4, right = 8 };
constexpr unsigned links[] = {0, down | right, down | left, up | down, up | down | right, up | down | left, 0, up | right,
    up | left, left | right, up | left | right, down, 0, up | down | left | right, up, down | left | right, left, right};
constexpr int cell = 16, stretch = 8, period = stretch * cell;

// The piece stands on the middle of its cell, 24 px down. `along` is the place of the picture's first pixel in the stretch, so
// that `along + x`, or `along + y`, is the same for the last pixel of a piece and the first of the next.
struct fence_look {
    void (*across)(canvas& c, int x, int width, int along);  // from left to right
    void (*away)(canvas& c, int from, int to, int along);    // from the back to the front, seen from its end
    void (*post)(canvas& c);
    int posts_apart;  // in cells; 0 where only ends and corners have one
};

constexpr int foot = 25;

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
    [](canvas& c, int from, int to, int along) {
        for (int y = from; y < to; ++y) {  // of each board one sees the tip, and beside it the rail
            const int at = (along + y) % period, step = std::array{5, 4, 3, 1}[std::size_t(at % 4)];
            c.box(5, y - 14, 5, 1, mix(bark[step], khaki[3], 0.25));
            c.box(10, y - 14, 2, 1, bark[1]);
        }
        c.box(5, to - 14, 5, 14, bark[3]);
        c.box(5, to - 14, 1, 14, bark[4]);
        c.box(10, to - 14, 2, 14, bark[1]);
    },
    [](canvas& c) {
        c.box(6, foot - 16, 4, 17, bark[3]);
        c.box(6, foot - 16, 1, 17, bark[4]);
        c.box(9, foot - 16, 1, 17, bark[1]);
        c.box(6, foot - 17, 4, 1, bark[5]);
    },
    0};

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
    [](canvas& c, int from, int to, int along) {
        for (int y = from; y < to; ++y) {  // the coping, slab by slab; a narrow one would look like a kerb
            const int at = (along + y) % period;
            const bool joint = at % 32 == 8, mossy = hills(at, 0, 8, 3, period / 8) > 0.6;
            const rgba top = mossy ? mix(cast, moss[3], 0.45) : mix(cast, stone[4], 0.4);
            c.box(4, y - 17, 6, 1, joint ? stone[2] : top);
            c.set(4, y - 17, joint ? stone[2] : mix(top, stone[6], 0.45));
            c.box(10, y - 17, 2, 1, stone[1]);
        }
        c.box(4, to - 17, 6, 17, mix(cast, stone[2], 0.3));
        c.box(10, to - 17, 2, 17, stone[1]);
    },
    [](canvas& c) {
        c.box(4, foot - 19, 8, 20, cast);
        c.box(4, foot - 19, 1, 20, mix(cast, stone[5], 0.35));
        c.box(11, foot - 19, 1, 20, stone[1]);
        c.box(4, foot - 20, 8, 2, mix(cast, stone[5], 0.5));
        c.box(4, foot - 1, 8, 2, mix(stone[2], moss[2], 0.6));
    },
    2};

// Mesh between rusty posts, with barbed wire on top. One sees the ground through it.
constexpr rgba wire = mix(steel[2], moss[2], 0.45);

// By how many px the mesh hangs down between its posts, four cells apart. Every other field has held.
int sag(int at)
{
    constexpr int field = 4 * cell;
    const double in = (at + period - cell / 2) % field / double(field);
    return at < field ? 1 : int(1 + 4 * std::sin(in * 3.14159));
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
    [](canvas& c, int from, int to, int along) {
        // Seen from its end, the mesh is a thin line, so a coil of barbed wire as wide as the fence is solid lies on top of it.
        constexpr int winding = 16, half = winding / 4;
        for (int y = from; y < to; ++y) {
            const int at = (along + y) % period, aside = std::abs(at % winding - winding / 2) - half;
            c.set(7, y - 16, at % 64 < 5 ? rust[3] : mix(steel[3], moss[3], 0.4));
            c.set(8, y - 16, mix(wire, ink, 0.3));
            c.box(7 - aside, y - 16, 2, 1, mix(steel[3], moss[3], 0.2));
            c.box(7 + aside, y - 16, 2, 1, mix(steel[4], khaki[4], 0.3));
        }
        for (int y = to - 15; y < to; y += 2)
            c.set(7 + y / 2 % 2, y, wire);
    },
    [](canvas& c) {
        c.box(7, foot - 17, 2, 18, rust[2]);
        c.box(7, foot - 17, 1, 18, mix(rust[3], steel[3], 0.4));
        c.box(7, foot - 17, 1, 2, rust[4]);
        c.line(8, foot - 17, 10, foot - 20, rust[2]);
    },
    4};

void draw_fence(canvas& c, int frame, const fence_look& look)
{
    const int set = frame / int(std::size(links)), along = set * cell;
    const unsigned to = links[std::size_t(frame) % std::size(links)];
    c.seed(0);
    if (to & up)
        look.away(c, 16, foot, along);
    if (to & left)
        look.across(c, 0, 8, along);
    if (to & right)
        look.across(c, 8, 8, along);
    const bool runs_on = to == (left | right) || to == (up | down);
    if (!runs_on || (look.posts_apart && set % look.posts_apart == 0))
        look.post(c);
    if (to & down)
        look.away(c, foot, 32, along);
}

}

void fences(album& art)
{
    art.draw("s_tileset_fence_wood_big", [](canvas& c, int frame) { draw_fence(c, frame, wooden); });
    art.draw("s_tileset_fence_concrete1", [](canvas& c, int frame) { draw_fence(c, frame, concrete); });
    art.draw("s_tileset_fence_military", [](canvas& c, int frame) { draw_fence(c, frame, military); });
}
