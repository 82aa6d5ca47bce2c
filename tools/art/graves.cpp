#include "graves.h"

#include "belongings.h"

namespace {

void heap_of_stones(canvas& c, const mood& m, spot at, int side)
{
    struct lying {
        double x, y, half, high;
    };
    for (const lying& one : {lying{-11, -11, 10, 6}, {9, -11, 10, 7}, {-22, -4, 10, 6}, {18, -4, 10, 6}, {-3, -4, 11, 7}})
        broken_stone(c, m, {at.x + one.x, at.y + one.y}, one.half, one.high, side);
}

// It wears the helmet and the scarf.
void cross(canvas& c, const mood& m, spot at, int side, rgba material, int thick)
{
    const int x = int(at.x), top = int(at.y) - 70, arms = top + 26;
    const rgba light = mix(material, m.rim, 0.5), shade = mix(material, m.dark, 0.7);
    canvas post(wide, tall);
    post.box(x - thick / 2, top, thick, 68, material);
    round_off(post, side, light, shade);
    post.box(x - 21, arms, 42, thick - 1, material);
    post.box(x - 21, arms + thick - 3, 42, 2, shade);
    helmet(post, m, x, top - 9);
    scarf(post, x, top + 7, 5, true);
    c.draw(post, 0, 0);
}

void under_stones(canvas& c, const mood& m, spot at, const disk_of_light& moon, rgba material, int thick)
{
    const int side = lit_side(moon, at.x);
    cross(c, m, at, side, material, thick);
    rifle(c, m, {at.x + 29, at.y - 5}, {at.x + 18, at.y - 66});
    heap_of_stones(c, m, at, side);
}

constexpr double candle_reach = 27;
spot candle_of(spot grave) { return {grave.x - 36, grave.y - 12}; }

}

void grave(canvas& c, const mood& m, spot at, const disk_of_light& moon) { under_stones(c, m, at, moon, wood[3], 10); }
void iron_grave(canvas& c, const mood& m, spot at, const disk_of_light& moon) { under_stones(c, m, at, moon, steel[3], 7); }

void candle_lights(canvas& things, const mood& m, spot at)
{
    shine_on(things, candle_of(at), candle_reach, mix(fire[4], m.dark, 0.3));
}

void candle_at_grave(canvas& c, spot at)
{
    const int x = int(candle_of(at).x), foot = int(at.y) + 1;
    fire_light(c, x, foot - 10, 34, fire[4]);
    c.box(x - 2, foot - 8, 5, 8, linen[5]);
    c.box(x + 1, foot - 8, 2, 8, linen[3]);
    c.box(x, foot - 15, 1, 7, fire[5]);
    c.box(x - 1, foot - 13, 3, 4, fire[5]);
    c.box(x, foot - 12, 1, 3, fire[6]);
}
