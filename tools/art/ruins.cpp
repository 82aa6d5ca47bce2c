/*
 * Draws ruins into a canvas: break_off cuts one end of a picture down to open rooms, and the other
 * entries paint a burnt-out shell, soot or a shell hole. break_off puts the place and seed of one
 * room into a small struct, clears its columns, and hands it in turn to the painters of wall,
 * floor, furniture and hanging slab. Damage comes mostly from noise over position and seed; only
 * the fallen beams draw random numbers from the canvas.
 */
#include "ruins.h"

#include "ironwork.h"
#include "masonry.h"
#include "storeys.h"
#include "weathering.h"

namespace {

// A room without a ceiling, from its far wall at `far` to the hole where its front was.
struct open_room {
    int x, far, front;
    std::uint32_t seed;
    // A question about the room has its own `kind`: 1 for the wallpaper, 2 for the boards, 4 for
    // the furniture, 5 and 6 for the slab. A new question needs a new number, or its answer goes
    // along with an old one. far_wall makes an index of six from the value, so it has to stay
    // below 1.
    double fate(int kind) const { return speck(x, kind, seed); }
};

constexpr ramp broken_wall = faded(stone, earth, 0.45);

rgba rubble_stone(int x, int y, std::uint32_t seed)
{
    // Chips of 3 x 2 pixels share one tone: 0.02 gives brick, 0.2 entry 4 of the ramp, 0.5 entry 3
    // and 0.9 entry 2.
    const double tone = speck(x / 3, y / 2, seed);
    return tone < 0.05 ? brick[3] : broken_wall[tone < 0.3 ? 4 : tone < 0.75 ? 3 : 2];
}

void far_wall(canvas& c, const open_room& at)
{
    static const ramp* papers[] = {&flesh, &paint, &brass, &blue, &olive, &linen};
    const ramp paper = faded(*papers[int(at.fate(1) * 6)], stone, 0.5);
    for (int i = at.x; i < at.x + ruined_room; ++i) {
        // The top breaks in steps two pixels wide. Noise of 0.3 gives 5 + 6 = 11 rows, while 0.8
        // is capped at 5 + 13 = 18.
        const int height = 5 + int(std::min(13.0, 22 * hills(i / 2, 0, 5, at.seed + 1))), from_left = i - at.x;
        for (int up = 1; up <= height; ++up) {
            const bool stairs = from_left > 17 && from_left < 25 && up < 14,
                       pattern = (from_left + up / 2 * 2) % 4 == 0 && up % 4 < 2;
            // The dark opening is asked first, so it also cuts through the broken top where the
            // wall is less than 14 rows high.
            c.set(i, at.far - up,
                stairs                 ? ink
                    : up == height     ? stone[5]
                    : up == height - 1 ? stone[3]
                    : up < 3           ? paper[1]
                                       : paper[pattern ? 4 : 3]);
        }
    }
}

void floor_and_rubble(canvas& c, const open_room& at)
{
    const ramp& boards = at.fate(2) < 0.5 ? wood : earth;
    for (int i = at.x; i < at.x + ruined_room; ++i) {
        const int edge = at.front - 2 - int(11 * hills(i / 2, 5, 4, at.seed + 2));
        c.each(i, at.far, 1, at.front - at.far, [&](int, int y) {
            if (i < at.x + 3)  // the wall to the next room
                return stone[i == at.x ? 5 : i == at.x + 1 ? 4 : 1];
            if (y >= edge)
                return i % 7 == 3 ? rust[4] : y == edge ? stone[5] : rubble_stone(i, y, at.seed);
            // Rubble gathers towards the front: at the far wall the noise alone has to pass 0.66,
            // near the front about 0.31 is enough. Between 0.62 and 0.66 the boards only darken,
            // which gives the heaps a shadow.
            const double heap = clouds(i, y, 16, at.seed + 3) + 0.35 * (y - at.far) / (at.front - at.far);
            const bool walls_shadow = i < at.x + 9 || y < at.far + 4;
            if (heap > 0.66)
                return mix(rubble_stone(i, y, at.seed), ink, walls_shadow ? 0.45 : 0);
            return mix(boards[y % 5 == 0 ? 2 : 3], ink, walls_shadow || heap > 0.62 ? 0.62 : 0.3);
        });
    }
}

void furniture(canvas& c, const open_room& at)
{
    const ramp cover = faded(crimson, stone, 0.35), sheet = faded(linen, stone, 0.3);
    const int x = at.x + 6, foot = at.far + 12;
    // From 0.65 upwards the room stays empty.
    const double fate = at.fate(4);
    if (fate < 0.25) {  // a wardrobe
        cuboid(c, x, foot, 10, 3, 15, wood, 4);
        c.box(x + 5, foot - 14, 1, 13, wood[1]);
    } else if (fate < 0.5) {  // a bed
        cuboid(c, x, foot + 8, 11, 15, 3, sheet);
        c.box(x, foot - 3, 11, 8, cover[3]);
    } else if (fate < 0.65) {  // a sofa
        cuboid(c, x - 1, foot, 15, 4, 8, cover, 4);
    }
}

// A piece of the floor hangs down over the front by its bars.
void hanging_slab(canvas& c, const open_room& at)
{
    // With its shadow the slab reaches from 5 to 27 pixels into the room, so it keeps within the
    // 28 that belong to it.
    const double x = at.x + 5, y = at.front, drop = 9 + 9 * at.fate(6);
    c.polygon({{x + 3, y}, {x + 19, y}, {x + 22, y + drop + 2}, {x + 6, y + drop + 2}}, with_alpha(ink, 120));
    c.polygon({{x, y - 3}, {x + 16, y - 2}, {x + 18, y + drop - 3}, {x + 3, y + drop}}, stone[4]);
    c.line(x, y - 3, x + 16, y - 2, stone[6]);
    c.line(x + 3, y + drop, x + 18, y + drop - 3, stone[1]);
    for (const int bar : {6, 11, 15})
        c.line(x + bar, y + drop - 2, x + bar + 1, y + drop + 3, rust[4]);
}

}

