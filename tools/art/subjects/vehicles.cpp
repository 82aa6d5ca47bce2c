// Cars, lorries and other wrecks. Like everything else they are seen from above: the roof takes as much of the picture as the
// side.

#include "album.h"
#include "growth.h"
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

void car_body(canvas& c, const car_look& look)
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
}

void draw_car(canvas& c, const car_look& look)
{
    car_body(c, look);
    c.box(0, 31, c.width(), 1, clear);
    c.outline();
}

// Lamps, bumpers and an edge; `left` and `right` are the body's ends.
void finish_car(canvas& c, int left, int right, bool burnt)
{
    c.box(right - 2, 21, 2, 2, burnt ? ink : linen[5]);
    c.box(left, 21, 2, 2, burnt ? ink : crimson[4]);
    c.box(left - 1, 25, 3, 2, steel[burnt ? 1 : 4]);
    c.box(right - 2, 25, 3, 2, steel[burnt ? 1 : 4]);
}

void car_wheels(canvas& c, int back, int front, state how, double radius = 4)
{
    for (const int x : {back, front}) {
        c.disk(x, 27, radius + 1, radius + 0.6, ink);
        wheel(c, x, 27.5, how == state::burnt ? 2.6 : radius, how != state::left_behind);
    }
}

void van(canvas& c, const ramp& p, state how)
{
    top(c, 2, 1, 45, 14, p, how);
    glass(c, {{47, 2}, {52, 10}, {52, 18}, {47, 14}}, how);
    side(c, 2, 15, 47, 13, p, how);
    side(c, 47, 19, 7, 9, p, how);
    c.polygon({{37, 16}, {46, 16}, {49, 21}, {37, 21}}, how == state::burnt ? ink : lamp[1]);
    c.box(2, 23, 45, 1, p[1]);
    for (const int x : {20, 35})
        c.box(x, 15, 1, 12, p[1]);
    c.box(6, 17, 12, 5, p[2]);  // a panel without a pane
    finish_car(c, 2, 54, how == state::burnt);
    car_wheels(c, 11, 44, how);
}

void pick_up(canvas& c, const ramp& p, state how, bool loaded)
{
    top(c, 2, 9, 52, 12, p, how);
    c.box(4, 10, 20, 9, bark[1]);
    for (int y = 11; y < 19; y += 3)
        c.box(4, y, 20, 1, bark[2]);
    if (loaded) {  // what somebody wanted to save
        cuboid(c, 5, 19, 9, 5, 5, wood, 4);
        c.box(14, 7, 9, 10, linen[4]);
        c.box(14, 11, 9, 1, linen[2]);
        c.box(14, 16, 9, 2, linen[3]);
    }
    side(c, 2, 21, 52, 7, p, how);
    glass(c, {{38, 3}, {44, 9}, {44, 20}, {38, 14}}, how);
    c.polygon({{27, 14}, {38, 14}, {43, 20}, {27, 20}}, lamp[1]);
    c.box(34, 15, 2, 6, p[3]);
    top(c, 26, 3, 13, 12, p, how);
    c.box(26, 20, 1, 7, p[1]);
    finish_car(c, 2, 54, false);
    car_wheels(c, 12, 45, how);
}

void jeep(canvas& c, const ramp& p, state how)
{
    top(c, 4, 10, 50, 11, p, how);
    side(c, 4, 20, 50, 7, p, how);
    c.box(7, 14, 33, 7, lamp[1]);
    for (const int x : {6, 18, 29, 39})
        c.box(x, 13, 2, 8, p[3]);
    top(c, 6, 2, 35, 12, p, how);
    for (int x = 10; x < 38; x += 6)
        c.box(x, 4, 1, 8, p[2]);
    c.disk(4, 18, 3.5, 5.5, ink);  // its spare wheel
    c.disk(4, 18, 1.6, 2.8, steel[3]);
    finish_car(c, 5, 54, false);
    car_wheels(c, 14, 45, how, 4.6);
}

