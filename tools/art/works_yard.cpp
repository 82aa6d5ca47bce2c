#include "works_yard.h"

#include "belongings.h"
#include "contours.h"
#include "flames.h"

#include <algorithm>

namespace {

constexpr int yard_line = 205;
constexpr spot hearth{94, 166};

double firelight(double x, double y) { return std::clamp(1.12 - std::hypot(x - hearth.x, (y - hearth.y) * 1.1) / 118, 0.0, 1.0); }

int top_of_wall(int x)
{
    const int course = x / 9;
    return 78 + 6 * int(4.5 * speck(course, 1, 41)) + (x > 70 ? (course - 7) * 12 : 0);
}

void brick_wall(canvas& c, const mood& m)
{
    c.each(0, 0, 118, yard_line, [&](int x, int y) {
        if (y < top_of_wall(x))
            return clear;
        const int row = y / 6, column = (x + row % 2 * 6) / 12;
        const bool joint = y % 6 == 0 || (x + row % 2 * 6) % 12 == 0;
        const double lit = std::floor(5 * firelight(x, y) + 0.7 * (speck(column, row, 42) - 0.5)) / 5;
        const rgba face = mix(brick[speck(column, row, 43) < 0.2 ? 3 : 4], m.dark, 0.25);
        const rgba tone = mix(mix(m.dark, m.haze, 0.22), mix(face, fire[4], 0.32 * lit), std::clamp(lit, 0.0, 1.0));
        return joint ? mix(tone, m.dark, 0.45) : y == top_of_wall(x) ? mix(tone, fire[5], 0.35 * lit + 0.1) : tone;
    });
}

void barrel(canvas& c, const mood& m, int foot, bool high)
{
    const int x = int(hearth.x), top = foot - 40;
    c.disk(x, top, 15, 4, fire[3]);
    flames(c, x, top + 3, high ? 21 : 10, 3, 16);
    c.each(x - 15, top, 30, 42, [&](int i, int j) {
        const double across = (i + 0.5 - x) / 15, dip = 4 * std::sqrt(std::max(0.0, 1 - across * across));
        if (j < top + dip || j > foot - 4 + dip)
            return clear;
        const bool rib = (j - top - int(dip)) % 13 == 0,
                   hole = (j - top - int(dip)) % 13 == 7 && (i - x + 30) % 8 < 3
            && speck((i - x + 30) / 8, (j - top) / 13, 47) < 0.5;
        const double lit = 0.55 - 0.42 * std::abs(across + 0.35);
        return hole ? fire[5] : mix(rust[rib ? 4 : 3], m.dark, 0.75 - lit);
    });
    for (int i = -15; i < 15; ++i)
        c.set(x + i, top + int(4 * std::sqrt(std::max(0.0, 1 - i * i / 225.0))), fire[5]);
}

void pipe(canvas& c, int x, int y, int width, int height)
{
    const bool stands = width < height;
    c.box(x, y, width, height, steel[4]);
    c.box(x, y, stands ? 2 : width, stands ? height : 2, steel[stands ? 2 : 5]);
    c.box(
        stands ? x + width - 2 : x, stands ? y : y + height - 2, stands ? 2 : width, stands ? height : 2, steel[stands ? 5 : 2]);
}

void valve_wheel(canvas& c, spot hub)
{
    const auto at = [hub](double angle, double out) {
        return spot{hub.x + out * std::cos(angle), hub.y + out * std::sin(angle)};
    };
    for (double angle = 0; angle < 6.28; angle += 0.04)
        c.box(int(at(angle, 14).x) - 1, int(at(angle, 14).y) - 1, 3, 3, crimson[std::cos(angle) > 0 ? 5 : 4]);
    for (const double angle : {0.5, 2.6, 4.7})
        c.line(hub.x, hub.y, at(angle, 13).x, at(angle, 13).y, crimson[4], 2);
    c.disk(hub.x + 0.5, hub.y + 0.5, 3.5, 3.5, brass[4]);
}

// `high` flames, or embers.
void before_the_wall(canvas& c, const mood& m, canvas& who, spot at, bool high)
{
    brick_wall(c, m);
    for (int x = 0; x < wide; ++x)
        for (int y = 0; y < 14; ++y)  // their shadows on the ground
            if (who.filled(x + y * 2, int(at.y) - 2 - y / 3))
                c.blend(x, int(at.y) - 4 + y / 2, with_alpha(m.dark, 120));
    darken_before(who, m.dark, 0.3, fire[5], [](int x, int y) { return 0.9 * firelight(x, y) * (x < hearth.x); });
    shine_on(who, hearth, 58, fire[4]);
    c.draw(who, 0, 0);
    barrel(c, m, int(at.y) + 6, high);
    fire_light(c, hearth.x, hearth.y - 8, high ? 70 : 54, fire[4]);
    embers(c, hearth.x, hearth.y, 14);
}

}