void break_off(canvas& c, int far, int eaves, int storeys, bool right)
{
    for (int i = storeys; i >= 0; --i) {  // the two outer rooms lie lowest, from there it goes up like stairs
        // With three storeys, i = 3, 2, 1, 0 drop by 1, 2, 3 and 3 storeys. Room 0 touches the
        // edge of the canvas.
        const int drop = std::min(storeys, storeys + 1 - i) * storey_height;
        const open_room room{
            right ? c.width() - (i + 1) * ruined_room : i * ruined_room, far + drop, eaves + drop, c.seed() + std::uint32_t(i)};
        // This has to come before the painting: it takes away the old storeys from the top of the
        // canvas down to the room's front, which would otherwise stand above the broken wall.
        c.erase(room.x, 0, ruined_room, room.front);
        far_wall(c, room);
        floor_and_rubble(c, room);
        furniture(c, room);
        if (room.fate(5) < 0.5)
            hanging_slab(c, room);
    }
}

void burnt_shell(canvas& c, int eaves, int far)
{
    const int w = c.width();
    for (int x = 0; x < w; ++x) {
        const int back = far + 6 + int(22 * hills(x / 2, 0, 7, c.seed() + 51)),
                  front_edge = eaves - int(9 * hills(x / 2, 4, 5, c.seed() + 52));
        const bool end_wall = x < 4 || x >= w - 4;
        c.each(x, 0, 1, eaves + 2, [&](int, int y) {
            if (y < back)
                return clear;
            if (y < back + 2 || (end_wall && x % 4 < 2))
                return brick[5];
            if (end_wall || y > front_edge)
                return brick[y == front_edge + 1 ? 5 : 3];
            if (y < back + 16)
                return bricks(brick, 6)(x, y);
            return clouds(x, y, 12, c.seed() + 53) > 0.55 ? wool[1] : ink;
        });
    }
    // Beams lean by up to 9 pixels, and these bounds keep their lower ends on the canvas.
    for (int x = 10; x + 16 < w; x += c.random_whole(12, 20)) {
        const int drop = c.random_whole(-9, 9);
        c.line(x, far + 34, x + drop, eaves - 3, wood[1], 3);
        c.line(x, far + 34, x + drop, eaves - 3, wood[2]);
    }
}

void soot_over_front(canvas& c, int eaves, int foot)
{
    c.each(0, eaves, c.width(), foot - eaves, [&](int x, int y) {
        // Dividing y by 2.5 draws the clouds out into upright streaks. Noise above 0.5 blackens
        // the front at the eaves, but at the foot it takes 0.75.
        const double soot = clouds(x, y / 2.5, 18, c.seed() + 54) - 0.25 * (y - eaves) / (foot - eaves);
        return soot > 0.5 ? with_alpha(ink, soot > 0.62 ? 170 : 110) : clear;
    });
}

void shell_hole(canvas& c, double x, double y, double half_width, double half_height, int storey)
{
    const int top = int(y - half_height * 1.4), height = int(half_height * 2.8);
    c.each(int(x - half_width * 1.4), top, int(half_width * 2.8), height, [&](int i, int j) {
        // Floors are counted from the top of the hole's box, not from the storeys of the house,
        // and `storey` must not be 0.
        const int v = (j - top) % storey, column = i / 9, floor = (j - top) / storey;  // walls break along their panels
        // The distance is taken at the middle of a panel, 9 pixels wide and a storey high, so that
        // panels fall out whole. Noise moves it by up to 0.4 for a panel and 0.25 for a pixel. Up
        // to 1 is open, up to 1.15 is crumbled rim, and beyond that the front stays.
        const double out = std::hypot((column * 9 + 4 - x) / half_width, (top + (floor + 0.5) * storey - y) / half_height)
            + 0.8 * (speck(column, floor, c.seed() + 61) - 0.5) + 0.5 * (clouds(i, j, 12, c.seed() + 63) - 0.5);
        if (out > 1.15)
            return clear;
        if (out > 1)
            return speck(i / 3, j / 2, c.seed()) < 0.5 ? with_alpha(ink, 150) : rubble_stone(i, j, c.seed());
        if (v < 4)  // a floor, broken off at its own length
            return v == 0 ? stone[5] : v == 3 ? stone[1] : stone[3];
        if (v < 9 && i % 9 == 4 && speck(i, j / storey, c.seed()) < 0.7)
            return rust[3];
        return i % 37 < 3                                            ? wool[2]
            : v > storey - 5 && clouds(i, j, 8, c.seed() + 62) > 0.5 ? rubble_stone(i, j, c.seed())
                                                                     : wool[v < 12 ? 0 : 1];
    });
}