// Short, with a steep back.
void runabout(canvas& c, const ramp& p, state how)
{
    top(c, 8, 9, 41, 12, p, how);
    side(c, 8, 20, 41, 8, p, how);
    glass(c, {{33, 2}, {40, 9}, {40, 20}, {33, 13}}, how);
    c.polygon({{12, 13}, {33, 13}, {39, 20}, {10, 20}}, lamp[1]);
    top(c, 11, 2, 23, 12, p, how);
    c.box(12, 4, 1, 8, p[2]);
    c.box(25, 14, 2, 6, p[3]);
    c.line(33, 13, 39, 20, p[4]);
    c.line(12, 13, 10, 20, p[4]);
    c.box(26, 20, 1, 7, p[1]);
    finish_car(c, 8, 49, false);
    car_wheels(c, 16, 41, how);
}

// On its roof, its wheels in the air.
void overturned(canvas& c, const ramp& p, state how)
{
    c.polygon({{12, 22}, {40, 22}, {36, 31}, {17, 31}}, p[1]);
    c.polygon({{14, 23}, {38, 23}, {35, 29}, {18, 29}}, ink);
    c.box(25, 22, 2, 9, p[2]);
    side(c, 2, 17, 52, 7, p, how);
    c.each(3, 7, 50, 11, [&](int x, int y) {
        return hills(x, y, 5, c.seed()) > 0.6 ? rust[2] : y == 7 ? steel[4] : steel[x % 13 == 4 || y % 5 == 0 ? 1 : 2];
    });
    c.line(5, 14, 40, 13, rust[4], 2);  // the exhaust pipe
    cuboid(c, 37, 15, 10, 4, 2, gunmetal, 3);
    for (const int x : {12, 44}) {
        c.box(x - 1, 7, 2, 11, steel[4]);
        for (const int y : {6, 17}) {
            c.disk(x, y, 5, 4.2, ink);
            c.disk(x, y - 1, 3.4, 2.4, steel[1]);
            c.disk(x, y - 1, 1.6, 1.2, rust[4]);
        }
    }
}

// Only the body is left. Its roof has sunk in, and the seats are springs.
void burnt_shell(canvas& c)
{
    top(c, 2, 11, 52, 12, rust, state::burnt);
    c.box(12, 12, 29, 9, ink);
    for (const int x : {17, 29}) {
        c.box(x, 13, 5, 6, rust[1]);
        for (int y = 13; y < 19; y += 2)
            c.box(x, y, 5, 1, rust[3]);
    }
    side(c, 2, 23, 52, 7, rust, state::burnt);
    for (const int x : {12, 26, 40})
        c.line(x, 22, x + (x < 20 ? 3 : -2), 8, rust[3], 2);
    c.line(14, 8, 25, 10, rust[4], 2);
    c.line(25, 10, 38, 8, rust[3], 2);
    for (const int x : {12, 44})
        c.disk(x, 29, 5, 3, ink);
    c.each(2, 8, 52, 22,
        [&](int x, int y) { return c.filled(x, y) && clouds(x, y, 10, c.seed()) > 0.62 ? with_alpha(ink, 120) : clear; });
}

void luggage(canvas& c)
{
    cuboid(c, 17, 8, 9, 4, 3, leather, 5);
    cuboid(c, 27, 8, 7, 3, 4, blue, 5);
    c.box(16, 8, 20, 1, steel[5]);
}

void overgrow(canvas& c)
{
    c.each(1, 2, 54, 28, [&](int x, int y) {
        const double grown = clouds(x, y, 12, c.seed() + 9) + (y > 22 ? 0.1 : 0) + (x < 26 ? 0.06 : 0);
        return c.filled(x, y) && grown > 0.5 ? moss[grown > 0.7 ? 5 : speck(x / 2, y, 4) < 0.3 ? 4 : 3] : clear;
    });
    c.line(24, 16, 23, 6, bark[3], 2);  // a sapling stands in it
    foliage(c, {{18, 6, 6, 4}, {28, 7, 6, 4}, {23, 4, 7, 4}}, birch, 0.2, 0.9);
    for (int x = 4; x < 52; x += 5)
        c.line(x, 30, x + int(speck(x, 0, 8) * 3) - 1, 24 + int(speck(x, 1, 8) * 4), moss[4 + x % 2]);
}

