// The ground before the bunker: the cliff with its gate, the end of the line, and the tunnel. Places are those of the room.

#include "hub/plan.h"
#include "ironwork.h"
#include "weathering.h"
#include "woodland.h"

namespace hub {

namespace {

constexpr int left = 368, width = 624, bottom = rows * 16;
constexpr int cliff_foot = 1232, gate = 640, rails_end = 676;

double from_line(double x, double y, std::initializer_list<spot> corners)
{
    double nearest = 999;
    for (const spot* a = corners.begin(); a + 1 != corners.end(); ++a) {
        const double dx = a[1].x - a->x, dy = a[1].y - a->y;
        const double share = std::clamp(((x - a->x) * dx + (y - a->y) * dy) / (dx * dx + dy * dy), 0.0, 1.0);
        nearest = std::min(nearest, std::hypot(x - a->x - dx * share, y - a->y - dy * share));
    }
    return nearest;
}

rgba speckled(rgba tone, rgba light, int x, int y)
{
    const double mark = speck((x + y) / 2, y, 51);
    return mark < 0.07 ? mix(tone, light, 0.3) : mark > 0.93 ? mix(tone, ink, 0.2) : tone;
}

// How far a point lies outside the paths that boots have worn: from the gate to the train, to the fire, to the stores.
double off_path(int x, int y)
{
    const double main = from_line(x, y, {{gate, 1240}, {636, 1296}, {652, 1336}, {700, 1352}, {800, 1350}}) - 15;
    const double side = from_line(x, y, {{636, 1310}, {590, 1352}, {540, 1392}}) - 7;
    const double hearth = std::hypot(x - 528, (y - 1398) * 1.5) - 40;
    return std::min({main, side, hearth}) + 20 * (clouds(x, y, 18, 52) - 0.5);
}

double poison_at(int x, int y)
{
    return clouds(x, y * 1.3, 70, 53) + 0.3 * std::max(0.0, 1 - std::hypot(x - 850, (y - 1420) * 1.6) / 170);
}

rgba ground(int x, int y)
{
    const double rough = clouds(x, y, 12, 54) - 0.5;
    if (std::max(std::abs(x - gate) - 84, y - 1266) + 26 * (speck(x / 24, y / 16, 55) - 0.5) + 6 * rough < 0
        && clouds(x, y, 20, 50) < 0.68)
        return x % 24 == 0 || y % 16 == 0
            ? moss[2]
            : speckled(mix(stone[3], khaki[4], 0.2 + 0.25 * speck(x / 24, y / 16, 56)), stone[5], x, y);
    if (std::max(rails_end - 8 - x, std::abs(y - 1309) - 28) + 16 * rough < 0) {
        const double pebble = speck(x / 2, y / 2, 57);
        return pebble < 0.18 ? stone[x % 2 + y % 2 ? 3 : 4] : pebble > 0.85 ? stone[1] : mix(stone[2], earth[3], 0.45);
    }
    if (const double off = off_path(x, y); off < 3)
        return speckled(off > 0 ? mix(trodden_earth, forest_ground, 0.5)
                : off < -9      ? mix(earth[3], earth[4], 0.3)
                                : trodden_earth,
            earth[5], x, y);
    const double poison = poison_at(x, y) + 0.07 * speck(x / 2, y, 58);
    if (poison > 0.6)
        return poison > 0.8 ? speckled(black_mud, water[4], x, y) : speckled(dead_grass, khaki[5], x, y);
    return speckled(mix(forest_ground, poison < 0.42 ? pine[2] : birch[3], 0.22), moss[5], x, y);
}

void tufts(canvas& c)
{
    for (int i = 0; i < 3600; ++i) {
        const int x = left + int(speck(i, 0, 59) * width), y = cliff_foot + int(speck(i, 1, 59) * (bottom - cliff_foot));
        const bool paved = (std::abs(x - gate) < 84 && y < 1266) || (x > rails_end - 8 && std::abs(y - 1309) < 26);
        if (hills(x, y, 16, 60) < 0.42 || off_path(x, y) < 2 || poison_at(x, y) > 0.76 || (paved && i % 9))
            continue;
        const auto shade = [&](int step) {
            return poison_at(x, y) > 0.56 ? mix(khaki[step], brass[step - 1], 0.35) : moss[step];
        };
        for (const int aside : {-1, 0, 1}) {
            const int tall = 3 + int(speck(i, aside + 3, 59) * 4);
            c.line(x + aside, y, x + aside * 2, y - tall, shade(3));
            c.set(x + aside * 2, y - tall, shade(aside > 0 ? 4 : 5));
        }
    }
}

void track(canvas& c)
{
    for (int x = rails_end + 2; x < left + width; x += 12) {
        const int top = 1289 + int(speck(x, 0, 61) * 4);
        cuboid(c, x, 1329 - int(speck(x, 1, 61) * 3), 5, 1325 - top, 2, bark, 3);
    }
    for (const int y : {1297, 1318}) {
        c.box(rails_end, y + 1, left + width - rails_end, 2, rust[1]);
        c.box(rails_end, y, left + width - rails_end, 1, rust[3]);
        c.box(rails_end, y - 1, left + width - rails_end, 1, steel[5]);
    }
}

// The shadow of the gate's leaves is cast by the game; the cliff's goes on to both sides of it.
void cliff(canvas& c)
{
    c.each(left, yard_begins, width, 150, [&](int x, int y) {
        const double brow = 1142 + 40 * clouds(x, 0, 60, 62), foot = cliff_foot - 6 + 14 * clouds(x, 0, 20, 63);
        const double hanging = brow + 3 + 14 * speck(x / 2, 0, 64) * hills(x, 0, 12, 65);
        if (y < brow)
            return treetop_at(x, y).colour;
        if (y < hanging)
            return moss[y < brow + 2 ? 4 : y < hanging - 2 ? 3 : 1];
        if (y < foot)
            return speck(x, 0, 66) < 0.06 && y < hanging + 30 * speck(x, 1, 66)
                ? bark[2]
                : crag(x * 2 / 3, y * 2 / 3, stone, 0.7 - (y - brow) / 44, 67);
        const int reach = std::abs(x - gate) < 100 ? cliff_foot + 22 : int(foot + 14);
        return y < reach && std::abs(x + 0.5 - gate) > 32 ? with_alpha(black, 120) : clear;
    });
}

// What one sees while the leaves are open: ribs of a lit passage, and steps that lead down.
void passage(canvas& c)
{
    c.each(gate - 32, cliff_foot - 64, 64, 64, [&](int x, int y) {
        const double across = std::abs(x + 0.5 - gate) / 30, up = (y - cliff_foot + 30) / 30.0,
                     near = std::max(across, std::abs(up));
        if (near < 0.3)
            return fire[near < 0.2 ? 6 : 5];
        const bool rib = int(near * 16) % 3 == 0;
        const rgba wall = up > across ? khaki[rib ? 3 : 5] : -up > across ? steel[rib ? 1 : 2] : paint[rib ? 2 : 4];
        return mix(wall, fire[4], 0.75 * (1 - std::min(1.0, near)));
    });
}

// A prow of concrete between two buttresses, under the name of the place.
void gatehouse(canvas& c)
{
    canvas house(220, 104, 68);
    const int middle = 110, foot = 102;
    const auto concrete = [&](int x, int y, double step) {
        const double tone = step + (clouds(x, y, 16, 69) > 0.6 ? -0.5 : 0) - 0.4 * (y % 9 == 0);
        return mix(mix(stone[int(tone)], stone[int(tone) + 1], tone - int(tone)), khaki[int(tone)], 0.3);
    };
    house.each(0, 20, 220, foot - 20, [&](int x, int y) {
        const double out = std::abs(x + 0.5 - middle), flank = 72 + (y - 20) * 0.42;
        if (out > flank)
            return clear;
        return concrete(x, y, out > flank - 12 ? (x < middle ? 4.8 : 2.6) : 3.4);
    });
    for (const int x : {middle - 52, middle + 34}) {
        house.box(x + 18, 30, 4, foot - 30, with_alpha(ink, 90));
        house.each(x, 24, 18, foot - 24, [&](int i, int j) { return concrete(i, j, i < x + 2 ? 5.4 : i > x + 14 ? 3 : 4.3); });
        hazard_stripes(house, x, foot - 16, 18, 12, 200);
    }
    house.box(middle - 74, 36, 148, 4, with_alpha(ink, 130));
    house.each(middle - 80, 4, 160, 32, [&](int x, int y) {
        return concrete(x, y, y < 14 ? 5.2 : y == 14 ? 5.9 : y > 33 ? 2.5 : 4.1);
    });
    streaks(house, middle - 80, 15, 160, 20, moss[1], 0.4, 70);
    streaks(house, 0, 40, 220, 46, rust[2], 0.4, 71);
    house.each(middle - 80, 4, 160, 16,
        [&](int x, int y) { return clouds(x, y, 14, 72) > 0.3 + y * 0.022 ? moss[3 + (speck(x / 2, y, 73) < 0.3)] : clear; });
    canvas name = picture({}, R"(
#...#..##..###..#...#..##...###.###
##.##.#..#.#..#.#...#.#..#.#.....#.
#.#.#.#..#.###..#...#.####..##...#.
#...#.#..#.#.#...#.#..#..#....#..#.
#...#..##..#..#...#...#..#.###...#.
)")
                      .scaled(3);
    house.draw(name, middle - 51, 18);
    name.silhouette(linen[5]);
    house.draw(name, middle - 52, 17);
    for (const int x : {middle - 76, middle + 60}) {  // loopholes
        house.box(x, 66, 16, 5, ink);
        house.box(x - 1, 71, 18, 1, stone[5]);
    }
    crack(house, middle + 70, 16, 1.7, 60, stone[1], 74);
    crack(house, middle - 66, 40, 1.9, 34, stone[1], 75);
    house.outline(stone[0]);
    c.draw(house, gate - middle, cliff_foot - foot);
    passage(c);
}

}

canvas tunnel(bool near_half)
{
    constexpr int far_pillar = 6, span = 44, far_foot = 92, depth = 68, wall = 76;
    canvas c(104, 176, 76);
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double along = double(x - far_pillar) / span, up = far_foot + depth * std::min(along, 1.0) - y;
        if (along < 0 || up < -6 * hills(x, 0, 6, 77) * (along > 1) || y < 14 - x * 0.5 + 8 * hills(x, 0, 9, 77))
            return clear;
        if (up > wall + 5 || (along > 1.25 && up > wall - 26 * clouds(x, 0, 16, 78)))
            return up < wall + 9 + 5 * speck(x / 2, y / 2, 78) ? moss[2 + (speck(x / 2, y, 79) < 0.5)] : treetop_at(x, y).colour;
        if (along > 1.25)
            return crag(x, y, stone, up / 50 - 1, 79);
        if (up > wall)
            return stone[5];
        if (along > 1)
            return mix(stone[int(up) % 10 ? 3 : 2], khaki[3], 0.3);
        const double arch = std::hypot((along - 0.5) / 0.36, std::max(0.0, up - 38) / 24);
        if (arch < 1)
            return near_half ? with_alpha(ink, int(255 * std::clamp((along - 0.4) * 2.6, 0.0, 1.0))) : ink;
        if (near_half && along < 0.5 && up < 56)
            return clear;
        if (arch < 1.22)
            return int(up / 6) % 2 ? brass[4] : stone[1];
        return mix(stone[int(up) % 10 ? 4 : 3], clouds(x, y, 10, 80) > 0.58 ? moss[3] : khaki[4], 0.4);
    });
    return c;
}

void paint_yard(canvas& c)
{
    c.each(left, yard_begins, width, bottom - yard_begins, ground);
    track(c);
    tufts(c);
    cliff(c);
    gatehouse(c);
    c.draw(tunnel(false), 888, 1184);
    // Beyond the wire the wood is dark.
    c.each(left, cliff_foot, width, bottom - cliff_foot, [](int x, int y) {
        const double beyond = std::max({420 - x, x - 944, y - 1444}) + 24 * (clouds(x, y, 14, 81) - 0.5);
        return with_alpha(pine[0], 60 * std::clamp(int(beyond / 7), 0, 3));
    });
}

}
