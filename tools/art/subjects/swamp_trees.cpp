// The trees of the swamp, most of which stand in water. Every frame is another one.

#include "album.h"
#include "crowns.h"

namespace swamp_trees {

namespace {

constexpr int foot = 78;
constexpr ramp old_bark = faded(bark, wool, 0.12);

// Roots that leave the trunk in arches and come down in the mud, the far ones first. Each is a thick limb that is lit from above.
void roots(canvas& c, double x, int top, double spread, double thick = 5)
{
    constexpr int joints = 40;
    for (const double side : {0.3, -0.35, 0.62, -0.66, 1.0, -1.0}) {
        const double way = side * c.random(0.8, 1), from = top + c.random(-2, 5), low = foot - 2 + 2 * std::abs(side);
        const int tone = side < -0.5 ? 4 : side > 0.5 ? 3 : 2;
        for (int coat = 0; coat < 3; ++coat)  // the dark side, the limb and its lit back
            for (int joint = 0; joint <= joints; ++joint) {
                const double t = 1.5708 * joint / joints, size = std::max(1.0, thick * (1 - 0.5 * joint / joints) - coat);
                const double at = x + way * (3 + (spread - 3) * std::sin(t)) - size / 2,
                             y = from + (low - from) * (1 - std::cos(t));
                const int damp = y > foot - 6 ? 1 : 0;
                if (coat < 2)
                    c.box(int(at), int(y), int(size + 0.5), 2, old_bark[coat ? tone - damp : 1]);
                else if (std::abs(side) > 0.5 && joint % 9 < 6)
                    c.set(int(at), int(y), joint < 16 && side > 0 ? moss[4] : old_bark[tone + 1 - 2 * damp]);
            }
    }
}

// A trunk in whose bark long ridges run up from the roots.
void mighty_trunk(canvas& c, double x, int from, int top, double width, double lean)
{
    trunk(c, x, from, top, width, lean, old_bark, 1, 5);
    for (const double ridge : {-0.25, 0.15}) {
        const double reach = (from - top) * 0.75;
        c.line(x + ridge * width, from, x + ridge * width * 0.8 + lean * 0.5, from - reach, old_bark[ridge < 0 ? 2 : 1]);
    }
}

// Moss that hangs in strands from the lower edges of crown and boughs, between two heights. Every third strand is thick and lit.
void lichen(canvas& c, int from, int to, double share, int longest)
{
    const canvas bare = c;
    for (int x = 3; x < 61; ++x)
        for (int y = from; y < to; ++y)
            if (bare.filled(x, y) && !bare.filled(x, y + 1) && std::abs(x - 32) > 7 && speck(x, y / 3, c.seed()) < share) {
                const int end = std::min(y + c.random_whole(4, longest + 5), 64);
                const bool is_lit = x % 3 == 0;
                c.line(x, y + 1, x, end, mix(moss[is_lit ? 5 : 3 + x % 2], water[5], 0.35));
                if (is_lit)
                    c.line(x + 1, y + 1, x + 1, (y + 2 * end) / 3, mix(moss[3], water[4], 0.35));
            }
}

// Blue-green in the shade, and nearly golden where the sun lies on the leaves.
constexpr ramp canopy{{water[0], mix(water[1], lamp[1], 0.4), mix(water[2], lamp[2], 0.35), mix(water[3], breath[3], 0.45),
    mix(water[4], breath[4], 0.45), mix(breath[5], moss[5], 0.65), mix(birch[6], moss[6], 0.7)}};

void crown(canvas& c, const ramp& leaves, const std::vector<clump>& clumps) { foliage(c, clumps, leaves, 0.16, 0.9); }

// Against so much blue-green, one sees the willow's gold and the cypress's rust from afar.
constexpr ramp golden = faded(faded(birch, moss, 0.35), olive, 0.35), rusty = faded(faded(rust, birch, 0.4), bark, 0.15),
               pale_bark = faded(linen, bark, 0.45);

// It stands on its roots.
void on_stilts(canvas& c)
{
    roots(c, 32, 54, 25, 6);
    mighty_trunk(c, 32, 61, 18, 13, 2);
    c.line(31, 44, 14, 31, old_bark[4], 4);
    c.line(36, 43, 51, 30, old_bark[2], 4);
    crown(c, canopy, {{51, 25, 11, 6}, {13, 27, 11, 6}, {44, 17, 14, 7}, {20, 18, 14, 8}, {32, 11, 15, 8}});
    lichen(c, 22, 42, 0.42, 15);
}

// Its twigs hang in curtains, longer ones and shorter ones in turn, through which one sees the trunk.
void willow(canvas& c)
{
    roots(c, 32, 64, 20, 6);
    mighty_trunk(c, 32, 74, 18, 12, -4);
    const auto curtains = [&](int from, int longest, int salt, int shade) {
        for (int x = 3; x < 62; ++x) {
            const double fold = hills(x, 0, 7, salt), aside = std::abs(x - 31) / 30.0;
            const int top = from + int(5 * aside),
                      end = top + int(longest * (0.5 + 0.5 * fold) * (0.6 + 0.4 * speck(x, 2, salt)));
            if (aside > 0.24 && speck(x, 1, salt) < 0.72)
                c.line(x, top, x, end, golden[std::clamp((x < 34 ? 4 : 3) - shade + (fold > 0.55) - (x % 3 == 0), 0, 6)]);
        }
    };
    curtains(21, 34, 5, 2);
    full_crown(c, {{51, 25, 9, 7}, {13, 26, 10, 7}, {43, 18, 13, 9}, {21, 18, 14, 9}, {32, 11, 14, 8}}, golden, 0.3, 1);
    curtains(29, 25, 6, 0);
}

// It has a swollen foot and flat tiers.
void cypress(canvas& c)
{
    trunk(c, 32, 78, 8, 8, 2, pale_bark, 1, 5);
    for (int y = 62; y < 79; ++y)
        c.each(0, y, 64, 1, [&](int x, int) {
            const double half = 4 + (y - 62) * (y - 62) / 30.0 + (x % 3 == 0), off = x - 32;
            return std::abs(off) > half ? clear : pale_bark[std::clamp(int(3.6 - off * 0.2 - (x % 3 == 0)), 0, 5)];
        });
    full_crown(c,
        {{45, 45, 11, 5}, {19, 41, 12, 5.5}, {47, 33, 12, 6}, {18, 29, 12, 6}, {33, 34, 10, 6}, {42, 21, 13, 7}, {24, 18, 12, 7},
            {32, 10, 12, 7}},
        rusty, 0.14, 0.95);
    lichen(c, 30, 52, 0.22, 8);
}

void leaning_tree(canvas& c)
{
    roots(c, 33, 64, 22, 6);
    mighty_trunk(c, 33, 74, 28, 13, -15);
    c.line(27, 48, 43, 36, old_bark[3], 4);
    crown(c, canopy, {{47, 33, 11, 6}, {11, 32, 8, 6}, {29, 24, 14, 8}, {16, 21, 12, 8}, {23, 12, 14, 8}});
    lichen(c, 26, 46, 0.45, 14);
}

void bearded_tree(canvas& c)
{
    bare_bough(c, {32, 46}, {2.6, 24, 6, -0.5}, old_bark);
    bare_bough(c, {33, 42}, {0.6, 25, 6, 0.4}, old_bark);
    bare_bough(c, {33, 32}, {1.9, 27, 6, -0.2}, old_bark);
    bare_bough(c, {33, 32}, {1.1, 26, 5, 0.4}, old_bark);
    roots(c, 32, 60, 21, 6);
    mighty_trunk(c, 32, 72, 29, 13, 1);
    crown(c, canopy, {{52, 25, 9, 6}, {14, 29, 11, 6}, {45, 17, 13, 8}, {21, 20, 12, 7}, {33, 12, 13, 8}});
    lichen(c, 8, 46, 0.5, 12);
}

void twin_stems(canvas& c)
{
    roots(c, 32, 62, 23, 6);
    for (const double way : {1, -1}) {
        const double x = 32 + way * 15, y = way > 0 ? 26 : 32;
        mighty_trunk(c, 32 + way * 3, 74, int(y), 10, way * 13);
        crown(c, canopy, {{x + way * 6, y + 2, 9, 6}, {x - way * 5, y + 1, 10, 6}, {x, y - 6, 12, 7}});
    }
    lichen(c, 22, 46, 0.38, 13);
}

void hollow_tree(canvas& c)
{
    roots(c, 32, 62, 24, 7);
    mighty_trunk(c, 32, 76, 18, 17, 1);
    c.disk(33, 61, 4, 6.5, old_bark[0]);
    c.line(28, 56, 28, 66, old_bark[5]);
    c.line(28, 42, 12, 32, old_bark[4], 4);
    c.line(37, 42, 52, 31, old_bark[2], 4);
    crown(c, canopy, {{51, 28, 11, 6}, {12, 29, 10, 6}, {45, 19, 14, 8}, {19, 19, 14, 8}, {32, 12, 16, 9}});
    lichen(c, 24, 44, 0.35, 11);
}

// Its stump has grown green boughs on one side.
void broken_tree(canvas& c)
{
    c.polygon({{25, 36}, {27, 20}, {31, 30}, {35, 23}, {39, 38}}, old_bark[5]);
    c.polygon({{30, 36}, {32, 30}, {35, 24}, {39, 38}}, old_bark[3]);
    bare_bough(c, {34, 48}, {0.7, 21, 6, 0.8}, old_bark, false);
    roots(c, 32, 60, 21, 6);
    mighty_trunk(c, 32, 72, 33, 15, 0);
    crown(c, canopy, {{50, 37, 12, 7}, {15, 42, 11, 6}, {42, 29, 12, 8}, {52, 25, 10, 7}, {22, 34, 9, 6}, {46, 18, 12, 8}});
    lichen(c, 34, 52, 0.42, 10);
}

// Where a crown would hide what stops people (src/worldgen/ground/swamp/bog_trees.cpp).
void stump(canvas& c)
{
    roots(c, 32, 70, 12, 4);
    trunk(c, 32, 76, 68, 9, 0, old_bark, 1, 4);
    c.disk(32, 68, 4.5, 2.2, wood[4]);
    c.disk(32.5, 68.2, 2.6, 1.1, wood[2]);
    c.box(28, 70, 3, 2, moss[4]);
}

constexpr void (*kinds[])(canvas&) = {
    on_stilts, willow, cypress, leaning_tree, bearded_tree, twin_stems, hollow_tree, broken_tree, stump};

}

void draw(album& art)
{
    art.draw_each("s_tree_swamp", kinds, [](canvas& c, auto draw) {
        draw(c);
        c.outline(water[0]);
    });
}

}