// No two of them have the same outline.
void draw_wreck(canvas& c, int frame)
{
    switch (frame) {
    case 0: return draw_car(c, {linen, state::left_behind});
    case 1: van(c, paint, state::left_behind); break;
    case 2:
        car_body(c, {crimson, state::left_behind, nullptr, false, true});
        luggage(c);
        break;
    case 3: jeep(c, olive, state::left_behind); break;
    case 4: pick_up(c, brass, state::broken, false); break;
    case 5: runabout(c, blue, state::left_behind); break;
    case 6: overturned(c, linen, state::broken); break;
    case 7:  // somebody wanted its wheels
        car_body(c, {paint, state::broken});
        for (const int x : {12, 44}) {
            c.disk(x, 26, 5.4, 4.6, ink);
            for (int y = 26; y < 31; y += 2)
                c.box(x - 3, y, 6, 2, brick[y % 4 ? 4 : 3]);
        }
        c.polygon({{42, 10}, {50, 0}, {54, 2}, {46, 12}}, paint[3]);  // the bonnet stands open
        c.line(42, 10, 50, 0, paint[5]);
        break;
    case 8: return draw_car(c, {wool, state::left_behind, nullptr, false, true});
    case 9:
        car_body(c, {crimson, state::broken});
        overgrow(c);
        break;
    case 10: pick_up(c, khaki, state::left_behind, true); break;
    case 11: van(c, linen, state::broken); break;
    case 12: burnt_shell(c); break;
    case 13: van(c, rust, state::burnt); break;
    case 14: runabout(c, brass, state::broken); break;
    default: overturned(c, blue, state::broken); break;
    }
    c.box(0, 31, c.width(), 1, clear);
    c.outline();
}

void draw_patrol_car(canvas& c, int frame, const ramp& colours, const ramp& stripe, bool estate)
{
    const car_look whole{colours, estate ? state::left_behind : state::broken, &stripe, true, estate};
    switch (frame) {
    case 1:
        overturned(c, colours, state::broken);
        c.box(3, 20, 50, 1, stripe[3]);
        break;
    case 2:
        van(c, colours, state::left_behind);
        c.box(2, 20, 50, 2, stripe[3]);
        c.box(37, 2, 3, 5, blue[5]);
        c.box(37, 7, 3, 5, crimson[4]);
        break;
    case 3:
        car_body(c, whole);
        overgrow(c);
        break;
    default: return draw_car(c, whole);
    }
    c.box(0, 31, c.width(), 1, clear);
    c.outline();
}

enum class load { planks, canvas_top, logs, box, tank, none, hoops, tipped, pipes, soil, spools, cabin, searchlight };
enum class plight { none, open_bonnet, no_wheels, no_cab };
struct lorry_look {
    const ramp& cab;
    const ramp& cargo;
    load carries;
    state how;
    const ramp* stripe = nullptr;
    bool beacon = false;
    plight suffered = plight::none;
};

// Only the bows are left, and shreds of the canvas.
void hoops(canvas& c, int deck, int depth, int length, const ramp& colours, bool burnt)
{
    const int far = deck - 14 - depth, near = deck - 15;
    cuboid(c, 6, deck - 3, 13, 8, 7, burnt ? bark : khaki, 4);
    cuboid(c, 35, deck - 2, 10, 6, 5, burnt ? rust : olive, 4);
    for (const int y : {far, near})
        c.box(2, y, length - 5, 1, steel[y == far ? 4 : 3]);
    for (int x = 2; x < length; x += 13) {
        c.box(x, far, 1, deck - far, steel[3]);
        c.box(x, far, 1, near - far, steel[5]);
    }
    if (!burnt)
        c.each(15, far - 1, 27, 32, [&](int x, int y) {
            const double torn = 10 + 20 * hills(x, 0, 6, c.seed());
            return y - far > torn ? clear : colours[y < far + 2 ? 5 : y > far + torn - 2 ? 2 : x % 13 < 5 ? 3 : 4];
        });
    c.each(2, deck - 5, length, 6, [&](int x, int y) { return x % 13 < 2 ? steel[2] : colours[y == deck - 5 ? 5 : 2]; });
}

