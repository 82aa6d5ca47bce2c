/*
 * Draws a grave by a street sign on a quay in the rain, lit by one lamp. A single function gives
 * the lamp's cone of light, and the rain, the glow and the edge of the quay all ask it, so they
 * agree on where the light falls. The things of the grave are put together on a canvas of their
 * own, shaded there and then laid over the scene, which also gives the splashes an outline to fall
 * on.
 */
#include "street_lamp.h"

#include "backlight.h"
#include "belongings.h"
#include "contours.h"

#include <algorithm>

namespace {

// The middle of the light, just under the head that lamp_post draws at fixed places. The two have
// to be moved together.
constexpr spot street_lamp{66, 88};
double in_lamplight(double x, double y)
{
    // The cone is 9 px wide to each side at the lamp and widens by 0.46 px a row. At y = 188 that
    // makes 55: light is full up to a quarter of it, about 13 px from the middle, and gone at 1.25
    // times it, about 68 px.
    const double half = 9 + (y - street_lamp.y) * 0.46;
    return y < street_lamp.y ? 0 : std::clamp(1.25 - std::abs(x - street_lamp.x) / half, 0.0, 1.0);
}

// The light falls in clear steps: 0 in the dark, 3 in the middle.
int step_of_lamplight(double x, double y) { return int(3.2 * std::min(1.0, in_lamplight(x, y))); }

void rain(canvas& c, const mood& m)
{
    for (int i = 0; i < 320; ++i) {
        const int x = int(speck(i, 1, 36) * wide), y = int(speck(i, 2, 36) * tall), length = 3 + int(9 * speck(i, 3, 36));
        // Below 210 the drops are in front of the ground and the quay, where the cone no longer
        // counts.
        const int lit = y < 210 ? step_of_lamplight(x, y) : 0;
        c.line(x, y, x - length / 4, y + length, with_alpha(lit ? candle[6] : m.rim, lit ? 70 + 40 * lit : 30));
    }
}

// Drops burst on whatever is turned upwards.
void splashes(canvas& c, const canvas& things)
{
    for (int x = 0; x < 150; ++x)
        for (int y = 90; y < 225; ++y)
            if (things.filled(x, y) && !things.filled(x, y - 1) && speck(x, y, 39) < 0.16) {
                c.set(x - 1, y - 2, with_alpha(candle[6], 190));
                c.set(x + 1, y - 3, with_alpha(candle[6], 130));
            }
}

void lamp_post(canvas& c, const mood& m)
{
    const rgba iron = mix(steel[3], m.dark, 0.15), edge = mix(steel[4], candle[5], 0.4), sheen = mix(steel[5], m.rim, 0.3);
    c.box(16, 100, 4, 108, iron);
    c.box(19, 100, 1, 108, edge);
    const rgba base = mix(steel[2], m.dark, 0.3);
    c.polygon({{14, 188}, {22, 188}, {23, 198}, {26, 213}, {10, 213}, {13, 198}}, base);
    c.box(13, 188, 10, 2, edge);
    c.line(22, 190, 25, 212, edge);
    // A quarter of an ellipse from the top of the post at (16, 100) to about (52, 75), inside the
    // head. The small steps leave no gaps between the squares.
    for (double turn = 0; turn < 1.57; turn += 0.01) {  // the arm
        const int x = 16 + int(36 * (1 - std::cos(turn))), y = 100 - int(25 * std::sin(turn));
        c.box(x, y, 3, 3, iron);
        c.set(x, y, sheen);
    }
    c.polygon({{48, 74}, {56, 71}, {70, 72}, {80, 78}, {83, 84}, {52, 84}, {48, 79}}, iron);
    c.line(50, 73, 57, 71, sheen);
    c.line(57, 71, 70, 72, sheen);
    c.line(70, 72, 81, 79, sheen);
    c.polygon({{55, 84}, {79, 84}, {75, 89}, {59, 89}}, candle[5]);  // its glass
    c.box(58, 84, 18, 3, candle[6]);
}

void street_sign(canvas& c, int x, int foot)
{
    c.box(x - 2, foot - 88, 5, 88, steel[4]);
    c.box(x + 1, foot - 88, 2, 88, steel[3]);
    c.box(x - 26, foot - 53, 54, 14, linen[5]);
    c.box(x - 25, foot - 52, 52, 12, blue[3]);
    // The name gets its own canvas because it has to be flipped as a picture when it is drawn.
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

// Heavy with rain, it clings to the post, and drops run down to its narrow ends.
void wet_ends_of_scarf(canvas& c, int x, int y)
{
    struct fold {
        int from, until;  // how far down it is wet cloth
        std::size_t tone;
    };
    // One column of cloth each, with uneven lengths for a ragged end. The longest is 21, so the
    // drop at y + 24 hangs free below it.
    constexpr fold folds[] = {{0, 15, 3}, {0, 19, 4}, {0, 21, 4}, {0, 20, 3}, {0, 17, 2}, {0, 9, 3}, {0, 12, 4}, {0, 11, 2}};
    for (int i = 0; i < int(std::size(folds)); ++i)
        c.box(x + i, y + folds[i].from, 1, folds[i].until, lamp[folds[i].tone]);
    c.box(x, y + 14, 5, 1, lamp[2]);  // a stripe
    c.set(x + 2, y + 24, candle[6]);
}

void lantern(canvas& c, const mood& m, int x, int foot)
{
    const rgba iron = mix(steel[2], m.dark, 0.3), sheen = mix(steel[5], candle[5], 0.4);
    c.box(x - 4, foot - 14, 9, 12, mix(candle[2], m.dark, 0.3));  // its glass
    c.box(x - 2, foot - 12, 5, 10, with_alpha(candle[5], 90));
    c.box(x - 1, foot - 6, 3, 4, linen[5]);
    c.box(x, foot - 11, 1, 5, fire[5]);
    c.box(x - 1, foot - 9, 3, 2, fire[6]);
    for (const int side : {x - 5, x + 5})
        c.box(side, foot - 15, 1, 14, iron);
    c.box(x - 6, foot - 2, 13, 2, iron);
    c.polygon({{x - 6.0, foot - 14.0}, {x - 2.0, foot - 18.0}, {x + 3.0, foot - 18.0}, {x + 7.0, foot - 14.0}}, iron);
    c.line(x - 2, foot - 18, x + 2, foot - 18, sheen);
    c.frame(x - 2, foot - 22, 5, 4, iron);
    fire_light(c, x, foot - 8, 30, fire[5]);
}

void lamplight(canvas& c)
{
    // One entry for each step of step_of_lamplight, 0 to 3. The dark step adds nothing.
    constexpr int strength[] = {0, 30, 60, 98};
    c.each(
        0, int(street_lamp.y), 200, 124, [&](int x, int y) { return with_alpha(candle[5], strength[step_of_lamplight(x, y)]); });
    fire_light(c, street_lamp.x, street_lamp.y, 26, candle[6]);
}

// Wet flagstones mirror what stands on them and burns above them, in short level strokes.
void mirrored_light(canvas& c, int from, int until)
{
    for (int y = from; y < until; ++y)
        for (int i = 0; i < 5; ++i) {
            const int lit = 44 + int(56 * speck(i, y, 41)), length = 2 + int(9 * speck(i, y, 42));
            c.box(lit, y, length, 1, with_alpha(candle[6], y % 2 ? 150 : 70));
        }
}

}

void embankment(canvas& c, const mood& m, const disk_of_light&)
{
    constexpr int back = 205, edge = 228, end = 151, course = 20, block = 58;
    c.each(0, back, end, edge - back, [&](int x, int y) {  // flagstones
        if (x > 128 + y - back)
            return clear;
        // The joints fan out from x = 60: the further a column is from there, the more it leans
        // away towards the front.
        const bool joint = (x - (y - back) * (x - 60) / 60) % 19 == 0 || y == 214;
        const double u = (x - street_lamp.x) / 66, v = (y - 216.0) / 13,
                     pool = 1.2 - std::hypot(u, v) + 0.3 * hills(x, y * 2, 9, 40);
        // Makes four even steps: 0, 1/3, 2/3 and 1. With 4 in place of 3.99, a full 1.0 would
        // become 4/3.
        const double lit = std::floor(3.99 * std::clamp(pool, 0.0, 1.0)) / 3;
        const rgba face = mix(mix(m.dark, m.haze, 0.4), candle[5], 0.62 * lit);
        return joint ? mix(face, m.dark, 0.4) : face;
    });
    c.each(0, edge, end, tall - edge, [&](int x, int y) {  // the wall of the quay
        // Each course is shifted by half a block, 29 px, so that the upright joints do not run
        // through.
        const int row = (y - edge) / course, along = x + row * block / 2;
        const double lit = y < edge + 7 ? std::floor(3.99 * std::clamp(1.1 - std::abs(x - street_lamp.x) / 66, 0.0, 1.0)) / 3 : 0;
        const rgba face =
            mix(mix(m.dark, m.haze, 0.16 + 0.1 * speck(along / block, row, 3)), candle[4], (y < edge + 3 ? 0.3 : 0.14) * lit);
        return (y - edge) % course == 0 || along % block == 0 ? mix(face, m.dark, 0.5) : face;
    });
    for (int x = 0; x < end; ++x)
        c.box(x, edge - 1, 1, 2, mix(mix(m.dark, m.haze, 0.7), candle[6], 0.75 * in_lamplight(x, 214)));
    for (int i = 0; i < 14; ++i) {  // wet stones
        const int x = int(speck(i, 1, 37) * (end - 24)), row = i % 2;
        c.box(x, edge + 1 + row * course, 10 + int(16 * speck(i, 2, 37)), 1, with_alpha(m.rim, 60 - 24 * row));
    }
}

void street_grave(canvas& c, const mood& m, spot at, const disk_of_light&)
{
    const int x = int(at.x), foot = int(at.y);
    // Kept apart so that the shading below touches only these things and not the ground behind
    // them.
    canvas things(wide, tall);
    street_sign(things, x, foot);
    helmet(things, m, x, foot - 98);
    // The hanging ends come before the scarf, which then covers where they begin.
    wet_ends_of_scarf(things, x - 6, foot - 78);
    scarf(things, x, foot - 84, 5, short_end::hidden, 0);
    rifle(things, m, {x + 42.0, foot - 2.0}, {x + 26.0, foot - 60.0});
    kerbstone(things, x - 24, foot - 11, 22, 0);
    kerbstone(things, x + 2, foot - 12, 24, 1);
    kerbstone(things, x - 34, foot - 3, 26, 0);
    kerbstone(things, x - 6, foot - 3, 26, 0);
    kerbstone(things, x + 22, foot - 2, 17, 2);
    darken_before(things, m.dark, 0.16, candle[6], [](int, int) { return 0; });
    shine_on(things, street_lamp, 210, candle[6]);
    // Light, rain and post go behind the things, splashes in front of them. The lantern comes
    // last, so it escapes the darkening and its glow also falls on the grave.
    lamplight(c);
    mirrored_light(c, 209, 226);
    rain(c, m);
    lamp_post(c, m);
    c.draw(things, 0, 0);
    splashes(c, things);
    lantern(c, m, x - 40, foot + 4);
}
