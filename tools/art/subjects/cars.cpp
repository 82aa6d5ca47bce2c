// Wrecked cars. One is a body, its paint and what has happened to it since, so that a row of the tables below is a new wreck.

#include "album.h"
#include "bodywork.h"
#include "car_gardens.h"
#include "clutter.h"
#include "ironwork.h"
#include "weathering.h"

namespace {

constexpr int foot = 31, sill = 28, rear_axle = 12, front_axle = 44;

// Paint that forty summers have bleached. One sees more of a car's side than of its roof, and the ground darkens whatever is low,
// so sides are nearly as light as the roof. Strong colours need some more `light`.
constexpr ramp bleached(const ramp& coat, double light = 0)
{
    const auto between = [&](int step, double share) { return mix(coat[step], coat[step + 1], share); };
    ramp old = coat;
    old.steps[1] = coat[2];
    old.steps[2] = between(2, 0.5 + light);
    old.steps[3] = between(2, 0.8 + light);
    old.steps[4] = between(3, 0.35 + light);
    old.steps[5] = between(4, 0.5 + light);
    return old;
}

// Orange is rare, so that one car in a street draws the eye.
constexpr ramp cream = bleached(faded(linen, khaki, 0.25)), off_white = bleached(faded(linen, stone, 0.35)),
               mint = bleached(faded(breath, linen, 0.5), 0.2), sky = bleached(faded(blue, linen, 0.3), 0.3),
               rose = bleached(faded(flesh, linen, 0.25), 0.25), dusty_red = bleached(faded(crimson, flesh, 0.4), 0.2),
               ochre = bleached(faded(brass, linen, 0.3), 0.15), orange = faded(faded(rust, fire, 0.25), khaki, 0.25);

struct car {
    void (*body)(canvas&, const car&);
    const ramp& colours;
    wear how = wear::abandoned;
    std::array<void (*)(canvas&, const car&), 3> since = {};
    const ramp* stripe = nullptr;
    const ramp* top = nullptr;  // the paint of its roof, if it has two

