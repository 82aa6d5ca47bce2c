// Cars, lorries and other wrecks. Like everything else they are seen from above: the roof takes as much of the picture as the
// side.

#include "album.h"
#include "ironwork.h"
#include "weathering.h"

namespace {

enum class state { left_behind, broken, burnt };

void wheel(canvas& c, double x, double y, double radius, bool flat = false)
{
    c.disk(x, y + flat, radius, radius - flat, ink);
    c.disk(x, y + flat, radius - 1.2, radius - 1.2 - flat, steel[1]);
    c.disk(x, y, radius * 0.5, radius * 0.5, rust[3]);
    c.disk(x, y, radius * 0.2, radius * 0.2, steel[2]);
}

// A side of sheet metal: light above, dark below, with what time does to it.
void side(canvas& c, int x, int y, int width, int height, const ramp& colours, state how)
{
    c.each(x, y, width, height, [&](int i, int j) {
        const double down = double(j - y) / height;
        const int step = down < 0.55 ? 3 : down < 0.9 ? 2 : 1;
        const double eaten = hills(i, j, 6, c.seed() + 2) + 0.35 * down + 0.25 * (hills(i, j, 2, c.seed() + 3) - 0.5);
        const double limit = how == state::left_behind ? 1.04 : how == state::broken ? 0.8 : 0.4;
        return eaten > limit ? rust[std::max(1, step - 1 - (how == state::burnt && eaten > 0.7))] : colours[step];
    });
}

// Sheet metal that faces the sky, with round corners. Rust and moss have settled on it.
void top(canvas& c, int x, int y, int width, int depth, const ramp& colours, state how)
{
    c.each(x, y, width, depth, [&](int i, int j) {
        if (std::min(i - x, x + width - 1 - i) + (j - y) < 2)
            return clear;
        const double grown = clouds(i, j, 10, c.seed() + 5);
        if (grown > (how == state::broken ? 0.66 : 0.73))
            return how == state::burnt ? rust[1] : moss[3 + (speck(i / 2, j, 6) < 0.3)];
        const rgba tone = j == y + depth - 1 || i == x ? colours[5] : colours[j == y || i == x + width - 1 ? 3 : 4];
        return mix(tone, how == state::burnt ? bark[1] : earth[3], how == state::burnt ? 0.55 : grown > 0.52 ? 0.4 : 0.25);
    });
    corrode(c, x, y, width, depth, how == state::left_behind ? 0.15 : 0.4);
}

void glass(canvas& c, const std::vector<spot>& corners, state how)
{
    if (how == state::burnt) {
        c.polygon(corners, ink);
        return;
    }
    c.polygon(corners, lamp[1]);
    canvas pane(c.width(), c.height());
    pane.polygon(corners, white);
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const int slanted = (x + y) % 17;
        if (!pane.filled(x, y))
            return clear;
        if (how == state::broken && hills(x, y, 3, c.seed()) > 0.5)
            return ink;
        return slanted < 4 ? lamp[slanted < 3 ? 3 : 2] : clear;
    });
}

struct car_look {
    const ramp& paint;
    state how;
    const ramp* stripe = nullptr;
    bool beacon = false;
    bool estate = false;
};

void draw_car(canvas& c, const car_look& look)
{
    const ramp& p = look.how == state::burnt ? rust : look.paint;
    const bool burnt = look.how == state::burnt;
    const int back = look.estate ? 4 : 11;  // where the rear window ends
    const double rear = back, roof_begins = back + 4;
    top(c, 2, 8, 52, 13, p, look.how);
    side(c, 2, 21, 52, 7, p, look.how);
    c.box(44, 11, 8, 1, p[2]);  // the bonnet's seams
    c.box(44, 17, 8, 1, p[2]);
    glass(c, {{35, 3}, {42, 9}, {42, 20}, {35, 14}}, look.how);
    glass(c, {{roof_begins, 3}, {roof_begins, 14}, {rear, 20}, {rear, 9}}, state::left_behind);
    c.polygon({{roof_begins, 14}, {35, 14}, {41, 20}, {rear + 1, 20}}, burnt ? ink : lamp[1]);
    top(c, back + 4, 3, 31 - back, 12, p, look.how);
    c.box(25, 15, 2, 6, p[3]);  // pillars
    c.line(35, 14, 41, 20, p[4]);
    c.line(back + 4, 14, back, 20, p[4]);
    if (look.stripe)
        c.box(2, 22, 52, 2, (*look.stripe)[3]);
    for (const int x : {17, 26, 37})
        c.box(x, 21, 1, 6, p[1]);
    if (look.how == state::broken)  // the bonnet is gone
        cuboid(c, 44, 18, 8, 5, 2, gunmetal, 3);
    c.box(52, 21, 2, 2, burnt ? ink : linen[5]);
    c.box(2, 21, 2, 2, burnt ? ink : crimson[4]);
    for (const int x : {1, 52})
        c.box(x, 25, 3, 2, steel[burnt ? 1 : 4]);
    for (const int x : {12, 44}) {
        c.disk(x, 27, 5, 4.6, ink);
        wheel(c, x, 27.5, burnt ? 2.6 : 4, look.how != state::left_behind);
    }
    if (look.beacon) {
        c.box(24, 3, 3, 5, blue[5]);
        c.box(24, 8, 3, 5, crimson[4]);
    }
    c.box(0, 31, c.width(), 1, clear);
    c.outline();
}