void yard(canvas& c, const mood& m, const disk_of_light&)
{
    c.each(0, yard_line, 190, tall - yard_line, [&](int x, int y) {
        const double deep = y - yard_line, end = 132 + deep * 0.5 + 7 * hills(y, 0, 8, 44) + (deep > 26 ? (deep - 26) * 0.8 : 0);
        if (x > end)
            return clear;
        const double lit = std::floor(5 * std::clamp(1 - std::hypot(x - hearth.x, deep * 3 - 20) / 104, 0.0, 1.0)) / 5;
        const bool crack = std::abs(hills(x, y * 2.5, 19, 45) - 0.5) < 0.02;
        const rgba tone = mix(mix(m.dark, m.haze, 0.16), mix(stone[3], fire[4], 0.45), 0.62 * lit);
        return crack || x > end - 2 ? mix(tone, m.dark, 0.5) : tone;
    });
}

void warming_homecomer(canvas& c, const mood& m, spot at, const disk_of_light&)
{
    canvas him(wide, tall);
    draw_contours(him, at,
        {
            {wool[2], {{-10, 48}, {4, 48}, {2, 24}, {-1, 5}, {-10, 5}, {-11, 24}}},
            {leather[2], {{-12, 8}, {0, 8}, {7, 4}, {8, -1}, {-13, -1}}},
            {wool[3], {{-3, 48}, {11, 46}, {11, 24}, {9, 5}, {0, 5}, {1, 24}}},
            {leather[3], {{-2, 8}, {10, 8}, {18, 4}, {19, -1}, {-2, -1}}},
            {wool[3],
                {{-9, 74}, {3, 79}, {12, 75}, {14, 60}, {11, 45}, {14, 28}, {2, 25}, {-9, 23}, {-19, 26}, {-13, 42}, {-12, 58}}},
            {khaki[3], {{-27, 75}, {-10, 78}, {-7, 62}, {-9, 46}, {-23, 45}, {-28, 56}}},
            {khaki[4], {{-28, 85}, {-24, 89}, {-11, 88}, {-9, 81}, {-14, 77}, {-27, 77}}},
        });
    rifle(him, m, {at.x - 5, at.y - 38}, {at.x - 24, at.y - 100}, -1);
    draw_contours(him, at,
        {
            {wool[2], {{4, 74}, {12, 73}, {24, 62}, {37, 62}, {37, 57}, {22, 55}, {10, 61}}},
            {skin[4], {{35, 63}, {43, 65}, {46, 62}, {43, 58}, {35, 57}}},
            {wool[4], {{-1, 74}, {8, 75}, {17, 58}, {31, 55}, {31, 50}, {15, 50}, {5, 58}}},
            {skin[5], {{29, 56}, {38, 57}, {41, 53}, {37, 50}, {29, 50}}},
            {skin[4], {{6, 92}, {17, 92}, {18, 87}, {21, 84}, {18, 82}, {17, 77}, {6, 77}}},
            {ink, {{14, 88}, {16, 88}, {16, 86}, {14, 86}}, true},
        });
    scarf(him, int(at.x) + 8, int(at.y) - 82, 7, false);
    helmet(him, m, int(at.x) + 9, int(at.y) - 101);
    before_the_wall(c, m, him, at, true);
}

void pipe_grave(canvas& c, const mood& m, spot at, const disk_of_light&)
{
    canvas things(wide, tall);
    const int x = int(at.x), foot = int(at.y), arms = foot - 54;
    pipe(things, x - 4, foot - 80, 8, 80);
    pipe(things, x - 26, arms, 52, 8);
    for (const int flange : {x - 28, x + 25})
        pipe(things, flange, arms - 2, 3, 12);
    pipe(things, x - 7, foot - 30, 14, 4);
    valve_wheel(things, {double(x), arms + 4.0});
    helmet(things, m, x, foot - 90);
    scarf(things, x, foot - 74, 5, false);
    rifle(things, m, {x - 30.0, foot - 2.0}, {x - 20.0, foot - 64.0}, -1);
    for (int row = 0; row < 3; ++row)  // bricks
        for (int i = 0; i < 6 - 2 * row; ++i) {
            const int left = x - 34 + row * 12 + i * 12 + int(3 * speck(i, row, 46)), top = foot - 5 - row * 6;
            things.box(left, top, 12, 6, brick[i % 3 ? 4 : 3]);
            things.box(left, top, 12, 1, brick[5]);
            things.box(left, top + 1, 1, 5, brick[1]);
        }
    before_the_wall(c, m, things, at, false);
}
