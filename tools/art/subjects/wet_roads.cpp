// The rain that stands on the roads of the power plant, and the crystal that breaks through them.

#include "album.h"

namespace {

// Water lies in a rut, in a long film. The sky shows in it as broken lines, which are level however the road runs.
void draw_film(canvas& c, bool is_upright, int rut, double reach, double widest)
{
    constexpr rgba film = mix(violet[4], snow[2], 0.6), sky = mix(snow[5], violet[5], 0.4), bank = mix(violet[0], ink, 0.5);
    const double middle = c.random(44, 52);
    const auto depth = [&](int x, int y) {
        const double along = (is_upright ? y : x) - middle, across = (is_upright ? x : y) - rut;
        return 0.75 - std::hypot(along / reach, across / widest)
            + 0.9 * (hills(is_upright ? x * 2 : x, is_upright ? y : y * 2, 16, c.seed() + std::uint32_t(rut)) - 0.5);
    };
    c.each(is_upright ? 18 : 2, is_upright ? 2 : 18, is_upright ? 60 : 92, is_upright ? 92 : 60, [&](int x, int y) {
        if (depth(x, y) < 0)
            return depth(x, y + 1) >= 0 ? with_alpha(bank, 90) : clear;
        const bool mirrors = y % 4 == rut % 3 && hills(x, y * 3, 9, c.seed() + 1) > 0.55;
        return mirrors ? with_alpha(sky, 120) : with_alpha(film, depth(x, y) > 0.35 ? 95 : 60);
    });
}

// The crystal grows below the road and has burst it. Each vein goes in straight pieces and forks at their ends.
void draw_vein(canvas& c, spot at, double angle, int pieces)
{
    constexpr int longest = 5;
    if (!pieces)
        return;
    const double way = angle + c.random(-0.7, 0.7), length = c.random(9, 17);
    const spot end{at.x + std::cos(way) * length, at.y + std::sin(way) * length};
    const bool is_thick = pieces > longest - 3;
    if (pieces < longest && c.random() < 0.6)
        draw_vein(c, at, way + (c.random() < 0.5 ? 1.1 : -1.1), std::min(pieces - 1, 2));
    draw_vein(c, end, angle, pieces - 1);
    c.line(at.x + 1, at.y + 1, end.x + 1, end.y + 1, with_alpha(violet[0], 200), is_thick ? 2 : 1);
    c.line(at.x, at.y, end.x, end.y, violet[3], is_thick ? 2 : 1);
    if (is_thick)
        c.line(at.x, at.y, end.x, end.y, violet[4]);
}

// The second half of the frames is for roads that run up and down.
void draw_wear(canvas& c, int frame)
{
    const bool is_upright = frame >= 4;
    switch (frame % 4) {
    case 0: draw_film(c, is_upright, 32, 42, 12); break;
    case 1: draw_film(c, is_upright, 64, 38, 10); break;
    case 2: draw_vein(c, is_upright ? spot{30, 10} : spot{10, 30}, is_upright ? 1.2 : 0.4, 5); break;
    default:
        draw_vein(c, is_upright ? spot{66, 12} : spot{12, 64}, is_upright ? 1.8 : -0.25, 5);
        draw_film(c, is_upright, 30, 30, 8);
        break;
    }
}

}

void wet_roads(album& art) { art.draw("s_road_sheen", draw_wear); }