// The bed was raised and never let down.
void tipped_bed(canvas& c, int deck, int depth, int length, const ramp& colours)
{
    c.polygon({{2, double(deck)}, {2.0 + length, deck - 14.0}, {2.0 + length, deck + 2.0}}, ink);
    c.line(length - 8, deck + 1, length - 5, deck - 12, steel[5], 2);
    for (int x = 2; x < 2 + length; ++x) {
        const int up = (x - 2) * 13 / length, rim = deck - 7 - up;
        const int rubble = 12 - x / 2 + int(5 * hills(x, 0, 4, c.seed()));  // what didn't slide out
        for (int y = rim - depth; y < rim + 8; ++y) {
            const int down = y - rim + depth;
            const bool rib = x % 11 < 2;
            c.set(x, y,
                down == 0 || y == rim                 ? colours[5]
                    : y > rim                         ? hills(x, y, 5, c.seed() + 3) > 0.6 ? rust[2]
                                                                                           : colours[rib         ? 4
                                                                                                   : y > rim + 4 ? 2
                                                                                                                 : 3]
                    : down > depth - rubble           ? earth[4 + (speck(x / 2, y / 2, 5) < 0.3)]
                    : down < 6                        ? colours[1]
                    : hills(x, y, 6, c.seed()) > 0.55 ? rust[3]
                                                      : steel[3]);
        }
    }
}

// Earth that nobody ever unloaded, and what has come up in it.
void load_of_soil(canvas& c, int deck, int depth, int length, const ramp& colours)
{
    for (int x = 3; x < 1 + length; ++x) {
        const double bulge = std::sin(3.14 * (x - 2) / length);
        const int crest = deck - 1 - depth - int(7 * std::sqrt(bulge) * (0.3 + 0.9 * hills(x, 0, 11, c.seed())));
        for (int y = crest; y < deck - 6; ++y) {
            const double grown = clouds(x, y, 10, c.seed()) + (y < crest + 5 ? 0.15 : 0);
            c.set(x, y,
                grown > 0.55 ? moss[y < crest + 2 ? 5 : 3 + (speck(x / 2, y, 3) < 0.3)]
                             : earth[y < crest + 3    ? 5
                                     : x > length - 9 ? 2
                                     : y > deck - 14  ? 3
                                                      : 4]);
        }
    }
    c.line(19, deck - 17, 18, deck - 31, bark[4], 2);
    foliage(c, {{13, deck - 31.0, 5, 3}, {24, deck - 32.0, 5, 3}, {18, deck - 35.0, 6, 4}}, birch, 0.1, 0.7);
    side(c, 2, deck - 8, length, 9, colours, state::broken);
    c.box(2, deck - 8, length, 1, colours[5]);
    for (int x = 2; x < 2 + length; x += 12)
        c.box(x, deck - 8, 2, 9, colours[1]);
}

