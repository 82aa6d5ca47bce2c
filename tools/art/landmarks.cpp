/*
 * Paints the landmarks that stand on the row `valley`, from far to near, so that each layer covers
 * what is behind it. A tones object turns the mood and a nearness into the few colours of a layer,
 * and the helpers draw with those. Where a fire, flare or crystal should light one layer alone,
 * the scene draws that layer on a canvas of its own, lights it and then copies it over, with mist
 * or glow laid between the copies. Scenes return their lights with place and colour; an empty list
 * means that nothing shines.
 */
#include "landmarks.h"

#include "backlight.h"
#include "flames.h"
#include "growth.h"

#include <algorithm>
#include <tuple>

namespace {

// The nearer, the darker; `near` goes from 0 to 1. Little `contrast` makes a silhouette.
struct tones {
    // Members are set in the order of their declaration, so `face` must stay first and `plane`
    // after `lit`: the others are mixed from them. With contrast 0 all of them equal `face`; with
    // near 1 `face` is already m.dark and the shade can't get any darker.
    tones(const mood& m, double near, double contrast = 1)
        : face(mix(m.haze, m.dark, near)), lit(mix(face, m.rim, 0.5 * contrast)), shade(mix(face, m.dark, 0.4 * contrast)),
          gap(mix(face, m.dark, 0.7 * contrast))
    {
    }
    rgba face, lit, shade, gap;
    rgba plane = mix(face, lit, 0.54);  // a whole wall that the light grazes
};

// A wall with its lit left edge and its coping, and a side in the shade.
void block(canvas& c, const tones& t, int x, int width, int height, int side)
{
    const int top = valley - height;
    c.box(x, top, width, height, t.face);
    c.box(x + width - side, top, side, height, t.shade);
    c.box(x, top, 1, height, t.lit);
    c.box(x, top, width - side, 1, t.lit);
}

// Bough by bough, each side by itself: no two are alike, and light lies only on some of them.
void great_fir(canvas& c, const tones& t, int x, int foot, int height)
{
    const int top = foot - height;
    for (const int side : {1, -1}) {
        double down = 2 + 3 * speck(x, side, 31);
        for (int i = 0; down < height - 4; ++i) {
            // About one bough in seven is stunted. In a tree of 100 px, a bough halfway down with
            // fate 0.5 gets a reach of 10.9, so 11 columns, and a thickness of 7.5.
            const double fate = speck(i, side, std::uint32_t(x)), way = down / height;
            const double reach = (2 + way * height * 0.19) * (fate < 0.14 ? 0.45 : 0.7 + 0.5 * fate), thick = 4 + way * 7;
            const double sag = thick * (0.5 + 0.6 * speck(i, side, 32));
            for (int out = 0; out < reach; ++out) {
                const double along = out / reach, upper = down + sag * along * along;
                // Depth shrinks towards the tip but never below one pixel, and the square in
                // `upper` lets the tip hang more than the middle.
                const int y = top + int(upper), deep = int((thick * 1.5 + 3 * speck(out, i, 33)) * (1 - along) + 1.5);
                c.box(x + side * out, y, 1, deep, side < 0 ? t.face : t.shade);
                if (side < 0 && along > 0.45 + 0.5 * speck(i, x, 34) && speck(out, i, 36) < 0.8)
                    c.box(x - out, y, 1, 1 + int(2 * speck(out, i, 37)), mix(t.face, t.lit, 0.3 + 0.35 * along));
            }
            // The next bough starts at most 1.2 times the thickness lower, while each is at least
            // 1.5 times as deep at the trunk. So no sky shows through beside the trunk.
            down += thick * (0.7 + 0.5 * speck(i, side, 35));
        }
    }
    c.box(x, top, 1, height, t.face);
}

// Mist that lies between one row of trees or houses and the next.
void lay_mist(canvas& c, const mood& m, int top, std::uint32_t seed)
{
    const rgba colour = mix(m.haze, m.sky[3], 0.2);
    c.each(350, top, wide - 350, valley - top, [&](int x, int y) {
        // The noise runs 7 and 5 times faster down than across, which draws it out into flat
        // streaks. Mist thickens with the square of the depth and fades in over the 60 columns
        // from 350 on. Alpha moves in steps of 28: halfway down, with a streak of 0.8, the product
        // is 0.3, so the step is 1 and alpha 28.
        const double deep = double(y - top) / (valley - top),
                     streak = hills(x, y * 7, 60, seed) + 0.4 * hills(x, y * 5, 17, seed);
        return with_alpha(colour, 28 * int(6 * std::min(1.0, deep * deep * (0.4 + streak) * std::min(1.0, (x - 350) / 60.0))));
    });
}

void chimney(canvas& c, const tones& t, const mood& m, int x, int height)
{
    const rgba paint_coat = mix(crimson[4], m.dark, 0.35);
    for (int up = 0; up < height; ++up) {
        // The stack tapers: one of 126 px is 7 px to each side at the ground and 4 at the top.
        // Painted bands lie 1 to 6, 14 to 20 and 28 to 29 rows below the top.
        const int half = 4 + (height - up) / 40, y = valley - up;
        const bool band = up > height - 30 && (height - up) / 7 % 2 == 0;
        c.box(x - half, y, 2 * half, 1, band ? mix(t.face, paint_coat, 0.6) : t.face);
        c.box(x - half, y, 1, 1, t.lit);
        c.box(x + half - 4, y, 4, 1, t.shade);
    }
    c.box(x - 5, valley - height, 10, 2, t.gap);
}

// It rises, and the wind takes it aside.
void steam(canvas& c, const mood& m, spot foot, double rise, double drift, double size, spot light)
{
    std::vector<clump> lumps;
    // The path bends as the square of `up`, so its sideways speed is at most twice the drift.
    // Dividing by that speed keeps lumps about half a `size` apart: with rise 118, drift -26 and
    // size 17 there are 16 of them.
    for (double up = 0; up < 1; up += std::max(4.0, size * 0.5) / std::hypot(rise, 2 * drift)) {
        const double half = size * (0.35 + up) * (0.65 + 0.7 * speck(int(up * 60), int(foot.x), 64));
        // Taking off sin(foot.x) puts the first lump straight over the foot, whatever its x.
        lumps.push_back({foot.x + drift * up * up + size * 0.6 * (std::sin(up * 8 + foot.x) - std::sin(foot.x)),
            foot.y - rise * up, half, half * 0.85});
    }
    const rgba body = mix(m.sky[1], m.haze, 0.55);
    billows(c, lumps, light, {mix(body, m.dark, 0.2), body, mix(body, m.sky[3], 0.2), mix(body, m.sky[4], 0.4)});
}

// It widens, and dissolves in wisps that lie along the wind.
void smoke(canvas& c, const mood& m, spot foot, double rise, double drift, double size)
{
    const rgba body = mix(m.sky[1], m.haze, 0.65);
    c.each(0, int(foot.y - rise), wide, int(rise), [&](int x, int y) {
        // `across` is the distance from the bent middle line, measured in half widths. For size 9
        // and drift -30, halfway up the line has moved 10.6 px left and the half width is 15.5.
        // The sway is 0 at both ends, so the smoke leaves its source without a jump.
        const double up = (foot.y - y) / rise, sway = size * 0.5 * std::sin(up * 9) * (1 - up);
        const double across = (x - foot.x - drift * std::pow(up, 1.5) - sway) / (size * (0.22 + 3 * up));
        const double strand =
            hills(across * 40 + 90, y * 0.4 + across * 9, 9, 67) + 0.5 * hills(across * 40 + 90, y, 6, 68) - 0.75;
        // Noise counts for more the higher it gets, which tears the column into strands, and the
        // last terms thin it out to nothing at the top. The result becomes one of four alphas,
        // from 57 to 228.
        const double thick = (0.9 - 1.5 * across * across + (0.2 + 1.2 * up) * strand) * (1.15 - 1.15 * up) - 0.3 * up * up;
        const bool lit = across + 0.5 * strand < -0.2;
        return std::abs(across) > 1 || thick < 0.1
            ? clear
            : with_alpha(mix(body, m.sky[lit ? 4 : 3], lit ? 0.3 : 0.1), 57 * std::min(4, int(0.6 + thick * 6.5)));
    });
}

// A tall vessel with galleries around it, and a pipe that runs down its side.
void vessel(canvas& c, const tones& t, int x, int half, int height)
{
    const int top = valley - height;
    c.disk(x, top, half, half * 0.7, t.face);
    c.box(x - half, top, 2 * half, height, t.face);
    c.box(x + half / 3, top, half - half / 3, height, t.shade);
    c.box(x - half, top, 1, height, t.lit);
    c.box(x + half + 2, top + 6, 1, height - 6, t.face);
    c.box(x + half, top + 6, 3, 1, t.face);
    // Start and distance of the galleries depend on x, so neighbours don't line up: at x = 420
    // they begin 5 px down and repeat every 17, at 454 they begin at 11 and repeat every 21.
    for (int down = 5 + x % 7; down < height - 8; down += 17 + x % 5) {
        c.box(x - half - 2, top + down, 2 * half + 4, 1, t.gap);
        c.box(x - half - 2, top + down - 3, 1, 3, t.face);
        c.box(x + half + 1, top + down - 3, 1, 3, t.face);
    }
    c.box(x, top - half, 1, half, t.face);
}

void tank(canvas& c, const tones& t, int x, int half, int height)
{
    const int top = valley - height;
    c.disk(x, top + 1, half, 4, t.face);
    c.box(x - half, top, 2 * half, height, t.face);
    c.box(x + half / 2, top, half - half / 2, height, t.shade);
    c.box(x - half, top, 1, height, t.lit);
    for (int i = 0; i < height; ++i)  // stairs wind around it
        c.box(x - half / 2 + i * half / height, top + i, 2, 1, t.gap);
}

// A pipe in a lattice, with a burner on top.
void flare_stack(canvas& c, int x, int height, rgba colour)
{
    lattice_mast(c, x, valley, height, colour);
    c.box(x - 1, valley - height, 3, height, colour);
    c.box(x - 3, valley - height, 7, 3, colour);
}

// It shoots out of the burner, and widens above it.
void burning_gas(canvas& c, spot burner)
{
    canvas fire_above(wide, tall);
    flames(fire_above, burner.x, burner.y + 9, 16, 6, 16);
    c.each(0, 0, wide, tall, [&](int x, int y) {
        // The flames are drawn on a canvas apart and cut to a plume: 2 px to each side at its
        // foot, 9.8 at 9 px above it. Below the foot the root is held at 0, as it has no value for
        // negative numbers.
        const double up = burner.y + 9 - y, aside = std::abs(x + 0.5 - burner.x);
        return aside < 2 + 2.6 * std::sqrt(std::max(0.0, up)) ? fire_above.get(x, y) : clear;
    });
}

void red_lamp(canvas& c, int x, int y)
{
    fire_light(c, x + 1.0, y + 1.0, 12, crimson[5]);
    c.box(x, y, 2, 2, crimson[6]);
}

// Somebody who sits on a log and holds the hands to the fire.
void warms_himself(canvas& c, const mood& m, int x, int foot, bool faces_left)
{
    const canvas figure = picture(
        {{"k", mix(m.dark, fire[2], 0.2)}, {"b", mix(m.dark, wood[2], 0.5)}, {"o", mix(m.dark, fire[3], 0.55)}, {"f", fire[4]}},
        R"(
.....kkk......
....kkkko.....
....kkkkf.....
.....kkof.....
...kkkk.......
..kkkkkko.....
.kkkkkkkoof...
.kkkkkkkkkooff
.kkkkkk..kk...
.kkkkkkkkko...
.kkkkkkkkkkof.
..kkkkkkkkkof.
..........kof.
..bbbbbb..kof.
.bbbbbbbb.kkkf)");
    // The picture looks to the right, with its firelit pixels on that side, so mirroring turns the
    // light along with the figure.
    c.draw(figure, x - figure.width() / 2, foot - figure.height(), faces_left);
}

void tent(canvas& c, const tones& t, double x, double half, double height)
{
    constexpr double foot = valley;
    const double ridge = x - half * 0.2, end = x + half * 0.55;
    // The long side comes first, then the front over it, then the opening over the front; the
    // ridge lies left of the middle, so that the side shows.
    c.polygon({{x - half, foot}, {ridge, foot - height}, {end, foot - height + 2}, {x + half, foot}}, t.shade);
    c.polygon({{x - half, foot}, {ridge, foot - height}, {x + half * 0.3, foot}}, t.face);
    c.polygon({{x - half * 0.4, foot}, {ridge, foot - height * 0.75}, {x, foot}}, t.gap);
    c.line(x - half, foot - 1, ridge, foot - height, t.lit);
    c.line(ridge, foot - height, end, foot - height + 2, t.lit);
    c.box(int(x + half * 0.4), int(foot - height * 0.6), int(half * 0.2), int(height * 0.25), t.face);  // a patch
    c.line(x + half, foot, x + half + 5, foot + 2, t.gap);
}

int gable_of_flats(int width) { return width * 3 / 8; }

// The wall of a tower of flats, `down` from its roof: a gable in the light, and a front in the shade with rows of windows, of
// which very few are lit.
rgba wall_of_flats(const tones& t, int i, int down, int width, int seed)
{
    // `down` counts from the unbroken roof, which keeps windows in their rows where the top is
    // missing. Seed 7 gives storeys of 8 px and bays of 7. flats() works out the storey by the
    // same formula, and both must change together.
    const int gable = gable_of_flats(width), storey = 7 + seed % 3, bay = 5 + seed * 2 % 4, row = down % storey,
              column = (i - gable) % bay;
    if (i < gable) {
        const double stain = hills(i, down * 0.4, 5, std::uint32_t(seed));
        const bool stairs = (i == gable / 2 || i == gable / 2 - 1) && row > 2 && row < 6 && down > storey;
        return i == gable - 1 || stairs ? t.face : mix(t.face, t.plane, row == 0 ? 0.8 : stain > 0.7 ? 0.7 : 1);
    }
    const rgba wall = mix(t.shade, t.gap, 0.3);
    // The fate belongs to a whole bay and storey, so every pixel of a window gets the same colour.
    const double fate = speck((i - gable) / bay, down / storey, std::uint32_t(seed));
    if (row < 3 || row > 5 || column < 2 || column > bay - 2 || i > width - 3)
        return wall;
    return fate < 0.05 ? candle[5] : fate < 0.3 ? mix(wall, t.lit, 0.25) : t.gap;
}

// Its upper right has broken off by the share `ruin`, floor by floor: one sees into torn rooms, and steel sticks out of the
// walls.
void flats(canvas& c, const tones& t, int x, int width, int height, double ruin, int seed)
{
    const int storey = 7 + seed % 3;
    constexpr int wall = 6;
    const auto gone = [&](int i) {
        if (ruin == 0 || i < gable_of_flats(width))
            return 0;
        const int part = i / wall;
        // Damage is worked out for strips of 6 px and rounded to whole storeys. With ruin 0.45,
        // width 44, height 134 and seed 7, the strip at i = 40 has a `way` of 0.57 and loses 5 to
        // 7 storeys of 8 px. The gable is left whole.
        const double way = std::max(0.0, double(part * wall) / width - 0.25), uneven = 2.4 * speck(part, seed, 63) - 0.8;
        return std::max(0, int(ruin * height / storey * way * 1.4 + uneven)) * storey;
    };
    for (int i = 0; i < width; ++i) {
        // Where the strip to the left stands higher, the rows between the two heights show rooms
        // instead of sky. As both are multiples of a storey, the floors of the rooms meet those of
        // the wall.
        const int missing = gone(i), standing = std::min(missing, gone(i - wall));
        for (int down = standing; down < height; ++down) {
            const int row = down % storey;
            const rgba room = row == 0 ? t.lit : row == 1 ? t.face : mix(t.face, t.gap, 0.85);
            const bool stands = down >= missing, edge = i == 0 || down == missing;
            c.set(x + i, valley - height + down, !stands ? room : edge ? t.lit : wall_of_flats(t, i, down, width, seed));
        }
        if (missing > 0 && speck(i, seed, 64) < 0.3)
            c.box(x + i, valley - height + standing - 4, 1, 4, t.shade);
    }
}

// It sweeps over the lake, and ends above what one reads.
void beam_over_title(canvas& c, int tower)
{
    c.each(0, 0, tower, 34, [=](int x, int y) {
        // The axis climbs 0.23 px for each pixel away from the tower while the beam widens: at 100
        // px it is at row 9 and 8 px to each side. It leaves the top of the canvas after about 206
        // px, before the fading factor could turn negative at 220.
        const double far = tower - x, aside = std::abs(y - 32 + far * 0.23) / (1 + far * 0.07);
        return aside < 1 ? veil(lamp[6], 125, (1 - aside * aside) * (1 - far / 220), x, y) : clear;
    });
}

// A shell has taken its lantern. Over the broken wall one sees the inside of the far one.
void break_off(canvas& things, const mood& m, int tower)
{
    against_light(things, m, 0.42);
    const rgba edge = mix(linen[4], m.dark, 0.4), inside = mix(linen[1], m.dark, 0.72);
    things.erase(tower - 14, 0, 28, 50);
    constexpr spot near_top[] = {{-11, 90}, {-7, 81}, {-4, 85}, {1, 71}, {4, 75}, {8, 61}, {11, 63}},
                   far_top[] = {{-11, 80}, {-8, 75}, {-3, 72}, {-1, 67}, {4, 66}, {8, 61}, {11, 63}};
    // Follows the bent line to the segment that holds x and reads the height off it: x = 2 on the
    // near wall lies between 71 and 75 and gives 72. There is no check for the end of the list, so
    // x must stay within -11 and 11; the loop below asks for -11 to 10.
    const auto top_at = [](const spot* bend, int x) {
        while (bend[1].x < x)
            ++bend;
        return int(std::lround(bend->y + (bend[1].y - bend->y) * (x - bend->x) / (bend[1].x - bend->x)));
    };
    for (int i = -10; i < 11; ++i) {  // one sees the far side of its wall over the near one
        const int top = top_at(near_top, i), behind = top_at(far_top, i);
        things.erase(tower + i, 0, 1, top);
        if (!things.filled(tower + i, top))
            continue;
        // At x = 2 the far wall reaches up to row 66 and the near one to 72, so 6 rows of the
        // inside show. Where the far one is lower, the height is held at 0.
        things.box(tower + i, behind, 1, std::max(0, top - behind), inside);
        if (std::abs(top_at(near_top, i - 1) - top) < 3)  // the moon reaches what isn't steep
            things.box(tower + i, top, 1, 2, edge);
    }
}

void rocks(canvas& things, const tones& near, int tower)
{
    struct facet {
        double tone;  // from the shade to the light
        std::vector<spot> corners;
    };
    const facet facets[] = {
        {0.1, {{10, 0}, {18, 34}, {30, 30}, {44, 12}, {56, 0}}},
        {0.45, {{10, 0}, {2, 24}, {8, 42}, {18, 34}, {20, 12}}},
        {0.0, {{18, 34}, {24, 14}, {38, 0}, {10, 0}}},
        {0.6, {{-36, 0}, {-28, 20}, {-17, 31}, {-12, 12}, {-18, 0}}},
        {0.8, {{-28, 20}, {-17, 31}, {-8, 46}, {-6, 30}, {-12, 12}}},
        {0.35, {{-17, 0}, {-12, 12}, {-6, 30}, {4, 20}, {8, 0}}},
        {0.55, {{-6, 30}, {-8, 46}, {8, 42}, {12, 26}, {4, 20}}},
        {0.15, {{8, 0}, {4, 20}, {12, 26}, {24, 16}, {28, 0}}},
        {0.65, {{-54, 0}, {-46, 11}, {-36, 14}, {-30, 0}}},
        {0.25, {{-36, 14}, {-28, 8}, {-22, 0}, {-32, 0}}},
        {0.4, {{34, 0}, {40, 10}, {48, 12}, {50, 0}}},
    };
    // Corners are given from the foot of the tower, with y upwards, and are turned round here. In
    // facets lighter than 0.4 the second and third corner must be the edge that catches the light,
    // as the line is drawn between them.
    for (const facet& one : facets) {
        std::vector<spot> corners;
        for (const spot& corner : one.corners)
            corners.push_back({tower + corner.x, valley + 1 - corner.y});
        things.polygon(corners, mix(near.gap, mix(near.face, near.lit, 0.35), one.tone));
        if (one.tone > 0.4)
            things.line(corners[1].x, corners[1].y, corners[2].x, corners[2].y, near.lit);
    }
}

void torn_hall(canvas& front, const tones& near, int hall, int breach, double glow)
{
    block(front, near, hall, 96, 60, 8);
    block(front, near, hall + 76, 40, 74, 8);
    for (int y = 0; y < 2; ++y)
        for (int i = hall + 4; i < hall + 92; i += 9)
            front.box(i, valley - 48 + 22 * y, 5, 12, near.gap);
    // Called twice: first one pixel wider on each side in a light violet, then at its true size in
    // the dark, which leaves a glowing rim.
    const auto hole = [&](int more, rgba colour) {  // from the ground to the roof, with edges as concrete breaks
        std::vector<spot> edge;
        for (const spot& one : {spot{-22, 0}, {-19, 9}, {-25, 15}, {-21, 27}, {-28, 36}, {-24, 45}, {-32, 54}, {-30, 64},
                 {31, 64}, {33, 55}, {26, 49}, {29, 38}, {22, 30}, {25, 18}, {19, 11}, {23, 0}})
            edge.push_back({breach + one.x + (one.x < 0 ? -more : more), valley - one.y});
        front.polygon(edge, colour);
    };
    flood(front, {double(breach), valley - 40}, glow, violet[3]);
    hole(1, mix(near.lit, violet[4], 0.35));
    hole(0, violet[0]);
    for (const int floor : {20, 41})  // its floors stick out into the hole
        for (const int side : {-1, 1})
            front.box(breach + side * 21 - 4, valley - floor, 9, 2, mix(near.face, violet[4], 0.3));
    // The hole is 64 px high and the hall only 60, so its fill also stands above the roof. Cutting
    // off the top 8 rows opens the roof to what lies behind, and must come after the fills.
    front.erase(breach - 31, valley - 64, 64, 8);
}

// What is left of the broken wall, lit by what stands in it.
void fallen_wall(canvas& c, const mood& m, int middle, rgba light)
{
    struct lying {
        int x, up, half, high;
    };
    canvas heap(wide, tall);
    for (const lying& one : {lying{-10, 9, 7, 5}, {9, 10, 8, 5}, {-21, 6, 8, 5}, {22, 6, 7, 6}, {-1, 5, 8, 5}, {-33, 2, 6, 4},
             {-13, 2, 8, 4}, {11, 2, 9, 5}, {32, 2, 8, 4}, {42, 1, 4, 3}})
        broken_stone(heap, m, {double(middle + one.x), double(valley - one.up)}, one.half, one.high, one.x < 0 ? 1 : -1);
    // On their own canvas the stones can be lit without touching the crystals and the hall that
    // are already on `c`.
    against_light(heap, m, 0.72);
    shine_on(heap, {double(middle), valley - 22.0}, 58, light);
    c.draw(heap, 0, 0);
}

}

