// The trees of the dense wood on top of the rock. They stand in front of each other, so their boughs reach down to the ground,
// and their feet lie in the dark or in the mist. Eight sizes of each kind, the smallest first (src/worldgen/ground/dense_wood.cpp).

#include "album.h"
#include "growth.h"

namespace {

constexpr int sizes = 8, middle = 24, foot = 78;

constexpr ramp leaves = faded(pine, moss, 0.5), withered = faded(rust, bark, 0.3);
constexpr rgba mist = mix(lamp[3], stone[5], 0.4);

void fir(canvas& c, int height, double slimness, const ramp& colours, double gaps)
{
    const double half_width = (3.5 + height * 0.25) * slimness;
    c.box(middle - 1, foot - 4, 3, 4, bark[1]);
    boughs(c, middle, foot - height, foot - 2, half_width, c.random(-0.06, 0.06) * height, colours, gaps);
}

// A leafy tree, whose crown begins at the ground.
void leafy(canvas& c, int height)
{
    const double h = height, wide = 6 + h * 0.13;
    const auto at = [&](double up) { return foot - h * up; };
    foliage(c,
        {{middle + wide * 0.7, at(0.26), wide * 0.75, h * 0.2}, {middle - wide * 0.75, at(0.28), wide * 0.8, h * 0.2},
            {middle + wide * 0.65, at(0.52), wide * 0.85, h * 0.19}, {middle - wide * 0.65, at(0.57), wide * 0.9, h * 0.19},
            {middle + wide * 0.1, at(0.8), wide * 0.95, h * 0.19}},
        leaves, 0.1, 0.8);
}

void draw_tree(canvas& c, int frame)
{
    const int kind = frame / sizes, height = 18 + 8 * (frame % sizes);
    switch (kind) {
    case 0: fir(c, height, 1, pine, 0.08); break;
    case 1: fir(c, height, 0.78, pine, 0.16); break;
    case 2: leafy(c, height); break;
    case 3: fir(c, height, 0.85, withered, 0.3); break;
    default: fir(c, height, 0.95, pine, 0.1); break;
    }
    c.outline(pine[0]);
    const bool in_mist = kind == 4;
    for (int y = foot - height; y < c.height(); ++y) {
        const double down = double(y - foot + height) / height, share = std::clamp((down - 0.3) * 1.3, 0.0, in_mist ? 0.8 : 0.7);
        for (int x = 0; x < c.width(); ++x)
            c.tint(x, y, in_mist ? mist : pine[0], share);
    }
}

}

void woods(album& art) { art.draw("s_wood", draw_tree); }
