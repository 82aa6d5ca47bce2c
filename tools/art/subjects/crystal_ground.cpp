// The pools in which the crystal's water stands on the power plant's ground.

#include "album.h"
#include "growth.h"
#include "weathering.h"

namespace crystal_ground {

namespace {

constexpr rgba violet_moss = mix(mix(violet[2], amethyst[2], 0.35), violet[4], 0.14), vein = mix(violet[3], amethyst[3], 0.2);

// A round patch without a pattern. The game lays it at every half cell, in layers of which each has a colour of its own.
void draw_patch(canvas& c, int)
{
    const double middle = c.width() / 2.0 - 0.5;
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double out = std::hypot(x - middle, y - middle);
        return out < 8.2 + 3.2 * hills(x, y, 6, c.seed()) ? white : clear;
    });
}

// Veins reach out of a patch and grow thinner, and violet moss has settled between them.
void draw_veins(canvas& c, int)
{
    const double middle = c.width() / 2.0;
    for (int i = 0; i < 7; ++i) {
        double x = middle, y = middle, way = 0.898 * (i + c.random(-0.35, 0.35));
        const int length = c.random_whole(18, 30);
        for (int step = 0; step < length; ++step) {
            way += c.random(-0.5, 0.5);
            x += std::cos(way);
            y += std::sin(way) * 0.85;
            c.box(int(x), int(y), step < length * 0.7 ? 2 : 1, 1, step < length * 0.8 ? vein : mix(vein, ash_grey, 0.5));
        }
    }
    for (int i = 0; i < 14; ++i) {
        const double way = c.random(0, 6.283), far = c.random(12, 24);
        const int x = int(middle + far * std::cos(way)), y = int(middle + far * std::sin(way)), wide = far < 18 ? 4 : 2;
        c.box(x, y, wide, wide / 2, mix(violet_moss, ink, 0.2));
        c.box(x, y, wide / 2, 1, mix(violet_moss, vein, 0.4));
    }
}

// The sky in the water: broken lines, the longest in the middle.
void draw_reflections(canvas& c, int frame)
{
    const double middle = c.width() / 2.0;
    for (int y = 2 + frame % 2; y < c.height() - 2; y += c.random_whole(2, 5)) {
        const double reach = (middle - 1) * (1 - std::abs(y - c.height() / 2.0) / c.height() * 1.4);
        const int from = int(middle - reach * c.random(0.3, 1)), length = int(reach * c.random(0.5, 1.3));
        if (c.random() < 0.35)
            continue;
        c.box(from, y, length, 1, with_alpha(violet[5], 150));
        c.box(from + length + 2, y, 2, 1, with_alpha(violet[4], 170));
        c.box(from + 2, y + 1, std::max(1, length - 4), 1, with_alpha(violet[1], 110));
    }
}

// The bottom of a dried basin: plates that curl up at their edges, and a last glow in the cracks. It goes on without a seam.
void draw_plates(canvas& c, int)
{
    const int size = c.width();
    c.each(0, 0, size, size, [&](int x, int y) {
        const double bent = x + 5 * hills(x, y, 12, 851, size / 12), bowed = y + 5 * hills(x, y, 12, 852, size / 12);
        const facet plate = facet_at(bent, bowed, 16, 12, 853, size);
        if (plate.edge < 0.1)
            return hills(x, y, 24, 854, size / 24) > 0.55 ? amethyst[3] : violet[1];
        return plate.edge < 0.3 && plate.dy < 0 ? with_alpha(violet[5], 90)
            : plate.edge < 0.3                  ? with_alpha(violet[1], 70)
                                                : clear;
    });
}

// What breaks the line of a shore: flowers of crystal and dead reeds.
void draw_shore(canvas& c, int frame)
{
    constexpr rgba shade = mix(violet[0], ink, 0.4), stalk = mix(khaki[3], violet[1], 0.45);
    const double foot = 14;
    if (frame % 2) {
        crystal_flower(c, {13, foot - 1}, c.random(6, 9), 6, c.random(0, 1));
        return;
    }
    c.disk(12, foot + 1, 7, 2.4, with_alpha(shade, 170));
    for (int i = 0; i < 4; ++i) {
        const double x = 7 + i * 3 + c.random(-1, 1);
        for (const double aside : {-0.6, 0.5}) {
            const double high = c.random(3, 11), lean = (x - 12) * 0.45 + aside * high * 0.6;
            c.line(x, foot + 1, x + lean, foot + 1 - high, aside > 0 ? stalk : mix(stalk, khaki[5], 0.4));
        }
    }
}

// What glows at the bottom shows between dark plates. The gaps are white-hot in the middle and go out towards the edge.
void draw_pool(canvas& c, int size)
{
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double out = std::hypot((x - 36) / (11 + size * 2.0), (y - 20) / (6 + size * 0.8));
        const double deep = 0.85 - out + 1.1 * (clouds(x, y * 1.5, 12, c.seed()) - 0.5);
        if (deep > 0.1) {
            const facet plate = facet_at(x, y, 11, 7, c.seed());
            const double heat = std::min(1.0, deep);
            if (plate.edge < 0.1 + 0.3 * heat)
                return heat > 0.6 ? amethyst[6] : heat > 0.4 ? amethyst[5] : heat > 0.22 ? amethyst[4] : amethyst[3];
            return heat > 0.5 ? amethyst[4] : plate.dy < -0.1 || heat > 0.35 ? amethyst[3] : amethyst[2];
        }
        return deep > 0    ? amethyst[1]
            : deep > -0.25 ? with_alpha(amethyst[3], 120)
            : deep > -0.5  ? with_alpha(amethyst[3], 60)
                           : clear;
    });
}

}

void draw(album& art)
{
    art.draw("s_floor_slag", draw_patch);
    art.draw("s_floor_slag_veins", draw_veins);
    art.draw("s_floor_slag_cracks", draw_reflections);
    art.draw("s_floor_slag_plates", draw_plates);
    art.draw("s_floor_slag_shore", draw_shore);
    art.draw("s_floor_violet_pool", draw_pool);
}

}