void lorry_wheels(canvas& c, int cab, const lorry_look& look)
{
    const int foot = c.height() - 1;
    for (const int x : {12, 25, cab + 18}) {
        c.disk(x, foot - 5, 6.5, 6, ink);
        if (look.suffered != plight::no_wheels) {
            wheel(c, x, foot - 5, 5.4, look.how != state::left_behind);
            continue;
        }
        for (int y = foot - 6; y < foot; y += 2)
            c.box(x - 4, y, 8, 2, brick[(foot - y) % 4 ? 4 : 3]);
    }
}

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
    case load::hoops: hoops(c, deck, depth, length, g, look.how == state::burnt); break;
    case load::tipped: tipped_bed(c, deck, depth, length, g); break;
    case load::soil: load_of_soil(c, deck, depth, length, g); break;
    case load::pipes:
        for (const spot at : {spot{4, 30}, {1, 21}, {3, 12}}) {
            const int y = deck - int(at.y), end = length - 3 - int(at.x) / 2;
            c.tube(2 + int(at.x), y, end - int(at.x), 13, g, 1, 5, false);
            c.disk(end + 1, y + 6.5, 4, 6.5, g[2]);
            c.disk(end + 1, y + 6.5, 2.8, 5, ink);
        }
        for (const int x : {10, 38})
            c.box(x, deck - 29, 2, 29, steel[1]);
        break;
    case load::spools:
        for (const int x : {14, 40}) {
            c.disk(x + 5, deck - 18, 12, 14, wood[1]);
            c.disk(x + 3, deck - 17, 11, 13, x < 20 ? gunmetal[2] : crimson[2]);
            c.disk(x, deck - 15, 12, 14, wood[2]);
            c.disk(x, deck - 15, 11, 13, wood[4]);
            for (int y = deck - 27; y < deck - 3; y += 5)
                c.each(x - 11, y, 22, 1, [&](int i, int j) { return c.get(i, j) == wood[4] ? wood[3] : clear; });
            c.disk(x, deck - 15, 4, 4.6, wood[2]);
            c.disk(x, deck - 15, 2, 2.4, ink);
        }
        break;
    case load::cabin:  // a radio post
        top(c, 5, deck - 14 - depth, length - 9, depth, g, look.how);
        side(c, 5, deck - 14, length - 9, 15, g, look.how);
        c.box(11, deck - 11, 8, 12, ink);
        c.box(20, deck - 12, 5, 13, g[4]);
        for (const int x : {29, 38})
            c.box(x, deck - 10, 6, 4, lamp[1]);
        cuboid(c, 34, deck - 17, 12, 6, 3, steel, 4);
        c.line(8, deck - 25, 8, 1, steel[4]);
        c.line(4, 5, 13, 4, steel[4]);
        c.line(5, 9, 12, 8, steel[3]);
        break;
    case load::searchlight:
        cuboid(c, 5, deck - 3, 16, 9, 8, g, 4);  // its dynamo
        drum(c, 9, deck - 12, 6, 4, rust);
        cuboid(c, 29, deck - 3, 18, 8, 4, steel, 4);
        c.box(30, deck - 19, 2, 14, steel[4]);
        c.box(45, deck - 19, 2, 14, steel[2]);
        c.tube(31, deck - 32, 11, 24, g, 1, 5, false);
        c.disk(41, deck - 20, 7, 12, steel[2]);
        c.disk(41, deck - 20, 5.6, 10.4, lamp[2]);
        c.disk(40, deck - 23, 2.4, 4, lamp[4]);
        c.polygon({{40, deck - 15.0}, {46, deck - 20.0}, {45, deck - 12.0}}, ink);
        break;
    }
    if (look.suffered == plight::no_cab) {
        c.box(cab, deck - 3, 27, 6, gunmetal[2]);
        c.each(cab, deck - 14, 26, 12, [&](int x, int y) { return rust[y == deck - 14 ? 4 : x % 7 == 0 ? 1 : 2]; });
        cuboid(c, cab + 1, deck - 3, 9, 6, 4, leather, 4);  // its seat
        cuboid(c, cab + 1, deck - 7, 3, 6, 8, leather, 4);
        c.line(cab + 15, deck - 6, cab + 12, deck - 15, steel[3]);
        c.disk(cab + 12, deck - 16, 2, 3, ink);
        cuboid(c, cab + 16, deck - 2, 9, 7, 6, gunmetal, 4);
        lorry_wheels(c, cab, look);
        return c.outline();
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
    if (look.suffered == plight::open_bonnet) {
        c.box(cab + 14, deck - 20, 12, 14, ink);
        cuboid(c, cab + 16, deck - 7, 8, 7, 4, gunmetal, 4);
        c.box(cab + 17, deck - 16, 3, 3, rust[4]);
        c.polygon(
            {{cab + 14.0, deck - 17.0}, {cab + 20.0, deck - 34.0}, {cab + 26.0, deck - 32.0}, {cab + 19.0, deck - 14.0}}, p[3]);
        c.line(cab + 14, deck - 18, cab + 20, deck - 34, p[5]);
    }
    lorry_wheels(c, cab, look);
    c.outline();
}

