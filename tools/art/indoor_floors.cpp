/*
 * Paints the floors as functions that give a colour for a pixel, which `put` runs over a whole
 * cell. Shared surfaces such as `worn`, `slabs` and `boards` take a ramp and a seed, and the
 * drawing functions combine them and write the results to fixed numbers. No number is written
 * twice, so the groups may be drawn in any order. Most patterns repeat after 4, 8 or 16 pixels and
 * so run on into the next tile; a new one should too, or its joints will show.
 */
#include "indoor_tiles.h"

namespace {

bool chequered(int x, int y) { return (x / 8 + y / 8) % 2; }
bool is_near_centre(int x, int y, double reach) { return std::hypot(x - 8, y - 8) < reach; }

// Calm, or the tile's repetition shows: a few short scratches, hardly darker or lighter.
rgba worn(int x, int y, const ramp& colours, int step, std::uint32_t seed, double share = 0.035)
{
    // A scratch is three pixels long. Every third row shifts by two, so the ends do not form
    // columns: they fall at x = 0, 3, 6 in row 0, but at 1, 4, 7 in row 3.
    const double s = speck((x + y / 3 * 2) / 3, y, seed);
    // `share` applies to dark and light scratches separately, so 0.12 marks about 24 pixels in a
    // hundred. The steps on both sides of `step` must exist in the ramp.
    return s < share    ? mix(colours[step], colours[step - 1], 0.35)
        : s > 1 - share ? mix(colours[step], colours[step + 1], 0.22)
                        : colours[step];
}

rgba slabs(int x, int y, const ramp& colours, int step, int size, std::uint32_t seed)
{
    // Joints run only along the left and top of a slab. The next slab or tile closes the other two
    // sides, so no joint is double.
    if (x % size == 0 || y % size == 0)
        return mix(colours[step], colours[step - 1], 0.8);
    // One slab in five or so is a step darker. As `worn` goes down one more, `step` has to be 2 or
    // higher.
    return worn(x, y, colours, step - (speck(x / size, y / size, seed) < 0.2), seed);
}

rgba boards(int x, int y, const ramp& colours, std::uint32_t seed)
{
    // Boards are four rows high and shifted by 0, 11 or 22 pixels in turn, so their ends are
    // staggered: at x = 0 for board 0, 21 for board 1 and 10 for board 2. The pattern is 32 pixels
    // wide, twice a cell.
    const int board = y / 4, plank = (x + board % 3 * 11) / 32;
    if (y % 4 == 3 || (x + board % 3 * 11) % 32 == 0)
        return mix(colours[2], colours[1], 0.5);
    const rgba plain = mix(colours[2], colours[3], 0.45 + 0.5 * speck(plank, board, seed));
    return y % 4 == 0 ? mix(plain, colours[4], 0.3) : plain;
}

rgba parquet(int x, int y)
{
    const bool across = chequered(x, y);
    const rgba block = mix(wood[3], bark[3], across ? 0.35 : 0.7);
    // The grooves follow the block's direction, so neighbouring blocks lie crosswise.
    return (across ? y : x) % 4 == 0 ? mix(block, bark[1], 0.35) : block;
}

rgba lozenges(int x, int y)  // raised, so each has a lit and a dark side
{
    // Two bars in each 8 by 8 pixels: one upright in columns 1 and 2, one lying in rows 6 and 7.
    const int i = x % 8, j = y % 8;
    const bool upright = j > 0 && j < 4;
    const bool lying = i > 3 && i < 7;
    if ((upright && i == 1) || (lying && j == 6))
        return steel[4];
    return steel[(upright && i == 2) || (lying && j == 7) ? 1 : 2];
}

rgba grating(int x, int y) { return x % 4 == 0 || y % 8 == 0 ? steel[x % 4 == 0 && y % 8 ? 3 : 4] : ink; }

rgba riveted(int x, int y)
{
    // The seam is drawn on the left and top only. Rivets at 3 and 13 are thus equally far from
    // this seam and from the next tile's, at 16.
    const int i = x % 16, j = y % 16;
    if (i == 0 || j == 0)
        return steel[1];
    if ((i == 3 || i == 13) && (j == 3 || j == 13))
        return steel[5];
    return i == 1 || j == 1 ? steel[4] : worn(x, y, steel, 3, 8);
}

rgba concrete(int x, int y) { return worn(x, y, stone, 3, 11); }

// What lies around all rooms: masonry, as dark as the tops of their walls.
rgba solid_masonry(int x, int y)
{
    // Every second course is shifted by half a cell: its joint falls at x = 7 instead of 15. The
    // remainder lets a stone run on over the side of the tile.
    const int along = (x + y / 8 * 8) % cell;
    if (y % 8 == 7 || along == cell - 1)
        return ink;
    return mix(stone[0], stone[1], y % 8 == 0 ? 0.6 : 0.2 + 0.2 * speck(along / 4, y / 2, 5));
}

void draw_concrete(indoor_tiles& set)
{
    set.put(64, concrete);
    set.put(65, [](int x, int y) {  // cracked
        // These are whole numbers, so exactly one column in each row can match: noise of 0.5 gives
        // 3 and puts the crack at x = 8. The noise is asked at x = 0 to depend on the row alone.
        return std::abs(x - 8 + int(hills(0, y, 3, 12) * 6) - 3) < 1 ? stone[1] : concrete(x, y);
    });
    set.put(66, [](int x, int y) {  // stained
        // The seed is that of `concrete`, so scratches run on through the stain and only the step
        // changes.
        return is_near_centre(x, y, 5 + 3 * hills(x, y, 3, 13)) ? worn(x, y, stone, 2, 11) : concrete(x, y);
    });
    set.put(67, [](int x, int y) { return slabs(x, y, stone, 3, 16, 14); });
    set.put(68, [](int x, int y) {  // a drain
        const bool inside = x > 2 && x < 13 && y > 2 && y < 13;
        // Bars stand at x = 3, 6, 9 and 12, with slots of two pixels between them.
        return inside ? (x % 3 ? ink : steel[4]) : concrete(x, y);
    });
    // Gaps in the paint are two pixels long in the direction of the line; the upright line below
    // halves y instead of x for the same reason.
    set.put(69, [](int x, int y) { return y > 6 && y < 10 && speck(x / 2, y, 15) > 0.2 ? brass[4] : concrete(x, y); });
    set.put(70, [](int x, int y) { return x > 6 && x < 10 && speck(x, y / 2, 16) > 0.2 ? brass[4] : concrete(x, y); });
    set.put(71, [](int x, int y) {  // hazard stripes, chipped
        // Chips come first so that they break both colours. The stripes repeat every 16 pixels
        // along x and y and therefore meet across tiles.
        return speck(x / 2, y / 2, 17) < 0.1 ? stone[3] : (x + y) % 16 < 8 ? brass[4] : stone[1];
    });
    set.put(72, [](int x, int y) { return worn(x, y, stone, 2, 18); });
    set.put(73, [](int x, int y) { return slabs(x, y, stone, 2, 8, 19); });
}

void draw_ceramic(indoor_tiles& set)
{
    set.put(96, [](int x, int y) { return slabs(x, y, linen, 3, 8, 20); });
    set.put(97, [](int x, int y) { return slabs(x, y, chequered(x, y) ? linen : paint, 3, 8, 21); });
    set.put(98, [](int x, int y) {  // broken
        // `slabs` asks `speck` for the same square with the same seed. Those left have 0.3 or
        // more, so none of them is of its darker sort, below 0.2.
        return speck(x / 8, y / 8, 22) < 0.3 ? worn(x, y, earth, 2, 22) : slabs(x, y, linen, 3, 8, 22);
    });
    set.put(99, [](int x, int y) { return slabs(x, y, lamp, 2, 16, 23); });
    set.put(100, [](int x, int y) { return slabs(x, y, brick, 3, 8, 24); });
    set.put(101, [](int x, int y) { return worn(x, y, earth, 2, 25, 0.12); });
    set.put(102, [](int x, int y) { return chequered(x, y) ? worn(x, y, linen, 4, 26) : worn(x, y, stone, 2, 26); });
}

void draw_open_ground(indoor_tiles& set)
{
    set.put(103, [](int x, int y) {  // grass
        // Blades are two pixels wide, and the 5 makes them start at even x in even rows and at odd
        // x in odd ones.
        const double blade = speck((x + y * 5) / 2, y, 41);
        if (blade < 0.05)
            return mix(moss[3], moss[4], 0.22);
        return blade > 0.94 ? mix(moss[2], moss[1], 0.25) : mix(moss[2], moss[3], 0.42);
    });
    set.put(104, [](int x, int y) {  // gravel
        const double pebble = speck(x / 2, y / 2, 43);
        if (pebble < 0.16)
            return stone[x % 2 + y % 2 ? 3 : 4];
        // Only the upper left pixel of a light pebble gets the brighter step, as if lit from
        // there.
        return pebble > 0.85 ? stone[1] : mix(stone[2], earth[2], 0.35);
    });
}

rgba carpet(const ramp& colours, int x, int y, int from_edge)
{
    constexpr int border = 4;
    if (from_edge < 1)
        return colours[1];
    // Pixels 1 and 3 from the edge are brass with the carpet's own colour at 2, so the border is
    // two lines. A distance of 4 or more is the lattice inside.
    if (from_edge < border)
        return from_edge == 2 ? colours[2] : brass[3];
    const bool knot = (x + y) % 8 == 0 || (x - y + cell) % 8 == 0;
    return mix(colours[3], colours[2], knot ? 0.55 : 0.15);
}

// Middle, then the edge along the top, left, bottom, right; their corners stand a row below, upper ones first.
void draw_carpets(indoor_tiles& set)
{
    constexpr int first = 448, first_corner = 480, last = cell - 1, far = cell;
    const ramp* const carpets[] = {&crimson, &moss, &blue, &khaki};
    for (int i = 0; i < 4; ++i) {
        const ramp& colours = *carpets[i];
        for (int side = 0; side < 5; ++side)
            set.put(first + i * 5 + side, [&](int x, int y) {
                // In the order of the sides, the middle first: `far` is beyond the border, so it
                // gets none.
                const int from_edge[] = {far, y, x, last - y, last - x};
                return carpet(colours, x, y, from_edge[side]);
            });
        for (int corner = 0; corner < 4; ++corner)
            set.put(first_corner + i * 4 + corner, [&](int x, int y) {
                // Bit 0 of `corner` means right and bit 1 below. The nearer edge counts, so the
                // lines turn the corner: upper right, x = 13 and y = 6 gives 2, the coloured line.
                return carpet(colours, x, y, std::min(corner % 2 ? last - x : x, corner / 2 ? last - y : y));
            });
    }
}

ramp trodden_wood()  // by many boots: half of the colour has gone
{
    ramp colours = wood;
    for (int i = 0; i < 7; ++i)
        colours.steps[std::size_t(i)] = mix(wood[i], bark[i], 0.55);
    return colours;
}

// Footsteps know wood by these numbers. Four tiles make a floor without a seam, 753 to 755 are its worn kin.
void draw_wood(indoor_tiles& set)
{
    const ramp trodden = trodden_wood();
    for (const int number : {384, 385, 416, 417})
        set.put(number, [&](int x, int y) { return boards(x + number % 2 * cell, y + (number > 400) * cell, trodden, 27); });
    set.put(753, [](int x, int y) { return boards(x, y, bark, 28); });
    set.put(754, [](int x, int y) { return is_near_centre(x, y, 5) ? ink : boards(x, y, bark, 29); });
    set.put(755, [](int x, int y) { return boards(x, y, khaki, 30); });
    set.put(756, parquet);
}

// Six tiles: plain, twice rusty, striped above and below, stained.
void draw_metal(indoor_tiles& set, int first, rgba (*plate)(int x, int y))
{
    const auto rusty = [plate](int x, int y, int from_x, int from_y) {
        const rgba c = plate(x, y);
        // The shift makes two tiles show different parts of the same noise. Rust is mixed into the
        // finished plate, so seams and rivets still show through.
        return hills(x + from_x, y + from_y, 6, 9) > 0.72 ? mix(c, rust[3], 0.6) : c;
    };
    // Bands of four pixels, ink first. Two pairs fill a cell, so a row of striped tiles keeps the
    // rhythm.
    const auto stripe = [](int x) { return x / 4 % 2 ? brass[4] : ink; };
    set.put(first, plate);
    set.put(first + 1, [&](int x, int y) { return rusty(x, y, 5, 0); });
    set.put(first + 2, [&](int x, int y) { return rusty(x, y, 0, 40); });
    set.put(first + 3, [&](int x, int y) { return y < 3 ? stripe(x) : plate(x, y); });
    set.put(first + 4, [&](int x, int y) { return y > 12 ? stripe(x) : plate(x, y); });
    set.put(first + 5, [&](int x, int y) { return is_near_centre(x, y, 5) ? mix(plate(x, y), ink, 0.5) : plate(x, y); });
}

}

void draw_indoor_floors(indoor_tiles& set)
{
    set.put(32, solid_masonry);
    draw_concrete(set);
    draw_ceramic(set);
    draw_open_ground(set);
    draw_carpets(set);
    draw_wood(set);
    // Each call fills six numbers from its first on, here 335 to 340.
    draw_metal(set, 335, riveted);
    draw_metal(set, 521, lozenges);
    draw_metal(set, 553, grating);
    draw_metal(set, 585, riveted);
    draw_metal(set, 617, [](int x, int y) { return worn(x, y, steel, 3, 30); });
}
