// The trees of the swamp, most of which stand in water. Every frame is another one.

#include "album.h"
#include "growth.h"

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
                const int end = std::min(y + c.random_whole(4, longest + 3), 54);
                const bool is_lit = x % 3 == 0;
                c.line(x, y + 1, x, end, mix(moss[is_lit ? 5 : 3 + x % 2], water[5], 0.35));
                if (is_lit)
                    c.line(x + 1, y + 1, x + 1, (y + 2 * end) / 3, mix(moss[3], water[4], 0.35));
            }
}

// Blue-green in the shade, and nearly golden where the sun lies on the leaves.
constexpr ramp canopy{{water[0], mix(water[1], lamp[1], 0.4), mix(water[2], lamp[2], 0.35), mix(water[3], breath[3], 0.45),
    mix(water[4], breath[4], 0.45), mix(breath[5], moss[5], 0.65), mix(birch[6], moss[6], 0.7)}};

void crown(canvas& c, const ramp& leaves, const std::vector<clump>& clumps) { foliage(c, clumps, leaves, 0.18, 0.98); }

// Against so much blue-green, one sees the willow's gold and the cypress's rust from afar.
constexpr ramp golden = faded(faded(birch, moss, 0.35), olive, 0.35), rusty = faded(faded(rust, birch, 0.4), bark, 0.15);

// It stands on its roots.
void on_stilts(canvas& c)
{
    roots(c, 32, 58, 19, 5);
    mighty_trunk(c, 32, 65, 18, 10, 2);
    c.line(31, 44, 14, 31, old_bark[4], 4);
    c.line(36, 43, 51, 30, old_bark[2], 4);
    crown(c, canopy, {{51, 25, 11, 6}, {13, 27, 11, 6}, {44, 17, 14, 7}, {20, 18, 14, 8}, {32, 11, 15, 8}});
    lichen(c, 22, 42, 0.42, 15);
}

// Its twigs hang in curtains.
void willow(canvas& c)
{
    roots(c, 32, 67, 14, 4);
    mighty_trunk(c, 32, 75, 18, 9, -4);
    foliage(c, {{45, 22, 12, 8}, {18, 23, 12, 8}, {38, 13, 14, 9}, {25, 14, 13, 9}}, golden, 0.15, 0.92);
    for (int x = 5; x < 60; ++x)
        if (const int top = 22 + int(5 * speck(x / 3, 1, 5)), end = 37 + int(11 * speck(x / 2, 2, 5)) - std::abs(x - 32) / 5;
            std::abs(x - 30) > 7 && x % 3 == 0)
            c.line(x, top, x, end, golden[x < 30 ? 4 + x % 2 : 2 + x % 2]);
}

// It has a swollen foot and flat tiers.
void cypress(canvas& c)
{
    trunk(c, 32, 78, 8, 8, 2, linen, 1, 4);
    for (int y = 62; y < 79; ++y)
        c.each(0, y, 64, 1, [&](int x, int) {
            const double half = 4 + (y - 62) * (y - 62) / 30.0 + (x % 3 == 0), off = x - 32;
            return std::abs(off) > half ? clear : linen[std::clamp(int(3.1 - off * 0.2 - (x % 3 == 0)), 0, 4)];
        });
    std::vector<clump> tiers;
    for (const clump& tier :
        std::vector<clump>{{42, 43, 9, 3}, {21, 37, 11, 3}, {44, 30, 11, 3}, {24, 23, 11, 3}, {40, 17, 10, 3}, {31, 9, 8, 4}})
        tiers.insert(tiers.end(),
            {tier, {tier.x - tier.rx * 0.55, tier.y - 2, 4, 3}, {tier.x + 1, tier.y - 3, 5, 4},
                {tier.x + tier.rx * 0.75, tier.y + 1, 4, 3}});
    foliage(c, tiers, rusty, 0.14, 0.9);
    lichen(c, 12, 48, 0.22, 8);
}

void leaning_tree(canvas& c)
{
    roots(c, 33, 65, 17, 5);
    mighty_trunk(c, 33, 74, 28, 10, -15);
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
    roots(c, 32, 63, 17, 5);
    mighty_trunk(c, 32, 73, 29, 10, 1);
    crown(c, canopy, {{51, 20, 10, 6}, {43, 13, 10, 7}, {15, 28, 8, 5}});
    lichen(c, 8, 46, 0.5, 12);
}

void twin_stems(canvas& c)
{
    roots(c, 32, 64, 18, 5);
    for (const double way : {1, -1}) {
        const double x = 32 + way * 15, y = way > 0 ? 26 : 32;
        mighty_trunk(c, 32 + way * 3, 74, int(y), 8, way * 13);
        crown(c, canopy, {{x + way * 6, y + 2, 9, 6}, {x - way * 5, y + 1, 10, 6}, {x, y - 6, 12, 7}});
    }
    lichen(c, 22, 46, 0.38, 13);
}

void hollow_tree(canvas& c)
{
    roots(c, 32, 64, 19, 5);
    mighty_trunk(c, 32, 76, 18, 13, 1);
    c.disk(33, 61, 3, 6, old_bark[0]);
    c.line(29, 56, 29, 66, old_bark[5]);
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
    roots(c, 32, 63, 17, 5);
    mighty_trunk(c, 32, 73, 33, 12, 0);
    crown(c, canopy, {{51, 35, 11, 7}, {43, 27, 9, 7}, {53, 25, 9, 7}, {47, 18, 10, 7}, {24, 47, 7, 5}});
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

void swamp_trees(album& art)
{
    art.draw_each("s_tree_swamp", kinds, [](canvas& c, auto draw) {
        draw(c);
        c.outline(water[0]);
    });
}
