#include "town_evenings.h"

#include "belongings.h"
#include "contours.h"

#include <algorithm>

namespace {

constexpr int slab = 208, rail = 155, balcony_end = 116, wall_end = 46;

// Concrete slabs with tarred joints. The light of dusk lies on its edge.
void panel_wall(canvas& c, const mood& m)
{
    const rgba face = mix(m.dark, m.haze, 0.42), joint = mix(m.dark, m.haze, 0.12);
    c.each(0, 0, wall_end, tall, [&](int x, int y) {
        const double stain = hills(x, y * 0.35, 9, 31) + 0.3 * hills(x, y, 4, 32);
        return mix(face, m.dark, stain > 0.95 ? 0.32 : stain > 0.72 ? 0.16 : 0);
    });
    for (const int y : {74, 75, 208, 209})
        c.box(0, y, wall_end, 1, joint);
    c.box(wall_end - 2, 0, 2, tall, mix(face, m.rim, 0.35));
}

// Warm light falls out of it.
void open_door(canvas& c, const mood& m)
{
    c.polygon({{12, 98}, {40, 92}, {40, slab}, {12, slab}}, mix(candle[1], m.dark, 0.3));
    c.polygon({{15, 101}, {37, 96}, {37, slab}, {15, slab}}, candle[5]);
    c.polygon({{15, 101}, {26, 98.5}, {26, 140}, {15, 146}}, candle[6]);
    c.polygon({{15, 150}, {24, 150}, {24, slab}, {15, slab}}, candle[4]);          // a cupboard
    c.polygon({{28, 98}, {37, 96}, {37, 190}, {33, 184}, {34, 140}}, crimson[4]);  // a curtain
    c.polygon({{33, 97}, {37, 96}, {37, 190}, {35, 186}, {36, 140}}, crimson[3]);
    c.line(21, 99, 21, 110, candle[1]);
    c.polygon({{16, 118}, {19, 110}, {23, 110}, {26, 117}}, crimson[4]);
}

void slab_of_concrete(canvas& c, const mood& m, int top, double lit)
{
    const rgba face = mix(m.dark, m.haze, 0.3);
    c.box(wall_end, top, balcony_end - wall_end + 4, 9, face);
    c.box(wall_end, top + 6, balcony_end - wall_end + 4, 3, mix(face, m.dark, 0.5));
    for (int x = wall_end; x < balcony_end + 4; ++x)
        c.box(x, top, 1, 1 + (hills(x, top, 6, 33) > 0.6), mix(face, candle[5], lit * std::max(0.2, 1 - (x - wall_end) / 70.0)));
    c.polygon(
        {{balcony_end - 8.0, top + 9.0}, {balcony_end + 4.0, top + 9.0}, {balcony_end + 4.0, top + 4.0}}, mix(face, m.dark, 0.5));
}

void washing(canvas& c, const mood& m)
{
    const int line = 100;
    c.line(wall_end, line - 4, balcony_end, line, mix(m.dark, m.haze, 0.6));
    const auto hanging = [&](double x, const std::vector<spot>& corners, rgba colour) {
        std::vector<spot> spots;
        for (const spot& one : corners)
            spots.push_back({x + one.x, line - 2 + one.y});
        c.polygon(spots, mix(colour, m.dark, 0.3));
        c.line(spots[0].x, spots[0].y, spots[1].x, spots[1].y, mix(colour, candle[6], 0.4));
    };
    hanging(52, {{0, 0}, {13, 0}, {17, 6}, {13, 8}, {12, 20}, {1, 20}, {0, 8}, {-4, 6}}, blue[4]);
    hanging(78, {{0, 0}, {4, 0}, {5, 12}, {9, 14}, {8, 17}, {1, 15}}, linen[4]);
    hanging(90, {{0, 1}, {4, 1}, {5, 13}, {9, 15}, {8, 18}, {1, 16}}, linen[4]);
}

void railing(canvas& c, const mood& m)
{
    const rgba iron = mix(steel[2], m.dark, 0.2), light = mix(iron, candle[5], 0.5);
    for (int x = wall_end + 4; x < balcony_end; x += 9)
        c.box(x, rail, 1, slab - rail, iron);
    for (const int x : {balcony_end - 1, balcony_end})
        c.box(x, rail, 1, slab - rail, x == balcony_end ? iron : light);
    c.box(wall_end, rail, balcony_end - wall_end + 2, 3, iron);
    c.box(wall_end, rail, balcony_end - wall_end + 2, 1, light);
    c.box(wall_end, slab - 8, balcony_end - wall_end, 2, iron);
}

void flower_box(canvas& c, const mood& m, int x)
{
    canvas plants(wide, tall, 3);
    for (int i = 0; i < 34; ++i)
        for (int up = 0; up < 4 + 9 * speck(i, 1, 34); ++up)
            plants.set(
                x + i + int(std::lround(std::sin(i * 2.0) * up * 0.3)), rail + 7 - up, mix(pine[up > 5 ? 5 : 3], m.dark, 0.2));
    for (int i = 0; i < 9; ++i) {
        const int at = x + 2 + i * 4, y = rail - 4 + int(6 * speck(i, 2, 34));
        plants.box(at, y, 3, 2, crimson[5]);
        plants.set(at, y, crimson[6]);
    }
    c.draw(plants, 0, 0);
    c.box(x - 1, rail + 6, 36, 9, mix(brick[4], m.dark, 0.3));
    c.box(x - 1, rail + 6, 36, 1, brick[5]);
}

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
    c.box(x - 2, foot - 82, 5, 82, steel[4]);
    c.box(x + 1, foot - 82, 2, 82, steel[3]);
    c.box(x - 26, foot - 57, 54, 14, linen[5]);
    c.box(x - 25, foot - 56, 52, 12, blue[3]);
    canvas name(44, 5);
    name.text(0, 0, "LAKE STREET", linen[5]);
    c.draw(name, x - 21, foot - 52, true);  // as the whole view is mirrored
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

void balcony(canvas& c, const mood& m, const disk_of_light&)
{
    panel_wall(c, m);
    open_door(c, m);
    for (int x = wall_end + 3; x <= balcony_end; x += 9)  // somebody else's
        c.box(x, 15, 1, 53, mix(m.dark, m.haze, 0.3));
    c.box(wall_end, 14, balcony_end - wall_end + 2, 2, mix(m.dark, m.haze, 0.3));
    slab_of_concrete(c, m, 68, 0);
    washing(c, m);
    c.polygon({{40, 120}, {balcony_end - 4.0, slab - 0.0}, {40, slab - 0.0}}, with_alpha(candle[5], 34));
    slab_of_concrete(c, m, slab, 0.9);
    fire_light(c, 34, 150, 76, candle[5]);
}

void leaning_homecomer(canvas& c, const mood& m, spot at, const disk_of_light&)
{
    canvas him(wide, tall);
    rifle(him, m, {at.x - 16, at.y - 2}, {at.x - 22, at.y - 62}, -1);
    draw_contours(him, at,
        {
            {wool[2], {{-6, 48}, {6, 48}, {3, 24}, {0, 5}, {-9, 5}, {-8, 24}}},
            {leather[2], {{-11, 8}, {0, 8}, {8, 4}, {9, -1}, {-12, -1}}},
            {wool[3], {{0, 48}, {12, 46}, {12, 24}, {6, 5}, {-3, 5}, {3, 24}}},
            {leather[3], {{-4, 8}, {7, 8}, {15, 4}, {16, -1}, {-4, -1}}},
            {wool[3],
                {{-9, 36}, {-9, 54}, {0, 68}, {14, 79}, {25, 81}, {33, 75}, {31, 63}, {21, 53}, {14, 42}, {13, 30}, {-6, 31}}},
            {wool[2], {{20, 76}, {30, 75}, {38, 60}, {52, 60}, {52, 54}, {33, 53}, {23, 62}}},
            {skin[4], {{49, 61}, {56, 62}, {57, 55}, {50, 53}}},
            {linen[5], {{53, 67}, {61, 67}, {60, 57}, {54, 57}}, true},
        });
    bearded_head(him, int(at.x) + 26, int(at.y) - 103);
    scarf(him, int(at.x) + 33, int(at.y) - 84, 7, true);
    darken_before(him, m.dark, 0.34, candle[6], [&](int x, int y) { return y < rail + 20 ? 0.75 : x < 76 ? 0.6 : 0.25; });
    c.draw(him, 0, 0);
    for (int up = 0; up < 17; ++up)  // steam
        c.box(int(at.x) + 56 + int(std::lround(2.2 * std::sin(up * 0.5))), int(at.y) - 70 - up, up % 5 < 3 ? 2 : 1, 1,
            with_alpha(linen[6], 150 - up * 8));
    railing(c, m);
    flower_box(c, m, 49);
    helmet(c, m, int(balcony_end) - 4, rail + 3);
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
    helmet(things, m, x, foot - 92);
    scarf(things, x, foot - 77, 5, false);
    rifle(things, m, {x + 38.0, foot - 4.0}, {x + 33.0, foot - 66.0});
    kerbstone(things, x - 24, foot - 11, 22, 0);
    kerbstone(things, x + 2, foot - 12, 24, 1);
    kerbstone(things, x - 34, foot - 3, 26, 0);
    kerbstone(things, x - 6, foot - 3, 26, 0);
    kerbstone(things, x + 22, foot - 2, 17, 2);
    darken_before(things, m.dark, 0.3, candle[6], [](int px, int py) { return 0.75 * in_lamplight(px, py); });
    c.draw(things, 0, 0);
    carnations(c, x - 36, foot);
    lamplight(c);
    candle_behind_glass(c, x + 3, foot + 7);
    rain(c, m);
}
