/*
 * Paints three graves by moonlight: a cross, a guitar and a boat with oars for a cross. The marker
 * goes first with helmet and scarf, then what covers its foot, and the small light last, after the
 * moon and the glow have been worked into the rest. The two graves on land share their stones and
 * candle, while the boat is built on its own canvas, from which its reflection is taken.
 */
#include "graves.h"

#include "belongings.h"
#include "contours.h"

namespace {

void heap_of_stones(canvas& c, const mood& m, spot at, int side)
{
    struct lying {
        double x, y, half, high;
    };
    // The lowest row comes last, so that its stones overlap those above.
    for (const lying& one :
        {lying{-11, -11, 10, 6}, {9, -11, 10, 7}, {0, -14, 8, 5}, {-22, -4, 10, 6}, {18, -4, 10, 6}, {-3, -4, 11, 7}})
        broken_stone(c, m, {at.x + one.x, at.y + one.y}, one.half, one.high, side);
}

// It wears the helmet and the scarf.
void cross(canvas& c, const mood& m, spot at, int side, rgba material, int thick)
{
    const int x = int(at.x), top = int(at.y) - 70, arms = top + 26;
    const rgba light = mix(material, m.rim, 0.5), shade = mix(material, m.dark, 0.7);
    canvas post(wide, tall);
    post.box(x - thick / 2, top, thick, 68, material);
    // Only the upright is on this canvas yet, so the rounding does not touch the arms, helmet or
    // scarf.
    round_off(post, side, light, shade);
    post.box(x - 21, arms, 42, thick - 1, material);
    post.box(x - 21, arms + thick - 3, 42, 2, shade);
    helmet(post, m, x, top - 9);
    scarf(post, x, top + 7, 5, short_end::hangs);
    c.draw(post, 0, 0);
}

// Somebody has lit it.
void candle_at(canvas& c, int x, int foot)
{
    // The glow lies under the candle, which keeps its own colours.
    fire_light(c, x, foot - 10, 34, fire[4]);
    c.box(x - 2, foot - 8, 5, 8, linen[5]);
    c.box(x + 1, foot - 8, 2, 8, linen[3]);
    c.box(x, foot - 15, 1, 7, fire[5]);
    c.box(x - 1, foot - 13, 3, 4, fire[5]);
    c.box(x, foot - 12, 1, 3, fire[6]);
}

// Stones and a candle, behind which the moon stands.
void under_stones(canvas& c, const mood& m, spot at, const disk_of_light& moon)
{
    const spot candle{at.x - 36, at.y + 1};
    // The stones hide the foot of the marker, so it must be there already. The moon's edge and the
    // warm light follow once all is in place, and the candle comes after them.
    heap_of_stones(c, m, at, lit_side(moon, at.x));
    stand_against(c, m, moon, at.x);
    shine_on(c, {candle.x, candle.y - 13}, 27, mix(fire[4], m.dark, 0.3));
    candle_at(c, int(candle.x), int(candle.y));
}

}

void grave(canvas& c, const mood& m, spot at, const disk_of_light& moon)
{
    cross(c, m, at, lit_side(moon, at.x), wood[3], 10);
    rifle(c, m, {at.x + 29, at.y - 5}, {at.x + 18, at.y - 66});
    under_stones(c, m, at, moon);
}

// His guitar stands where others have a cross.
void grave_of_a_player(canvas& c, const mood& m, spot at, const disk_of_light& moon)
{
    const int x = int(at.x), top = int(at.y) - 94;
    guitar(c, m, {at.x, at.y - 6}, {at.x, double(top)});
    helmet(c, m, x, top - 7);
    scarf(c, x, top + 14, 4, short_end::hangs);
    under_stones(c, m, at, moon);
}

void grave_in_a_boat(canvas& c, const mood& m, spot at, const disk_of_light& moon)
{
    const int x = int(at.x), line = int(at.y);
    const rgba plank = mix(wood[3], m.dark, 0.3), oar = mix(wood[4], m.dark, 0.1);
    canvas boat(wide, tall);
    // The corners are taken as a copy, since they are moved to `at` here; y counts downwards.
    const auto part = [&](std::vector<spot> corners, rgba colour) {
        for (spot& one : corners)
            one = {at.x + one.x, at.y + one.y};
        boat.polygon(corners, colour);
    };
    // This side goes first and the near one, below, last: between them the feet of the oars and
    // the rifle vanish into the hull.
    part({{-52, -12}, {-40, -7}, {36, -7}, {54, -17}, {50, -8}, {36, -2}, {-40, -2}}, mix(plank, m.dark, 0.6));  // its far side
    part({{-3, 0}, {3, 0}, {3, -82}, {-3, -82}}, oar);
    part({{-7, -94}, {7, -94}, {8, -76}, {3, -68}, {-3, -68}, {-8, -76}}, oar);
    part({{-30, -50}, {18, -56}, {18, -52}, {-30, -46}}, oar);
    part({{18, -59}, {34, -60}, {34, -50}, {18, -49}}, oar);
    part({{-6, -57}, {6, -58}, {6, -45}, {-6, -44}}, linen[3]);  // a rope holds them together
    for (int i = 0; i < 4; ++i)
        boat.line(x - 6, line - 46 - i * 3, x + 5, line - 48 - i * 3, linen[1]);
    helmet(boat, m, x, line - 101);
    scarf(boat, x, line - 83, 5, short_end::hangs);
    rifle(boat, m, {at.x + 35, at.y - 3}, {at.x + 17, at.y - 54});
    part({{-56, -15}, {-40, -6}, {36, -6}, {58, -20}, {50, 2}, {38, 9}, {-36, 9}, {-48, 2}}, plank);
    for (const int seam : {-1, 4}) {
        boat.line(x - 47, line + seam - 3, x - 36, line + seam, mix(plank, m.dark, 0.5));
        boat.line(x - 36, line + seam, x + 37, line + seam, mix(plank, m.dark, 0.5));
        boat.line(x + 37, line + seam, x + 52, line + seam - 7, mix(plank, m.dark, 0.5));
    }
    stand_against(boat, m, moon, at.x);
    const spot lantern{at.x - 28, at.y - 34};
    shine_on(boat, lantern, 44, fire[4]);
    // The mirror lies at line + 8: row line + 20 shows row line - 4. The sine moves rows by a
    // pixel at most, which makes the ripple.
    c.each(0, line + 8, wide, tall - line - 8, [&](int px, int py) {  // still water
        const rgba seen = boat.get(px + int(std::lround(1.4 * std::sin(py * 1.5))), 2 * line + 16 - py);
        return seen.a > 127 ? with_alpha(mix(seen, m.dark, 0.55), 210) : clear;
    });
    // The boat covers the upper edge of its own reflection.
    c.draw(boat, 0, 0);
    // The lantern is not on the boat's canvas, so it is missing from the reflection, and the glint
    // below stands in for it.
    const int left = int(lantern.x), top = int(lantern.y) - 6;
    c.line(left, top - 6, left, top, mix(steel[3], m.dark, 0.4));
    fire_light(c, left, top + 6, 42, fire[4]);
    c.box(left - 4, top, 9, 2, steel[2]);
    c.box(left - 3, top + 2, 7, 8, fire[4]);
    c.box(left - 1, top + 4, 3, 5, fire[6]);
    c.box(left - 4, top + 10, 9, 2, steel[2]);
    glint_on_water(c, left, line + 11, tall, fire[5]);
}
