// Cars, lorries and trains, seen from the side and a little from above: the roof is a light strip on top.

#include "album.h"

namespace {

enum class state { left_behind, broken, burnt };

void wheel(canvas& c, double x, double y, double radius, bool flat = false)
{
    c.disk(x, y + flat, radius, radius - flat, ink);
    c.disk(x, y + flat, radius - 1.2, radius - 1.2 - flat, steel[1]);
    c.disk(x, y, radius * 0.5, radius * 0.5, steel[4]);
    c.disk(x, y, radius * 0.2, radius * 0.2, steel[2]);
}

// A side of sheet metal: light above, dark below, with what time does to it.
void side(canvas& c, int x, int y, int width, int height, const ramp& colours, state how)
{
    c.each(x, y, width, height, [&](int i, int j) {
        const double down = double(j - y) / height;
        const int step = down < 0.12 ? 5 : down < 0.45 ? 4 : down < 0.8 ? 3 : 2;
        const double eaten = hills(i, j, 6, c.seed() + 2) + 0.35 * down + 0.25 * (hills(i, j, 2, c.seed() + 3) - 0.5);
        const double limit = how == state::left_behind ? 1.04 : how == state::broken ? 0.8 : 0.4;
        return eaten > limit ? rust[std::max(1, step - 1 - (how == state::burnt && eaten > 0.7))] : colours[step];
    });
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
        return pane.filled(x, y) && slanted < 4 ? lamp[slanted < 3 ? 3 : 2] : clear;
    });
    if (how == state::broken)
        c.disk(corners[0].x + 6, corners[0].y + 3.5, 3, 2.5, ink);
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
    const int back = look.estate ? 4 : 12;  // where the rear window ends
    glass(c, {{back + 5.0, 8}, {39, 8}, {45, 16}, {double(back), 16}}, look.how);
    c.polygon({{back + 7.0, 4}, {35, 4}, {40, 9}, {back + 4.0, 9}}, burnt ? rust[3] : p[5]);
    c.line(back + 7, 4, 35, 4, burnt ? rust[4] : p[6]);
    c.box(26, 8, 2, 8, p[3]);  // pillars
    c.line(40, 8, 45, 15, p[4]);
    c.line(back + 4, 8, back, 15, p[4]);
    if (look.estate)
        c.box(14, 8, 2, 8, p[3]);
    side(c, 2, 15, 52, 11, p, look.how);
    c.box(45, 14, 8, 1, p[5]);
    c.box(3, 14, back - 1, 1, p[5]);
    c.set(2, 15, clear);
    c.set(53, 15, clear);
    if (look.stripe)
        c.box(2, 19, 52, 3, (*look.stripe)[4]);
    for (const int x : {16, 27, 41})
        c.box(x, 16, 1, 9, p[1]);
    c.box(23, 18, 3, 1, steel[5]);
    c.box(36, 18, 3, 1, steel[5]);
    c.box(52, 17, 2, 3, burnt ? ink : fire[6]);
    c.box(2, 17, 2, 3, burnt ? ink : crimson[4]);
    c.box(1, 24, 54, 2, steel[burnt ? 1 : 4]);
    const bool flat = look.how != state::left_behind;
    for (const int x : {13, 43}) {
        c.disk(x, 26, 6.4, 6.4, ink);
        if (!burnt)
            wheel(c, x, 26, 5, flat);
        else
            c.disk(x, 27, 3.4, 3.4, steel[2]);
    }
    if (look.beacon) {
        c.box(22, 2, 5, 2, blue[5]);
        c.box(27, 2, 5, 2, crimson[4]);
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
    const int w = c.width(), foot = c.height() - 2, deck = foot - 14, cab = w - 27;
    const ramp& p = look.how == state::burnt ? rust : look.cab;
    const ramp& g = look.how == state::burnt ? rust : look.cargo;
    c.box(2, deck + 2, w - 6, 5, steel[1]);
    switch (look.carries) {
    case load::planks:
        for (int y = 0; y < 3; ++y) {
            c.box(2, deck - 13 + y * 5, cab - 4, 4, g[4 - y]);
            c.box(2, deck - 9 + y * 5, cab - 4, 1, g[1]);
        }
        c.box(2, deck - 17, cab - 4, 4, g[2]);
        for (int x = 4; x < cab - 4; x += 13)
            c.box(x, deck - 14, 2, 16, steel[3]);
        break;
    case load::canvas_top:
        c.each(2, deck - 27, cab - 4, 29, [&](int x, int y) {
            const int from_top = y - deck + 27, rib = (x - 2) % 14;
            if (from_top < 2 && (x < 5 || x > cab - 6))
                return clear;
            return g[(from_top < 7 ? 5 : from_top < 22 ? 4 : 3) - (rib == 0) - (rib > 9) + (rib == 1)];
        });
        c.box(2, deck - 2, cab - 4, 4, g[2]);
        break;
    case load::logs:
        for (int row = 0; row < 3; ++row)
            c.tube(1, deck - 6 - row * 6, cab - 3 - row * 3, 6, bark, 1, 4, false);
        for (int x = 8; x < cab - 6; x += 20)
            c.box(x, deck - 19, 2, 21, steel[3]);
        break;
    case load::box:
        side(c, 2, deck - 28, cab - 4, 30, g, look.how);
        c.box(2, deck - 31, cab - 4, 4, g[5]);
        if (look.stripe)
            c.box(2, deck - 12, cab - 4, 4, (*look.stripe)[4]);
        for (int x = 18; x < cab - 6; x += 18)
            c.box(x, deck - 27, 1, 28, g[2]);
        break;
    case load::tank:
        c.tube(2, deck - 20, cab - 5, 21, g, 1, 5, false);
        for (int x = 12; x < cab - 8; x += 16)
            c.box(x, deck - 20, 2, 21, g[2]);
        c.box(cab / 2 - 4, deck - 23, 9, 4, steel[4]);
        break;
    case load::none: c.box(2, deck - 2, cab - 4, 4, g[3]); break;
    }
    glass(c, {{cab + 3.0, deck - 18.0}, {cab + 17.0, deck - 18.0}, {cab + 20.0, deck - 7.0}, {cab + 3.0, deck - 7.0}}, look.how);
    c.polygon({{cab + 1.0, deck - 23.0}, {cab + 15.0, deck - 23.0}, {cab + 18.0, deck - 18.0}, {double(cab), deck - 18.0}}, p[5]);
    c.box(cab, deck - 18, 3, 11, p[4]);
    c.box(cab + 11, deck - 18, 2, 11, p[3]);
    side(c, cab, deck - 7, 25, 15, p, look.how);
    if (look.stripe)
        c.box(cab, deck - 2, 25, 3, (*look.stripe)[4]);
    c.box(cab + 11, deck - 6, 1, 12, p[1]);
    c.box(cab + 22, deck - 3, 3, 4, look.how == state::burnt ? ink : fire[6]);
    c.box(cab + 4, deck + 6, 22, 3, steel[3]);
    if (look.beacon)
        c.box(cab + 5, deck - 25, 8, 2, blue[5]);
    for (const int x : {12, 27, cab + 13}) {
        c.disk(x, foot - 6, 7.5, 7.5, ink);
        wheel(c, x, foot - 6, 6.2, look.how != state::left_behind);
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
    const int w = c.width(), foot = c.height() - 2;
    c.box(3, 3, w - 8, 5, linen[6]);
    side(c, 2, 8, w - 5, foot - 14, brass, state::broken);
    c.box(2, 26, w - 5, 5, crimson[3]);
    for (int x = 6; x < w - 16; x += 13)
        glass(c, {{double(x), 12}, {x + 11.0, 12}, {x + 11.0, 23}, {double(x), 23}}, x % 3 ? state::left_behind : state::broken);
    for (const int x : {32, w - 16}) {
        c.box(x, 12, 9, foot - 19, ink);
        c.box(x + 1, 13, 7, foot - 21, lamp[2]);
        c.box(x + 4, 12, 1, foot - 19, brass[2]);
    }
    c.box(w - 5, 30, 2, 4, fire[6]);
    for (const int x : {20, w - 26}) {
        c.disk(x, foot - 6, 7.5, 7.5, ink);
        wheel(c, x, foot - 6, 6.2, true);
    }
    c.outline();
}

// --- trains

struct train_look {
    std::string_view name;
    const ramp& engine;
    const ramp& carriage;
    const ramp& stripe;
    std::vector<std::array<int, 2>> chimneys;  // px left of and above the origin, where the smoke leaves
    bool armoured, windows;
};

// clang-format off
const train_look trains[] = {
    {"s_train_prova", paint, paint, crimson, {{182, 45}, {164, 45}}, false, true},
    {"s_train_skin_ga", olive, olive, moss, {{121, 38}}, true, false},
    {"s_train_skin_cc", crimson, wool, crimson, {{147, 55}}, true, true},
    {"s_train_skin_scientist", linen, linen, lamp, {{81, 50}}, false, true},
    {"s_train_skin_watcher", wool, wool, violet, {{157, 36}}, true, false},
    {"s_train_skin_def3", rust, wood, brass, {{142, 53}}, false, true},
    {"s_train_skin_def4", steel, paint, fire, {{150, 37}, {138, 37}, {125, 37}}, false, true},
};
// clang-format on

void draw_bogie(canvas& c, int x, int frame)
{
    c.box(x - 13, 45, 27, 5, steel[1]);
    c.box(x - 11, 46, 23, 2, steel[3]);
    for (const int i : {-8, 8}) {
        c.disk(x + i, 51, 5.4, 5.4, ink);
        c.disk(x + i, 51, 4, 4, steel[3]);
        c.disk(x + i, 51, 2, 2, steel[1]);
        const double turn = -frame * 0.7854 * 2 / 2;
        c.line(
            x + i - std::cos(turn) * 3, 51 - std::sin(turn) * 3, x + i + std::cos(turn) * 3, 51 + std::sin(turn) * 3, steel[5]);
    }
}

void draw_train(canvas& c, int frame, const train_look& look)
{
    c.seed(seed_of(look.name));
    constexpr int origin_x = 200, origin_y = 56;
    const ramp& e = look.engine;
    const ramp& w = look.carriage;
    c.box(92, 43, 10, 3, steel[2]);  // coupling
    for (const auto& [left, above] : look.chimneys) {
        const int x = origin_x - left, y = origin_y - above, foot = x < 64 ? 20 : x < 94 ? 12 : 14;
        c.tube(x - 3, y, 6, std::max(4, foot - y + 4), steel, 1, 4);
        c.box(x - 4, y, 8, 2, steel[4]);
    }
    // The engine: a long bonnet, then the cab.
    c.box(5, 18, 60, 5, e[5]);
    c.box(5, 18, 60, 1, e[6]);
    side(c, 4, 22, 61, 22, e, state::left_behind);
    for (int x = 12; x < 56; x += 9)
        for (int y = 25; y < 35; y += 2)
            c.box(x, y, 6, 1, e[1]);
    side(c, 64, 14, 28, 30, e, state::left_behind);
    c.box(62, 9, 32, 5, e[5]);
    c.box(62, 9, 32, 1, e[6]);
    c.box(62, 13, 32, 1, e[1]);
    c.box(67, 18, 9, 10, ink);
    c.box(68, 19, 7, 8, fire[5]);
    c.box(68, 24, 7, 3, fire[4]);
    c.box(81, 17, 9, 25, e[1]);
    c.box(82, 18, 7, 10, lamp[2]);
    c.box(82, 29, 7, 12, e[3]);
    c.box(4, 37, 88, 3, look.stripe[4]);
    c.box(4, 40, 88, 1, look.stripe[2]);
    c.box(1, 41, 5, 7, crimson[3]);  // the buffer beam, striped
    for (int y = 41; y < 48; y += 3)
        c.box(1, y, 5, 1, linen[5]);
    c.disk(5, 27, 3, 3, steel[2]);
    c.disk(5, 27, 2, 2, fire[6]);
    // The carriage.
    c.box(102, 9, 104, 6, w[5]);
    c.box(102, 9, 104, 1, w[6]);
    c.box(102, 14, 104, 1, w[1]);
    side(c, 103, 15, 102, 29, w, state::left_behind);
    c.box(103, 37, 102, 3, look.stripe[4]);
    c.box(103, 40, 102, 1, look.stripe[2]);
    for (int x = 109, i = 0; x < 188; x += 15, ++i) {
        if (look.windows) {
            c.box(x, 19, 11, 11, w[1]);
            const bool lit = i == 1 || i == 4;
            c.box(x + 1, 20, 9, 9, lit ? fire[4] : lamp[1]);
            c.line(x + 2, 27, x + 6, 20, lit ? fire[6] : lamp[3]);
        } else {
            c.box(x, 23, 11, 3, ink);
            c.box(x, 22, 11, 1, w[5]);
        }
    }
    c.box(190, 18, 11, 25, w[1]);
    c.box(191, 19, 9, 24, w[3]);
    c.box(192, 20, 7, 8, lamp[2]);
    c.box(198, 32, 1, 3, brass[5]);
    if (look.armoured)
        for (int x = 5; x < 204; x += 8)
            if (x < 92 || x > 102) {
                c.set(x, 24, w[6]);
                c.set(x, 35, w[6]);
                c.set(x, 25, w[1]);
            }
    for (const int x : {22, 72, 124, 184})
        draw_bogie(c, x, frame);
    c.outline();
}

}

void vehicles(album& art)
{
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
    });
    art.draw("s_truck_sawmill", [](canvas& c, int) { draw_lorry(c, {rust, bark, load::logs, state::broken}); });
    art.draw("s_truck_industry", [](canvas& c, int) { draw_lorry(c, {brass, steel, load::box, state::broken}); });
    art.draw("s_truck_military", [](canvas& c, int) { draw_lorry(c, {olive, olive, load::canvas_top, state::left_behind}); });
    for (const train_look& look : trains)
        art.draw(look.name, [&look](canvas& c, int frame) { draw_train(c, frame, look); });
}
