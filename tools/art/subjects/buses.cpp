// Buses that never left, or didn't get far.

#include "album.h"
#include "bodywork.h"
#include "growth.h"
#include "ironwork.h"

namespace buses {

namespace {

// Paints wrecked buses in side view, one for each row of `stranded`. `draw` hands that table to
// `fleet` together with `draw_bus`, which calls the row's body function, then `draw_its_fate`,
// then `set_down`. The bodies paint from back to front on fixed coordinates: `coach` and
// `skeleton` draw their own roof and leave the rest to `underparts`, while `toppled` has a layout
// of its own. The functions a row lists in `since` rely on a finished body, because they paint
// over the places these constants give it.
constexpr int width = 104, foot = 51, eaves = 25, sill = 46, axles[] = {20, 78};
constexpr ramp ivory = faded(linen, khaki, 0.3);

// A row keeps references to its ramps, so these must live as long as the table. `ivory` has a name
// at namespace scope for that.
struct bus {
    void (*body)(canvas&, const bus&);
    const ramp& roof;
    const ramp& colours;
    wear how = wear::plundered;
    // Rows that list fewer than three leave the rest null, so a slot has to be tested before it is
    // called.
    std::array<void (*)(canvas&, const bus&), 3> since = {};
};

// Needs a roof that is already painted: the slanted front reaches up to row 8 and has to cover the
// roof's end.
void underparts(canvas& c, const bus& o)
{
    const bool burnt = o.how == wear::burnt;
    flank(c, 2, eaves, width - 5, sill - eaves + 1, o.colours, o.how);
    c.box(2, eaves + 12, width - 5, 2, burnt ? rust[1] : o.roof[3]);
    // Windows stand at 5, 17, 29 and so on to 77. On a bus that hasn't burnt, those at 29 and 53
    // leave remainders of 4 and 3 and are plundered; the other five are abandoned.
    for (int x = 5; x < 88; x += 12)
        glass(c, x, eaves + 2, 10, 8, burnt ? wear::burnt : x % 5 < 3 ? wear::abandoned : wear::plundered);
    for (const int x : {30, 86}) {  // the doors have folded back
        c.box(x, eaves + 2, 9, 19, ink);
        c.box(x + 1, eaves + 17, 7, 1, steel[2]);
        c.box(x, eaves + 2, 2, 18, o.colours[burnt ? 1 : 4]);
    }
    c.polygon({{95, 8}, {101, 15}, {101, 37}, {95, 31}}, o.colours[2]);
    windscreen(c, {{96, 11}, {100, 16}, {100, 33}, {96, 28}}, o.how);
    c.box(99, eaves + 15, 2, 3, burnt ? ink : linen[4]);
    c.box(97, sill - 2, 5, 1, steel[4]);
    c.box(5, sill + 1, width - 12, foot - sill - 2, ink);  // no light falls below it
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
    // The ribs follow the seats so that they stand in front of them. The piece of roof at the left
    // end comes last and goes over the first two, at 2 and 16.
    for (int x = 2; x < 96; x += 14) {
        c.box(x, 5, 2, eaves - 5, rust[2]);
        c.box(x, 5, 2, 6, rust[4]);
    }
    c.box(2, 9, 93, 2, rust[3]);
    hood(c, 2, 5, 27, eaves - 5, rust, o.how);
    underparts(c, o);
}

// It lies on its side: the doors and windows face the sky, the roof faces us. Somebody has climbed out through a door.
void toppled(canvas& c, const bus& o)
{
    constexpr int far = 9, edge = 27;
    // Here the side lies on top, from `far` to `edge`, and the roof fills the rest down to the
    // ground. So `hood` gets the colours of the body, and `flank` further down those of the roof.
    hood(c, 2, far, width - 5, edge - far, o.colours, wear::abandoned);
    c.box(4, far + 7, width - 9, 2, o.roof[4]);
    for (int x = 6; x < 94; x += 12)
        glass(c, x, edge - 8, 10, 6, wear::abandoned);
    for (const int x : {30, 86}) {
        c.box(x, far + 2, 9, edge - far - 4, ink);
        c.box(x, far + 2, 1, edge - far - 4, o.colours[5]);
    }
    for (const int x : axles)
        upturned_wheel(c, x, far + 0.5, 6);
    flank(c, 2, edge, width - 5, foot - edge, o.roof, o.how);
    for (const int x : {16, 46, 74}) {
        c.box(x, edge + 8, 12, 7, steel[3]);
        c.box(x, edge + 8, 12, 1, steel[5]);
        c.box(x, edge + 15, 12, 1, o.roof[1]);
    }
    for (int x = 9; x < 96; x += 14)  // the ribs of the roof
        c.box(x, edge + 2, 1, foot - edge - 4, with_alpha(ink, 60));
    c.line(38, edge - 4, 44, foot, wood[4], 2);  // a ladder
    c.line(33, edge - 4, 36, foot, wood[4], 2);
    // Whole-number division lets the rungs follow the leaning rails: those in rows 27, 32, 37, 42
    // and 47 start at 35, 35, 36, 36 and 37.
    for (int y = edge; y < foot - 2; y += 5)
        c.box(35 + (y - edge) / 9, y, 6, 1, wood[5]);
    sink(c, 0, 0.03);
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
    // The sheets cover rows 24 to 36 and with them the windows behind, but leave both doorways, at
    // 30 and 86, open.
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

// Its roof has fallen in, and an elder has grown through the hole.
void bush_in_the_roof(canvas& c, const bus& o)
{
    constexpr ramp leaves = faded(moss, birch, 0.25);
    c.polygon({{28, 12}, {40, 8}, {84, 7}, {92, 14}, {86, 23}, {34, 23}}, ink);
    // These places lie to the left and right of the bush, which would hide seats between about 39
    // and 71.
    for (const int x : {32, 72, 82}) {  // seats
        c.box(x, 14, 6, 8, leather[2]);
        c.box(x, 14, 6, 2, leather[4]);
    }
    c.line(34, 23, 86, 23, o.roof[6]);
    c.layer(leaves[0], [&](canvas& bush) {
        foliage(bush, {{47, 16, 8, 6}, {55, 9, 10, 7}, {62, 16, 9, 6}}, leaves, 0.12, 0.95);
        for (const spot at : {spot{50, 5}, {58, 4}, {62, 10}, {44, 13}, {53, 12}, {66, 15}}) {
            bush.box(int(at.x), int(at.y), 3, 2, linen[5]);
            bush.box(int(at.x) + 1, int(at.y) + 2, 2, 1, linen[4]);
        }
    });
}

void broken_axle(canvas& c, const bus&) { sink(c, 24, 0.07); }
void ivy(canvas& c, const bus&) { overgrow(c, 58); }

// clang-format off
constexpr bus stranded[] = {
    {coach, ivory, brass, wear::plundered, {bush_in_the_roof}},
    {coach, ivory, blue, wear::plundered, {searched_luggage}},
    {skeleton, rust, rust, wear::burnt},
    {coach, paint, crimson, wear::abandoned, {no_wheels}},
    {coach, ivory, olive, wear::plundered, {lived_in}},
    {toppled, ivory, brass, wear::plundered},
    {coach, wool, paint, wear::abandoned, {poles}},
    {coach, ivory, crimson, wear::plundered, {ivy}},
    {coach, brass, ivory, wear::plundered, {broken_axle}},
};
// clang-format on

void draw_bus(canvas& c, const bus& o)
{
    o.body(c, o);
    draw_its_fate(c, o);
    set_down(c);
}

}

void draw(album& art) { fleet(art, "s_bus_right", stranded, draw_bus, "s_bus_left"); }

}
