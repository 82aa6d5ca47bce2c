// Trees that the zone has killed. Every frame is another one.

#include "album.h"
#include "clutter.h"
#include "growth.h"
#include "overgrowth.h"

namespace {

constexpr double middle = 24;
constexpr int foot = 62;

struct dead_tree {
    struct limb {
        int y;
        bough shape;
    };

    const ramp& colours;
    double width;
    int top;
    double lean;  // of the top
    std::initializer_list<limb> limbs;
    void (*finish)(canvas&, const dead_tree&) = nullptr;

    spot at(int y) const
    {
        const double up = double(foot - y) / (foot - top);
        return {middle + lean * up * up, double(y)};
    }
};

void mark_birch(canvas& c, const dead_tree&)
{
    for (int y = 14; y < foot - 2; y += 3)
        for (int x = 14; x < 34; ++x)
            if (c.get(x, y) == linen[5] && speck(x / 2, y, c.seed()) < 0.4)
                c.box(x, y, 2, 1, bark[1]);
}

// The short, drooping boughs of a fir.
void add_stubs(canvas& c, const dead_tree& tree)
{
    const int lowest = 50;
    for (int y = tree.top + 3; y < lowest; y += 5) {
        const double reach = 2 + 8.0 * (y - tree.top) / (lowest - tree.top);
        for (const int way : {-1, 1})
            if (c.random() < 0.7)
                bare_bough(c, {tree.at(y).x + way * 2, double(y)},
                    {way < 0 ? 3.5 : -0.36, reach * c.random(0.3, 1), 2, way * 0.5}, tree.colours, false);
    }
}

void splinter(canvas& c, const dead_tree& tree)
{
    const double x = tree.at(tree.top).x, y = tree.top;
    c.polygon({{x - 3, y + 2}, {x - 2, y - 11}, {x + 1, y + 1}}, tree.colours[4]);
    c.polygon({{x, y + 2}, {x + 2, y - 6}, {x + 3, y + 2}}, tree.colours[2]);
}

void strike(canvas& c, const dead_tree& tree)
{
    splinter(c, tree);
    c.line(middle + 1, tree.top, middle, 52, ink, 2);
}

void hollow_out(canvas& c, const dead_tree& tree)
{
    splinter(c, tree);
    c.disk(middle, 49, 2, 4, tree.colours[0]);
    c.line(middle - 3, 46, middle - 3, 52, tree.colours[5]);
}

void char_bark(canvas& c, const dead_tree& tree)
{
    for (int step = 1; step < 7; ++step)
        c.recolour(tree.colours[step], mix(ink, stone[step], 0.5));
}

// It was cut back to its head every year, until nobody came.
void swell_head(canvas& c, const dead_tree& tree)
{
    c.ball(tree.at(tree.top).x, tree.top + 2, 4.5, 3, tree.colours, 0.25, 0.75, 0.2);
}

void hang_lichen(canvas& c, const dead_tree&)
{
    const canvas bare = c;
    for (int x = 2; x < 46; ++x)
        for (int y = 8; y < 44; ++y)
            if (bare.filled(x, y) && !bare.filled(x, y + 1) && std::abs(x - middle) > 6 && speck(x, y, c.seed()) < 0.3)
                c.line(x, y + 1, x, y + c.random_whole(2, 6), mix(moss[4], linen[3], 0.3));
}

void keep_leaves(canvas& c, const dead_tree&)
{
    const canvas bare = c;
    c.each(2, 6, 44, 38, [&](int x, int y) {
        const bool on_twig = bare.filled(x, y + 1) && std::abs(x - middle) > 4;
        return on_twig && speck(x / 2, y / 2, c.seed()) < 0.16 ? rust[x % 2 ? 5 : 4] : clear;
    });
}

void climb_ivy(canvas& c, const dead_tree&)
{
    const canvas bare = c;
    c.each(8, 26, 32, 35, [&](int x, int y) {
        const bool near = bare.filled(x, y) || bare.filled(x - 1, y);
        return near && hills(x, y, 4, c.seed()) < 0.6 ? pine.at(0.7 - (x - middle) * 0.06 - 0.2 * speck(x / 2, y / 2, c.seed()))
                                                      : clear;
    });
}

void grow_fungi(canvas& c, const dead_tree& tree)
{
    splinter(c, tree);
    for (const spot at : {spot{18, 38}, {19, 49}, {26, 43}}) {
        c.box(int(at.x), int(at.y), 4, 2, khaki[5]);
        c.box(int(at.x) + 1, int(at.y) + 2, 2, 1, khaki[2]);
    }
}

void add_nest(canvas& c, const dead_tree& tree)
{
    const int x = int(tree.at(tree.top).x), y = tree.top - 4;
    c.ball(x, y, 5, 2.4, khaki, 0.15, 0.6, 0.6);
    for (int i = 0; i < 4; ++i)
        c.line(x - 5 + i * 3, y - i % 2, x - 7 + i * 4, y - 3 + i % 3, khaki[i % 2 ? 2 : 4]);
}

// The boot video shows the first two. Nobody may hide behind any: trunks are slim, and one sees through the crowns.
// clang-format off
constexpr dead_tree kinds[] = {
    {bark, 5, 32, 1, {{42, {2.8, 17, 2, -0.6}}, {38, {0.3, 17, 2, 0.6}}, {33, {2.2, 23, 3, -0.3}}, {33, {0.9, 23, 2, 0.3}}}},
    {bark, 6, 28, -3, {{45, {0.45, 18, 2, 0.7}}, {38, {2.8, 16, 2, -0.8}}, {29, {1.0, 22, 3, -0.3}}, {29, {2.2, 19, 2.6, 0.3}}}},
    {bark, 6, 26, 1, {{44, {0.5, 15, 2.6, 0.7}}}, strike},
    {linen, 6, 24, 3, {{42, {2.5, 17, 2, -0.5}}, {36, {0.6, 17, 2, 0.5}}, {25, {2.0, 20, 2.4, -0.2}}, {25, {0.9, 20, 2.4, 0.3}}}, mark_birch},
    {bark, 4, 6, 3, {}, add_stubs},
    {khaki, 5, 30, 8, {{42, {0.2, 11, 1, 0.4}}, {36, {0.6, 14, 2, -0.4}}, {30, {1.2, 17, 2, -0.8}}}},  // windswept
    {bark, 5, 38, -1, {{39, {2.7, 13, 1, -0.7}}, {38, {2.0, 20, 1, -0.2}}, {38, {1.2, 20, 1, 0.2}}, {39, {0.45, 13, 1, 0.7}}}, swell_head},
    {bark, 7, 30, 0, {{30, {-0.75, 22, 4, -0.5}}}, splinter},  // its crown hangs by the bark
    {khaki, 6, 54, 0, {{56, {2.05, 42, 3.4, -0.5}}, {56, {1.1, 42, 3.4, 0.5}}}},
    {bark, 5, 30, -4, {{40, {0.35, 16, 2, 0.3}}, {34, {2.9, 15, 2, -0.3}}, {30, {1.2, 18, 2.6, -0.6}}}, hang_lichen},
    {khaki, 7, 36, 0, {{41, {2.6, 17, 3, -0.9}}, {39, {0.6, 18, 3, 0.6}}}, hollow_out},
    {linen, 4, 14, -3, {{34, {2.3, 9, 1.4, -0.3}}, {28, {0.9, 10, 1.4, 0.4}}, {21, {2.2, 9, 1.4, -0.4}}, {15, {1.2, 10, 1.6, 0}}, {15, {2.0, 9, 1.4, 0}}}, mark_birch},
    {bark, 6, 20, 2, {{38, {0.7, 9, 3, 0.3}}, {30, {2.4, 10, 3, -0.3}}, {21, {1.3, 8, 3, 0}}}, char_bark},
    {bark, 5, 32, 2, {{42, {2.7, 16, 2.4, -0.6}}, {39, {0.4, 17, 2.4, 0.7}}, {33, {2.2, 21, 2.4, -0.2}}, {33, {0.9, 20, 2.4, 0.2}}}, keep_leaves},
    {bark, 5, 18, 1, {{32, {2.4, 10, 2, -0.5}}, {26, {0.7, 11, 2, 0.5}}, {19, {1.8, 9, 2, 0}}}, climb_ivy},
    {bark, 5, 14, -2, {{24, {2.9, 9, 1.6, -0.4}}, {19, {0.2, 12, 2, 0.6}}, {16, {2.7, 13, 2, -0.7}}, {15, {1.0, 9, 2, -0.8}}, {15, {1.9, 8, 1.6, 0.6}}}},
    {bark, 5, 24, 1, {{36, {2.5, 9, 2.4, -0.6}}}, grow_fungi},
    {linen, 3, 16, -4, {}, add_stubs},
    {bark, 5, 28, -14, {{42, {1.2, 15, 2, 0.3}}, {36, {1.6, 16, 2, 0.2}}, {29, {2.6, 8, 2, -0.5}}, {29, {1.8, 12, 2.4, -0.2}}}},
    {khaki, 6, 40, 1, {{43, {2.9, 22, 2, -0.7}}, {45, {0.15, 22, 2, 0.7}}, {41, {1.45, 28, 2, 0.1}}}},
    {bark, 6, 52, 1, {{56, {2.0, 46, 4, -2.6}}}},  // bent by snow when it was young
    {linen, 5, 40, -2, {{46, {0.4, 20, 1, 0.6}}, {41, {2.3, 27, 2, -0.4}}, {41, {1.3, 30, 2, -0.1}}}, mark_birch},
    {bark, 5, 30, 0, {{42, {2.8, 15, 1, -0.6}}, {39, {0.4, 14, 1, 0.6}}, {31, {2.4, 21, 2.4, -0.5}}, {31, {0.75, 21, 2.4, 0.5}}}, add_nest},
    {khaki, 4, 26, 2, {}, add_stubs},
};
// clang-format on

const dead_tree& tree_of(int frame) { return kinds[std::size_t(frame) % std::size(kinds)]; }
bool is_pale(const dead_tree& tree) { return &tree.colours == &linen; }

void draw_tree(canvas& c, const dead_tree& tree)
{
    const bool pale = is_pale(tree);
    const auto stand = [&] { trunk(c, middle, foot, tree.top, tree.width, tree.lean, tree.colours, pale ? 2 : 1, pale ? 5 : 4); };
    stand();
    c.outline(tree.colours[0]);  // the boughs have no edge, or they would tangle over whatever lies behind them
    for (const dead_tree::limb& l : tree.limbs) {
        bough thick = l.shape;
        thick.thickness += 1.5;
        bare_bough(c, tree.at(l.y), thick, tree.colours);
    }
    stand();
    if (tree.finish)
        tree.finish(c, tree);
}

void draw_dead_tree(canvas& c, int frame)
{
    const dead_tree& tree = tree_of(frame);
    draw_tree(c, tree);
    recede(c, is_pale(tree) ? 0.42 : 0.08);  // white trunks would outshine people
}

// The blast has stripped the wood and bleached it like bone. The crystals shine on the side that the sky doesn't light.
constexpr ramp bone = faded(linen, khaki, 0.45);

void shine_on_lee(canvas& c)
{
    const canvas bare = c;
    for (int y = 0; y < c.height(); ++y)
        for (int x = 1; x < c.width() - 1; ++x)
            if (bare.filled(x, y) && bare.filled(x - 1, y) && !bare.filled(x + 1, y))
                c.set(x, y, y > foot - 24 ? mix(violet[2], amethyst[3], 0.4) : violet[2]);
}

// All trees lean to one side, away from the blast.
void push_over(canvas& c)
{
    constexpr double farthest = 9;
    const canvas upright = c;
    for (int y = 0; y < foot - 4; ++y) {
        const int aside = int(std::lround(farthest * std::pow(double(foot - 4 - y) / foot, 1.3)));
        for (int x = 0; x < c.width(); ++x)
            c.set(x, y, upright.get(x - aside, y));
    }
}

// Roots spread over the ash, so that a trunk stands on the ground instead of sinking into it.
void spread_roots(canvas& c)
{
    for (const auto& [aside, high] : {std::pair{-8, 4}, {-5, 6}, {5, 5}, {9, 3}}) {
        c.line(middle, foot - high + 1, middle + aside, foot + 1, bone[0]);
        c.line(middle, foot - high, middle + aside, foot, bone[aside < 0 ? 4 : 2]);
    }
}

// The crystal climbs in the sap.
void fill_with_veins(canvas& c, const dead_tree& tree)
{
    double x = middle + 1;
    for (int y = foot - 1; y > tree.top + 4; --y) {
        x = std::clamp(x + c.random(-0.8, 0.8), tree.at(y).x - 1, tree.at(y).x + 1.5);
        if (y % 9 > 1)
            c.tint(int(x), y, y > foot - 14 ? amethyst[4] : mix(amethyst[3], violet[1], 0.3), 0.85);
    }
}

void grow_crystals(canvas& c, const dead_tree& tree)
{
    crystal(c, middle + 4, foot, 9, 3.4, 3, amethyst, 0.5);
    crystal(c, middle - 4, foot, 6, 3, -3, amethyst, 0.2);
    const int y = (tree.top + foot) / 2;
    crystal(c, tree.at(y).x + 2, y, 6, 3, 3, amethyst, 0.7);
}

void draw_bleached_tree(canvas& c, int frame)
{
    const dead_tree& kind = tree_of(frame);
    const bool is_broken = kind.limbs.size() < 4;
    const dead_tree tree{bone, kind.width + 1, kind.top, kind.lean, kind.limbs, is_broken && kind.top > 20 ? splinter : nullptr};
    spread_roots(c);
    draw_tree(c, tree);
    shine_on_lee(c);
    if (frame % 3 == 0)
        fill_with_veins(c, tree);
    if (frame % 3 == 1)
        grow_crystals(c, tree);
    push_over(c);
}

}

void dead_trees(album& art)
{
    let_shrubs_grow(art.draw("s_tree_dead", draw_dead_tree));
    art.draw("s_tree_dead_ash", draw_bleached_tree);
    art.draw("s_tree_dead_snow", [](canvas& c, int frame) {
        draw_dead_tree(c, frame);
        c.snow_cover(1);
    });
}