// clang-format off
const car_look cars[] = {
    {linen, state::left_behind},
    {paint, state::left_behind},
    {crimson, state::left_behind},
    {olive, state::left_behind},
    {brass, state::broken},
    {blue, state::broken},
    {linen, state::broken, nullptr, false, true},
    {paint, state::broken},
    {wool, state::left_behind, nullptr, false, true},
    {crimson, state::broken},
    {khaki, state::left_behind, nullptr, false, true},
    {blue, state::left_behind},
    {rust, state::burnt},
    {rust, state::burnt, nullptr, false, true},
    {olive, state::broken},
    {steel, state::broken},
};
// clang-format on

enum class load { planks, canvas_top, logs, box, tank, none };
struct lorry_look {
    const ramp& cab;
    const ramp& cargo;
    load carries;
    state how;
    const ramp* stripe = nullptr;
    bool beacon = false;
};

// The cab is on the right.
void draw_lorry(canvas& c, const lorry_look& look)
{
    constexpr int depth = 18;
    const int w = c.width(), foot = c.height() - 1, deck = foot - 10, cab = w - 29, length = cab - 4;
    const ramp& p = look.how == state::burnt ? rust : look.cab;
    const ramp& g = look.how == state::burnt ? rust : look.cargo;
    c.box(4, deck - 10, w - 10, 15, gunmetal[1]);
    c.each(2, deck - depth, length, depth + 2, [&](int, int y) { return bark[y >= deck ? 2 : y % 4 ? 3 : 1]; });
    switch (look.carries) {
    case load::planks:
        cuboid(c, 2, deck - depth + 1, length, 1, 7, g, 4);
        drum(c, 8, deck - 6, 11, 10, rust);
        cuboid(c, 26, deck - 4, 16, 8, 8, khaki);
        c.each(2, deck - 7, length, 8, [&](int x, int y) {
            return x % 13 < 2 ? steel[2] : g[y == deck - 7 ? 4 : y % 3 ? 2 : 1];
        });
        break;
    case load::canvas_top:
        c.each(2, deck - 16 - depth, length, 16 + depth, [&](int x, int y) {
            const int down = y - deck + 16 + depth, rib = (x - 2) % 13;
            if (down < (rib > 3 && rib < 10) + (x < 4))
                return clear;
            if (clouds(x, y, 9, c.seed()) > 0.8)  // torn
                return rib == 0 ? steel[4] : ink;
            return mix(g[down < 3                 ? 3
                               : down < depth - 2 ? 4
                               : down < depth + 4 ? 3
                                                  : 2],
                rib == 0 ? g[6] : g[1], rib == 0 || rib > 8 ? 0.25 : 0);
        });
        side(c, 2, deck - 4, length, 5, g, look.how);
        break;
    case load::logs:
        for (int log = 0; log < 5; ++log) {
            const int end = length - log * 5 % 7;
            c.tube(1, deck - 29 + log * 6, end, 6, bark, 1, 4 - log / 4, false);
            c.disk(end + 1, deck - 26 + log * 6, 2, 3, wood[4]);
        }
        for (int x = 8; x < cab - 6; x += 19)
            c.box(x, deck - 30, 1, 31, steel[4]);
        break;
    case load::box:
        top(c, 2, deck - 18 - depth, length, depth, g, look.how);
        side(c, 2, deck - 18, length, 19, g, look.how);
        if (look.stripe)
            c.box(2, deck - 10, length, 3, (*look.stripe)[3]);
        for (int x = 18; x < cab - 6; x += 18)
            c.box(x, deck - 17 - depth, 1, 17 + depth, with_alpha(ink, 70));
        break;
    case load::tank:
        for (const int end : {8, length - 4})
            c.ball(end, deck - 14, 6, 14, g, 0.1, 0.7);
        c.tube(8, deck - 28, length - 12, 28, g, 1, 4, false);
        corrode(c, 2, deck - 28, length, 28, 0.4);
        for (const int x : {14, length - 11})
            c.box(x, deck - 28, 2, 29, g[1]);
        drum(c, cab / 2 - 5, deck - 18, 10, 3, steel);
        break;
    case load::none: corrode(c, 2, deck - depth, length, depth, 0.6); break;
    }
    const double screen = cab + 13, sill = deck - 7;
    top(c, cab + 12, deck - 21, 15, 15, p, look.how);
    side(c, cab, deck - 15, 14, 10, p, look.how);
    side(c, cab, deck - 6, 27, 10, p, look.how);
    glass(c, {{screen, sill - 24}, {screen + 5, sill - 15}, {screen + 5, sill + 1}, {screen, sill - 8}}, look.how);
    c.box(cab + 3, deck - 13, 9, 6, look.how == state::burnt ? ink : lamp[1]);
    top(c, cab, deck - 31, 14, 16, p, look.how);
    if (look.stripe)
        c.box(cab, deck - 4, 27, 2, (*look.stripe)[3]);
    c.box(cab + 13, deck - 6, 1, 8, p[1]);
    c.box(cab + 25, deck - 4, 2, 3, look.how == state::burnt ? ink : linen[5]);
    if (look.beacon)
        c.box(cab + 6, deck - 29, 3, 10, blue[5]);
    for (const int x : {12, 25, cab + 18}) {
        c.disk(x, foot - 5, 6.5, 6, ink);
        wheel(c, x, foot - 5, 5.4, look.how != state::left_behind);
    }
    c.outline();
}

