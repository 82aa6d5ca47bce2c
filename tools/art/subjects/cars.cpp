// Wrecked cars. One is a body, its paint and what has happened to it since, so that a row of the tables below is a new wreck.

#include "album.h"
#include "bodywork.h"
#include "car_gardens.h"
#include "clutter.h"
#include "ironwork.h"
#include "weathering.h"

namespace cars {

namespace {

// Their tyres have no air left, so their sheet metal reaches the ground. A car fills its picture from `tail` to `nose`, as it
// stops people there.
constexpr int tail = 1, nose = 55, belt = 20, sill = 30, foot = 32, rear_axle = 12, front_axle = 44;
constexpr double radius_of_wheel = 4.6;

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

void lamps_and_bumpers(canvas& c, const car& o)
{
    const bool burnt = o.how == wear::burnt;
    c.box(nose - 2, belt + 2, 2, 3, burnt ? ink : linen[5]);
    c.box(nose - 2, belt + 4, 2, 1, burnt ? ink : brass[4]);
    c.box(tail, belt + 2, 2, 3, burnt ? ink : crimson[4]);
    for (const int x : {tail, nose - 5}) {
        c.box(x, 27, 5, 1, steel[burnt ? 2 : 5]);
        c.box(x, 28, 5, 1, steel[burnt ? 1 : 3]);
    }
}

void fittings(canvas& c, const car& o, int back = rear_axle, int front = front_axle)
{
    lamps_and_bumpers(c, o);
    c.box(tail, sill, nose - tail, foot - sill, mix(earth[0], o.colours[1], 0.3));  // it is dark below
    for (const int x : {back, front})
        axle(c, x, foot, radius_of_wheel, o.how);
}

void seams(canvas& c, const car& o, std::initializer_list<int> places, int top = belt + 1)
{
    for (const int x : places) {
        c.box(x, top, 1, sill - 1 - top, o.colours[1]);
        c.box(x - 4, belt + 3, 2, 1, steel[5]);  // the handle of a door
    }
}

// A car with a bonnet, a cabin and perhaps a boot, by where its panes begin and end.
struct coachwork {
    int rear_foot, roof_back, roof_front, screen_foot, roof;
};

void coach(canvas& c, const car& o, const coachwork& w)
{
    const ramp& p = o.colours;
    const double near = w.roof + 11, far = w.roof;
    hood(c, tail, 8, nose - tail, 13, p, o.how);
    flank(c, tail, belt, nose - tail, sill - belt, p, o.how);
    c.box(w.screen_foot + 3, 11, 51 - w.screen_foot, 1, p[3]);  // a crease on each side of its bonnet
    c.box(w.screen_foot + 3, 17, 51 - w.screen_foot, 1, p[3]);
    const double back = w.roof_back, front = w.roof_front, rear = w.rear_foot, screen = w.screen_foot;
    windscreen(c, {{front, far}, {screen, far + 6}, {screen, belt}, {front, near}}, o.how);
    windscreen(c, {{back, far}, {back, near}, {rear, belt}, {rear, far + 6}}, o.how);
    glass(c, {{back, near}, {front, near}, {screen - 1, belt + 1}, {rear + 1, belt + 1}}, o.how);
    hood(c, w.roof_back, w.roof, w.roof_front - w.roof_back, 12, o.roof(), o.how);
    const int pillar = (w.roof_back + w.roof_front) / 2;
    c.box(pillar, w.roof + 12, 2, 9 - w.roof, p[3]);
    c.line(front, near, screen - 1, belt, p[5]);
    c.line(back, near, rear, belt, p[5]);
    seams(c, o, {17, pillar + 1, w.screen_foot - 4});
    if (o.stripe)
        c.box(tail, 23, nose - tail, 2, (*o.stripe)[3]);
    fittings(c, o);
}

void saloon(canvas& c, const car& o) { coach(c, o, {11, 15, 35, 42, 3}); }
void estate(canvas& c, const car& o) { coach(c, o, {4, 8, 35, 42, 3}); }
void fastback(canvas& c, const car& o) { coach(c, o, {5, 19, 32, 42, 5}); }

// Small and round, with wings like shoulders above its wheels.
void runabout(canvas& c, const car& o)
{
    const ramp& p = o.colours;
    const auto dome = [&](double x, double y, double rx, double ry, const ramp& colours, double squareness = 2) {
        c.each(0, int(y - ry), c.width(), int(ry) + 1, [&](int i, int j) {
            const double across = (i + 0.5 - x) / rx, up = (y - j - 0.5) / ry,
                         from_edge = 1
                - std::pow(std::pow(std::abs(across), squareness) + std::pow(std::max(up, 0.0), squareness), 1 / squareness);
            if (from_edge < 0 || up < 0)
                return clear;
            return colours[from_edge < 0.12 && across < 0.5 ? 6 : across + 0.4 * (1 - up) < 0.1 ? 5 : across < 0.7 ? 4 : 3];
        });
    };
    dome(28, 22, 27, 13, p, 3.4);  // bonnet and boot fill the ground that they block
    flank(c, tail, belt, nose - tail, sill - belt, p, o.how);
    dome(26, 21, 17, 20, o.roof());
    windscreen(c, {{35, 5}, {40, 10}, {43, 19}, {36, 19}}, o.how);
    glass(c, {{14, 13}, {24, 12}, {24, 20}, {11, 20}}, o.how);
    glass(c, {{26, 12}, {34, 13}, {35, 20}, {26, 20}}, o.how);
    for (const int x : {rear_axle, front_axle}) {
        dome(x, 29, 10, 10, p);
        c.box(x - 10, 29, 20, 1, p[2]);
    }
    seams(c, o, {25, 34});
    fittings(c, o);
}

void van(canvas& c, const car& o)
{
    const ramp& p = o.colours;
    hood(c, tail, 1, 47, 14, o.roof(), o.how);
    windscreen(c, {{48, 2}, {54, 9}, {54, 18}, {48, 14}}, o.how);
    flank(c, tail, 15, 48, sill - 15, p, o.how);
    flank(c, 48, 18, nose - 48, sill - 18, p, o.how);
    glass(c, {{37, 16}, {46, 16}, {49, 21}, {37, 21}}, o.how);
    if (o.stripe)
        c.box(tail, 22, nose - tail, 2, (*o.stripe)[3]);
    else
        c.box(tail, 23, 46, 1, p[1]);
    seams(c, o, {20, 35}, 16);
    fittings(c, o, 11);
}

void minibus(canvas& c, const car& o)
{
    van(c, o);
    for (const int x : {4, 13, 22})
        glass(c, x, 16, 8, 5, o.how);
    c.box(31, 16, 5, 13, ink);  // the sliding door is gone
    c.box(32, 22, 3, 5, leather[2]);
    c.box(32, 22, 3, 1, leather[4]);
}

void pick_up(canvas& c, const car& o)
{
    const ramp& p = o.colours;
    hood(c, tail, 9, nose - tail, 12, p, o.how);
    c.each(3, 11, 22, 9, [](int x, int y) { return y == 11 ? bark[0] : bark[y % 3 ? 3 : x % 9 ? 2 : 1]; });
    flank(c, tail, belt, nose - tail, sill - belt, p, o.how);
    windscreen(c, {{38, 3}, {44, 9}, {44, belt}, {38, 14}}, o.how);
    glass(c, {{27, 14}, {38, 14}, {43, belt}, {27, belt}}, o.how);
    c.box(34, 15, 2, 6, p[3]);
    hood(c, 26, 3, 13, 12, o.roof(), o.how);
    seams(c, o, {25, 40});
    fittings(c, o);
}

void jeep(canvas& c, const car& o)
{
    const ramp& p = o.colours;
    hood(c, tail, 10, nose - tail, 11, p, o.how);
    flank(c, tail, belt, nose - tail, sill - belt, p, o.how);
    glass(c, 7, 14, 33, 6, o.how);
    for (const int x : {6, 18, 29, 39})
        c.box(x, 13, 2, 8, p[3]);
    hood(c, 6, 2, 35, 12, o.how == wear::burnt ? rust : khaki, o.how);
    for (int x = 12; x < 40; x += 9)  // the bows below its canvas
        c.box(x, 3, 1, 10, khaki[3]);
    c.disk(4, 17, 3.5, 5.5, ink);  // its spare wheel
    c.disk(4, 17, 1.6, 2.8, steel[4]);
    fittings(c, o, 14, 45);
}

// Its door has swung open. Two bottles of gas stand on its drawbar.
void caravan(canvas& c, const car& o)
{
    const ramp &p = o.colours, &band = o.stripe ? *o.stripe : dusty_red;
    constexpr int front = 47;
    hood(c, tail, 2, front - tail, 12, o.roof(), o.how);
    c.box(20, 5, 9, 5, p[2]);  // a skylight
    c.box(20, 5, 9, 1, p[6]);
    c.box(21, 6, 7, 3, lamp[3]);
    flank(c, tail, 14, front - tail, sill - 14, p, o.how);
    c.box(tail, 22, front - tail, 3, band[3]);
    c.box(tail, 22, front - tail, 1, band[5]);
    glass(c, 5, 15, 15, 6, o.how);
    glass(c, 39, 15, 6, 6, o.how);
    c.box(27, 15, 8, 15, ink);
    c.box(28, 24, 6, 1, leather[4]);
    c.polygon({{35, 15}, {37, 16}, {37, 31}, {35, 30}}, p[5]);
    c.box(front, 26, nose - front, 2, steel[4]);
    c.box(front, 28, nose - front, foot - 28, steel[1]);
    for (const int x : {front, front + 4}) {
        c.tube(x, 15, 4, 12, band, 2, 5);
        c.box(x + 1, 13, 2, 2, steel[4]);
        c.box(x, 15, 3, 1, band[6]);
    }
    c.box(tail, sill, front - tail, 2, earth[0]);
    axle(c, 17, foot, radius_of_wheel, o.how);
}

// A wheel in the air, by its middle. One sees its tread above, and less of its side when it is turned.
void wheel_in_the_air(canvas& c, double x, double y, double half_width)
{
    constexpr double half_height = 4.2;
    c.disk(x, y, half_width + 1, half_height + 1, ink);
    c.disk(x, y, half_width, half_height, steel[2]);
    c.disk(x, y + 1.2, half_width, half_height - 1, steel[1]);
    c.disk(x, y + 1, half_width * 0.5, half_height * 0.45, rust[3]);
    c.box(int(x - half_width * 0.5), int(y - half_height), int(half_width), 1, steel[4]);
}

// It lies on its roof, which has given way. One sees its rusty floor, what is bolted to that, and its side below.
void overturned(canvas& c, const car& o)
{
    constexpr int floor = 6, edge = 16, belt_below = 26, gearbox = 33;
    constexpr ramp pan = faded(rust, stone, 0.34);
    const ramp& p = o.colours;
    wheel_in_the_air(c, front_axle + 1, 5, 2.6);
    c.box(rear_axle - 2, 3, 4, 4, steel[2]);  // somebody wanted this wheel
    c.box(rear_axle - 2, 3, 4, 1, steel[5]);
    c.each(tail, floor, nose - tail, edge - floor, [&](int x, int y) {
        const int from_end = std::min(x - tail, nose - 1 - x);
        if (from_end + std::min(y - floor, edge - y) < 2)
            return clear;
        const bool is_pressed = (x + 3) % 12 < 7 && (y == floor + 3 || y == edge - 4);
        return y == floor || x == tail       ? pan[6]
            : y == floor + 1                 ? pan[5]
            : is_pressed                     ? pan[2]
            : hills(x, y, 8, c.seed()) > 0.6 ? pan[3]
                                             : pan[4];
    });
    for (const int x : {rear_axle, front_axle}) {
        c.box(x - 1, floor, 3, edge - floor, steel[1]);
        c.box(x - 1, floor, 1, edge - floor, steel[4]);
    }
    c.box(rear_axle, 10, gearbox - rear_axle, 2, steel[4]);  // the shaft between its axles
    c.box(rear_axle, 12, gearbox - rear_axle, 1, steel[1]);
    c.disk(rear_axle + 0.5, 11, 3.4, 2.8, steel[3]);
    c.box(gearbox, 8, 9, 6, steel[2]);
    c.box(gearbox, 8, 9, 1, steel[5]);
    c.box(gearbox, 14, 9, 1, ink);
    c.line(16, 15, gearbox, 15, rust[5]);  // the exhaust pipe
    c.box(18, 14, 9, 2, rust[4]);
    c.box(18, 13, 9, 1, linen[4]);

    c.box(tail, belt_below, nose - tail, foot - belt_below, mix(earth[0], p[1], 0.3));  // bonnet and boot hang in the air
    c.polygon({{9, belt_below}, {42, belt_below}, {38, foot - 2}, {13, foot - 2}}, lamp[1]);
    for (const int x : {9, 24, 39})
        c.line(x, belt_below, x + (x < 20 ? 4 : x > 30 ? -2 : 1), foot - 3, p[4], 2);
    c.box(11, foot - 3, 30, 3, o.roof()[3]);
    c.box(11, foot - 3, 30, 1, o.roof()[5]);
    flank(c, tail, edge, nose - tail, belt_below - edge, p, o.how);
    c.box(tail, edge, nose - tail, 1, p[6]);
    if (o.stripe)
        c.box(tail, 20, nose - tail, 2, (*o.stripe)[3]);
    c.box(nose - 2, 21, 2, 3, linen[5]);
    c.box(tail, 21, 2, 3, crimson[4]);
    wheel_in_the_air(c, rear_axle, 16, 4.4);
    wheel_in_the_air(c, front_axle - 1, 16, 3);
    sink(c, 22, 0.06);
}

// Rain has left earth on its floor, and a small meadow has come up between the axles.
void meadow_on_the_floor(canvas& c, const car&)
{
    for (int x = rear_axle + 3; x < front_axle - 2; ++x) {
        const int near = 15 + int(3 * hills(x, 0, 5, c.seed() + 61)), far = 10 - int(5 * hills(x, 5, 6, c.seed() + 62));
        for (int y = far; y < near; ++y)
            c.set(x, y, moss[y == far ? 5 : y == near - 1 ? 2 : hills(x, y, 4, c.seed() + 63) > 0.5 ? 4 : 3]);
        if (x % 7 == 2)
            c.box(x, far - 2, 2, 2, x % 2 ? linen[5] : brass[5]);
    }
}

// Only the body is left. Its roof has sunk in, and the seats are springs.
void burnt_shell(canvas& c, const car& o)
{
    hood(c, tail, 10, nose - tail, 12, rust, o.how);
    c.box(12, 11, 29, 9, ink);
    for (const int x : {17, 29}) {
        c.box(x, 12, 5, 7, rust[1]);
        for (int y = 12; y < 19; y += 2)
            c.box(x, y, 5, 1, rust[3]);
    }
    flank(c, tail, belt, nose - tail, foot - belt, rust, o.how);
    for (const int x : {12, 26, 40})
        c.line(x, belt, x + (x < 20 ? 3 : -2), 6, rust[4], 2);
    c.line(14, 6, 25, 8, rust[5], 2);
    c.line(25, 8, 38, 6, rust[4], 2);
    for (const int x : {rear_axle, front_axle})
        axle(c, x, foot, radius_of_wheel, o.how);
}

// It was driven with the roof down. Rain has filled it with moss.
void convertible(canvas& c, const car& o)
{
    const ramp& p = o.colours;
    hood(c, tail, 9, nose - tail, 13, p, o.how);
    c.polygon({{14, 10}, {37, 10}, {39, belt}, {12, belt}}, ink);
    for (const int x : {16, 26})
        for (const int y : {15, 21}) {
            cuboid(c, x + 2, y, 7, 2, 1, leather, 5);
            cuboid(c, x, y, 3, 2, 5, leather, 5);
        }
    c.each(13, 10, 26, 11, [&](int x, int y) {
        return clouds(x, y, 8, c.seed() + 8) > 0.62 ? moss[hills(x, y, 2, c.seed()) > 0.5 ? 4 : 3] : clear;
    });
    c.each(5, 9, 9, 11, [](int x, int y) { return khaki[x % 4 == 1 ? 2 : y < 11 ? 5 : 4]; });  // the folded roof
    flank(c, tail, belt, nose - tail, sill - belt, p, o.how);
    c.polygon({{39, 9}, {42, 21}, {38, 14}, {35, 2}}, lamp[3]);  // its windscreen
    c.polygon({{38, 9}, {39, 13}, {37, 10}, {36, 6}}, lamp[5]);
    c.line(35, 2, 38, 13, steel[6]);
    c.line(38, 14, 41, 20, steel[5]);
    c.box(46, 12, 7, 1, p[3]);
    c.box(46, 17, 7, 1, p[3]);
    seams(c, o, {26, 38});
    fittings(c, o);
}

// What happened to them

void emptied_hold(canvas& c, const car& o)
{
    c.box(21, 16, 13, 13, ink);
    c.box(22, 22, 11, 1, steel[3]);
    c.box(21, 28, 13, 1, o.colours[3]);
    c.polygon({{8, 16}, {20, 16}, {20, 28}, {8, 28}}, o.colours[4]);  // its door was slid back
    c.frame(8, 16, 12, 12, o.colours[2]);
    c.box(17, 21, 2, 1, steel[5]);
}

void lost_door(canvas& c, const car& o)
{
    c.polygon({{26, 15}, {35, 15}, {39, belt}, {39, 29}, {27, 29}}, ink);
    c.box(28, 19, 3, 8, leather[4]);
    c.box(28, 24, 8, 4, leather[3]);
    c.box(28, 24, 8, 1, leather[5]);
    c.box(27, 28, 12, 1, o.colours[4]);
}

// It stands open towards the viewer, as whoever sat there left it.
void open_door(canvas& c, const car& o)
{
    lost_door(c, o);
    c.polygon({{39, 14}, {46, 17}, {46, 25}, {39, 21}}, o.colours[3]);
    c.polygon({{41, 16}, {45, 18}, {45, 23}, {41, 20}}, lamp[4]);
    c.polygon({{39, 21}, {46, 24}, {46, 32}, {39, 30}}, o.colours[4]);
    c.line(39, 21, 45, 24, o.colours[6]);
    c.line(46, 17, 46, 31, o.colours[1]);
    c.box(43, 26, 2, 1, steel[5]);
}

// A lid that stands open: its hinge is at the column `x`, and its edge at the column `end`.
void raised_lid(canvas& c, double x, double end, const ramp& colours)
{
    c.polygon({{x, 9}, {x, 19}, {end, 11}, {end, 1}}, colours[4]);
    c.line(std::min(x, end), x < end ? 9 : 1, std::max(x, end) - 1, x < end ? 1 : 9, colours[6]);
    c.line(std::min(x, end), x < end ? 19 : 11, std::max(x, end) - 1, x < end ? 11 : 19, colours[2]);
}

void open_bonnet(canvas& c, const car& o)
{
    c.box(45, 8, 9, 12, ink);
    c.box(48, 17, 5, 3, steel[3]);  // what is left of the engine
    c.box(48, 17, 5, 1, steel[5]);
    c.box(51, 14, 2, 3, rust[4]);
    raised_lid(c, 44, 53, o.colours);
}

void open_boot(canvas& c, const car& o)
{
    c.box(2, 8, 10, 12, ink);
    c.box(3, 16, 6, 4, leather[4]);  // luggage
    c.box(3, 16, 6, 1, leather[6]);
    raised_lid(c, 12, 3, o.colours);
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

void ivy(canvas& c, const car&) { overgrow(c, 8); }

// It has gone back to rust or to a dull green, so that the few that have kept theirs lead.
void let_paint_fade(canvas& c)
{
    constexpr std::array coats{faded(rust, khaki, 0.45), faded(faded(steel, linen, 0.25), moss, 0.25), faded(rust, stone, 0.3)};
    const ramp& coat = coats[std::size_t(coats.size() * speck(7, 3, c.seed()))];
    constexpr double share = 0.62;
    for (int y = 0; y < c.height(); ++y)
        for (int x = 0; x < c.width(); ++x) {
            const rgba there = c.get(x, y);
            const double light = (0.3 * there.r + 0.59 * there.g + 0.11 * there.b) / 255;
            const double step = std::min(6 * light + 1.2, 5.6);
            c.tint(x, y, mix(coat[int(step)], coat[int(step) + 1], step - int(step)), light < 0.22 ? 0 : share);
        }
}

// Nobody looks at it any more: moss lies on its roof, rust has come up from the sill, and its paint has the tone of the ground.
// Many wrecks are like that, so that the others lead.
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
    let_paint_fade(c);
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

// Two lamps on a bar across the roof.
void beacon(canvas& c, const car& o)
{
    const int x = o.body == van ? 37 : 24, y = o.body == van ? 1 : 3;
    c.box(x + 1, y + 2, 4, 11, with_alpha(ink, 90));  // its shade
    c.box(x, y + 5, 3, 3, steel[5]);
    c.box(x, y, 3, 5, blue[4]);
    c.box(x, y, 2, 2, blue[6]);
    c.box(x, y + 7, 3, 5, crimson[4]);
    c.box(x, y + 7, 2, 2, crimson[6]);
}

// clang-format off
constexpr car wrecks[] = {
    {saloon, cream, wear::abandoned, {lost_door}},
    {van, mint, wear::abandoned, {emptied_hold}},
    {estate, dusty_red, wear::abandoned, {searched_luggage}},
    {jeep, cream, wear::abandoned, {forgotten}},
    {pick_up, ochre, wear::abandoned},
    {runabout, rose, wear::abandoned},
    {overturned, cream, wear::plundered},
    {saloon, mint, wear::abandoned, {open_bonnet, forgotten}, nullptr, &cream},
    {fastback, rose, wear::abandoned, {open_boot}},
    {estate, dusty_red, wear::plundered, {ivy}},
    {pick_up, rose, wear::abandoned, {searched_load}},
    {minibus, cream, wear::abandoned, {forgotten}, &dusty_red},
    {burnt_shell, rust, wear::burnt},
    {van, rust, wear::burnt},
    {runabout, orange, wear::abandoned},
    {estate, sky, wear::abandoned, {lost_door, forgotten}},
    {saloon, sky, wear::abandoned, {lost_door}, nullptr, &cream},
    {saloon, ochre, wear::abandoned, {taxi_sign}},
    {van, cream, wear::abandoned, {sales_hatch}, &dusty_red},
    {saloon, sky, wear::plundered, {fallen_tree, forgotten}},
    {convertible, dusty_red, wear::abandoned},
    {runabout, cream, wear::abandoned, {forgotten}},
    {caravan, cream, wear::abandoned, {}, &sky},
    {van, rose, wear::plundered, {emptied_hold, forgotten}},
    {fastback, dusty_red, wear::plundered, {open_bonnet}},
    {estate, ochre, wear::abandoned, {lost_door, forgotten}},
    {minibus, sky, wear::abandoned, {ivy}, &cream, &cream},
    {runabout, mint, wear::abandoned, {forgotten}, nullptr, &cream},
    {jeep, rust, wear::burnt},
    {pick_up, sky, wear::abandoned, {forgotten}},
    {saloon, rose, wear::abandoned, {searched_luggage, forgotten}, nullptr, &cream},
    {overturned, mint, wear::plundered, {meadow_on_the_floor}},
};
constexpr car town_police[] = {
    {saloon, off_white, wear::abandoned, {beacon, open_bonnet}, &blue},
    {overturned, off_white, wear::plundered, {}, &blue},
    {van, off_white, wear::abandoned, {beacon}, &blue},
    {saloon, off_white, wear::plundered, {beacon, ivy}, &blue},
    {saloon, off_white, wear::abandoned, {beacon, lost_door}, &blue},
    {van, off_white, wear::abandoned, {emptied_hold, beacon}, &blue},
    {saloon, rust, wear::burnt},
};
constexpr car road_police[] = {
    {estate, blue, wear::abandoned, {beacon, lost_door}, &linen},
    {overturned, blue, wear::plundered, {}, &linen},
    {van, blue, wear::abandoned, {beacon}, &linen},
    {estate, blue, wear::plundered, {beacon, ivy}, &linen},
    {estate, blue, wear::abandoned, {beacon, open_bonnet}, &linen},
    {estate, blue, wear::abandoned, {beacon}, &linen},
    {van, rust, wear::burnt},
};
// clang-format on

// Cars in wild land: each is a body, what has happened to it and what has grown on it. The second quarter is red and rose, the
// last one blue, and the game shows only one of the two in a view.
struct wild_car {
    car body;
    garden grown;
};
// clang-format off
constexpr wild_car in_wild_land[] = {
    {{saloon, ochre, wear::abandoned, {}, nullptr, &cream}, moss_and_mushrooms},
    {{van, ochre, wear::abandoned, {}, nullptr, &cream}, nest_on_the_roof},
    {{convertible, cream}, pond_in_the_cabin},
    {{pick_up, mint, wear::abandoned, {}, nullptr, &cream}, flowers_in_the_bed},

    {{caravan, cream, wear::abandoned, {}, &dusty_red}, roses_on_the_roof},
    {{estate, dusty_red, wear::abandoned, {}, nullptr, &cream}, climbers_at_the_tail},
    {{pick_up, dusty_red}, flowers_in_the_bed},
    {{saloon, rose, wear::abandoned, {open_door}, nullptr, &cream}, high_grass},

    {{saloon, rust, wear::burnt}, creeper_on_the_frame},
    {{estate, cream, wear::abandoned, {}, nullptr, &ochre}, climbers_at_the_nose},
    {{runabout, ochre, wear::abandoned, {}, nullptr, &cream}, roses_on_the_roof},
    {{fastback, mint, wear::abandoned, {}, nullptr, &cream}, climbers_at_the_nose},

    {{caravan, cream, wear::abandoned, {}, &sky}, climbers_at_the_tail},
    {{runabout, sky}, moss_like_velvet},
    {{minibus, mint, wear::abandoned, {}, nullptr, &cream}, roses_on_the_roof},
    {{saloon, sky, wear::abandoned, {open_door}}, leaves_on_the_roof},
};
// The game's overgrowth.cpp knows these 16, each in two states.
static_assert(std::size(in_wild_land) == 16 && std::size(wrecks) >= 2 * std::size(in_wild_land));
constexpr wild_car police_in_wild_land[] = {
    {{saloon, off_white, wear::abandoned, {beacon}, &blue}, climbers_at_the_nose},
    {{van, off_white, wear::abandoned, {beacon}, &blue}, climbers_at_the_tail},
    {{saloon, off_white, wear::abandoned, {beacon, open_door}, &blue}, high_grass},
    {{saloon, rust, wear::burnt}, creeper_on_the_frame},
    {{van, off_white, wear::abandoned, {beacon}, &blue}, roses_on_the_roof},
};
// clang-format on

constexpr double edge_of_paint = 0.52;  // a dark tone of it, as black would cut the car out of its surroundings

// Petals or leaves of the trees around have settled where a roof meets its panes, and lie in drifts.
void let_leaves_settle(canvas& c, int lowest)
{
    constexpr int painted = 300;  // the sum of red, green and blue, below which it is a pane, a gap or moss
    constexpr std::array petals{mix(flesh[5], linen[5], 0.3), flesh[5]}, leaves{mix(brass[4], rust[4], 0.3), rust[4]};
    const auto& fallen = speck(1, 2, c.seed()) < 0.5 ? petals : leaves;
    for (int y = 2; y < lowest; ++y)
        for (int x = 4 + y % 2; x < nose - 3; x += 2) {
            const rgba below = c.get(x, y), beside = c.get(x + 1, y);
            const bool lies_flat = std::min(below.r + below.g + below.b, beside.r + beside.g + beside.b) > painted;
            if (lies_flat && hills(x, y, 8, c.seed() + 41) + 0.3 * speck(x, y, c.seed() + 42) > 0.93)
                c.box(x, y, 2, 1, fallen[speck(x, y, c.seed() + 43) < 0.5]);
        }
}

void draw_car(canvas& c, const car& o)
{
    o.body(c, o);
    draw_its_fate(c, o);
    recede(c, 0.08);
    light_roof_edge(c);
    light_roof_edge(c);  // twice, as cars often stand before one another
    const bool has_a_bonnet = o.body != van && o.body != minibus && o.body != caravan;
    if (o.how != wear::burnt && o.body != overturned)
        let_leaves_settle(c, has_a_bonnet ? belt : 13);
    sink_in(c, 0, edge_of_paint);
}

// The sun catches a headlight and the edge of the roof. Every other car is only `at_rest`, so that those with a garden lead.
void draw_wild_car(canvas& c, const wild_car& w, const season& now, bool is_in_a_thicket, bool is_at_rest)
{
    canvas body(c.width(), c.height(), c.seed());
    w.body.body(body, w.body);
    draw_its_fate(body, w.body);
    if (is_at_rest && speck(2, 5, c.seed()) < 0.5)  // it came from the other side
        body = body.mirrored();
    recede(body, is_at_rest ? 0.08 : 0.04);
    light_roof_edge(body);
    if (is_in_a_thicket)  // it lies in the shade of leaves
        body.each(
            0, 0, body.width(), body.height(), [&](int x, int y) { return body.filled(x, y) ? with_alpha(pine[1], 26) : clear; });
    c.draw(body, 0, sunk_to_the_hubs);
    soft_edge(c, edge_of_paint);
    if (!is_at_rest && w.body.how != wear::burnt && w.body.body != caravan) {
        c.box(52, 21 + sunk_to_the_hubs, 2, 2, brass[5]);
        c.set(52, 21 + sunk_to_the_hubs, fire[6]);
    }
    (is_at_rest && w.body.how != wear::burnt ? at_rest : w.grown)(c, now);
    (is_in_a_thicket ? thicket_around_it : grass_before_it)(c, now);
}

// Adds the looks that the game chooses by the place, as `let_overgrow` does: in a green thicket, on withered land, and in a
// glade. Half of each look stands in green grass, the others in straw, and neighbours never share a picture. The last look is
// that of whole cars on a lawn.
void let_grow_wild(sheet& cars, std::span<const wild_car> wild)
{
    const int whole = cars.frame_count, half = std::min((whole + 1) / 2, int(std::size(in_wild_land)));
    cars.drawing = [=, draw = cars.drawing](canvas& c, int frame) {
        if (frame < whole)
            return draw(c, frame);
        if (frame >= 4 * whole) {
            canvas car(c.width(), c.height(), c.seed());
            draw(car, frame % whole);
            c.draw(car, 0, sunk_to_the_hubs);
            return grass_before_it(c, summer);
        }
        constexpr std::uint32_t same = 4711;  // equal frames take up memory once
        const int look = frame / whole, variant = frame % whole, number = variant % int(wild.size());
        const bool is_in_a_thicket = look == 1, is_dry = look == 2 || (look == 3 && variant >= half);
        c.seed(same + std::uint32_t(variant % (2 * int(wild.size()))));
        const bool is_at_rest = (number + variant / int(wild.size())) % 2;  // each look comes in both states
        draw_wild_car(c, wild[std::size_t(number)], is_dry ? late_summer : summer, is_in_a_thicket, is_at_rest);
    };
    cars.count(5 * whole);
}

}

void draw(album& art)
{
    let_grow_wild(fleet(art, "s_car_all", wrecks, draw_car), in_wild_land);
    let_grow_wild(fleet(art, "s_car_police_dx", town_police, draw_car, "s_car_police_sx"), police_in_wild_land);
    fleet(art, "s_car_police2_right", road_police, draw_car, "s_car_police2_left");
}

}
