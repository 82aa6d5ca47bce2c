// The trees of the swamp, most of which stand in water. Every frame is another one.

#include "album.h"
#include "growth.h"

namespace {

// Roots that lift the trunk out of the water, the far ones first.
void stilts(canvas& c, double x, int top, double spread)
{
    for (const double way : {0.35, -0.4, 0.75, -0.8, 1.0, -1.0}) {
        const double knee = x + way * spread * 0.75, end = std::min(78.0, 76 + std::abs(way) * 2);
        const rgba colour = bark[way < 0 ? 4 : std::abs(way) < 0.5 ? 1 : 2];
        c.line(x + way * 2, top, knee, top + 5, colour, 2);
        c.line(knee, top + 5, x + way * spread, end, colour, 2);
    }
}

// Lichen that hangs from the lower edges of crown and boughs, between two heights.
void lichen(canvas& c, int from, int to, double share, int longest)
{
    const canvas bare = c;
    for (int x = 3; x < 61; ++x)
        for (int y = from; y < to; ++y)
            if (bare.filled(x, y) && !bare.filled(x, y + 1) && std::abs(x - 32) > 5 && speck(x, y / 3, c.seed()) < share)
                c.line(x, y + 1, x, std::min(y + c.random_whole(4, longest + 5), 62), mix(moss[2 + x % 3], water[5], 0.3));
}

void crown(canvas& c, const ramp& leaves, const std::vector<clump>& clumps)
{
    foliage(c, clumps, faded(leaves, water, 0.3), 0.15, 0.86);
}

// Against so much blue-green, one sees the willow's gold and the cypress's rust from afar.
constexpr ramp golden = faded(faded(birch, moss, 0.35), olive, 0.35), rusty = faded(faded(rust, birch, 0.4), bark, 0.15);

// It stands on its roots.
void on_stilts(canvas& c)
{
    stilts(c, 32, 58, 16);
    trunk(c, 32, 62, 18, 8, 4, bark, 1, 4);
    c.line(32, 44, 16, 32, bark[3], 2);
    c.line(34, 42, 50, 30, bark[2], 2);
    crown(c, water, {{49, 23, 11, 5}, {15, 25, 11, 5}, {43, 16, 12, 6}, {22, 17, 12, 6}, {33, 10, 12, 5}});
    lichen(c, 22, 42, 0.4, 14);
}

// Its twigs hang in curtains.
void willow(canvas& c)
{
    trunk(c, 32, 78, 18, 9, -4, bark, 1, 4);
    foliage(c, {{45, 22, 12, 8}, {18, 23, 12, 8}, {38, 13, 14, 9}, {25, 14, 13, 9}}, golden, 0.15, 0.82);
    for (int x = 5; x < 60; ++x)
        if (const int top = 22 + int(5 * speck(x / 3, 1, 5)), end = 40 + int(13 * speck(x / 2, 2, 5)) - std::abs(x - 32) / 5;
            std::abs(x - 30) > 7 && x % 3 == 0)
            c.line(x, top, x, end, golden[x < 30 ? 4 + x % 2 : 2 + x % 2]);
}

// It has a swollen foot and flat tiers.
void cypress(canvas& c)
{
    trunk(c, 32, 78, 8, 6, 2, linen, 1, 3);
    for (int y = 62; y < 79; ++y)
        c.each(0, y, 64, 1, [&](int x, int) {
            const double half = 3 + (y - 62) * (y - 62) / 42.0 + (x % 3 == 0), off = x - 32;
            return std::abs(off) > half ? clear : linen[std::clamp(int(2.6 - off * 0.22 - (x % 3 == 0)), 0, 3)];
        });
    std::vector<clump> tiers;
    for (const clump& tier :
        std::vector<clump>{{42, 43, 9, 3}, {21, 37, 11, 3}, {44, 30, 11, 3}, {24, 23, 11, 3}, {40, 17, 10, 3}, {31, 9, 8, 4}})
        tiers.insert(tiers.end(),
            {tier, {tier.x - tier.rx * 0.55, tier.y - 2, 4, 3}, {tier.x + 1, tier.y - 3, 5, 4},
                {tier.x + tier.rx * 0.75, tier.y + 1, 4, 3}});
    foliage(c, tiers, rusty, 0.12, 0.8);
    lichen(c, 12, 48, 0.22, 8);
}

void leaning_tree(canvas& c)
{
    for (const int x : {22, 42, 47, 37})
        c.line(32, 72, x, 78, bark[x < 32 ? 4 : 2], 2);
    trunk(c, 32, 78, 30, 9, -16, bark, 1, 4);
    c.line(26, 46, 40, 36, bark[2], 2);
    crown(c, water, {{42, 33, 9, 5}, {9, 31, 8, 5}, {26, 22, 13, 7}, {13, 21, 11, 7}, {18, 13, 11, 7}});
    lichen(c, 26, 44, 0.45, 13);
}

void bearded_tree(canvas& c)
{
    bare_bough(c, {32, 46}, {2.6, 22, 4, -0.5}, bark);
    bare_bough(c, {33, 42}, {0.6, 24, 4, 0.4}, bark);
    bare_bough(c, {33, 32}, {1.9, 26, 4, -0.2}, bark);
    bare_bough(c, {33, 32}, {1.1, 25, 3, 0.4}, bark);
    stilts(c, 32, 66, 10);
    trunk(c, 32, 76, 31, 8, 1, bark, 1, 4);
    crown(c, water, {{49, 19, 9, 5}, {43, 14, 7, 5}});
    lichen(c, 8, 44, 0.5, 10);
}

void twin_stems(canvas& c)
{
    for (const double way : {1, -1}) {
        const double x = 32 + way * 15, y = way > 0 ? 28 : 34;
        trunk(c, 32 + way * 2, 76, int(y), 7, way * 13, bark, 1, 4);
        crown(c, way > 0 ? water : pine, {{x + way * 5, y + 2, 8, 4}, {x - way * 4, y + 1, 8, 4}, {x, y - 4, 9, 5}});
    }
    stilts(c, 32, 69, 11);
    lichen(c, 22, 46, 0.35, 12);
}

void hollow_tree(canvas& c)
{
    for (const int x : {17, 24, 41, 47})
        c.line(x < 32 ? 28 : 36, 70, x, 78, bark[x < 32 ? 4 : 1], 3);
    trunk(c, 32, 78, 18, 11, 1, bark, 1, 4);
    c.disk(33, 60, 3, 5, bark[0]);
    c.line(29, 56, 29, 64, bark[5]);
    c.line(28, 42, 13, 33, bark[4], 3);
    c.line(36, 42, 51, 31, bark[2], 3);
    crown(c, water, {{51, 27, 9, 4}, {13, 29, 9, 4}, {44, 18, 11, 6}, {21, 19, 12, 6}, {33, 13, 12, 6}});
    lichen(c, 24, 42, 0.3, 9);
}

// Its stump has grown green boughs on one side.
void broken_tree(canvas& c)
{
    c.polygon({{27, 34}, {29, 22}, {32, 31}, {35, 26}, {37, 36}}, bark[4]);
    bare_bough(c, {34, 48}, {0.7, 20, 4, 0.8}, bark, false);
    stilts(c, 32, 64, 13);
    trunk(c, 32, 74, 34, 10, 0, bark, 1, 4);
    crown(c, moss, {{50, 34, 9, 6}, {43, 27, 8, 6}, {52, 26, 8, 6}, {47, 19, 8, 6}, {26, 46, 5, 4}});
    lichen(c, 34, 50, 0.4, 9);
}

constexpr void (*kinds[])(canvas&) = {
    on_stilts, willow, cypress, leaning_tree, bearded_tree, twin_stems, hollow_tree, broken_tree};

}

void swamp_trees(album& art)
{
    art.draw_each("s_tree_swamp", kinds, [](canvas& c, auto draw) {
        draw(c);
        c.outline(water[0]);
    });
}