// clang-format off
const lorry_look lorries[] = {
    {olive, olive, load::canvas_top, state::left_behind},
    {paint, wood, load::planks, state::broken},
    {rust, rust, load::none, state::burnt},
    {khaki, steel, load::tank, state::broken},
};
// clang-format on

void draw_bus(canvas& c, int)
{
    const int w = c.width(), foot = c.height() - 1, eaves = 25;
    top(c, 2, 5, w - 5, eaves - 5, linen, state::broken);
    for (const int x : {18, 48, 76})
        cuboid(c, x, 17, 11, 8, 2, steel, 4);
    side(c, 2, eaves, w - 5, foot - eaves - 4, brass, state::broken);
    c.box(2, eaves + 12, w - 5, 2, crimson[2]);
    for (double x = 6; x < w - 16; x += 13)
        glass(c, {{x, eaves + 2}, {x + 11, eaves + 2}, {x + 11, eaves + 10}, {x, eaves + 10}},
            int(x) % 3 ? state::left_behind : state::burnt);
    for (const int x : {32, w - 16})
        c.box(x, eaves + 2, 9, 19, ink);
    for (const int x : {20, w - 26}) {
        c.disk(x, foot - 5, 6.5, 6, ink);
        wheel(c, x, foot - 5, 5.4, true);
    }
    c.outline();
}

