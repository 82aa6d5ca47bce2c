// What the power plant's yards were for. Each picture is a large, flat figure that wheels, rain and ash have worn: one sees it
// from far away, and the slabs below show through.

#include "album.h"
#include "plant_figures.h"

#include <array>

namespace plant_yards {

namespace {

constexpr rgba concrete = mix(stone[3], khaki[3], 0.5), signal = mix(brass[4], khaki[4], 0.15),
               verdigris = mix(lamp[3], paint[3], 0.4);

// How far a place lies from the middle of a circle on the ground, in pixels across.
double out_of(const canvas& c, int x, int y)
{
    return std::hypot(x + 0.5 - c.width() / 2.0, (y + 0.5 - c.height() / 2.0) / flat);
}

// Paint peels in flakes, and goes first where wheels have turned.
rgba worn(rgba tone, int x, int y, std::uint32_t seed)
{
    const double left = clouds(x, y * 1.4, 22, seed) + 0.16 * (speck(x / 2, y / 2, seed + 1) - 0.5);
    return left < 0.36 ? clear : with_alpha(tone, left < 0.42 ? 110 : 225);
}

// The wind has driven ash over the lower right of a figure. One sees it through the thin parts.
void bury_corner(canvas& c, double from)
{
    constexpr std::array thickness{0, 50, 104, 158, 200};
    constexpr rgba ash = mix(gold, concrete, 0.5);
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double across = double(x) / c.width(), crest = c.height() * (from - 0.62 * across + 0.05 * std::sin(x / 19.0)),
                     down = (y - crest) / 26;
        const double to_the_end = 5 * std::min({across - 0.12, 0.98 - across, 1.0 - double(y) / c.height()});
        const double cluster = 0.6 * hills(x, y * 2.2, 9, 972) + 0.4 * speck(x / 4, y, 976);
        const auto tone = std::size_t(std::clamp(4 * std::min(down, to_the_end) + 1.3 * (cluster - 0.5), 0.0, 4.0));
        const bool is_ripple = tone > 1 && int(y - crest + 6 * hills(x, 0, 18, 974)) % 9 == 7 && hills(x, y, 9, 975) > 0.4;
        return with_alpha(is_ripple ? mix(ash, pale, 0.25) : ash, thickness[tone]);
    });
}

// The lid of a reactor, let into the yard: caps in rings of colours, as its crew has sorted them. Some have gone, and embers glow
// in a few of the holes.
void reactor_lid(canvas& c)
{
    constexpr int wide = 10, high = 7;
    constexpr rgba steel_cap = mix(steel[3], khaki[3], 0.45), red = mix(rust[3], crimson[3], 0.35);
    constexpr double radius = 100;
    const int left = c.width() / 2 % wide - wide / 2, top = c.height() / 2 % high - high / 2;
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const int column = (x - left + wide) / wide, row = (y - top + high) / high;
        const int in_x = (x - left + wide) % wide, in_y = (y - top + high) % high;
        const double cap = out_of(c, (column - 1) * wide + left + wide / 2, (row - 1) * high + top + high / 2);
        const double rim = out_of(c, x, y);
        if (rim > radius + 9 + 5 * ragged(x, y, 9, 981))
            return clear;
        if (cap > radius - 7)
            return rim > radius + 5 ? with_alpha(soot, 150)
                : rim > radius + 2  ? mix(pale, concrete, 0.5)
                                    : mix(steel[2], khaki[2], 0.4);
        if (in_x == 0 || in_y == 0)
            return mix(soot, ink, 0.2);
        const double lot = speck(column, row, 982), gone = clouds(column * 10, row * 10, 60, 983);
        if (gone > 0.62 || lot > 0.96) {
            const bool glows = lot < 0.3 && in_x > 2 && in_x < wide - 2 && in_y > 2;
            return in_y == 1 ? ink : glows ? (in_y == 4 ? fire[4] : fire[3]) : mix(soot, rust[1], 0.4);
        }
        const int ring = int(cap / 15);
        const bool is_marked = (column + 2 * row) % 4 == 0;
        const rgba paint_tone = ring % 3 == 0 ? signal : ring % 3 == 1 ? verdigris : red;
        const rgba tone = is_marked || ring == 2 ? mix(paint_tone, steel_cap, 0.2) : steel_cap;
        const rgba old = hills(x, y, 11, 984) > 0.66 ? mix(tone, rust[2], 0.5) : tone;
        return in_y == 1 || in_x == 1 ? mix(old, pale, 0.25) : in_y == high - 1 || in_x == wide - 1 ? mix(old, soot, 0.45) : old;
    });
    bury_corner(c, 1.12);
}

// A warning that was painted for helicopters.
void trefoil(canvas& c)
{
    constexpr double radius = 102, border = 9, hub = 17, blades_from = 27, blades_to = 82;
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double out = out_of(c, x, y);
        if (out > radius)
            return clear;
        const double turn = std::atan2((y + 0.5 - c.height() / 2.0) / flat, x + 0.5 - c.width() / 2.0) / 6.2832 + 1;
        const double third = std::fmod(turn * 3 + 0.75, 1.0);  // one blade points down
        const bool is_blade = third > 0.25 && third < 0.75 && out > blades_from && out < blades_to;
        const bool is_dark = out < hub || is_blade || (out > radius - 2 * border && out < radius - border);
        return worn(is_dark ? mix(soot, stone[1], 0.4) : signal, x, y, 991);
    });
    bury_corner(c, 1.02);
}