// clang-format off
const lorry_look lorries[] = {
    {olive, olive, load::canvas_top, state::left_behind},
    {paint, wood, load::planks, state::broken},
    {rust, rust, load::none, state::burnt},
    {khaki, steel, load::tank, state::broken},
};
const lorry_look works_lorries[] = {
    {brass, steel, load::box, state::broken},
    {paint, brass, load::tipped, state::left_behind},
    {brass, stone, load::pipes, state::broken, nullptr, false, plight::open_bonnet},
    {rust, rust, load::none, state::burnt},
    {crimson, steel, load::soil, state::broken},
    {linen, wood, load::spools, state::left_behind},
    {brass, linen, load::tank, state::broken, nullptr, false, plight::no_cab},
    {paint, linen, load::box, state::broken, &crimson, false, plight::no_wheels},
};
const lorry_look army_lorries[] = {
    {olive, olive, load::canvas_top, state::left_behind},
    {olive, olive, load::hoops, state::broken},
    {olive, olive, load::cabin, state::left_behind},
    {olive, khaki, load::canvas_top, state::broken, nullptr, false, plight::no_wheels},
    {olive, olive, load::searchlight, state::broken, nullptr, false, plight::open_bonnet},
    {rust, rust, load::hoops, state::burnt},
};
// clang-format on