void draw_forklift(canvas& c, int)
{
    for (const int y : {19, 27})
        cuboid(c, 28, y + 2, 11, 2, 1, steel, 4);
    top(c, 2, 12, 24, 10, brass, state::left_behind);
    side(c, 2, 22, 24, 6, brass, state::broken);
    cuboid(c, 11, 21, 7, 4, 3, wool, 3);  // the seat
    for (const int x : {9, 22})
        c.box(x, 10, 1, 13, steel[2]);
    top(c, 8, 1, 16, 10, brass, state::broken);
    for (int x = 11; x < 22; x += 3)
        c.box(x, 3, 1, 6, gunmetal[1]);
    cuboid(c, 26, 29, 3, 10, 17, steel, 4);  // the mast
    hazard_stripes(c, 2, 22, 5, 5);
    for (const int x : {9, 21})
        wheel(c, x, 27.5, 4);
    c.outline();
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
    top(c, 20, 23, 44, 19, olive, state::left_behind);
    side(c, 20, 42, 44, 17, olive, state::left_behind);
    glass(c, {{4, 40}, {9, 31}, {17, 28}, {17, 39}}, state::left_behind);
    glass(c, {{3, 42}, {17, 41}, {17, 50}, {6, 50}}, state::broken);
    c.box(22, 43, 11, 15, ink);
    for (const int x : {39, 48, 57}) {
        c.disk(x, 47, 3, 3, olive[1]);
        c.disk(x, 47, 2, 2, lamp[x == 48 ? 0 : 2]);
    }
    c.tube(36, 53, 26, 8, olive, 1, 4, false);  // a fuel tank
    for (const int y : {21, 29}) {              // the engines
        c.tube(24, y, 32, 8, olive, 1, 5, false);
        c.disk(24, y + 4, 2.5, 3.5, ink);
    }
    corrode(c, 0, 0, c.width(), c.height(), 0.3);
    streaks(c, 44, 22, 32, 34, ink, 0.6, 41);
    for (const spot tip : {spot{4, 9}, {52, 2}, {100, 13}, {72, 43}}) {
        c.line(44, 26, tip.x, tip.y + 1, gunmetal[1], 3);
        c.line(44, 25, tip.x, tip.y, steel[4], 2);
    }
    c.line(72, 43, 80, 61, steel[3], 3);
    c.line(44, 25, 33, 33, steel[4], 2);
    drum(c, 40, 29, 9, 3, steel);
    wheel(c, 17, 59.5, 3.6, true);
    wheel(c, 65, 58.5, 4.6, true);
    c.outline();
}

}

void vehicles(album& art)
{
    art.draw("s_muletto", draw_forklift);
    art.draw("s_elicottero_distrutto", draw_helicopter);
    art.draw("s_car_all", [](canvas& c, int frame) { draw_car(c, cars[frame]); }).count(int(std::size(cars)));
    art.draw("s_truck", [](canvas& c, int frame) { draw_lorry(c, lorries[frame]); }).count(int(std::size(lorries)));

    const auto both = [&](const std::string& right, const std::string& left, std::function<void(canvas&, int)> draw) {
        art.draw(right, draw);
        art.draw(left, [draw](canvas& c, int frame) {
            canvas other(c.width(), c.height(), c.seed());
            draw(other, frame);
            c.draw(other, 0, 0, true);
        });
    };
    both("s_car_police_dx", "s_car_police_sx", [](canvas& c, int) { draw_car(c, {linen, state::broken, &blue, true}); });
    both("s_car_police2_right", "s_car_police2_left", [](canvas& c, int) {
        draw_car(c, {blue, state::left_behind, &linen, true, true});
    });
    both("s_ambulance_right", "s_ambulance_left", [](canvas& c, int) {
        draw_lorry(c, {linen, linen, load::box, state::left_behind, &crimson, true});
    });
    both("s_bus_right", "s_bus_left", draw_bus);
    art.draw("s_fire_truck", [](canvas& c, int) {
        draw_lorry(c, {crimson, crimson, load::tank, state::left_behind, &linen, true});
        for (int x = 6; x < 66; x += 4)  // its ladder
            c.frame(x, 12, 5, 6, steel[6]);
    });
    art.draw("s_burnt_lorry", [](canvas& c, int frame) {
        draw_lorry(c, {rust, rust, frame ? load::none : load::planks, state::burnt});
        for (int y = 0; y < c.height(); ++y)
            for (int x = 0; x < c.width(); ++x)
                c.tint(x, y, ink, clouds(x, y, 14, c.seed()) > 0.5 ? 0.6 : 0.2);
    });
    art.draw("s_truck_sawmill", [](canvas& c, int) { draw_lorry(c, {rust, bark, load::logs, state::broken}); });
    art.draw("s_truck_industry", [](canvas& c, int) { draw_lorry(c, {brass, steel, load::box, state::broken}); });
    art.draw("s_truck_military", [](canvas& c, int) { draw_lorry(c, {olive, olive, load::canvas_top, state::left_behind}); });
}
