#include "graves.h"

#include "belongings.h"

namespace {

// Its top and the side towards the moon are light.
void stone(canvas& c, const mood& m, spot middle, double half, double high, int side)
{
    const auto plane = [&](const std::vector<spot>& corners, double tone, double moonlight) {
        std::vector<spot> spots;
        for (const spot& corner : corners) {
            const double uneven = 0.24 * (speck(int(middle.x + 9 * corner.x), int(9 * corner.y), 47) - 0.5);
            spots.push_back({middle.x + side * half * (corner.x + uneven), middle.y + high * (corner.y + uneven)});
        }
        c.polygon(spots, mix(mix(m.dark, m.haze, tone), m.rim, moonlight));
    };
    plane({{-1.1, 0.3}, {-0.8, -0.7}, {-0.2, -1}, {0.7, -0.8}, {1.05, 0.1}, {0.9, 1.2}, {-0.95, 1.2}}, 0.12, 0);
    plane({{-0.6, -0.1}, {0.5, -0.2}, {1, 0.1}, {0.8, 0.95}, {-0.7, 0.95}}, 0.5, 0);
    plane({{0.5, -0.2}, {0.7, -0.8}, {1.05, 0.1}, {0.8, 0.95}, {0.45, 0.9}}, 0.8, 0.2);
    plane({{-0.8, -0.6}, {-0.2, -1}, {0.7, -0.8}, {0.5, -0.2}, {-0.5, -0.05}}, 0.9, 0.3);
}

void heap_of_stones(canvas& c, const mood& m, spot at, int side)
{
    struct lying {
        double x, y, half, high;
    };
    for (const lying& one : {lying{-11, -11, 10, 6}, {9, -11, 10, 7}, {-22, -4, 10, 6}, {18, -4, 10, 6}, {-3, -4, 11, 7}})
        stone(c, m, {at.x + one.x, at.y + one.y}, one.half, one.high, side);
}

constexpr double candle_reach = 36;
spot candle_of(spot grave) { return {grave.x - 36, grave.y - 12}; }

}

void grave(canvas& c, const mood& m, spot at, const disk_of_light& moon)
{
    const int x = int(at.x), top = int(at.y) - 64, arms = top + 16, side = lit_side(moon, at.x);
    const rgba plank = mix(wood[3], m.dark, 0.3), light = mix(plank, m.rim, 0.7), shade = mix(plank, m.dark, 0.8);
    canvas post(wide, tall), beam(wide, tall);
    post.box(x - 5, top, 10, 62, plank);
    round_off(post, side, light, shade);
    beam.box(x - 21, arms, 42, 9, plank);
    beam.box(x - 21, arms, 42, 2, mix(plank, m.rim, 0.35));
    beam.box(x - 21, arms + 7, 42, 2, mix(plank, m.dark, 0.5));
    for (const auto& [from, y] : {std::pair{-17, 4}, {-4, 5}, {8, 3}})
        beam.box(x + from, arms + y, 9, 1, mix(plank, m.dark, 0.5));
    post.draw(beam, 0, 0);
    helmet(post, m, x, top - 9);
    rifle(post, m, {at.x + 29, at.y - 5}, {at.x + 17, at.y - 66});
    catch_light(post, moon, side, m.rim);
    heap_of_stones(post, m, at, side);
    shine_on(post, candle_of(at), candle_reach, mix(fire[4], m.haze, 0.35));
    c.draw(post, 0, 0);
    scarf(c, x, arms + 12, 5, 24);
}

void grave_without_earth(canvas& c, const mood& m, spot at, const disk_of_light& moon)
{
    const int side = lit_side(moon, at.x);
    canvas things(wide, tall);
    rifle(things, m, {at.x, at.y - 72}, {at.x, at.y}, -1);
    helmet(things, m, int(at.x), int(at.y) - 80);
    catch_light(things, moon, side, m.rim);
    heap_of_stones(things, m, at, side);
    boots(things, m, int(at.x) + 16, int(at.y) + 3);
    shine_on(things, candle_of(at), candle_reach, mix(fire[4], m.haze, 0.35));
    c.draw(things, 0, 0);
    scarf(c, int(at.x), int(at.y) - 62, 5, 12);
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