    const ramp& roof() const { return top ? *top : colours; }
};

// Lamps, bumpers and wheels; `tail` and `nose` are the body's ends.
void fittings(canvas& c, const car& o, int tail, int nose, int back = rear_axle, int front = front_axle, double radius = 4)
{
    const bool burnt = o.how == wear::burnt;
    c.box(nose - 2, 21, 2, 2, burnt ? ink : linen[4]);
    c.box(tail, 21, 2, 2, burnt ? ink : crimson[3]);
    for (const int x : {tail - 1, nose - 2}) {
        c.box(x, 25, 3, 1, steel[burnt ? 2 : 4]);
        c.box(x, 26, 3, 1, steel[burnt ? 1 : 2]);
    }
    c.box(tail + 2, sill, nose - tail - 4, 2, ink);  // it is dark below
    for (const int x : {back, front})
        axle(c, x, foot, radius, o.how);
}

void seams(canvas& c, const car& o, std::initializer_list<int> places, int top = 21)
{
    for (const int x : places)
        c.box(x, top, 1, sill - 1 - top, o.colours[1]);
}

// A car with a bonnet, a cabin and perhaps a boot, by where its panes begin and end.
struct coachwork {
    int rear_foot, roof_back, roof_front, screen_foot, roof;
};

void coach(canvas& c, const car& o, const coachwork& w)
{
    const ramp& p = o.colours;
    const double near = w.roof + 11, far = w.roof;
    hood(c, 2, 8, 52, 13, p, o.how);
    flank(c, 2, 21, 52, 7, p, o.how);
    c.box(w.screen_foot + 3, 11, 51 - w.screen_foot, 1, p[2]);
    c.box(w.screen_foot + 3, 17, 51 - w.screen_foot, 1, p[2]);
    const double back = w.roof_back, front = w.roof_front, rear = w.rear_foot, screen = w.screen_foot;
    glass(c, {{front, far}, {screen, far + 6}, {screen, 20}, {front, near}}, o.how);
    glass(c, {{back, far}, {back, near}, {rear, 20}, {rear, far + 6}}, o.how);
    glass(c, {{back, near}, {front, near}, {screen - 1, 21}, {rear + 1, 21}}, o.how);
    hood(c, w.roof_back, w.roof, w.roof_front - w.roof_back, 12, o.roof(), o.how);
    const int pillar = (w.roof_back + w.roof_front) / 2;
    c.box(pillar, w.roof + 12, 2, 9 - w.roof, p[3]);
    c.line(front, near, screen - 1, 20, p[4]);
    c.line(back, near, rear, 20, p[4]);
    seams(c, o, {17, pillar + 1, w.screen_foot - 4});
    if (o.stripe)
        c.box(2, 22, 52, 2, (*o.stripe)[3]);
    fittings(c, o, 2, 54);
}

void saloon(canvas& c, const car& o) { coach(c, o, {11, 15, 35, 42, 3}); }
void estate(canvas& c, const car& o) { coach(c, o, {4, 8, 35, 42, 3}); }
void fastback(canvas& c, const car& o) { coach(c, o, {5, 19, 32, 42, 5}); }
void limousine(canvas& c, const car& o) { coach(c, o, {7, 10, 31, 36, 4}); }

// It is too short for its place, so what has come off it lies before and behind it.
void runabout(canvas& c, const car& o)
{
    const ramp& p = o.colours;
    hood(c, 9, 9, 38, 12, p, o.how);
    flank(c, 9, 20, 38, 8, p, o.how);
    glass(c, {{32, 2}, {39, 9}, {39, 20}, {32, 13}}, o.how);
    glass(c, {{12, 13}, {32, 13}, {38, 20}, {11, 20}}, o.how);
    hood(c, 11, 2, 22, 12, o.roof(), o.how);
    c.box(24, 14, 2, 6, p[3]);
    c.line(32, 13, 38, 20, p[4]);
    c.line(12, 13, 11, 20, p[4]);
    seams(c, o, {25, 36});
    fittings(c, o, 9, 47, 16, 40);
    tyre(c, 5, foot, 4.4, false);                               // the spare wheel leans at its back
    c.polygon({{49, 23}, {54, 22}, {54, 31}, {49, 31}}, p[2]);  // a door stands against its nose
    c.line(49, 23, 53, 22, p[5]);
    c.line(49, 23, 50, 15, p[4]);
    c.line(50, 15, 53, 15, p[4]);
    c.line(53, 15, 53, 22, p[3]);
}

void van(canvas& c, const car& o)
{
    const ramp& p = o.colours;
    hood(c, 2, 1, 45, 14, o.roof(), o.how);
    glass(c, {{47, 2}, {52, 10}, {52, 18}, {47, 14}}, o.how);
    flank(c, 2, 15, 47, 13, p, o.how);
    flank(c, 47, 19, 7, 9, p, o.how);
    glass(c, {{37, 16}, {46, 16}, {49, 21}, {37, 21}}, o.how);
    if (o.stripe)
        c.box(2, 20, 50, 2, (*o.stripe)[3]);
    else
        c.box(2, 23, 45, 1, p[1]);
    seams(c, o, {20, 35}, 16);
    fittings(c, o, 2, 54, 11);
}

void minibus(canvas& c, const car& o)
{
    van(c, o);
    for (const int x : {5, 14, 23})
        glass(c, x, 16, 7, 5, o.how);
    c.box(30, 16, 6, 11, ink);  // the sliding door is gone
    c.box(31, 21, 4, 4, leather[2]);
    c.box(31, 21, 4, 1, leather[3]);
}

void pick_up(canvas& c, const car& o)
{
    const ramp& p = o.colours;
    hood(c, 2, 9, 52, 12, p, o.how);
    c.each(4, 10, 20, 10, [](int, int y) { return bark[y == 10 ? 0 : y % 3 ? 1 : 2]; });
    flank(c, 2, 20, 52, 8, p, o.how);
    glass(c, {{38, 3}, {44, 9}, {44, 20}, {38, 14}}, o.how);
    glass(c, {{27, 14}, {38, 14}, {43, 20}, {27, 20}}, o.how);
    c.box(34, 15, 2, 6, p[3]);
    hood(c, 26, 3, 13, 12, o.roof(), o.how);
    seams(c, o, {25, 40});
    fittings(c, o, 2, 54);
}

void jeep(canvas& c, const car& o)
{
    const ramp& p = o.colours;
    hood(c, 4, 10, 50, 11, p, o.how);
    flank(c, 4, 20, 50, 8, p, o.how);
    glass(c, 7, 14, 33, 6, o.how);
    for (const int x : {6, 18, 29, 39})
        c.box(x, 13, 2, 8, p[3]);
    hood(c, 6, 2, 35, 12, khaki, o.how);
    c.each(6, 2, 35, 12, [&](int x, int y) {  // the canvas has rotted between its bows
        const int rib = (x - 6) % 9;
        return rib == 0 ? khaki[2] : rib > 1 && hills(x, y, 5, c.seed() + 7) > 0.66 ? ink : clear;
    });
    c.disk(4, 18, 3.5, 5.5, ink);  // its spare wheel
    c.disk(4, 18, 1.6, 2.8, steel[2]);
    fittings(c, o, 5, 54, 14, 45, 4.6);
}

// Its drawbar points to the car that once pulled it, and its door has swung open.
void caravan(canvas& c, const car& o)
{
    const ramp& p = o.colours;
    hood(c, 3, 2, 44, 12, o.roof(), o.how);
    c.box(20, 5, 9, 5, p[2]);  // a skylight
    c.box(20, 5, 9, 1, p[6]);
    c.box(21, 6, 7, 3, lamp[2]);
    flank(c, 3, 14, 44, 14, p, o.how);
    c.box(3, 21, 44, 3, (*o.stripe)[3]);
    c.box(3, 21, 44, 1, (*o.stripe)[4]);
    glass(c, 7, 15, 13, 5, o.how);
    glass(c, 39, 15, 6, 5, o.how);
    c.box(27, 15, 8, 13, ink);
    c.box(28, 23, 6, 1, leather[3]);
    c.polygon({{35, 15}, {37, 16}, {37, 29}, {35, 28}}, p[5]);
    c.box(46, 26, 9, 1, steel[4]);
    c.box(46, 27, 9, 1, steel[1]);
    c.box(52, 27, 2, 4, steel[2]);
    c.box(5, sill, 41, 2, ink);
    axle(c, 19, foot, 4, o.how);
}

// It lies on its roof, with its wheels in the air.
void overturned(canvas& c, const car& o)
{
    const ramp& p = o.colours;
    c.polygon({{12, 22}, {41, 22}, {37, 31}, {16, 31}}, p[1]);
    c.polygon({{14, 23}, {39, 23}, {36, 29}, {18, 29}}, ink);
    c.box(26, 22, 2, 9, p[2]);
    for (const int x : {rear_axle, front_axle})
        upturned_wheel(c, x, 5.5, 3.8);
    c.each(3, 7, 50, 11, [&](int x, int y) {  // the floor, with a tunnel along its middle
        const bool patch = hills(x, y, 13, c.seed()) > 0.62;
        const int step = y == 7 || x == 3 ? 5 : y == 11 ? 5 : y == 12 ? 4 : y == 14 || x % 17 == 6 ? 2 : 3;
        return patch ? rust[step] : steel[step];
    });
    c.line(7, 9, 40, 9, rust[4]);  // the exhaust pipe
    c.box(24, 8, 9, 3, rust[3]);
    c.box(24, 8, 9, 1, rust[5]);
    flank(c, 2, 17, 52, 8, p, o.how);
    if (o.stripe)
        c.box(3, 20, 50, 2, (*o.stripe)[3]);
    for (const int x : {rear_axle, front_axle})
        upturned_wheel(c, x, 16, 4.2);
}

// Only the body is left. Its roof has sunk in, and the seats are springs.
void burnt_shell(canvas& c, const car& o)
{
    hood(c, 2, 11, 52, 12, rust, o.how);
    c.box(12, 12, 29, 9, ink);
    for (const int x : {17, 29}) {
        c.box(x, 13, 5, 6, rust[1]);
        for (int y = 13; y < 19; y += 2)
            c.box(x, y, 5, 1, rust[3]);
    }
    flank(c, 2, 22, 52, 8, rust, o.how);
    for (const int x : {12, 26, 40})
        c.line(x, 22, x + (x < 20 ? 3 : -2), 8, rust[3], 2);
    c.line(14, 8, 25, 10, rust[4], 2);
    c.line(25, 10, 38, 8, rust[3], 2);
    for (const int x : {rear_axle, front_axle})
        c.disk(x, 30, 5, 4, ink);
}

// Somebody took everything that has a price: a frame, two seats and the wheel to steer with.
void chassis(canvas& c, const car& o)
{
    for (const int y : {12, 23}) {
        c.box(2, y, 52, 2, steel[4]);
        c.box(2, y + 2, 52, 2, steel[2]);
    }
    for (const int x : {3, 22, 35, 51})
        c.box(x, 14, 2, 10, steel[3]);
    corrode(c, 2, 12, 52, 16, 0.75);
    c.box(rear_axle - 1, 12, 3, 14, steel[1]);
    for (const int y : {20, 27}) {
        cuboid(c, 23, y, 9, 4, 3, leather, 4);
        cuboid(c, 21, y, 3, 4, 9, leather, 4);
    }
    c.line(37, 21, 33, 13, steel[4]);
    c.disk(33, 12, 2.4, 3.2, ink);
    c.disk(33, 12, 1.2, 1.8, steel[1]);
    cuboid(c, 39, 24, 11, 7, 6, gunmetal, 4);
    c.box(41, 13, 4, 3, rust[3]);
    for (const int x : {rear_axle, front_axle})
        axle(c, x, foot, 4, o.how);
}

// It was driven with the roof down. Rain has filled it with moss.
void convertible(canvas& c, const car& o)
{
    const ramp& p = o.colours;
    hood(c, 2, 9, 52, 13, p, o.how);
    c.polygon({{14, 10}, {37, 10}, {39, 21}, {12, 21}}, ink);
    for (const int x : {16, 26})
        for (const int y : {15, 21}) {
            cuboid(c, x + 2, y, 7, 2, 1, leather, 5);
            cuboid(c, x, y, 3, 2, 5, leather, 5);
        }
    c.each(13, 10, 26, 11, [&](int x, int y) {
        return clouds(x, y, 8, c.seed() + 8) > 0.58 ? moss[hills(x, y, 2, c.seed()) > 0.5 ? 4 : 3] : clear;
    });
    c.each(5, 9, 10, 12, [](int x, int y) { return khaki[x % 4 == 1 ? 2 : y < 11 ? 4 : 3]; });  // the folded roof
    flank(c, 2, 21, 52, 7, p, o.how);
    c.line(39, 10, 36, 4, steel[4]);
    c.line(36, 4, 40, 15, steel[3]);
    glass(c, {{37, 5}, {41, 11}, {43, 21}, {40, 15}}, wear::plundered);
    c.box(46, 12, 6, 1, p[2]);
    c.box(46, 17, 6, 1, p[2]);
    seams(c, o, {26, 38});
    fittings(c, o, 2, 54);
}

// Its owner meant to come back: a tarpaulin, tied down with a rope.
void covered(canvas& c, const car& o)
{
    saloon(c, {saloon, o.colours, wear::plundered});
    c.each(0, 0, c.width(), 29, [&](int x, int y) {
        const bool torn = x > 33 + 8 * hills(0, y, 5, c.seed()) || y > 17 + 7 * hills(x, 0, 7, c.seed() + 1);
        if (!c.filled(x, y) || torn)
            return clear;
        const bool above = y < 15 || (y < 20 && (x < 13 || x > 38));
        const int fold = int(3 * hills(x + y / 3, y / 9, 4, c.seed() + 2));
        return khaki[(above ? 3 : 2) + (fold == 2) - (fold == 0)];
    });
    for (const int x : {18, 33})
        c.line(x, 4, x + 1, 19, linen[3]);
}

// What happened to them

void emptied_hold(canvas& c, const car& o)
{
    c.box(21, 16, 13, 11, ink);
    c.box(22, 21, 11, 1, steel[2]);
    c.box(21, 26, 13, 1, o.colours[2]);
    c.polygon({{8, 16}, {20, 16}, {20, 27}, {8, 27}}, o.colours[4]);  // its door was slid back
    c.frame(8, 16, 12, 11, o.colours[2]);
    c.box(17, 21, 2, 1, steel[2]);
}

void lost_door(canvas& c, const car& o)
{
    c.polygon({{26, 15}, {35, 15}, {39, 21}, {39, 27}, {27, 27}}, ink);
    c.box(28, 19, 3, 6, leather[3]);
    c.box(28, 23, 7, 3, leather[2]);
    c.box(28, 23, 7, 1, leather[4]);
    c.box(27, 26, 12, 1, o.colours[3]);
}

// It stands open towards the viewer, as whoever sat there left it.
void open_door(canvas& c, const car& o)
{
    lost_door(c, o);
    c.polygon({{39, 14}, {46, 17}, {46, 25}, {39, 21}}, o.colours[3]);
    c.polygon({{41, 16}, {45, 18}, {45, 23}, {41, 20}}, lamp[4]);
    c.polygon({{39, 21}, {46, 24}, {46, 31}, {39, 28}}, o.colours[4]);
    c.line(39, 21, 45, 24, o.colours[6]);
    c.line(46, 17, 46, 30, o.colours[1]);
    c.line(39, 28, 45, 30, o.colours[1]);
    c.box(43, 25, 2, 1, steel[1]);
}

void open_bonnet(canvas& c, const car& o) { raised_bonnet(c, 43, 10, 10, 11, o.colours); }

void open_boot(canvas& c, const car& o)
{
    c.box(3, 11, 8, 10, ink);
    c.polygon({{3, 12}, {1, 2}, {8, 1}, {11, 10}}, o.colours[2]);
    c.polygon({{3, 12}, {1, 2}, {3, 2}, {5, 11}}, o.colours[4]);
    searched_case(c, 3, 21, 8, leather, khaki);
}

void no_wheels(canvas& c, const car&)
{
    for (const int x : {rear_axle, front_axle})
        stand_on_bricks(c, x, sill, foot, 4);
}

// Whoever fled in it never unloaded; others did.
void searched_luggage(canvas& c, const car&)
{
    for (const int y : {6, 11})
        c.box(14, y, 23, 1, steel[4]);
    searched_case(c, 14, 12, 12, leather, khaki);
    searched_case(c, 27, 11, 9, wood, olive);
}

void searched_load(canvas& c, const car&)
{
    c.polygon({{5, 19}, {5, 6}, {13, 4}, {14, 18}}, linen[2]);  // a mattress that nobody wanted
    c.polygon({{5, 19}, {5, 6}, {8, 5}, {9, 18}}, linen[3]);
    for (int y = 8; y < 18; y += 4)
        c.line(5, y, 13, y - 2, blue[2]);
    searched_case(c, 15, 19, 9, wood, olive);
}

void fallen_tree(canvas& c, const car& o)
{
    c.polygon({{16, 4}, {34, 4}, {31, 16}, {20, 16}}, o.colours[1]);  // where the roof gave way
    for (int x = 0; x < 56; ++x) {
        const int y = 1 + x / 6, thick = 8 - x / 16;
        for (int down = 0; down < thick; ++down)
            c.set(x, y + down, bark[down < 2 ? 5 : down < thick - 3 ? 4 - (x / 5 + down) % 2 : down < thick - 1 ? 2 : 0]);
        if (hills(x, 0, 6, c.seed()) > 0.5)
            c.box(x, y, 1, 2, moss[4]);
    }
    c.disk(1.5, 5, 2, 3.8, wood[4]);
    c.disk(1.5, 5, 1, 2, wood[2]);
    for (const auto& [from, to] :
        {std::pair<spot, spot>{{14, 3}, {19, 0}}, {{26, 11}, {21, 18}}, {{36, 7}, {42, 1}}, {{45, 13}, {50, 20}}})
        c.line(from.x, from.y, to.x, to.y, bark[2], 2);
}

// The front axle has given way, and the nose lies on the ground.
void broken_axle(canvas& c, const car&) { sink(c, 16, 0.14); }

void ivy(canvas& c, const car&) { overgrow(c, 8); }

// Nobody looks at it any more: moss lies on its roof, rust has come up from the sill, and its paint has the tone of the ground.
// Half of all wrecks are like that, so that the others lead.
void forgotten(canvas& c, const car&)
{
    for (int x = 0; x < c.width(); ++x) {
        int top = 0;
        while (top < sill && !c.filled(x, top))
            ++top;
        const int cushion = int(12 * hills(x, 0, 8, c.seed() + 31)) - 5, stain = int(9 * hills(x, 9, 5, c.seed() + 32)) - 2;
        for (int y = top; y < top + cushion && y < sill; ++y)
            c.tint(x, y, moss[y == top ? 4 : 3], 0.8);
        for (int y = std::max(top, sill - stain); y < sill; ++y)
            c.tint(x, y, rust[2], 0.55);
    }
    recede(c, 0.1);
}

void taxi_sign(canvas& c, const car& o)
{
    for (int x = 3; x < 53; x += 4)
        c.box(x, 22 + x / 4 % 2, 2, 1, ink);
    cuboid(c, 24, 9, 7, 3, 3, o.colours, 5);
    c.box(25, 7, 5, 1, ink);
}

void sales_hatch(canvas& c, const car& o)
{
    c.box(6, 15, 15, 8, ink);
    c.box(7, 20, 13, 1, steel[2]);  // bare shelves
    c.box(5, 23, 17, 2, wood[4]);
    c.each(
        5, 9, 17, 6, [&](int x, int y) { return (x - 5) / 3 % 2 ? linen[y == 14 ? 2 : 4] : o.stripe->steps[y == 14 ? 2 : 3]; });
}

void beacon(canvas& c, const car& o)
{
    const int x = o.body == van ? 37 : 24;
    c.box(x, 4, 3, 4, blue[4]);
    c.box(x, 4, 3, 1, blue[5]);
    c.box(x, 8, 3, 5, crimson[3]);
    c.box(x, 12, 3, 1, steel[2]);
}

// clang-format off
constexpr car wrecks[] = {
    {saloon, cream, wear::abandoned, {lost_door}},
    {van, mint, wear::abandoned, {emptied_hold, forgotten}},
    {estate, dusty_red, wear::abandoned, {searched_luggage}},
    {jeep, cream, wear::abandoned, {forgotten}},
    {pick_up, ochre, wear::plundered},
    {runabout, sky, wear::abandoned, {forgotten}},
    {overturned, cream, wear::plundered, {forgotten}},
    {saloon, mint, wear::plundered, {open_bonnet, no_wheels, forgotten}, nullptr, &cream},
    {fastback, rose, wear::abandoned, {open_boot}},
    {estate, dusty_red, wear::plundered, {ivy}},
    {pick_up, rose, wear::abandoned, {searched_load, forgotten}},
    {minibus, cream, wear::plundered, {forgotten}, &dusty_red},
    {burnt_shell, rust, wear::burnt},
    {van, rust, wear::burnt},
    {runabout, orange, wear::abandoned},
    {estate, sky, wear::plundered, {lost_door, broken_axle, forgotten}},
    {limousine, sky, wear::abandoned, {lost_door}, nullptr, &cream},
    {saloon, ochre, wear::plundered, {taxi_sign, no_wheels, forgotten}},
    {van, cream, wear::abandoned, {sales_hatch}, &dusty_red},
    {saloon, sky, wear::plundered, {fallen_tree, forgotten}},
    {convertible, dusty_red, wear::plundered},
    {chassis, rust, wear::plundered},
    {covered, sky, wear::plundered},
    {van, rose, wear::plundered, {emptied_hold, broken_axle, forgotten}},
    {fastback, dusty_red, wear::plundered, {open_bonnet}},
    {estate, ochre, wear::abandoned, {no_wheels, lost_door, forgotten}},
    {minibus, sky, wear::abandoned, {ivy}, &cream},
    {limousine, cream, wear::plundered, {open_bonnet, open_boot, forgotten}},
    {jeep, rust, wear::burnt},
    {pick_up, sky, wear::plundered, {no_wheels, forgotten}},
    {saloon, rose, wear::abandoned, {searched_luggage, forgotten}},
    {overturned, mint, wear::plundered, {forgotten}},
};
constexpr car town_police[] = {
    {saloon, off_white, wear::plundered, {beacon, open_bonnet}, &blue},
    {overturned, off_white, wear::plundered, {}, &blue},
    {van, off_white, wear::abandoned, {beacon, no_wheels}, &blue},
    {saloon, off_white, wear::plundered, {beacon, ivy}, &blue},
    {saloon, off_white, wear::abandoned, {beacon, lost_door}, &blue},
    {van, off_white, wear::plundered, {emptied_hold, beacon, broken_axle}, &blue},
    {saloon, rust, wear::burnt},
};
constexpr car road_police[] = {
    {estate, blue, wear::abandoned, {beacon, lost_door}, &linen},
    {overturned, blue, wear::plundered, {}, &linen},
    {van, blue, wear::plundered, {beacon}, &linen},
    {estate, blue, wear::plundered, {beacon, ivy}, &linen},
    {estate, blue, wear::plundered, {beacon, no_wheels, open_bonnet}, &linen},
    {estate, blue, wear::plundered, {beacon, broken_axle}, &linen},
    {van, rust, wear::burnt},
};
// clang-format on

// Cars in wild land: each is a body, what has happened to it and what has grown on it. The second quarter is red and rose, the
// last one blue and mint, and the game shows only one of the two in a view.
struct wild_car {
    car body;
    garden grown;
};
// clang-format off
constexpr wild_car in_wild_land[] = {
    {{saloon, cream, wear::abandoned, {}, nullptr, &ochre}, moss_and_mushrooms},
    {{van, ochre, wear::abandoned, {}, nullptr, &cream}, nest_on_the_roof},
    {{convertible, cream}, pond_in_the_cabin},
    {{pick_up, cream, wear::abandoned, {}, nullptr, &ochre}, bush_behind_the_cabin},

    {{caravan, cream, wear::abandoned, {}, &dusty_red}, roses_on_the_roof},
    {{estate, dusty_red, wear::abandoned, {}, nullptr, &cream}, bush_in_the_bonnet},
    {{pick_up, dusty_red}, flowers_in_the_bed},
    {{saloon, rose, wear::abandoned, {open_door}, nullptr, &cream}, high_grass},

    {{saloon, rust, wear::burnt}, creeper_on_the_frame},
    {{overturned, cream}, meadow_on_the_belly},
    {{runabout, ochre, wear::abandoned, {}, nullptr, &cream}, flowers_in_the_engine},
    {{fastback, cream}, bush_in_the_boot},

    {{caravan, cream, wear::abandoned, {}, &sky}, bindweed_at_the_tail},
    {{estate, sky, wear::abandoned, {}, nullptr, &cream}, bush_in_the_bonnet},
    {{minibus, mint, wear::abandoned, {}, nullptr, &cream}, roses_on_the_roof},
    {{limousine, sky, wear::abandoned, {open_door}}, leaves_on_the_roof},
};
constexpr wild_car police_in_wild_land[] = {
    {{saloon, off_white, wear::abandoned, {beacon}, &blue}, bush_in_the_bonnet},
    {{van, off_white, wear::abandoned, {beacon}, &blue}, bindweed_at_the_tail},
    {{saloon, off_white, wear::abandoned, {beacon, open_door}, &blue}, high_grass},
    {{saloon, rust, wear::burnt}, creeper_on_the_frame},
    {{van, off_white, wear::abandoned, {beacon}, &blue}, roses_on_the_roof},
};
// clang-format on

void draw_car(canvas& c, const car& o)
{
    o.body(c, o);
    finish(c, o, 0.26);
}

// It has sunk in so far that its sheet metal reaches the ground.
void close_the_sill(canvas& c, const car& o)
{
    constexpr int from = sill - 1 + sunk_to_the_hubs;
    const ramp& metal = o.how == wear::burnt ? rust : o.colours;
    for (int x = 0; x < c.width(); ++x)
        for (int y = from; c.filled(x, from - 2) && y < c.height(); ++y) {
            const int step = y == from ? 4 : y == c.height() - 1 ? 1 : 3;
            c.set(x, y, mix(metal[step], rust[step], 0.3 + 0.6 * hills(x, y, 5, c.seed() + 33)));
        }
}

// The sun catches a headlight and the edge of the roof. Every other car is only `at_rest`, so that those with a garden lead.
void draw_wild_car(canvas& c, const wild_car& w, const season& now, bool is_in_a_thicket, bool is_at_rest)
{
    canvas body(c.width(), c.height(), c.seed());
    w.body.body(body, w.body);
    for (const auto happened : w.body.since)
        if (happened)
            happened(body, w.body);
    if (w.body.how == wear::burnt)
        blacken(body);
    recede(body, is_at_rest ? 0.22 : 0.14);
    light_roof_edge(body);
    if (is_in_a_thicket)  // it lies in the shade of leaves
        body.each(
            0, 0, body.width(), body.height(), [&](int x, int y) { return body.filled(x, y) ? with_alpha(pine[1], 26) : clear; });
    c.draw(body, 0, sunk_to_the_hubs);
    close_the_sill(c, w.body);
    soft_edge(c);
    if (!is_at_rest && w.body.how != wear::burnt && w.body.body != overturned && w.body.body != caravan) {
        c.box(52, 21 + sunk_to_the_hubs, 2, 2, brass[5]);
        c.set(52, 21 + sunk_to_the_hubs, fire[6]);
    }
    (is_at_rest && w.body.how != wear::burnt ? at_rest : w.grown)(c, now);
    (is_in_a_thicket ? thicket_around_it : grass_before_it)(c, now);
}

// Adds the looks that the game chooses by the place, as `let_overgrow` does: in a green thicket, on withered land, and in a
// glade. Half of each look stands in green grass, the others in straw, and neighbours never share a picture.
void let_grow_wild(sheet& cars, std::span<const wild_car> wild)
{
    const int whole = cars.frame_count, half = (whole + 1) / 2;
    cars.drawing = [=, draw = cars.drawing](canvas& c, int frame) {
        if (frame < whole)
            return draw(c, frame);
        constexpr std::uint32_t same = 4711;  // equal frames take up memory once
        const int look = frame / whole, variant = frame % whole, number = variant % int(wild.size());
        const bool is_in_a_thicket = look == 1, is_dry = look == 2 || (look == 3 && variant >= half);
        c.seed(same + std::uint32_t(variant % (2 * int(wild.size()))));
        const bool is_at_rest = (number + variant / int(wild.size())) % 2;  // each look comes in both states
        draw_wild_car(c, wild[std::size_t(number)], is_dry ? late_summer : summer, is_in_a_thicket, is_at_rest);
    };
    cars.count(4 * whole);
}

}

void cars(album& art)
{
    let_grow_wild(fleet(art, "s_car_all", wrecks, draw_car), in_wild_land);
    let_grow_wild(fleet(art, "s_car_police_dx", town_police, draw_car, "s_car_police_sx"), police_in_wild_land);
    fleet(art, "s_car_police2_right", road_police, draw_car, "s_car_police2_left");
}