void draw_bus(canvas& c, int frame)
{
    const int w = c.width(), foot = c.height() - 1, eaves = 25;
    const ramp& roof = *std::array{&linen, &linen, &rust, &paint, &linen}[std::size_t(frame)];
    const ramp& paintwork = *std::array{&brass, &blue, &rust, &crimson, &olive}[std::size_t(frame)];
    const bool burnt = frame == 2, on_bricks = frame == 3;
    if (burnt) {  // its roof has fallen in, between the ribs one sees what was the seats
        c.box(3, 10, w - 7, eaves - 10, ink);
        for (int x = 33; x < w - 12; x += 9) {
            c.box(x, 12, 5, 10, rust[1]);
            c.box(x, 12, 2, 10, rust[3]);
        }
        for (int x = 2; x < w - 3; x += 14) {
            c.box(x, 5, 2, eaves - 5, rust[2]);
            c.box(x, 5, 2, 6, rust[4]);
        }
        c.box(2, 9, w - 5, 2, rust[3]);
        top(c, 2, 5, 27, eaves - 5, roof, state::burnt);
    } else {
        top(c, 2, 5, w - 5, eaves - 5, roof, state::broken);
        for (const int x : {18, 48, 76})
            cuboid(c, x, 17, 11, 8, 2, steel, 4);
    }
    if (frame == 1)  // somebody meant to leave with all he had
        for (int x = 12; x < w - 30; x += 13)
            cuboid(c, x, 12, 11, 6, 3 + x % 3, *std::array{&leather, &wood, &wool}[std::size_t(x % 3)], 4);
    side(c, 2, eaves, w - 5, foot - eaves - 4, paintwork, burnt ? state::burnt : state::broken);
    c.box(2, eaves + 12, w - 5, 2, burnt ? rust[1] : frame == 3 ? linen[4] : crimson[2]);
    for (double x = 6; x < w - 16; x += 13)
        glass(c, {{x, eaves + 2}, {x + 11, eaves + 2}, {x + 11, eaves + 10}, {x, eaves + 10}},
            int(x) % 3 && !burnt ? state::left_behind : state::burnt);
    if (frame == 4) {  // people have lived in it
        c.tube(36, 1, 4, 13, steel, 1, 4);
        c.box(35, 1, 6, 2, steel[4]);
        cuboid(c, 60, 9, 22, 5, 3, khaki, 4);
    }
    if (frame == 4)  // armoured with sheets from a roof
        for (int x = 4; x < w - 22; x += 26)
            c.each(x, eaves, 23, 13, [&](int i, int j) {
                return hills(i, j, 5, c.seed()) > 0.72 ? rust[2] : steel[j == eaves ? 5 : i % 4 < 2 ? 3 : 2];
            });
    for (const int x : {32, w - 16})
        c.box(x, eaves + 2, 9, 19, ink);
    for (const int x : {20, w - 26}) {
        c.disk(x, foot - 5, 6.5, 6, ink);
        if (!on_bricks)
            wheel(c, x, foot - 5, 5.4, true);
        for (int y = foot - 6; on_bricks && y < foot; y += 2)
            c.box(x - 4, y, 8, 2, brick[(foot - y) % 4 ? 4 : 3]);
    }
    if (burnt)
        c.each(0, 0, w, foot,
            [&](int x, int y) { return c.filled(x, y) ? with_alpha(ink, clouds(x, y, 14, c.seed()) > 0.5 ? 130 : 40) : clear; });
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
    art.draw("s_car_all", draw_wreck);
    art.draw("s_truck", [](canvas& c, int frame) { draw_lorry(c, lorries[frame]); }).count(int(std::size(lorries)));

    const auto both = [&](const std::string& right, const std::string& left, std::function<void(canvas&, int)> draw,
                          int count = 1) {
        art.draw(right, draw).count(count);
        art.draw(left,
               [draw](canvas& c, int frame) {
                   canvas other(c.width(), c.height(), c.seed());
                   draw(other, frame);
                   c.draw(other, 0, 0, true);
               })
            .count(count);
    };
    both(
        "s_car_police_dx", "s_car_police_sx", [](canvas& c, int frame) { draw_patrol_car(c, frame, linen, blue, false); }, 4);
    both(
        "s_car_police2_right", "s_car_police2_left", [](canvas& c, int frame) { draw_patrol_car(c, frame, blue, linen, true); },
        4);
    constexpr plight plights[] = {plight::none, plight::open_bonnet, plight::no_wheels, plight::no_cab};
    both(
        "s_ambulance_right", "s_ambulance_left",
        [=](canvas& c, int frame) {
            draw_lorry(c,
                {linen, linen, load::box, frame ? state::broken : state::left_behind, frame == 2 ? &blue : &crimson, true,
                    plights[frame]});
        },
        3);
    both("s_bus_right", "s_bus_left", draw_bus, 5);
    art.draw("s_fire_truck",
           [=](canvas& c, int frame) {
               draw_lorry(
                   c, {crimson, crimson, load::tank, frame ? state::broken : state::left_behind, &linen, true, plights[frame]});
               if (frame == 1) {  // its ladder is up
                   for (int x = 6; x < 62; ++x)
                       for (int y = 0; y < 6; y += x % 4 ? 5 : 1)
                           c.set(x, 19 - (x - 6) / 4 + y, steel[6]);
               } else if (frame != 3)
                   for (int x = 6; x < 66; x += 4)
                       c.frame(x, 12, 5, 6, steel[6]);
           })
        .count(4);
    art.draw("s_burnt_lorry", [](canvas& c, int frame) {
        draw_lorry(c, {rust, rust, frame ? load::none : load::planks, state::burnt});
        for (int y = 0; y < c.height(); ++y)
            for (int x = 0; x < c.width(); ++x)
                c.tint(x, y, ink, clouds(x, y, 14, c.seed()) > 0.5 ? 0.6 : 0.2);
    });
    art.draw("s_truck_sawmill", [](canvas& c, int) { draw_lorry(c, {rust, bark, load::logs, state::broken}); });
    const auto fleet = [&](std::string_view name, const auto& looks) {
        art.draw(name,
               [&looks](canvas& c, int frame) {
                   draw_lorry(c, looks[frame]);
                   if (looks[frame].how == state::burnt)
                       c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
                           return c.filled(x, y) ? with_alpha(ink, clouds(x, y, 14, c.seed()) > 0.5 ? 130 : 40) : clear;
                       });
               })
            .count(int(std::size(looks)));
    };
    fleet("s_truck_industry", works_lorries);
    fleet("s_truck_military", army_lorries);
}