void firs(canvas& c, const mood& m, double near, int foot, int height)
{
    for (int x = -6, i = 0; x < wide + 10; ++i) {  // some stand together, with gaps between
        const double fate = speck(i, foot, 38);
        great_fir(c, tones(m, near), x, foot + int(6 * speck(i, foot, 39)), int(height * (0.45 + 0.75 * speck(i, foot, 40))));
        // With height 60 the next tree comes after 12 px in one half of the cases, else after 36
        // to 51.
        x += int(height * (fate < 0.5 ? 0.2 : 0.35 + 0.5 * fate));
    }
}

lights_over_water great_firs(canvas& c, const mood& m, bool)
{
    struct tree {
        int x, height;
    };
    const std::vector<tree> rows[] = {{{362, 50}, {376, 74}, {392, 88}, {412, 104}, {436, 92}, {452, 120}, {474, 108}},
        {{370, 44}, {386, 70}, {406, 118}, {440, 132}, {466, 96}}, {{396, 58}, {424, 162}, {456, 116}, {478, 140}}};
    double near = 0.02;
    for (const auto& row : rows) {
        for (const auto& [x, height] : row)
            great_fir(c, tones(m, near), x, valley, height);
        // Nearness goes 0.02, 0.34, 0.66. Mist follows the first two rows, starting lower the
        // second time; after the last, 0.98 is too near and no mist covers the front trees.
        near += 0.32;
        if (near < 0.9)
            lay_mist(c, m, valley - 70 + int(near * 40), std::uint32_t(near * 100));
    }
    return {};
}

