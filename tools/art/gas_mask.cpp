#include "gas_mask.h"

#include "backlight.h"
#include "contours.h"

#include <algorithm>
#include <array>

namespace {

// Each colour as it looks in the dark, and where light falls on it from the right.
struct cloth {
    rgba shade, face, light;
    cloth(const mood& m, const ramp& colours, int step)
        : shade(mix(colours[step - 1], m.dark, 0.62)), face(mix(colours[step], m.dark, 0.42)),
          light(mix(mix(colours[step + 1], m.dark, 0.2), violet[5], 0.62))
    {
    }
};

void shoulders(canvas& c, const mood& m, spot at)
{
    const cloth coat(m, wool, 3), strap(m, leather, 3), metal(m, steel, 4);
    draw_contours(c, at,
        {
            {coat.face, {{-84, -140}, {-80, -84}, {-60, -66}, {-28, -52}, {28, -52}, {54, -64}, {68, -82}, {72, -140}}},
            {coat.shade, {{-84, -140}, {-80, -84}, {-60, -66}, {-40, -56}, {-46, -80}, {-42, -140}}},
            {coat.light, {{34, -54}, {54, -63}, {68, -81}, {72, -140}, {64, -140}, {60, -88}, {48, -70}}},
            {coat.shade, {{-3, -60}, {3, -60}, {6, -140}, {-2, -140}}, true},
            {coat.shade, {{48, -96}, {56, -110}, {52, -140}, {48, -140}}},
            {strap.face, {{-46, -60}, {-34, -55}, {-28, -140}, {-42, -140}}, true},
            {strap.light, {{-36, -56}, {-34, -55}, {-28, -140}, {-30, -140}}, true},
            {strap.face, {{34, -55}, {46, -60}, {44, -140}, {30, -140}}, true},
            {strap.light, {{44, -59}, {46, -60}, {44, -140}, {42, -140}}, true},
            {metal.face, {{-46, -88}, {-28, -88}, {-28, -95}, {-46, -95}}, true},
            {metal.light, {{-46, -88}, {-28, -88}, {-28, -90}, {-46, -90}}, true},
        });
}

// It measures what nobody feels, and clicks.
void dosimeter(canvas& c, const mood& m, spot at, rgba lamp_colour)
{
    const cloth box(m, brass, 3), dial(m, linen, 5);
    draw_contours(c, at,
        {{box.face, {{-10, 0}, {10, 0}, {10, -24}, {-10, -24}}, true}, {box.light, {{8, 0}, {10, 0}, {10, -24}, {8, -24}}, true},
            {box.light, {{-10, 0}, {10, 0}, {10, -1}, {-10, -1}}, true},
            {box.shade, {{-8, -3}, {7, -3}, {7, -13}, {-8, -13}}, true},
            {dial.face, {{-7, -4}, {6, -4}, {6, -12}, {-7, -12}}, true}});
    c.line(at.x, at.y + 11, at.x + 4, at.y + 6, crimson[3]);
    c.box(int(at.x) - 6, int(at.y) + 17, 3, 3, lamp_colour);
    fire_light(c, at.x - 4, at.y + 18, 15, lamp_colour);
}

void scarf_near(canvas& c, const mood& m, spot at)
{
    const cloth wool_cloth(m, lamp, 4);
    const rgba deep = mix(lamp[1], m.dark, 0.3), mid = mix(lamp[3], m.dark, 0.25);
    draw_contours(c, at,
        {
            {mid, {{-30, -46}, {-46, -50}, {-62, -44}, {-84, -52}, {-84, -66}, {-64, -58}, {-46, -66}, {-30, -64}}},
            {deep, {{-34, -60}, {-46, -66}, {-64, -58}, {-84, -66}, {-84, -70}, {-62, -63}, {-44, -70}, {-30, -66}}},
            {mid,
                {{-36, -34}, {-20, -44}, {0, -47}, {20, -44}, {36, -34}, {42, -50}, {34, -64}, {14, -72}, {-14, -72}, {-34, -64},
                    {-42, -50}}},
            {deep,
                {{-38, -46}, {-18, -56}, {0, -58}, {22, -54}, {38, -44}, {38, -48}, {22, -59}, {0, -63}, {-20, -61}, {-40, -50}}},
            {deep, {{-34, -60}, {-14, -68}, {10, -68}, {30, -62}, {22, -68}, {8, -73}, {-14, -72}}},
            {wool_cloth.light, {{24, -44}, {37, -35}, {42, -50}, {38, -58}, {36, -48}}},
            {wool_cloth.light, {{10, -64}, {30, -58}, {37, -58}, {32, -63}, {14, -69}}},
            {mid, {{8, -62}, {22, -60}, {26, -84}, {24, -112}, {12, -112}, {8, -88}}},
            {deep, {{10, -66}, {14, -66}, {16, -88}, {14, -112}, {12, -112}, {8, -88}}},
            {wool_cloth.light, {{20, -62}, {23, -62}, {27, -84}, {25, -112}, {22, -112}, {23, -86}}},
        });
    for (int i = 0; i < 4; ++i)  // its fringe
        c.line(at.x + 13 + i * 3, at.y + 110, at.x + 12 + i * 3, at.y + 116, i == 3 ? wool_cloth.light : i % 2 ? deep : mid);
    for (const auto& [x, y, length] :
        {std::array{-30, 50, 9}, {-22, 52, 12}, {-6, 52, 8}, {8, 50, 12}, {-28, 61, 8}, {-8, 66, 13}})
        c.line(at.x + x, at.y + y, at.x + x + length, at.y + y + (x < 0 ? 2 : -2), mix(mid, wool_cloth.light, 0.22));  // folds
}

void rubber_mask(canvas& c, const mood& m, spot at)
{
    const cloth rubber(m, gunmetal, 3), metal(m, steel, 4);
    draw_contours(c, at,
        {
            {rubber.face,
                {{-33, 30}, {-36, 6}, {-32, -18}, {-22, -38}, {-8, -47}, {8, -47}, {22, -38}, {32, -18}, {36, 6}, {33, 30}}},
            {rubber.shade, {{-33, 30}, {-36, 6}, {-32, -18}, {-22, -38}, {-8, -47}, {-4, -36}, {-18, -24}, {-27, -2}, {-26, 30}}},
            {rubber.light, {{33, 30}, {37, 6}, {33, -18}, {23, -38}, {14, -44}, {24, -26}, {30, 0}, {29, 30}}},
            {rubber.light, {{2, 16}, {5, 16}, {7, -6}, {3, -10}}},
            {rubber.shade, {{-20, -14}, {-26, -22}, {-18, -30}, {-14, -20}}},
            {rubber.shade, {{20, -14}, {24, -22}, {18, -32}, {14, -20}}},
        });
    for (const int ring : {0, 1, 2, 3}) {  // the filter
        const rgba tones[] = {metal.shade, metal.face, metal.shade, mix(metal.face, m.dark, 0.3)};
        c.disk(at.x + ring * 0.3, at.y + 31 - ring * 0.3, 17 - ring * 2.5, 15 - ring * 2.3, tones[ring]);
    }
    for (int i = -2; i <= 2; ++i)
        c.box(int(at.x) - 6 + std::abs(i), int(at.y) + 31 + i * 3, 13 - 2 * std::abs(i), 1, m.dark);
    for (int i = 0; i < 22; ++i) {  // light on the right of its edge
        const double turn = -1.15 + i * 0.1;
        c.set(int(at.x + 16.4 * std::cos(turn)), int(at.y + 31 + 14.4 * std::sin(turn)), metal.light);
    }
}

template <typename Glass> void lens(canvas& c, const mood& m, spot at, Glass glass)
{
    const cloth metal(m, brass, 3);
    c.disk(at.x, at.y, 15, 15, m.dark);
    c.disk(at.x, at.y, 14, 14, metal.face);
    for (int i = 0; i < 40; ++i) {
        const double turn = -1.3 + i * 0.07;
        c.set(int(std::floor(at.x + 13.2 * std::cos(turn))), int(std::floor(at.y + 13.2 * std::sin(turn))), metal.light);
    }
    c.disk(at.x, at.y, 11.5, 11.5, m.dark);
    c.each(int(at.x) - 11, int(at.y) - 11, 22, 22, [&](int x, int y) {
        const double u = (x + 0.5 - at.x) / 10.5, v = (y + 0.5 - at.y) / 10.5;
        return u * u + v * v < 1 ? glass(u, v) : clear;
    });
}

// In it one sees tents, and a fire before them.
rgba lights_of_home(double u, double v)
{
    const double ground = 0.3 + 0.12 * u * u, roof = std::max(0.42 - std::abs(u + 0.45), 0.34 - std::abs(u - 0.5));
    const double fire_near = std::hypot(u - 0.05, (v - 0.3) * 1.2);
    if (u > 0.2 && u < 0.55 && v < -0.5 && v > -0.78)
        return fire[6];
    if (fire_near < 0.16)
        return fire[6];
    if (v > ground)
        return fire_near < 0.6 ? fire[3] : fire[1];
    if (v > ground - roof)
        return fire_near < 0.5 ? fire[2] : fire[0];
    return fire_near < 0.45 ? fire[5] : fire_near < 0.8 ? fire[4] : v > -0.45 ? fire[3] : fire[2];
}

void steel_helmet(canvas& c, const mood& m, spot at)
{
    const cloth shell(m, olive, 4), strap(m, leather, 3);
    draw_contours(c, at,
        {
            {shell.face, {{-44, 18}, {-44, 38}, {-36, 56}, {-18, 68}, {16, 68}, {34, 57}, {43, 38}, {44, 18}}},
            {shell.shade, {{-44, 18}, {-44, 38}, {-36, 56}, {-20, 67}, {-26, 50}, {-30, 34}, {-28, 18}}},
            {mix(shell.face, shell.light, 0.35), {{8, 66}, {18, 66}, {33, 56}, {42, 38}, {43, 20}, {26, 20}, {26, 40}, {18, 56}}},
            {shell.light, {{14, 68}, {34, 58}, {44, 38}, {44, 22}, {40, 22}, {39, 38}, {31, 53}}},
            {shell.shade, {{-52, 14}, {-48, 24}, {-24, 29}, {0, 30}, {24, 29}, {48, 24}, {51, 14}, {28, 20}, {0, 22}, {-28, 20}}},
            {mix(shell.face, shell.light, 0.3),
                {{-48, 22}, {-24, 28}, {0, 30}, {24, 28}, {49, 23}, {50, 20}, {24, 25}, {0, 27}, {-24, 25}}},
            {shell.light, {{22, 29}, {48, 25}, {51, 17}, {44, 21}, {24, 26}}},
            {strap.shade, {{-38, 20}, {-34, 20}, {-30, -14}, {-33, -14}}, true},
            {strap.light, {{36, 20}, {39, 20}, {33, -14}, {31, -14}}, true},
        });
    for (int i = 0; i < 5; ++i)  // one stroke for each raid
        c.line(at.x - 12 + i * 4, at.y - 50, at.x - 13 + i * 4, at.y - 42, mix(linen[4], m.dark, 0.35));
    c.line(at.x - 15, at.y - 44, at.x + 6, at.y - 48, mix(linen[4], m.dark, 0.35));
}

// Nothing in the Zone stays smooth: cloth and rubber have stains, paint has come off, and the light on an edge is broken.
void wear_off(canvas& c, const mood& m)
{
    const canvas fresh = c;
    c.each(0, 0, 200, tall, [&](int x, int y) {
        const rgba own = fresh.get(x, y);
        if (own.a < 128 || own.r > 205)
            return clear;  // glass and fire
        const double stain = hills(x, y * 0.8, 9, 81) + 0.45 * hills(x, y, 3.5, 82);
        if (own.b > 120 && own.r > 100)
            return fresh.filled(x + 2, y) ? mix(own, m.dark, stain > 0.62 ? 0.42 : 0.2) : own;
        return stain > 0.92 ? mix(own, m.dark, 0.34) : stain < 0.5 ? mix(own, m.haze, 0.22) : own;
    });
}

}

