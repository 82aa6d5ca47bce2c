// Reeds and yellow irises that stand in lakes. The game puts drifts together out of single tufts, so each is small and comes in
// three heights. The wind leans all of them the same way.

#include "album.h"
#include "pond.h"
#include "weathering.h"

#include <algorithm>

namespace water_plants {

namespace {

constexpr int shapes = 4, heights = 3;  // see ground/water_plants.cpp
constexpr int below_foot = 2;

constexpr ramp reed = faded(faded(moss, olive, 0.3), birch, 0.25), plume = faded(khaki, fur, 0.4),
               sword = faded(faded(moss, pine, 0.35), breath, 0.12);
constexpr rgba in_the_water = with_alpha(mix(pond::deepest, moss[1], 0.35), 215),
               lit_water = with_alpha(mix(water[6], lamp[4], 0.4), 190);

// What stands close together is dark at its foot.
void darken_foot(canvas& c, int foot, double tall, rgba shade)
{
    for (int y = 0; y <= foot; ++y)
        for (int x = 0; x < c.width(); ++x)
            c.tint(x, y, shade, std::clamp(0.85 - 1.7 * (foot - y) / tall, 0.0, 0.8));
}

// Thin stems, of which one in three ends in a plume. Their leaves hang to one side.
void reeds(canvas& c, int frame)
{
    const int foot = c.height() - 1 - below_foot, height = frame / shapes;
    const double tall = std::array{8, 14, 21}[std::size_t(height)], middle = c.width() / 2.0 - 2;
    const auto stem = [&](double aside, double high, rgba lower, rgba upper) {
        const double x = middle + aside, lean = high * (0.1 + 0.025 * aside);
        c.line(x, foot, x + lean * 0.4, foot - high * 0.5, lower);
        c.line(x + lean * 0.4, foot - high * 0.5, x + lean, foot - high, upper);
        return spot{x + lean, foot - high};
    };
    for (int i = -4; i <= 4; ++i)
        stem(i * 1.2, tall * c.random(0.4, 0.85), reed[2], reed[3]);
    for (int i = -2; i <= 2; ++i) {
        const double high = tall * (i == frame % 3 - 1 ? 1 : c.random(0.55, 0.85));
        const spot tip = stem(i * 2.4 + c.random(-0.6, 0.6), high, reed[3], reed[i < 1 ? 5 : 4]);
        if (height && i % 2)
            c.line(tip.x, tip.y + high * 0.2, tip.x + 3, tip.y + high * 0.2 + 3, reed[i < 0 ? 5 : 4]);
        if (height && i == frame % 3 - 1) {
            c.line(tip.x, tip.y - 1, tip.x + 1, tip.y + 3, plume[4]);
            c.line(tip.x + 1, tip.y, tip.x + 2, tip.y + 3, plume[3]);
            c.set(int(tip.x), int(tip.y) - 1, plume[5]);
        }
    }
    darken_foot(c, foot, tall, reed[1]);
}

// Three petals hang and three stand.
void blossom(canvas& c, int x, int y)
{
    static const legend colours{{"l", brass[6]}, {"y", brass[5]}, {"o", brass[4]}, {"d", rust[3]}};
    c.draw(picture(colours, R"(
.yl...
yyly.o
lyydyo
.o.oo.
)"),
        x - 2, y - 1);
}

void irises(canvas& c, int frame)
{
    const int foot = c.height() - 1 - below_foot, height = frame / shapes;
    const double tall = std::array{7, 10, 14}[std::size_t(height)], middle = c.width() / 2.0 - 0.5;
    const auto leaf = [&](double aside, double high, int light) {
        const double root = middle + aside * 2.8, tip = middle + aside * 6 + 0.1 * high;
        c.line(root, foot, (root + tip) / 2, foot - high * 0.6, sword[light], 2);
        c.line((root + tip) / 2, foot - high * 0.6, tip, foot - high, sword[light + 1]);
    };
    for (const double aside : {-1.0, -0.5, 0.1, 0.6, 1.1})
        leaf(aside, tall * c.random(0.6, 0.95) * (1 - 0.3 * std::abs(aside)), 2);
    for (const double aside : {-0.8, 0.35, -0.2, 0.85})
        leaf(aside, tall * c.random(0.7, 1.05) * (1 - 0.25 * std::abs(aside)), aside < 0 ? 4 : 3);
    darken_foot(c, foot, tall, sword[1]);
    if (frame % shapes == 0) {
        const int x = int(middle) - 2 + 2 * height, y = int(foot - tall - 2);
        c.line(x, y + 2, middle, foot - tall * 0.3, sword[4]);
        blossom(c, x, y);
        if (height == 2)
            blossom(c, x - 6, y + 5);
    }
}

// They grow on the bank itself, with brown heads among narrow leaves.
void bulrushes(canvas& c, int frame)
{
    const int foot = c.height() - 2, middle = c.width() / 2;
    for (int i = 0; i < 9; ++i) {
        const double aside = (i * 4 % 9 - 4) / 4.0, high = (i < 5 ? 9 : 7) * c.random(0.7, 1.15), root = middle + aside * 4;
        const double bend = root + aside * 2 + 0.5, tip = bend + (aside < 0 ? -1.5 : 2.0) * std::abs(aside) + 1;
        c.line(root, foot, bend, foot - high * 0.7, reed[i < 5 ? 2 : 3]);
        c.line(bend, foot - high * 0.7, tip, foot - high, reed[i < 5 ? 3 : 5]);
    }
    for (int i = 0; i < 1 + frame % 3; ++i) {
        const int x = middle - 3 + i * 4 + frame % 2, top = 1 + (i + frame) % 3 * 2;
        c.line(x, foot, x, top, reed[4]);
        c.box(x, top + 1, 2, 4, leather[2]);
        c.box(x, top + 1, 1, 3, leather[4]);
    }
}

// A tuft stands on its head below its foot, cut up by the ripples. Light lies where it touches the water.
void mirrored(canvas& c, int frame)
{
    const double deep = std::array{5, 8, 12}[std::size_t(frame / shapes)], middle = c.width() / 2.0;
    constexpr int waterline = 3;
    c.disk(middle, waterline, middle - 1, 3, in_the_water);
    for (int x = 2; x < c.width() - 2; ++x) {
        const double aside = (x - middle) / middle;
        for (int y = waterline; y < waterline + deep * (1 - aside * aside) * (0.5 + 0.5 * speck(x, frame, 3)); ++y)
            if (y % 3 != 2)
                c.set(x, y, in_the_water);
    }
    for (int x = 2; x < c.width() - 2; ++x)
        if (speck(x / 3, frame, 7) < 0.55)
            c.set(x, waterline + 2, lit_water);
}

}

void draw(album& art)
{
    art.draw("s_pond_reeds", reeds);
    art.draw("s_pond_irises", irises);
    art.draw("s_pond_plants_mirrored", mirrored);
    art.draw("s_pool_bulrushes", bulrushes);
}

}
