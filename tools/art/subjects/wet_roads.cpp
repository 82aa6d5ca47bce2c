// The rain that stands on the roads of the power plant.

#include "album.h"

namespace {

// Water lies in the ruts, in long films of which no two are alike. The sky shows in them as broken lines, which are level however
// the road runs.
void draw_films(canvas& c, bool is_upright)
{
    constexpr rgba film = mix(violet[4], snow[2], 0.55), sky = mix(snow[5], violet[5], 0.4), bank = mix(violet[0], ink, 0.5);
    for (const int rut : {30, 66}) {
        const double middle = c.random(38, 58), reach = c.random(16, 34), widest = c.random(4, 11);
        const auto depth = [&](int x, int y) {
            const double along = (is_upright ? y : x) - middle, across = (is_upright ? x : y) - rut;
            return 0.75 - std::hypot(along / reach, across / widest) + 1.1 * (hills(x, y, 6, c.seed()) - 0.5);
        };
        c.each(is_upright ? 18 : 2, is_upright ? 2 : 18, is_upright ? 60 : 92, is_upright ? 92 : 60, [&](int x, int y) {
            if (depth(x, y) < 0)
                return depth(x, y + 1) >= 0 ? with_alpha(bank, 90) : clear;
            const bool mirrors = y % 4 == rut % 3 && hills(x, y * 3, 9, c.seed() + 1) > 0.55;
            return mirrors ? with_alpha(sky, 130) : with_alpha(film, depth(x, y) > 0.35 ? 105 : 70);
        });
    }
}

}

void wet_roads(album& art)
{
    art.draw("s_road_sheen", [](canvas& c, int frame) { draw_films(c, frame >= 4); });
}
