/*
 * Paints the floors, fringes, wall hangings and shop signs of a tile set from functions that give
 * a colour for each pixel or draw on a small canvas. town_tiles walks the tables and pairs each
 * canvas with its tile number, which follows from the entry's place in its table, so reordering a
 * table renumbers its tiles. Walls take another way: town_walls only hands out their functions and
 * trims, and paints nothing.
 */
#include "town_tiles.h"

#include "tiles.h"
#include "weathering.h"

namespace {

// Each group counts up from its own number, and the next one limits its growth: floors have room
// for 1824 - 1792 = 32 before they run into the fringes.
constexpr int first_floor = 1792, first_fringe = 1824, first_hanging = 1888, first_shop_sign = 1920, signs_in_a_row = 10,
              tiles_in_a_row = 32;

// Reads `step + 1` as well, so `step` has to stay below the last colour of the ramp.
rgba between(const ramp& colours, int step, double share) { return mix(colours[step], colours[step + 1], share); }

rgba mall_wall(int x, int y)
{
    if (y > 24)
        return stone[y == 25 ? 4 : 2];
    if (y > 18 && y < 23)
        return y == 22 ? brass[4] : crimson[3];
    return x % cell == 0 ? linen[3] : between(linen, 3, 0.75);
}

// Glazed bricks four rows high and eight wide, every second course shifted by four. Adding `cell`
// keeps the remainder from going negative for an `x` as far as one cell to the left, which the
// other walls here do too where the remainder is compared with a range or a value other than zero.
rgba subway_wall(int x, int y)
{
    const ramp& glaze = y > 19 && y < 24 ? crimson : y >= 24 ? pine : paint;
    const int step = y > 19 ? 3 : 5;
    const bool joint = y % 4 == 3 || (x + cell + y / 4 % 2 * 4) % 8 == 0;
    return joint ? between(glaze, step - 1, 0.2) : between(glaze, step - 1, 0.7 + 0.3 * speck(x / 8, y / 4, 3));
}

rgba golden_wall(int x, int y)
{
    // Ribs of four columns, one dark, one bright and two between, look rounded.
    return y > 26 ? steel[2] : mix(brass[(x + cell) % 4 == 0 ? 2 : (x + cell) % 4 == 1 ? 5 : 4], khaki[3], 0.3);
}

rgba ward_wall(int x, int y)
{
    if (y < 15)
        return between(linen, 3, 0.8);
    // Dividing the coordinates makes each chip a block of 3 by 2 pixels instead of a single dot.
    return y == 15 ? pine[2] : speck(x / 3, y / 2, 9) < 0.04 ? linen[3] : mix(pine[4], paint[4], 0.5);
}

rgba striped_wall(int x, int y)
{
    if (y > 26)
        return linen[y == 27 ? 4 : 2];
    return mix((x + cell) % 8 < 3 ? linen[4] : blue[4], stone[4], 0.4);
}

rgba rose_wall(int x, int y)
{
    if (y > 26)
        return wood[y == 27 ? 4 : 2];
    // Distances from the middle of a rose. A sum below 2 gives a cross of five pixels, and the
    // leaves sit two pixels above and below it. Every second band of eight rows is shifted by half
    // a repeat.
    const int across = std::abs((x + cell + y / 8 % 2 * 4) % 8 - 3), down = std::abs(y % 8 - 4);
    return across + down < 2 ? flesh[3] : across == 0 && down == 2 ? olive[4] : mix(flesh[4], khaki[4], 0.6);
}

rgba plant_wall(int x, int y)
{
    if (y > 25)
        return (x + y + cell) % 8 < 4 ? brass[3] : stone[1];
    if (y > 16 && y < 21)
        return y == 17 ? steel[5] : y == 20 ? steel[1] : x % cell == 0 ? steel[4] : lamp[2];
    return x % cell == 0 ? stone[3] : mix(stone[4], paint[5], 0.4);
}

rgba panelled_wall(int x, int y)
{
    const int i = (x + cell) % cell;
    // Two fields, rows 7 to 15 and 18 to 26, with dark lines along their top and left that make
    // them look sunken.
    const bool field = i > 2 && i < 14 && y != 16 && y != 17 && y > 6 && y < 27;
    return !field ? between(wood, 2, 0.7) : i == 3 || y == 7 || y == 18 ? wood[1] : between(wood, 2, 0.2);
}

// Joints lie only on the first row and column of each slab, so slabs side by side share one line
// instead of doubling it.
rgba laid(int x, int y, rgba colour, int size, rgba joint, double chips = 0.04)
{
    if (x % size == 0 || y % size == 0)
        return mix(colour, joint, 0.3);
    return surface(x, y, colour, mix(colour, linen[5], 0.13), mix(colour, joint, 0.14), 71, chips);
}

// The two halves fit together with the far one above: its sleepers run from row 3 to the bottom
// edge, those of the near one from the top edge to row 13. Rails are tested first, as they lie on
// the sleepers.
rgba track(int x, int y, bool far)
{
    const int rail = far ? 6 : 8;
    if (y >= rail && y < rail + 3)
        return y == rail ? steel[5] : y == rail + 1 ? rust[2] : ink;
    if (x % 8 < 4 && (far ? y > 2 : y < 14))
        return bark[x % 8 == 0 ? 3 : 2];
    return speck(x / 2, y / 2, 4) < 0.25 ? stone[2] : stone[1];
}

// Crystal below the floor, which shines through its cracks.
rgba crystal_floor(int x, int y)
{
    const double edge = facet_at(x, y, 8, 8, 14, cell).edge;
    return mix(violet[edge < 0.1 ? 4 : edge < 0.22 ? 2 : 1], stone[2], edge < 0.1 ? 0.35 : 0.55);
}

// How it ends in the cells around it, by the sides where it lies: above 1, below 2, left 4, right 8.
rgba crystal_fringe(int x, int y, int sides)
{
    constexpr double reach = 5, rim = 0.12;
    constexpr int last = cell - 1;
    // Noise starts the strength below zero and each side with crystal adds up to 1 at its edge,
    // fading inwards. With hills at 0.5 and one side, pixels 0 to 2 are crystal, pixel 3 falls
    // under `rim` and the rest is clear. Two sides add up, which fills the corner between them.
    double strength = 0.5 * hills(x, y, 4, 15, cell / 4) - 0.75;
    // The order of this list is the order of the bits in `sides`: above, below, left, right.
    for (int side = 0; const int away : {y, last - y, x, last - x})
        strength += sides >> side++ & 1 ? std::exp(-away / reach) : 0;
    return strength < 0 ? clear : strength < rim ? mix(violet[1], stone[1], 0.6) : crystal_floor(x, y);
}

// clang-format off
constexpr rgba (*floors[])(int x, int y) = {
    [](int x, int y) { return laid(x, y, mix(linen[3], khaki[3], 0.35), cell, ink, 0.1); },  // terrazzo
    [](int x, int y) { return std::abs(x - 8) + std::abs(y - 8) < 4 ? mix(brick[3], stone[3], 0.4) : laid(x, y, mix(stone[2], brick[2], 0.45), cell, ink); },
    [](int x, int y) { return laid(x, y, mix(olive[3], paint[3], 0.45), cell, ink); },
    [](int x, int y) { return laid(x, y, mix(brick[3], earth[3], 0.5), cell, ink); },
    [](int x, int y) { return laid(x, y, mix(wool[3], blue[2], 0.35), cell, wool[2], 0.12); },  // felt
    [](int x, int y) { return x % 8 == 4 && y % 8 == 4 ? brass[2] : mix(crimson[2], crimson[1], (x + y) % 8 ? 0.1 : 0.45); },
    [](int x, int y) { return y > 10 ? stone[y == 11 ? 4 : 1] : y > 6 && y < 10 ? brass[3 + x % 2] : stone[3]; },
    [](int x, int y) { return track(x, y, true); },
    [](int x, int y) { return track(x, y, false); },
    [](int x, int y) { return surface(x / 3, y, water[2], water[3], water[1], 12, 0.05); },
    [](int x, int y) {  // the caps of the fuel channels
        const rgba caps[] = {steel[3], mix(steel[3], brass[3], 0.4), mix(steel[3], blue[3], 0.5), steel[3]};
        // Picks one of four caps by quarter of the tile, so `x` and `y` have to stay below 16.
        const rgba cap = caps[x / 8 + y / 8 * 2];
        return x % 8 == 7 || y % 8 == 7 ? ink : x % 8 == 3 && y % 8 == 3 ? steel[1] : x % 8 == 0 || y % 8 == 0 ? mix(cap, steel[5], 0.4) : cap;
    },
    [](int, int y) { return stone[y % 4 == 0 ? 4 : y % 4 == 3 ? 1 : 3]; },
    [](int x, int y) { return laid(x, y, mix(stone[4], paint[4], 0.45), cell, ink, 0.01); },
    crystal_floor,
    [](int x, int y) { return x % 8 > 2 && x % 8 < 6 && y % 8 > 2 && y % 8 < 6 ? blue[2] : surface(x / 2, y, blue[4], lamp[5], blue[3], 13, 0.03); },  // fuel under water
};
// clang-format on

void framed(canvas& c, int x, int width, const ramp& frame, rgba ground)
{
    c.box(x, 4, width, 12, ground);
    c.frame(x, 4, width, 12, frame[4]);
}

// Each starts on row 3 or lower and leaves the rest of its tile unpainted.
constexpr void (*hangings[])(canvas&) = {
    [](canvas& c) {  // painting
        framed(c, 1, 14, brass, blue[5]);
        c.polygon({{2, 15}, {2, 11}, {6, 8}, {10, 12}, {14, 10}, {14, 15}}, pine[4]);
    },
    [](canvas& c) {  // portrait
        framed(c, 3, 10, wood, khaki[5]);
        c.disk(8, 9, 2.2, 2.6, skin[4]);
        c.box(5, 12, 6, 3, wool[2]);
    },
    [](canvas& c) {  // rug
        c.each(
            0, 4, cell, 12, [](int x, int y) { return (std::abs(x - 8) + std::abs(y - 10)) % 4 == 0 ? brass[3] : crimson[2]; });
        c.frame(0, 4, cell, 12, crimson[3]);
    },
    [](canvas& c) {  // graffiti
        // Even strokes rise and odd ones fall, which makes a zigzag.
        for (int stroke = 0; stroke < 5; ++stroke)
            c.line(1 + stroke * 3, stroke % 2 ? 7 : 14, 3 + stroke * 3, stroke % 2 ? 14 : 7, stroke < 3 ? rot[4] : fire[3]);
    },
    [](canvas& c) {  // pipes
        c.tube(0, 5, cell, 5, steel, 2, 5, false);
        c.tube(0, 11, cell, 3, rust, 2, 4, false);
        c.box(7, 4, 2, 11, steel[2]);
    },
    [](canvas& c) {  // dials
        framed(c, 1, 14, steel, steel[2]);
        for (const int x : {5, 11}) {
            c.disk(x, 8, 2.4, 2.4, linen[5]);
            c.line(x, 8, x + 1, 6, crimson[3]);
            c.box(x - 1, 12, 2, 2, x < 8 ? rot[5] : fire[3]);
        }
    },
    [](canvas& c) {  // the Watchers' eye
        c.box(1, 3, 14, 13, violet[2]);
        c.disk(8, 9, 5.5, 3, linen[5]);
        c.disk(8, 9, 2.4, 2.6, violet[4]);
        c.box(7, 8, 2, 2, ink);
    },
    [](canvas& c) {  // the lines of the subway
        framed(c, 0, cell, steel, linen[5]);
        c.line(2, 13, 13, 6, crimson[4]);
        c.line(3, 7, 13, 12, blue[4]);
    },
    [](canvas& c) {  // children's drawings
        for (int sheet = 0; sheet < 3; ++sheet) {
            c.box(sheet * 5 + 1, 5 + sheet % 2 * 4, 5, 6, linen[6]);
            c.disk(sheet * 5 + 3.5, 8 + sheet % 2 * 4, 1.5, 1.5, sheet == 0 ? brass[5] : sheet == 1 ? ink : rot[4]);
        }
    },
    [](canvas& c) {  // toilets
        framed(c, 2, 12, linen, blue[3]);
        c.text(5, 7, "WC", linen[6]);
    },
};

// `board` is a reference, so it has to name a ramp that outlives the table.
struct shop_sign {
    std::string_view name;
    const ramp& board;
    rgba letters;
};
// clang-format off
const shop_sign shop_signs[] = {
    {"OLD BOAR", pine, brass[5]}, {"ABIBAS", wool, linen[6]}, {"LIOJU", brass, ink}, {"+ APTEKA +", rot, linen[6]},
    {"SKARUVSKI", violet, brass[6]}, {"GUNS", olive, fire[5]}, {"TEKNO", blue, lamp[6]}, {"MARKET", crimson, linen[6]},
    {"KINO", gunmetal, fire[4]}, {"BURGO", rust, brass[6]}, {"BOOKS", wood, linen[6]}, {"MODA", flesh, linen[6]},
    {"HOME", paint, linen[6]}, {"ZAZUZ", blue, linen[6]}, {"SECTOR 1", blue, linen[6]}, {"SECTOR 2", rot, linen[6]},
    {"SECTOR 3", blood, linen[6]}, {"SECTOR 4", violet, linen[6]},
};
// clang-format on

}

