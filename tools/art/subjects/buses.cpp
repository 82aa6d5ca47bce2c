// Buses that never left, or didn't get far.

#include "album.h"
#include "bodywork.h"
#include "ironwork.h"

namespace {

constexpr int width = 104, foot = 51, eaves = 25, sill = 46, axles[] = {20, 78};

struct bus {
    void (*body)(canvas&, const bus&);
    const ramp& roof;
    const ramp& colours;
    wear how = wear::plundered;
    std::array<void (*)(canvas&, const bus&), 3> since = {};
};

void underparts(canvas& c, const bus& o)
{
    const bool burnt = o.how == wear::burnt;
    flank(c, 2, eaves, width - 5, sill - eaves + 1, o.colours, o.how);
    c.box(2, eaves + 12, width - 5, 2, burnt ? rust[1] : o.roof[3]);
    for (int x = 5; x < 88; x += 12)
        glass(c, x, eaves + 2, 10, 8, burnt ? wear::burnt : x % 5 < 3 ? wear::abandoned : wear::plundered);
    for (const int x : {30, 86}) {  // the doors have folded back
        c.box(x, eaves + 2, 9, 19, ink);
        c.box(x + 1, eaves + 17, 7, 1, steel[2]);
        c.box(x, eaves + 2, 2, 18, o.colours[burnt ? 1 : 4]);
    }
    c.polygon({{95, 8}, {101, 15}, {101, 37}, {95, 31}}, o.colours[2]);
    glass(c, {{96, 11}, {100, 16}, {100, 33}, {96, 28}}, o.how);
    c.box(99, eaves + 15, 2, 3, burnt ? ink : linen[4]);
    c.box(97, sill - 2, 5, 1, steel[4]);
    for (const int x : axles)
        axle(c, x, foot, 5.4, o.how);
}

void coach(canvas& c, const bus& o)
{
    hood(c, 2, 5, 94, eaves - 5, o.roof, o.how);
    for (const int x : {16, 46, 74}) {
        cuboid(c, x, 17, 11, 7, 2, steel, 4);
        c.box(x + 2, 10, 7, 3, steel[2]);
    }
    underparts(c, o);
}

// Its roof has fallen in. Between the ribs one sees what was the seats.
void skeleton(canvas& c, const bus& o)
{
    c.box(3, 10, 93, eaves - 10, ink);
    for (int x = 33; x < 92; x += 9) {
        c.box(x, 12, 5, 10, rust[1]);
        c.box(x, 12, 2, 10, rust[3]);
    }
    for (int x = 2; x < 96; x += 14) {
        c.box(x, 5, 2, eaves - 5, rust[2]);
        c.box(x, 5, 2, 6, rust[4]);
    }
    c.box(2, 9, 93, 2, rust[3]);
    hood(c, 2, 5, 27, eaves - 5, rust, o.how);
    underparts(c, o);
}

// It lies on its roof, which has given way, with all wheels in the air. Somebody has climbed out through the windows.
void toppled(canvas& c, const bus& o)
{
    constexpr int far = 8, near = 25, row = 36, crushed = 47;  // the edges of the floor, the windows and the roof
    c.each(3, far, width - 12, near - far, [&](int x, int y) {
        const int step = y == far ? 4 : x % 14 == 0 ? 1 : 2;
        return hills(x, y, 7, c.seed()) > 0.66 ? rust[step] : gunmetal[step];
    });
    c.tube(4, far + 4, width - 15, 3, steel, 1, 4, false);
    c.line(8, near - 5, 62, near - 4, rust[4], 2);  // the exhaust pipe
    cuboid(c, 44, near - 3, 16, 7, 3, gunmetal, 4);
    flank(c, 2, near, width - 10, crushed - near, o.colours, o.how);
    c.box(2, near, width - 10, 1, o.colours[5]);
    c.box(3, near + 5, width - 12, 3, o.roof[3]);
    for (int x = 5; x < 90; x += 12)
        glass(c, x, row, 10, 8, x % 5 < 2 ? wear::abandoned : wear::plundered);
    c.box(30, near + 2, 9, 20, ink);
    c.polygon({{94, far + 2.0}, {101, far + 9.0}, {101, 46}, {94, 47}}, o.colours[2]);
    glass(c, {{95, row - 5.0}, {100, row - 3.0}, {100, 45}, {95, 46}}, o.how);
    c.box(98, near - 3, 2, 4, linen[4]);
    c.each(3, crushed, width - 8, foot - crushed,
        [&](int x, int y) { return y < foot - hills(x, 0, 8, c.seed() + 2) * 3 ? o.roof[y == crushed ? 3 : 2] : clear; });
    for (const int x : axles) {
        c.tube(x - 1, far, 3, near - far, steel, 1, 4);
        for (const int y : {far - 1, near - 2}) {
            const double radius = y > far ? 7 : 6;
            c.disk(x + 0.5, y + 0.5, radius, radius * 0.92, ink);
            c.disk(x, y, radius - 1.2, radius * 0.92 - 1.2, steel[2]);
            c.disk(x + 0.5, y + 0.5, radius * 0.55, radius * 0.5, rust[4]);
            c.disk(x + 0.5, y + 0.5, radius * 0.22, radius * 0.2, ink);
        }
    }
}

// What happened to them

void searched_luggage(canvas& c, const bus&)
{
    constexpr std::pair<const ramp*, const ramp*> cases[] = {{&leather, &khaki}, {&wood, &olive}, {&wool, &leather}};
    for (int i = 0; i < 5; ++i)
        searched_case(c, 9 + 16 * i, 13 + i * 5 % 4, 10 + i % 3, *cases[i % 3].first, *cases[i % 3].second);
}

void no_wheels(canvas& c, const bus&)
{
    for (const int x : axles)
        stand_on_bricks(c, x, sill + 1, foot, 5);
}

// People have lived in it, behind sheets from a roof.
void lived_in(canvas& c, const bus&)
{
    for (const int x : {4, 42, 64})
        c.each(x, eaves - 1, 20, 13, [&](int i, int j) {
            return hills(i, j, 5, c.seed()) > 0.68 ? rust[2] : steel[j == eaves - 1 ? 4 : i % 4 < 2 ? 3 : 2];
        });
    c.tube(36, 1, 4, 13, steel, 1, 4);
    c.box(35, 1, 6, 2, steel[3]);
    c.polygon({{58, 8}, {84, 6}, {86, 17}, {60, 18}}, khaki[3]);  // a tarpaulin over a hole
    c.polygon({{58, 8}, {84, 6}, {84, 9}, {59, 11}}, khaki[4]);
    c.box(60, 17, 3, 3, brick[3]);
    c.box(81, 16, 3, 3, brick[3]);
}

// It took its current from a wire.
void poles(canvas& c, const bus&)
{
    cuboid(c, 50, 13, 13, 6, 3, steel, 4);
    c.line(54, 8, 8, 2, steel[4]);
    c.line(57, 10, 20, 21, steel[4]);
    c.line(20, 21, 17, 36, steel[3]);
}

void broken_axle(canvas& c, const bus&) { sink(c, 24, 0.07); }
void ivy(canvas& c, const bus&) { overgrow(c, 58); }

// clang-format off
constexpr bus stranded[] = {
    {coach, linen, brass, wear::plundered},
    {coach, linen, blue, wear::plundered, {searched_luggage}},
    {skeleton, rust, rust, wear::burnt},
    {coach, paint, crimson, wear::abandoned, {no_wheels}},
    {coach, linen, olive, wear::plundered, {lived_in}},
    {toppled, linen, brass, wear::plundered},
    {coach, wool, paint, wear::abandoned, {poles}},
    {coach, linen, crimson, wear::plundered, {ivy}},
    {coach, brass, linen, wear::plundered, {broken_axle}},
};
// clang-format on

void draw_bus(canvas& c, const bus& o)
{
    o.body(c, o);
    finish(c, o);
}

}

void buses(album& art) { fleet(art, "s_bus_right", stranded, draw_bus, "s_bus_left"); }
