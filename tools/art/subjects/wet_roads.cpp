// The rain that stands on the roads of the power plant, and the crystal that breaks through them.

#include "album.h"

namespace wet_roads {

namespace {

// Water stands in a hollow of the road. It is dark below the far bank and mirrors one piece of the sky.
void draw_puddle(canvas& c, bool is_upright, int rut, double reach, double widest)
{
    constexpr rgba water = mix(wool[1], blue[2], 0.35), sky = mix(wool[3], blue[4], 0.35), bank = mix(violet[0], ink, 0.5),
                   shine = mix(wool[5], blue[5], 0.3);
    const double middle = c.random(36, 44);
    const spot at = is_upright ? spot{double(rut), middle} : spot{middle, double(rut)};
    const spot size = is_upright ? spot{widest, reach} : spot{reach, widest};
    const auto depth = [&](int x, int y) {
        return 0.7 - std::hypot((x - at.x) / size.x, (y - at.y) / size.y) + 0.7 * (hills(x, y * 1.4, 11, c.seed()) - 0.5);
    };
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double deep = depth(x, y);
        if (deep < 0)
            return depth(x, y + 1) >= 0 ? with_alpha(bank, 170) : depth(x, y - 1) >= 0 ? with_alpha(shine, 150) : clear;
        const bool mirrors = deep > 0.12 && hills(x + y, y * 2, 14, c.seed() + 1) > 0.56;
        return with_alpha(mirrors ? sky : water, 215);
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
    const bool is_upright = frame >= 3;
    switch (frame % 3) {
    case 0: draw_puddle(c, is_upright, 32, 26, 13); break;
    case 1: draw_vein(c, is_upright ? spot{30, 10} : spot{10, 30}, is_upright ? 1.2 : 0.4, 5); break;
    default: draw_vein(c, is_upright ? spot{66, 12} : spot{12, 64}, is_upright ? 1.8 : -0.25, 5); break;
    }
}

}

void draw(album& art) { art.draw("s_road_sheen", draw_wear); }

}