std::span<const wall_look> town_walls()
{
    // Static, because the span that is returned only points at this array.
    static const wall_look looks[] = {{mall_wall, linen, stone}, {subway_wall, stone, stone}, {golden_wall, steel, steel},
        {ward_wall, linen, stone}, {striped_wall, linen, khaki}, {rose_wall, linen, khaki}, {plant_wall, steel, steel},
        {panelled_wall, wood, khaki}};
    return looks;
}

std::vector<std::pair<int, canvas>> town_tiles()
{
    std::vector<std::pair<int, canvas>> tiles;
    // The reference is good only until the next call, which may move the tiles in memory. Finish
    // one canvas before asking for another.
    const auto blank = [&](int number, int width) -> canvas& { return tiles.emplace_back(number, canvas(width, cell)).second; };
    for (int number = first_floor; const auto floor : floors)
        blank(number++, cell).each(0, 0, cell, cell, floor);
    // The mask is added to the first number: crystal above and on the left, 1 + 4, gives tile
    // 1829. Zero is left out, as no side would have crystal.
    for (int sides = 1; sides < 16; ++sides)
        blank(first_fringe + sides, cell).each(0, 0, cell, cell, [=](int x, int y) { return crystal_fringe(x, y, sides); });
    for (int number = first_hanging; const auto hanging : hangings)
        hanging(blank(number++, cell));
    for (int count = 0; const shop_sign& sign : shop_signs) {
        // A sign takes three tiles, so ten fill 30 of the 32 in a row and none is split across two
        // rows. The eleventh starts the next row at 1920 + 32 = 1952.
        canvas& c = blank(first_shop_sign + count / signs_in_a_row * tiles_in_a_row + count % signs_in_a_row * 3, 3 * cell);
        c.box(1, 3, 46, 13, sign.board[3]);
        c.frame(1, 3, 46, 13, sign.board[1]);
        c.box(2, 4, 44, 1, sign.board[5]);
        // Column 24 is the middle of the board, so a text 20 wide starts at 14.
        c.text(24 - canvas::text_width(sign.name) / 2, 7, sign.name, sign.letters);
        ++count;
    }
    return tiles;
}