lights_over_water camp_of_tents(canvas& c, const mood& m, bool night)
{
    const tones far(m, 0.25), near(m, 0.46);
    constexpr int hearth = 420, foot = valley - 5;
    canvas camp(wide, tall);
    smoke(c, m, {hearth, foot - 13}, 130, -30, 9);
    lattice_mast(camp, 446, valley, 150, mix(far.face, m.dark, 0.5));
    red_lamp(c, 445, valley - 153);
    tent(camp, far, 458, 26, 32);
    tent(camp, far, 366, 14, 17);
    tent(camp, near, 388, 22, 25);
    // Firelight is put on the tents before they are copied, and the glow goes onto `c` before
    // them, so it shines from behind. The sitters and the flames come last, in front of it all.
    shine_on(camp, {hearth, foot - 6}, 84, fire[4]);
    fire_light(c, hearth, foot - 8, 60, fire[4]);
    c.draw(camp, 0, 0);
    for (const int side : {-1, 1})
        warms_himself(c, m, hearth + side * 17, foot + 4, side > 0);
    flames(c, hearth, foot + 3, night ? 8 : 10);
    return {{hearth, 9, fire[4]}, {446, 1, crimson[4]}};
}

// Planes of haze, one behind the other; the flare burns day and night and is the only light.
lights_over_water smoking_works(canvas& c, const mood& m, bool night)
{
    constexpr spot flare{396, valley - 142};
    const tones planes[] = {{m, night ? 0.3 : 0.06, 0.3}, {m, night ? 0.56 : 0.34, 0.36}, {m, night ? 0.8 : 0.62, 0.4}};
    canvas far(wide, tall), mid(wide, tall), near(wide, tall);
    for (const auto& [x, half, height] : {std::tuple{420, 6, 66}, {440, 5, 108}, {454, 7, 92}, {474, 6, 120}})
        vessel(far, planes[0], x, half, height);
    c.draw(far, 0, 0);
    lay_mist(c, m, valley - 70, 14);
    smoke(c, m, {flare.x + 1, flare.y - 9}, 62, -14, 8);
    fire_light(c, flare.x, flare.y, night ? 44 : 54, fire[4]);
    burning_gas(c, flare);
    // The burner's top ends up 8 rows below `flare`, and the gas starts 9 below it. Since this
    // layer is copied after the gas was drawn, the burner hides the foot of the flame.
    flare_stack(mid, int(flare.x), valley - int(flare.y) - 8, planes[1].face);
    for (const auto& [x, half, height] : {std::tuple{416, 5, 52}, {430, 7, 84}, {463, 9, 72}})
        vessel(mid, planes[1], x, half, height);
    shine_on(mid, flare, 96, fire[4]);
    c.draw(mid, 0, 0);
    lay_mist(c, m, valley - 44, 15);
    for (const auto& [x, half, height] : {std::tuple{376, 12, 20}, {446, 17, 30}, {480, 14, 24}})
        tank(near, planes[2], x, half, height);
    for (const int up : {13, 17})  // pipes from one to the next
        near.box(388, valley - up, 44, 2, up == 13 ? planes[2].shade : planes[2].face);
    for (const int x : {394, 408, 422})
        near.box(x, valley - 17, 2, 17, planes[2].face);
    c.draw(near, 0, 0);
    return {{flare.x, 7, fire[4]}};
}