// The floor of a turbine hall that has gone: tiles in two cool tones, three pale plates on which turbines stood, and the stumps
// of its walls.
void turbine_hall(canvas& c)
{
    constexpr rgba green = mix(paint[3], stone[3], 0.3), grey = mix(paint[4], stone[4], 0.5),
                   cream_tone = mix(linen[4], paint[4], 0.3);
    constexpr int beds = 3, tile = 8;
    const int w = c.width(), h = c.height();
    c.each(4, 4, w - 8, h - 8, [&](int x, int y) {
        const double inside = std::min({x - 4, w - 5 - x, y - 4, h - 5 - y});
        if (inside < 30 * (clouds(x, y, 28, 1001) - 0.42))
            return clear;
        if (inside < 4)
            return inside < 1 ? mix(pale, concrete, 0.4) : mix(concrete, soot, inside < 3 ? 0.1 : 0.5);
        const int column = x / tile, row = y / tile;
        if (clouds(column * tile, row * tile, 30, 1002) > 0.62)
            return x % tile == 0 && y % 2 ? with_alpha(soot, 60) : clear;
        const bool is_joint = x % tile == 0 || y % tile == 0;
        const bool is_border = row == 1 || row == h / tile - 2;
        const rgba tone = is_border ? cream_tone : (column / 2 + row / 2) % 2 ? green : grey;
        return is_joint ? mix(tone, soot, 0.3) : mix(tone, concrete, 0.1 + 0.2 * speck(column, row, 1003));
    });
    for (int bed = 0; bed < beds; ++bed) {
        const int left = 26 + bed * 62, top = 26, wide = 44, high = 76;
        c.each(left - 3, top - 3, wide + 6, high + 6, [&](int x, int y) {
            const double down = (y - top - high / 2.0) / (high / 2.0);
            const double half = wide / 2.0 * (down < -0.2 ? 0.62 : 1) * (std::abs(down) > 0.86 ? 0.8 : 1);
            const double in = half - std::abs(x + 0.5 - left - wide / 2.0);
            if (in < 0 || std::abs(down) > 1)
                return in > -3 && std::abs(down) < 1.06 ? worn(signal, x, y, 1004) : clear;
            const bool is_bolt = in > 3 && in < 6 && y % 9 < 2;
            const rgba plate =
                mix(mix(linen[3], stone[4], 0.6), rust[3], clouds(x, y, 20, 1005 + std::uint32_t(bed)) > 0.58 ? 0.3 : 0.08);
            return is_bolt ? mix(steel[2], rust[2], 0.5) : in < 2 || std::abs(down) > 0.95 ? mix(plate, soot, 0.4) : plate;
        });
    }
    bury_corner(c, 1.16);
}

// A hot spring has broken through the slabs. Its water has left rings, from rust at the edge to verdigris, whose rays run
// outwards.
void spring(canvas& c)
{
    constexpr std::array tones{with_alpha(soot, 70), with_alpha(mix(rust[3], khaki[3], 0.25), 190), mix(rust[4], gold, 0.45),
        mix(gold, concrete, 0.2), mix(pale, concrete, 0.35), mix(verdigris, concrete, 0.3), mix(verdigris, lamp[2], 0.4),
        mix(lamp[2], blue[2], 0.3), mix(lamp[1], blue[2], 0.6)};
    constexpr std::array edges{108.0, 101.0, 88.0, 80.0, 72.0, 66.0, 52.0, 36.0, 20.0};
    const double middle_x = c.width() / 2.0, middle_y = c.height() / 2.0;
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double across = x - middle_x, down = (y - middle_y) / 0.56, away = std::hypot(across, down);
        const double ray = hills(30 * std::atan2(down, across) + 100, away / 9, 5, 1014) - 0.5;
        const double out = away + 34 * (clouds(x, y * 1.3, 44, 1011) - 0.5) + 4 * ragged(x, y, 7, 1012) + 0.16 * away * ray;
        std::size_t ring = 0;
        while (ring < edges.size() && out < edges[ring])
            ++ring;
        if (ring == 0)
            return clear;
        const bool mirrors_the_sky = ring > 6 && y % 4 == 1 && speck(x / 7, y, 1013) < 0.22;
        return mirrors_the_sky                        ? lamp[4]
            : edges[ring - 1] - out < 1.2 && ring > 2 ? mix(tones[ring - 1], pale, 0.3)
                                                      : tones[ring - 1];
    });
}

constexpr std::array figures{reactor_lid, trefoil, turbine_hall, spring};

}

void draw(album& art)
{
    art.draw("s_floor_plant_yards", [](canvas& c, int frame) { figures[std::size_t(frame) % figures.size()](c); });
}

}
