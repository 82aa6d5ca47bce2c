#include "street_lamp.h"

#include "backlight.h"
#include "belongings.h"
#include "contours.h"

#include <algorithm>

namespace {

constexpr spot street_lamp{66, 88};
double in_lamplight(double x, double y)
{
    const double half = 7 + (y - street_lamp.y) * 0.46;
    return y < street_lamp.y ? 0 : std::clamp(1.25 - std::abs(x - street_lamp.x) / half, 0.0, 1.0);
}

void rain(canvas& c, const mood& m)
{
    for (int i = 0; i < 300; ++i) {
        const int x = int(speck(i, 1, 36) * wide), y = int(speck(i, 2, 36) * tall), length = 5 + int(5 * speck(i, 3, 36));
        const bool lit = y < 218 && in_lamplight(x, y) > 0;
        c.line(x, y, x - length / 4, y + length, with_alpha(lit ? candle[6] : m.rim, lit ? 110 : 30));
    }
}

void lamp_post(canvas& c, const mood& m)
{
    const rgba iron = mix(steel[2], m.dark, 0.2), edge = mix(steel[4], candle[5], 0.4);
    c.box(16, 96, 4, 112, iron);
    c.box(19, 96, 1, 112, edge);
    c.box(13, 200, 10, 9, iron);
    for (int i = 0; i <= 50; ++i)
        c.box(16 + i, 96 - int(std::lround(14 * std::sin(i / 50.0 * 1.7))), 2, 3, iron);
    c.polygon({{52, 84}, {56, 79}, {76, 79}, {80, 84}, {78, 87}, {54, 87}}, iron);
    c.box(56, 86, 20, 2, candle[6]);
}

void street_sign(canvas& c, int x, int foot)
{
    c.box(x - 2, foot - 88, 5, 88, steel[4]);
    c.box(x + 1, foot - 88, 2, 88, steel[3]);
    c.box(x - 26, foot - 53, 54, 14, linen[5]);
    c.box(x - 25, foot - 52, 52, 12, blue[3]);
    canvas name(44, 5);
    name.text(0, 0, "LAKE STREET", linen[5]);
    c.draw(name, x - 21, foot - 48, true);  // as the whole view is mirrored
}

void kerbstone(canvas& c, double x, double y, double length, double lean)
{
    const double end = x + length, low = y + lean;
    c.polygon({{x, y}, {end, low}, {end, low + 8}, {x, y + 8}}, stone[3]);
    c.polygon({{x, y}, {x + 4, y - 4}, {end + 4, low - 4}, {end, low}}, stone[5]);
    c.polygon({{end, low}, {end + 4, low - 4}, {end + 4, low + 4}, {end, low + 8}}, stone[2]);
}

void carnations(canvas& c, int x, int foot)
{
    for (int i = 0; i < 7; ++i) {
        const int bloom = x - 8 + i * 3, top = foot - 20 - int(9 * speck(i, 1, 35));
        c.line(x, foot - 1, bloom, top, moss[4]);
        c.box(bloom - 1, top - 2, 4, 3, crimson[4]);
        c.box(bloom, top - 2, 2, 1, crimson[6]);
    }
    c.box(x - 3, foot - 8, 8, 11, with_alpha(lamp[5], 150));  // a jar
}

void candle_behind_glass(canvas& c, int x, int foot)
{
    c.box(x, foot - 8, 7, 8, crimson[4]);
    c.box(x + 2, foot - 6, 3, 5, fire[5]);
    c.box(x, foot - 9, 7, 1, brass[4]);
    fire_light(c, x + 3, foot - 4, 20, crimson[6]);
}

void lamplight(canvas& c)
{
    c.each(0, int(street_lamp.y), 200, 138, [](int x, int y) {
        const double lit = in_lamplight(x, y);
        return lit > 0 ? with_alpha(candle[5], 13 * int(std::ceil(4 * lit))) : clear;
    });
    fire_light(c, street_lamp.x, street_lamp.y, 44, candle[6]);
}

}

void embankment(canvas& c, const mood& m, const disk_of_light&)
{
    constexpr int back = 205, edge = 228, end = 151, course = 13, block = 34;
    c.each(0, back, end, edge - back, [&](int x, int y) {  // flagstones
        if (x > 128 + y - back)
            return clear;
        const bool joint = (x - (y - back) * (x - 60) / 60) % 19 == 0 || y == 214;
        const rgba face = mix(mix(m.dark, m.haze, 0.4), candle[4], 0.5 * std::ceil(3 * in_lamplight(x, 214)) / 3);
        return joint ? mix(face, m.dark, 0.4) : face;
    });
    c.each(0, edge, end, tall - edge, [&](int x, int y) {  // the wall of the quay
        const int row = (y - edge) / course, along = x + row * block / 2;
        const rgba face = mix(m.dark, m.haze, 0.16 + 0.1 * speck(along / block, row, 3));
        return (y - edge) % course == 0 || along % block == 0 ? mix(face, m.dark, 0.5) : face;
    });
    for (int x = 0; x < end; ++x)
        c.box(x, edge - 1, 1, 2, mix(mix(m.dark, m.haze, 0.7), candle[6], 0.75 * in_lamplight(x, 214)));
}

void street_grave(canvas& c, const mood& m, spot at, const disk_of_light&)
{
    const int x = int(at.x), foot = int(at.y);
    lamp_post(c, m);
    canvas things(wide, tall);
    street_sign(things, x, foot);
    helmet(things, m, x, foot - 98);
    scarf(things, x, foot - 84, 5, short_end::hidden, 40);
    rifle(things, m, {x + 42.0, foot - 2.0}, {x + 26.0, foot - 60.0});
    kerbstone(things, x - 24, foot - 11, 22, 0);
    kerbstone(things, x + 2, foot - 12, 24, 1);
    kerbstone(things, x - 34, foot - 3, 26, 0);
    kerbstone(things, x - 6, foot - 3, 26, 0);
    kerbstone(things, x + 22, foot - 2, 17, 2);
    darken_before(things, m.dark, 0.34, candle[6], [](int, int) { return 0; });
    shine_on(things, street_lamp, 170, candle[5]);
    lamplight(c);
    rain(c, m);
    c.draw(things, 0, 0);
    carnations(c, x - 36, foot);
    candle_behind_glass(c, x + 3, foot + 7);
}
