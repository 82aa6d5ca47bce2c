#include "landmarks.h"

#include "backlight.h"
#include "growth.h"

#include <tuple>

namespace {

constexpr spot from_the_left{-200, 90};

// The nearer, the darker; `near` goes from 0 to 1.
struct tones {
    tones(const mood& m, double near)
        : face(mix(m.haze, m.dark, near)), lit(mix(face, m.rim, 0.5)), shade(mix(face, m.dark, 0.4)), gap(mix(face, m.dark, 0.7))
    {
    }
    rgba face, lit, shade, gap;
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

void great_fir(canvas& c, const tones& t, int x, int height)
{
    double tier_top = 0, tier = 7;
    for (int down = 0, i = 0; down < height; ++down) {
        if (down >= tier_top + tier) {
            tier_top += tier;
            tier += 0.9;
            ++i;
        }
        const double part = (down - tier_top + 1) / tier, way = double(down) / height;
        const auto reach = [&](int side) {
            return int((1 + way * height * 0.2) * (0.35 + 0.65 * part * part) * (0.65 + 0.5 * speck(i, side, std::uint32_t(x))));
        };
        const int left = reach(0), right = reach(1), y = valley - height + down;
        c.box(x - left, y, left + right + 1, 1, t.face);
        c.box(x + 1 - int(right * part * 0.5), y, right + int(right * part * 0.5), 1, t.shade);
        if (part < 0.85)
            c.box(x - left, y, 1 + (part > 0.5), 1, t.lit);
    }
}

// Mist that lies between one row of trees or houses and the next.
void mist(canvas& c, const mood& m, int top, std::uint32_t seed)
{
    const rgba colour = mix(m.haze, m.sky[3], 0.45);
    c.each(350, top, wide - 350, valley - top, [&](int x, int y) {
        const double thick =
            hills(x, y * 4, 34, seed) + 0.75 * (y - top) / (valley - top) - 0.5 * std::max(0.0, 1 - (x - 350) / 40.0);
        return with_alpha(colour, thick > 0.95 ? 150 : thick > 0.7 ? 80 : 0);
    });
}

void chimney(canvas& c, const tones& t, const mood& m, int x, int height)
{
    const rgba paint_coat = mix(crimson[4], m.dark, 0.35);
    for (int up = 0; up < height; ++up) {
        const int half = 4 + (height - up) / 40, y = valley - up;
        const bool band = up > height - 30 && (height - up) / 7 % 2 == 0;
        c.box(x - half, y, 2 * half, 1, band ? mix(t.face, paint_coat, 0.6) : t.face);
        c.box(x - half, y, 1, 1, t.lit);
        c.box(x + half - 4, y, 4, 1, t.shade);
    }
    c.box(x - 5, valley - height, 10, 2, t.gap);
}

// It rises, and the wind takes it to the right.
void plume(canvas& c, const mood& m, spot foot, double rise, double drift, double size, spot light = from_the_left)
{
    std::vector<clump> lumps;
    for (double up = 0; up < 1; up += std::max(4.0, size * 0.5) / rise) {
        const double half =
            size * (0.35 + up) * (0.65 + 0.7 * speck(int(up * 60), int(foot.x), 64)) * std::min(1.0, 3.5 * (1.05 - up));
        lumps.push_back({foot.x + drift * up * up + size * 0.6 * (std::sin(up * 8 + foot.x) - std::sin(foot.x)),
            foot.y - rise * up, half, half * 0.85});
    }
    const rgba body = mix(m.sky[1], m.haze, 0.55);
    billows(c, lumps, light, {mix(body, m.dark, 0.2), body, mix(body, m.sky[3], 0.2), mix(body, m.sky[4], 0.4)});
}

void red_lamp(canvas& c, int x, int y)
{
    fire_light(c, x + 1.0, y + 1.0, 12, crimson[5]);
    c.box(x, y, 2, 2, crimson[6]);
}

void tent(canvas& c, const tones& t, double x, double half, double height)
{
    constexpr double foot = valley;
    const double ridge = x - half * 0.2, end = x + half * 0.55;
    c.polygon({{x - half, foot}, {ridge, foot - height}, {end, foot - height + 2}, {x + half, foot}}, t.shade);
    c.polygon({{x - half, foot}, {ridge, foot - height}, {x + half * 0.3, foot}}, t.face);
    c.polygon({{x - half * 0.4, foot}, {ridge, foot - height * 0.75}, {x, foot}}, t.gap);
    c.line(x - half, foot - 1, ridge, foot - height, t.lit);
    c.line(ridge, foot - height, end, foot - height + 2, t.lit);
    c.box(int(x + half * 0.4), int(foot - height * 0.6), int(half * 0.2), int(height * 0.25), t.face);  // a patch
    c.line(x + half, foot, x + half + 5, foot + 2, t.gap);
}

// The front of a tower of flats, `down` from its roof: floors, rows of balconies, and panes of which very few are lit.
rgba front_of_flats(const tones& t, int i, int down, int width, int seed)
{
    const int storey = 7 + seed % 3, bay = 5 + seed * 2 % 4, row = down % storey, column = i % bay;
    const double fate = speck(i / bay, down / storey, std::uint32_t(seed));
    if (i > width - 7)
        return t.shade;
    if (row > 4 && speck(i / bay, seed, 70) < 0.3)
        return mix(t.face, t.lit, row == 5 ? 0.4 : 0.12);
    if (row < 3 || row > 6 || column < 2 || column > bay - 2 || i > width - 9 || fate > 0.95)
        return mix(t.face, t.shade, fate > 0.9 ? 0.5 : row == 0 ? 0.35 : 0);
    return fate < 0.035 ? candle[5] : fate < 0.16 ? mix(t.face, t.lit, 0.35) : mix(t.face, t.gap, fate < 0.6 ? 0.55 : 0.9);
}

// Its upper right has broken off by the share `ruin`: floors stick out, and one sees into dark rooms.
void flats(canvas& c, const tones& t, int x, int width, int height, double ruin, int seed)
{
    const int storey = 7 + seed % 3;
    for (int i = 0; i < width; ++i) {
        const double way = std::max(0.0, double(i) / width - 0.3), uneven = ruin > 0 ? 12 * (hills(i, seed, 5, 63) - 0.4) : 0;
        const double broken = ruin * height * way * 1.4 + uneven;
        for (int down = 0; down < height; ++down) {
            const int row = down % storey;
            const double above = broken - down, torn = 3 + 12 * speck(down / storey, seed, 65);
            const rgba room = row == 0 ? t.lit : row == 1 ? t.face : mix(t.face, t.gap, 0.8);
            if (above <= 0)
                c.set(x + i, valley - height + down, i == 0 || above > -1 ? t.lit : front_of_flats(t, i, down, width, seed));
            else if (above < torn * (row < 2 ? 1 : 0.5))
                c.set(x + i, valley - height + down, room);
        }
    }
}

// Letters of neon tubes, 15 px high. One is dead, and the last hangs from one screw.
void neon_sign(canvas& c, int x, int y, rgba dead)
{
    const auto tube = [&](std::initializer_list<spot> bends, rgba glass, rgba gas) {
        for (const auto& [thick, colour] : {std::pair{3, glass}, {1, gas}})
            for (const spot* bend = bends.begin(); bend + 1 != bends.end(); ++bend)
                c.line(x + bend->x, y + bend->y, x + bend[1].x, y + bend[1].y, colour, thick);
    };
    tube({{0, 14}, {0, 0}, {6, 8}, {12, 0}, {12, 14}}, crimson[4], crimson[6]);
    tube({{19, 14}, {24, 0}, {29, 14}}, crimson[4], crimson[6]);
    tube({{21, 9}, {27, 9}}, crimson[4], crimson[6]);
    tube({{36, 0}, {36, 14}, {43, 14}}, dead, dead);
    tube({{53, 1}, {50, 15}, {57, 17}}, crimson[4], crimson[6]);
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
            great_fir(c, tones(m, near), x, height);
        near += 0.32;
        if (near < 0.9)
            mist(c, m, valley - 70 + int(near * 40), std::uint32_t(near * 100));
    }
    return {};
}

lights_over_water camp_of_tents(canvas& c, const mood& m, bool night)
{
    const tones far(m, 0.25), near(m, 0.46);
    constexpr int hearth = 420, foot = valley - 5;
    canvas camp(wide, tall);
    plume(camp, m, {hearth, foot - 13}, 120, 46, 6);
    lattice_mast(camp, 446, valley, 150, mix(far.face, m.dark, 0.5));
    red_lamp(c, 445, valley - 153);
    tent(camp, far, 458, 26, 32);
    tent(camp, far, 366, 14, 17);
    tent(camp, near, 388, 22, 25);
    shine_on(camp, {hearth, foot - 6}, 62, fire[4]);
    for (const int side : {-1, 1})
        wanderer(camp, hearth + side * 12, foot + 2, 20, m.dark, fire[5], false, side > 0);
    fire_light(c, hearth, foot - 8, 34, fire[4]);
    c.draw(camp, 0, 0);
    const double high = night ? 9 : 13;
    c.polygon({{hearth - 4.0, foot + 1.0}, {hearth + 1.0, foot - high}, {hearth + 4.0, foot + 1.0}}, fire[4]);
    c.polygon({{hearth - 2.0, foot + 1.0}, {hearth + 0.0, foot - high * 0.6}, {hearth + 2.0, foot + 1.0}}, fire[6]);
    return {{hearth, 6, fire[4]}, {446, 1, crimson[4]}};
}

lights_over_water smoking_works(canvas& c, const mood& m, bool night)
{
    const tones far(m, 0.22), near(m, 0.5);
    cooling_tower(c, 448, valley, 104, far.face, far.lit);
    for (const auto& [x, height] : {std::pair{386, 128}, {408, 154}}) {
        if (!night || x > 400)
            plume(c, m, {double(x), valley - height - 2.0}, 66, 90, 8);
        chimney(c, far, m, x, height);
        red_lamp(c, x - 1, valley - height + 14);
    }
    constexpr int tooth = 20;
    for (int i = 0; i < 6 * tooth; ++i) {  // halls whose roofs are like the teeth of a saw
        const int x = 362 + i, top = valley - 24 - (tooth - i % tooth) / 2, bay = i / 4;
        const bool lit = bay == 12 || bay == 13 || bay == 21;
        c.box(x, top, 1, valley - top, near.face);
        c.box(x, top, 1, 1, near.lit);
        if (i % tooth > 3 && i % tooth < 16 && i % 4)
            c.box(x, valley - 18, 1, 7, lit ? candle[5] : speck(bay, 0, 66) < 0.3 ? near.face : near.gap);
    }
    fire_light(c, 414, valley - 15, 16, candle[4]);
    return {{414, 4, candle[4]}, {447, 2, candle[4]}};
}

// Its lamp is out after a death.
lights_over_water lighthouse_rock(canvas& c, const mood& m, bool night)
{
    constexpr int tower = 418;
    const tones near(m, 0.5);
    canvas things(wide, tall);
    lighthouse(things, m, tower);
    if (night) {
        things.recolour(lamp[6], mix(m.haze, m.dark, 0.75));
        against_light(things, m, 0.42);
    } else {
        fire_light(c, tower, 33, 36, lamp[6]);
        lighthouse_beam(c, tower, 1);
    }
    struct rock {
        double left, peak, right;
        int height;
    };
    // Each has a lit and a dark face.
    for (const rock& one : {rock{-34, -6, 34, 46}, {-10, 14, 52, 40}, {-48, -26, 4, 26}, {-16, 10, 40, 20}}) {
        const double foot = valley + 1, top = valley - one.height;
        things.polygon(
            {{tower + one.left, foot}, {tower + one.peak - 5, top}, {tower + one.peak + 5, top + 2}, {tower + one.right, foot}},
            near.shade);
        things.polygon({{tower + one.left, foot}, {tower + one.peak - 5, top}, {tower + one.peak + 1, top + 1},
                           {tower + one.peak - 4, foot}},
            near.face);
        things.line(tower + one.left, foot - 1, tower + one.peak - 5, top, near.lit);
    }
    c.draw(things, 0, 0);
    return night ? lights_over_water{} : lights_over_water{{tower, 7, lamp[6]}};
}

lights_over_water empty_mall(canvas& c, const mood& m, bool)
{
    const tones far(m, 0.18), near(m, 0.5);
    flats(c, far, 380, 34, 92, 0, 3);
    flats(c, far, 430, 48, 118, 0.4, 4);
    constexpr int x = 364, top = valley - 52;
    canvas mall(wide, tall);
    block(mall, near, x, wide - x, 52, 0);
    for (int i = 0; i < 6; ++i) {  // shop windows, and a door that stands open
        const int left = x + 8 + i * 19;
        mall.box(left, top + 16, 16, 36, i == 1 || i == 4 ? m.dark : near.gap);
        mall.box(left, top + 16, 16, 1, near.lit);
        if (i == 1 || i == 4)
            continue;
        for (const int glint : {2, 7})
            mall.polygon({{left + glint + 2.0, top + 46.0}, {left + glint + 6.0, top + 19.0}, {left + glint + 8.0, top + 19.0},
                             {left + glint + 4.0, top + 46.0}},
                mix(near.gap, m.sky[3], 0.3));
        for (int board = 0; board < 3 && i % 2; ++board)
            mall.line(left - 1, top + 24 + board * 9, left + 16, top + 21 + board * 10, near.shade, 3);
    }
    mall.box(x + 16, top - 19, 80, 25, near.gap);
    mall.frame(x + 16, top - 19, 80, 25, near.shade);
    shine_on(mall, {x + 52, top - 2}, 56, crimson[4]);
    fire_light(c, x + 52, top - 4, 44, crimson[5]);
    c.draw(mall, 0, 0);
    neon_sign(c, x + 27, top - 14, mix(near.gap, crimson[3], 0.55));
    return {{x + 40, 12, crimson[4]}, {x + 74, 4, crimson[4]}};
}

lights_over_water tower_blocks(canvas& c, const mood& m, bool night)
{
    const double dark = night ? 0.22 : 0;
    const tones far(m, 0.12 + dark), mid(m, 0.34 + dark), near(m, 0.56 + dark);
    flats(c, far, 366, 32, 92, 0.2, 5);
    flats(c, far, 444, 36, 158, 0, 6);
    mist(c, m, valley - 60, 9);
    flats(c, mid, 396, 44, 134, 0.45, 7);
    mist(c, m, valley - 44, 12);
    flats(c, near, 434, 50, 88, 0.35, 8);
    c.box(461, valley - 172, 1, 14, far.shade);
    red_lamp(c, 460, valley - 174);
    return {{462, 2, crimson[4]}};
}

// Crystal has broken through the roof and lights all around it.
lights_over_water power_plant(canvas& c, const mood& m, bool)
{
    static constexpr ramp colours = faded(amethyst, violet, 0.45);
    const tones far(m, 0.3), near(m, 0.56);
    constexpr int hall = 364, breach = hall + 44;
    constexpr spot heart{breach, valley - 74};
    canvas behind(wide, tall), front(wide, tall);
    plume(behind, m, {454, valley - 98}, 96, 34, 17, heart);
    cooling_tower(behind, 458, valley, 104, far.face, far.lit);
    chimney(behind, far, m, hall + 12, 126);
    shine_on(behind, heart, 100, amethyst[4]);
    fire_light(c, heart.x, heart.y, 70, violet[5]);
    c.draw(behind, 0, 0);
    struct shard {
        int aside, height, width, lean;
    };
    for (const shard& one : {shard{-13, 62, 9, -12}, {14, 70, 10, 13}, {0, 100, 15, 2}})
        crystal(c, breach + one.aside, valley - 24, one.height, one.width, one.lean, colours, 0.4);
    block(front, near, hall, 92, 40, 8);
    block(front, near, hall + 66, 34, 58, 8);
    for (int i = 24; i < 64; ++i)  // the torn roof
        front.erase(hall + i, valley - 40, 1, 3 + int(9 * speck(i / 3, 0, 92)));
    for (int i = hall + 6; i < hall + 62; i += 9)
        front.box(i, valley - 24, 5, 12, near.gap);
    shine_on(front, {breach, valley - 46}, 64, amethyst[4]);
    c.draw(front, 0, 0);
    return {{breach, 10, amethyst[4]}};
}