void masked_homecomer(canvas& c, const mood& m, spot face, const disk_of_light&)
{
    shoulders(c, m, face);
    dosimeter(c, m, {face.x + 38, face.y + 74}, rot[4]);
    scarf_near(c, m, face);
    rubber_mask(c, m, face);
    steel_helmet(c, m, face);
    wear_off(c, m);
    for (const int side : {-1, 1})
        lens(c, m, {face.x + side * 15.5, face.y - 1}, lights_of_home);
}

void mask_on_post(canvas& c, const mood& m, spot face, const disk_of_light&)
{
    const cloth plank(m, wood, 3);
    draw_contours(c, face,
        {
            {plank.face, {{-9, 0}, {9, 0}, {9, -140}, {-9, -140}}, true},
            {plank.shade, {{-9, 0}, {-4, 0}, {-4, -140}, {-9, -140}}, true},
            {plank.light, {{7, 0}, {9, 0}, {9, -140}, {7, -140}}, true},
            {plank.face, {{-58, -64}, {56, -60}, {57, -74}, {-58, -78}}, true},
            {plank.light, {{-58, -64}, {56, -60}, {56, -62}, {-58, -66}}, true},
            {plank.shade, {{-58, -74}, {57, -70}, {57, -74}, {-58, -78}}, true},
        });
    dosimeter(c, m, {face.x + 40, face.y + 80}, crimson[5]);
    c.line(face.x + 40, face.y + 66, face.x + 40, face.y + 80, leather[2]);
    scarf_near(c, m, face);
    rubber_mask(c, m, face);
    steel_helmet(c, m, face);
    wear_off(c, m);
    for (const int side : {-1, 1})
        lens(c, m, {face.x + side * 15.5, face.y - 1}, [side](double u, double v) {
            const double x = u - 0.2, y = v + 0.15;  // from where a splinter has hit it
            const bool crack = std::abs(x - 0.5 * y) < 0.07 || (std::abs(y + 0.35 * x) < 0.07 && x < 0)
                || (std::abs(y - 0.9 * x) < 0.08 && x > 0);
            if (side > 0 && std::hypot(x, y) < 0.22)
                return ink;
            return side > 0 && crack ? violet[5] : u + 0.4 * v > 0.6 ? violet[3] : u > 0 && v < -0.45 ? violet[2] : violet[0];
        });
    const ramp colours = crystal_in_haze(m, 0);
    struct shard {
        double x, foot, height, width, lean;
    };
    for (const shard& one : {shard{-16, -6, 34, 9, -17}, {-12, -7, 22, 7, 2}, {-20, -8, 18, 6, -16}, {-46, -66, 40, 10, -7},
             {-38, -67, 24, 7, 8}, {-54, -67, 22, 7, -9}, {50, -63, 20, 7, 6}, {44, -63, 12, 5, -3}})
        crystal(c, face.x + one.x, face.y - one.foot, one.height, one.width, one.lean, colours, 0.4);
}
