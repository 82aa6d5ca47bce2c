#include "wayside.h"

namespace {

// How far from the middle of the path, where 1 is its edge. `near` goes from 0 at the horizon to 1 before the eye.
double off_path(double x, double near)
{
    const double middle = 338 + 34 * std::sin(near * 4.4 + 0.6) - 26 * near, half = 3 + 25 * near * near + 8 * near;
    return std::abs(x - middle) / half;
}

void ground_and_path(canvas& c, const mood& m, int top)
{
    const rgba far = mix(m.dark, m.haze, 0.62), trodden = mix(m.haze, m.sky[4], 0.3);
    c.each(0, top - 6, wide, tall - top + 6, [&](int x, int y) {
        const double start = top + 10 * (hills(x, 0, 60, 36) - 0.5), near = (y - start) / (tall - top);
        if (near < 0)
            return clear;
        constexpr int steps = 7;
        const double shade =
            std::floor((near * 1.1 + 0.5 * (hills(x * 0.4, y * 1.6, 9, 37) - 0.5)) * steps + dither(x, y)) / steps;
        const rgba soil = mix(far, m.dark, std::clamp(shade, 0.0, 0.9));
        const double aside = off_path(x + 5 * (hills(x, y, 5, 38) - 0.5), near);
        if (aside > 1)
            return soil;
        const bool rut = std::abs(aside - 0.55) < 0.16, puddle = rut && hills(x * 0.4, y, 6, 39) > 0.6;
        return puddle ? mix(m.sky[3], m.dark, 0.15) : mix(soil, trodden, rut ? 0.12 : 0.34 - 0.12 * near);
    });
}

void rows_of_grass(canvas& c, const mood& m, int top, int from, int to)
{
    for (int y = from; y < to; y += 4) {
        const double near = double(y - top) / (tall - top);
        for (int x = int(speck(y, 0, 40) * 6); x < wide; x += 5 + int(speck(x, y, 41) * (10 + 9 * near)))
            if (off_path(x, near) > 1 && hills(x, y * 2.2, 24, 42) > 0.46)
                lit_tuft(c, x, y + int(speck(x, y, 43) * 4), 3 + int(near * 7 + speck(x, y, 44) * 3),
                    mix(m.dark, m.haze, 0.42 - 0.3 * near), mix(m.dark, m.rim, 0.5 - 0.08 * near));
    }
}

// It follows the path, and its wire hangs.
void fence(canvas& c, const mood& m)
{
    struct post {
        int x, foot, high, lean;
    };
    constexpr post posts[] = {{374, 222, 9, 0}, {392, 229, 13, 1}, {416, 239, 19, -2}, {450, 254, 28, 3}, {496, 276, 40, 0}};
    const rgba shade = mix(m.dark, m.haze, 0.12), light = mix(m.dark, m.rim, 0.7);
    for (std::size_t i = 0; i + 1 < std::size(posts); ++i)
        for (const double height : {0.82, 0.45}) {
            const post &a = posts[i], &b = posts[i + 1];
            for (int x = a.x; x < b.x; ++x) {
                const double t = double(x - a.x) / (b.x - a.x), sag = (b.high * 0.5) * t * (1 - t);
                const double y = (a.foot - a.high * height) * (1 - t) + (b.foot - b.high * height) * t + sag;
                c.blend(x, int(y), with_alpha(mix(shade, light, 0.45), 190));
            }
        }
    for (const post& p : posts) {
        const int thick = std::max(2, p.high / 7);
        for (int up = 0; up < p.high; ++up) {
            const int x = p.x + p.lean * up / p.high;
            c.box(x, p.foot - up, thick, 1, shade);
            c.set(x, p.foot - up, up > 3 ? mix(shade, light, 0.75) : shade);
        }
        c.box(p.x + p.lean, p.foot - p.high, thick, 1, light);
        lit_tuft(c, p.x + 1, p.foot + 2, 3 + p.high / 6, mix(m.dark, m.haze, 0.35), mix(shade, light, 0.6));
    }
}

legend worn(const mood& m)
{
    const rgba body = mix(m.dark, m.haze, 0.5);
    return {{"r", mix(body, m.rim, 0.7)}, {"b", mix(body, rust[3], 0.35)}, {"d", mix(m.dark, body, 0.45)}, {"k", m.dark},
        {"g", mix(m.haze, m.sky[4], 0.35)}};
}

void among_grass(canvas& c, const mood& m, const canvas& thing, int x, int foot)
{
    c.disk(x + thing.width() / 2.0, foot, thing.width() * 0.55, 3, with_alpha(m.dark, 140));
    c.draw(thing, x, foot - thing.height() + 1);
    for (int i = -3; i < thing.width() + 3; i += 3 + int(speck(i, foot, 45) * 4))
        lit_tuft(c, x + i, foot + 2, 3 + int(speck(i, foot, 46) * 4), mix(m.dark, m.haze, 0.15), mix(m.dark, m.rim, 0.5));
}

}