// It lies in ruins after a death.
lights_over_water lighthouse_rock(canvas& c, const mood& m, bool night)
{
    constexpr int tower = 418;
    const tones near(m, 0.5);
    canvas things(wide, tall);
    lighthouse(things, m, tower);
    // Glow and beam go onto `c` and thus lie behind the tower, which is copied later. The rocks
    // are added after the lantern was broken off, so they cover the foot in both cases.
    if (night) {
        break_off(things, m, tower);
    } else {
        fire_light(c, tower, 33, 36, lamp[6]);
        beam_over_title(c, tower);
    }
    rocks(things, near, tower);
    c.draw(things, 0, 0);
    return night ? lights_over_water{} : lights_over_water{{tower, 7, lamp[6]}};
}

lights_over_water tower_blocks(canvas& c, const mood& m, bool night)
{
    const auto away = [&](double near) {
        if (!night)
            return tones(m, near);
        // Moonlight narrows the range: 0.12 becomes 0.22 and 0.56 becomes 0.44. `plane` was
        // already mixed when the object was made, so it has to be set again to get duller.
        tones moonlit(m, 0.16 + 0.5 * near, 0.7);
        moonlit.plane = mix(moonlit.face, moonlit.lit, 0.4);
        return moonlit;
    };
    const tones far = away(0.12), mid = away(0.34), near = away(0.56);
    flats(c, far, 366, 32, 92, 0.2, 5);
    flats(c, far, 444, 36, 158, 0, 6);
    lay_mist(c, m, valley - 60, 9);
    flats(c, mid, 396, 44, 134, 0.45, 7);
    lay_mist(c, m, valley - 44, 12);
    flats(c, near, 434, 50, 88, 0.35, 8);
    // The mast stands on the tallest block, whose roof is at valley - 158. It can be drawn this
    // late because the nearer blocks don't reach so high.
    c.box(460, valley - 172, 2, 15, mix(far.face, m.rim, 0.3));
    for (const int side : {-1, 1})
        c.line(460.5 + side * 6, valley - 158, 460.5 + side, valley - 168, mix(far.face, m.rim, 0.15));
    red_lamp(c, 460, valley - 174);
    return {{462, 2, crimson[4]}};
}

