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
        return 0.75 - std::hypot(along / reach, across / widest) + 1.1 * (hills(x, y, 9, c.seed() + std::uint32_t(rut)) - 0.5);
    };
    c.each(is_upright ? 18 : 2, is_upright ? 2 : 18, is_upright ? 60 : 92, is_upright ? 92 : 60, [&](int x, int y) {
        if (depth(x, y) < 0)
            return depth(x, y + 1) >= 0 ? with_alpha(bank, 90) : clear;
        const bool mirrors = y % 4 == rut % 3 && hills(x, y * 3, 9, c.seed() + 1) > 0.55;
        return mirrors ? with_alpha(sky, 120) : with_alpha(film, depth(x, y) > 0.35 ? 95 : 60);
    });
}

// The crystal grows below the road and has burst it.
void draw_vein(canvas& c, bool is_upright, int from, int to)
{
    constexpr int length = 88;
    const auto aside_at = [&](int along) {
        return from + (to - from) * along / double(length) + 13 * (hills(along, 3, 14, c.seed()) - 0.5);
    };
    const auto set = [&](double along, double aside, rgba colour) {
        c.blend(int(is_upright ? aside : along), int(is_upright ? along : aside), colour);
    };
    for (int along = 4; along < length; ++along) {
        const double open = 3.2 * std::sin(3.14 * along / length) * (0.5 + hills(along, 5, 9, c.seed() + 2));
        for (int off = -6; off <= 6; ++off) {
            const double out = std::abs(off) - open;
            set(along, aside_at(along) + off,
                out > 3       ? clear
                    : out > 1 ? with_alpha(violet[3], 60)
                    : out > 0 ? with_alpha(violet[0], 210)
                    : off < 0 ? violet[4]
                              : violet[3]);
        }
    }
    for (const int fork : {26, 52, 70})
        for (int i = 0; i < 13; ++i)
            set(fork + i * 0.7, aside_at(fork) + (fork % 4 ? 2 + i : -2 - i), with_alpha(i < 7 ? violet[3] : violet[1], 200));
}

// The second half of the frames is for roads that run up and down.
void draw_wear(canvas& c, int frame)
{
    const bool is_upright = frame >= 4;
    switch (frame % 4) {
    case 0: draw_film(c, is_upright, 32, 42, 12); break;
    case 1: draw_film(c, is_upright, 64, 38, 10); break;
    case 2: draw_vein(c, is_upright, 24, 68); break;
    default:
        draw_vein(c, is_upright, 66, 42);
        draw_film(c, is_upright, 30, 24, 7);
        break;
    }
}

}

void wet_roads(album& art)
{
    art.draw("s_road_sheen", draw_wear);
}