void lit_tuft(canvas& c, int x, int foot, int height, rgba body, rgba light)
{
    for (int blade = -2; blade <= 2; ++blade) {
        const int high = std::max(1, int(height * (1 - 0.2 * std::abs(blade)) * (0.6 + 0.4 * speck(x + blade, foot, 47))));
        const int bend = blade * high / 7;
        c.box(x + blade, foot - high / 2, 1, high / 2 + 1, body);
        c.box(x + blade + bend, foot - high, 1, high - high / 2, body);
        if (blade == -1 || blade == 0) {
            c.set(x + blade + bend, foot - high, light);
            c.box(x + blade + bend, foot - high + 1, 1, high / 3, mix(body, light, 0.45));
        }
    }
}

void wrecked_car(canvas& c, const mood& m, int x, int foot)
{
    static constexpr std::string_view car = R"(
...........rrrrrrrrrrrr..............
..........rbggggbkkkkbbr.............
.........rbgggggbkkkkkbbr............
........rbkggggkbkkkkkkbbr...........
..rrrrrrbbbbbbbbbbbbbbbbbbrrrrrrr....
.rbbbbbbbbbbbbbbdbbbbbbbbdbbbbbbbrr..
rbbbbbbbbbbbbbbbdbbbbbbbbdbbbbbbbbbr.
gbbdddddbbbbbbbbdbbbbbbbbdbddddbbbbbk
bbdkkkkkdbbbbbbbdbbbbbbbbddkkkkkdbbbd
ddkkdddkkdddddddddddddddddkkdddkkdddd
..kkdkdkk.kkkkkkkkkkkkkkk.kkdkdkk....
...kkkkk...................kkkkk.....)";
    among_grass(c, m, picture(worn(m), car), x, foot);
}

void stranded_boat(canvas& c, const mood& m, int x, int foot)
{
    static constexpr std::string_view boat = R"(
.................r...................
.................rd..................
.................rd..................
rr...............rd..................
rbrr.............rd...............rr.
.bbbrrr..........rd............rrrbd.
.dbbbbbrrrrrrrrrrrrrrrrrrrrrrrrbbbbd.
..dbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbd..
..ddddddddddddddddddddddddddddddddd..
...dbbbbbbbbbkkkbbbbbbbbbbbbbbbbbd...
....ddbbbbbbbbkkkbbbbbbbbbbbbbbdd....
......ddddddddddddddddddddddddd......)";
    among_grass(c, m, picture(worn(m), boat), x, foot);
}

void near_meadow(canvas& c, const mood& m, int top, const wayside& lost)
{
    ground_and_path(c, m, top);
    rows_of_grass(c, m, top, top, lost.foot - 2);
    lost.wreck(c, m, lost.x, lost.foot);
    rows_of_grass(c, m, top, lost.foot + 3, tall);
    fog(c, top - 14, top + 26, mix(m.haze, m.sky[4], 0.2), 48);
    fence(c, m);
}

void nearest_grass(canvas& c, const mood& m)
{
    for (int x = 0; x < wide; x += 3 + int(speck(x, 2, 49) * 5))
        if (const double thick = hills(x, 0, 34, 50); thick > 0.3)
            lit_tuft(c, x, tall + 1, 5 + int(thick * 17 * (0.5 + speck(x, 3, 51))), m.dark, mix(m.dark, m.rim, 0.6));
}