// Crystal has broken through the roof and lights all around it.
lights_over_water power_plant(canvas& c, const mood& m, bool night)
{
    const ramp colours = faded(crystal_in_haze(m, 0), amethyst, night ? 0.2 : 0.3);
    const tones far(m, night ? 0.44 : 0.3), near(m, night ? 0.58 : 0.56);
    constexpr int hall = 360, breach = hall + 46;
    constexpr spot heart{breach, valley - 50};
    canvas above(wide, tall), behind(wide, tall), front(wide, tall);
    // Steam starts 6 px below the rim of the cooling tower, which is drawn on a later layer and
    // hides its lower end.
    steam(above, m, {454, valley - 98}, 118, -26, 17, heart);
    flood(above, heart, night ? 110 : 150, violet[4], 0.5);
    c.draw(above, 0, 0);
    cooling_tower(behind, 458, valley, 104, far.face, far.lit);
    chimney(behind, far, m, hall + 12, 126);
    // Each layer gets its own flood from the same heart before it is copied, so a layer can be lit
    // more or less strongly than the one behind it.
    flood(behind, heart, night ? 80 : 110, violet[4]);
    fire_light(c, heart.x, heart.y, night ? 64 : 84, violet[4]);
    c.draw(behind, 0, 0);
    torn_hall(front, near, hall, breach, night ? 50 : 70);
    c.draw(front, 0, 0);
    canvas shards(wide, tall);
    struct shard {
        int aside, height, width, lean;
    };
    // Crystals stand 6 px above the ground line, and the fallen wall is drawn after them to cover
    // their feet.
    for (const shard& one : {shard{8, 61, 9, 16}, {-8, 44, 8, -18}, {-2, 84, 12, -6}, {12, 33, 7, 20}, {5, 48, 8, 5},
             {-13, 24, 6, -15}, {-6, 29, 7, -3}})
        crystal(shards, breach + one.aside, valley - 6, one.height, one.width, one.lean, colours, 0.4);
    c.draw(shards, 0, 0);
    fallen_wall(c, m, breach, violet[4]);
    return {{breach, 16, colours[3]}};
}
