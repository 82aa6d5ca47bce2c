// Forklifts and a helicopter, which have stood where they are for years.

#include "album.h"
#include "bodywork.h"
#include "ironwork.h"
#include "weathering.h"

namespace vehicles {

namespace {

// Paints wrecked vehicles in layers, later calls covering earlier ones, so the order of the calls
// decides what lies in front. Each row of a table gives one forklift its colours, fork height and
// wear, and a single painter turns any row into a picture. The helicopter has no table: its
// painter holds all its numbers and ignores the one it is passed. Both painters are handed to the
// album under their sprite names.
struct forklift {
    const ramp& colours;
    int forks;  // how far they are raised
    wear how;
};
constexpr forklift forklifts[] = {
    {brass, 0, wear::abandoned},
    {paint, 11, wear::plundered},
    {rust, 3, wear::burnt},
};

void draw_forklift(canvas& c, const forklift& o)
{
    const ramp& p = o.colours;
    cuboid(c, 30, 31, 9, 7, 8, wood, 4);  // what it has set down
    c.box(34, 17, 1, 14, wood[2]);
    // Raising the forks takes pixels off y. At 11 the nearer one moves from 29 up to 18, the same
    // height at which the empty pallet below is drawn.
    for (const int y : {19, 27})
        cuboid(c, 28, y + 2 - o.forks, 11, 2, 1, steel, 4);
    if (o.forks > 10) {  // what it was lifting has long gone
        cuboid(c, 30, 18, 9, 9, 1, wood, 4);
        for (int y = 10; y < 17; y += 3)
            c.box(30, y, 9, 1, ink);
    }
    hood(c, 2, 12, 24, 10, p, o.how);
    flank(c, 2, 22, 24, 6, p, o.how);
    cuboid(c, 11, 21, 7, 4, 3, wool, 3);  // the seat
    for (const int x : {9, 22})
        c.box(x, 10, 1, 13, steel[2]);
    hood(c, 8, 1, 16, 10, p, o.how);
    for (int x = 11; x < 22; x += 3)
        c.box(x, 3, 1, 6, gunmetal[1]);
    cuboid(c, 26, 29, 3, 10, 17, steel, 4);  // the mast
    if (o.how != wear::burnt)
        hazard_stripes(c, 2, 22, 5, 5);
    for (const int x : {9, 21})
        axle(c, x, 31, 4, o.how);
    set_down(c);
}

// It came down hard: the tail has snapped, one blade is bent and one is gone.
void draw_helicopter(canvas& c, int)
{
    c.polygon({{62, 27}, {94, 29}, {91, 33}, {95, 38}, {62, 46}}, olive[2]);
    c.polygon({{62, 27}, {94, 29}, {91, 34}, {62, 37}}, olive[4]);
    c.line(92, 33, 101, 38, rust[3]);
    c.line(93, 37, 99, 41, steel[3]);
    c.polygon({{100, 36}, {122, 45}, {120, 51}, {97, 44}}, olive[2]);
    c.polygon({{100, 36}, {122, 45}, {121, 48}, {99, 40}}, olive[4]);
    c.polygon({{114, 43}, {121, 27}, {126, 28}, {122, 48}}, olive[3]);
    c.line(117, 25, 126, 37, steel[4], 2);
    c.line(116, 35, 125, 24, steel[3], 2);
    c.ball(62, 40, 15, 17, olive, 0.15, 0.7);
    c.ball(20, 43, 18, 17, olive, 0.15, 0.75);
    hood(c, 20, 23, 44, 19, olive, wear::abandoned);
    flank(c, 20, 42, 44, 17, olive, wear::abandoned);
    glass(c, {{4, 40}, {9, 31}, {17, 28}, {17, 39}}, wear::abandoned);
    glass(c, {{3, 42}, {17, 41}, {17, 50}, {6, 50}}, wear::plundered);
    c.box(22, 43, 11, 15, ink);
    for (const int x : {39, 48, 57}) {
        c.disk(x, 47, 3, 3, olive[1]);
        // The middle window, at 48, gets the darkest lamp tone; its neighbours get a slightly
        // lighter one.
        c.disk(x, 47, 2, 2, lamp[x == 48 ? 0 : 2]);
    }
    c.tube(36, 53, 26, 8, olive, 1, 4, false);  // a fuel tank
    for (const int y : {21, 29}) {              // the engines
        c.tube(24, y, 32, 8, olive, 1, 5, false);
        c.disk(24, y + 4, 2.5, 3.5, ink);
    }
    // Rust goes on before the rotor and the wheels, so those keep their plain metal.
    corrode(c, 0, 0, c.width(), c.height(), 0.3);
    streaks(c, 44, 22, 32, 34, ink, 0.6, 41);
    // Only the first tip names its type; the list takes its type from it, so whichever stands
    // first must keep the name.
    for (const spot tip : {spot{4, 9}, {52, 2}, {100, 13}, {72, 43}}) {
        c.line(44, 26, tip.x, tip.y + 1, gunmetal[1], 3);
        c.line(44, 25, tip.x, tip.y, steel[4], 2);
    }
    // Starts where the fourth blade ends, which makes the bend.
    c.line(72, 43, 80, 61, steel[3], 3);
    c.line(44, 25, 33, 33, steel[4], 2);
    drum(c, 40, 29, 9, 3, steel);
    tyre(c, 17, 63, 3.6, true);
    tyre(c, 65, 63, 4.6, true);
    c.outline(olive[0]);
}

}

void draw(album& art)
{
    fleet(art, "s_muletto", forklifts, draw_forklift);
    art.draw("s_elicottero_distrutto", draw_helicopter);
}

}
