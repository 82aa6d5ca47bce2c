// The rain that stands on the roads of the power plant.

#include "album.h"

namespace {

// Water lies in the two ruts of each lane, in long dark films, and the sky shows in them as broken lines.
void draw_ruts(canvas& c)
{
    constexpr rgba film = mix(violet[1], blue[1], 0.4), sky = mix(snow[4], violet[5], 0.45);
    for (const int rut : {27, 39, 55, 68}) {
        if (c.random() < 0.3)
            continue;
        const double middle = c.random(24, 72), reach = c.random(12, 23);
        const auto half_width = [&](int x) {
            const double out = std::abs(x - middle) / reach;
            return out < 1 ? 3.6 * std::sqrt(1 - out * out) * (0.5 + hills(x, rut, 7, c.seed())) : 0;
        };
        c.each(0, rut - 6, c.width(), 12, [&](int x, int y) {
            const double out = std::abs(y - rut);
            if (out >= half_width(x))
                return clear;
            const bool mirrors = (y - rut + 12) % 3 == 0 && hills(x, y, 6, c.seed() + 1) > 0.42;
            return mirrors ? with_alpha(sky, y < rut ? 120 : 90) : with_alpha(film, 105);
        });
    }
}

}

void wet_roads(album& art)
{
    art.draw("s_road_sheen", [](canvas& c, int frame) {
        canvas ruts(c.width(), c.height(), c.seed());
        draw_ruts(ruts);
        c.draw(frame < 4 ? ruts : ruts.turned(1), 0, 0);
    });
}
