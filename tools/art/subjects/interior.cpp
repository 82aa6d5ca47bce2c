// The tile set of everything under a roof: walls of six kinds, floors, stains, signs. The numbers are listed in docs/art.md,
// because templates are written with them.

#include "album.h"
#include "masonry.h"
#include "outskirts_tiles.h"
#include "town_tiles.h"

#include <initializer_list>
#include <utility>

namespace {

constexpr int cell = 16, columns = 32;

class tiles {
public:
    tiles() : set_(columns * cell, 64 * cell) {}

    // `colour(x, y)` for each pixel of a tile, counted from its upper left corner.
    template <typename Colour> void put(int number, Colour colour)
    {
        canvas c(cell, cell, std::uint32_t(number));
        c.each(0, 0, cell, cell, colour);
        set_.draw(c, number % columns * cell, number / columns * cell);
    }
    void put(int number, const canvas& picture) { set_.draw(picture, number % columns * cell, number / columns * cell); }
    const canvas& picture() const { return set_; }

private:
    canvas set_;
};

// --- walls: a face two cells high, and a dark top with a lit edge towards the room

rgba two_tone(int x, int y, const ramp& above, const ramp& below, std::uint32_t seed)
{
    if (y == 14 || y == 15)
        return below[y == 14 ? 5 : 1];
    const ramp& colours = y < 14 ? above : below;
    return colours[(y < 14 ? 4 : 3) - (y > 27) - (speck(x / 3, y / 2, seed) < 0.02)];
}

const wall_look& wall(int row)
{
    static const wall_look looks[] = {{[](int x, int y) { return two_tone(x, y, stone, paint, 1); }, stone, stone},  // bunker
        {planks(wood, 2), wood, bark},                                                                               // cottage
        {bricks(brick, 3), brick, brick},  // cellar, workshop
        {[](int x, int y) { return x % 16 == 0 || y % 16 == 0 ? steel[2]
                                : x % 16 == 1 || y % 16 == 1  ? steel[5]
                                                              : steel[4]; },
            lamp, steel},  // laboratory
        {[](int x, int y) { return earth[std::clamp(int(1.6 + hills(x, y, 4, 4, 4) * 3 - y / 24.0), 1, 4)]; }, earth,
            earth},  // dug out
        {[](int x, int y) {
             return y > 24                                   ? wood[y == 25 ? 4 : 2]
                 : (x + y % 8 / 4 * 4) % 8 == 2 && y % 8 < 3 ? khaki[5]
                                                             : khaki[4 - (hills(x, y, 7, 5) < 0.25)];
         },
            linen, khaki}};  // flat
    return looks[row];
}

enum : unsigned { open_up = 1, open_down = 2, open_left = 4, open_right = 8 };

// The top of a wall, seen from above; `open` are the sides where a room lies, `corner` one where only its corner touches. Where
// walls meet, such tiles lie side by side, so they are lit all over. Only what no room touches is dark.
rgba wall_top(const wall_look& look, int x, int y, unsigned open, unsigned corner = 0)
{
    const auto near = [&](unsigned side, int limit) {
        return (side & open_up && y < limit) || (side & open_down && y >= cell - limit) || (side & open_left && x < limit)
            || (side & open_right && x >= cell - limit);
    };
    const auto at_corner = [&](int limit) {
        const bool vertical = corner & open_up ? y < limit : y >= cell - limit,
                   level = corner & open_left ? x < limit : x >= cell - limit;
        return corner && vertical && level;
    };
    if (near(open & ~open_down, 2) || at_corner(2))  // below begins a front, which brings its own edge
        return look.trim[5];
    if (open || corner)
        return mix(look.top[3], look.top[2], speck(x / 4, y / 4, 6) * 0.5);
    return mix(look.top[0], look.top[1], 0.45);
}

void walls(tiles& t)
{
    std::vector<std::pair<int, const wall_look*>> rows;
    for (int kind = 0; kind < 6; ++kind)
        rows.emplace_back(4 + kind, &wall(kind));
    for (int row = first_row_of_town_walls; const wall_look& look : town_walls())
        rows.emplace_back(row++, &look);
    for (const auto& [row, kind] : rows) {
        const wall_look& look = *kind;
        const int first = row * columns;
        const auto face = [&](int number, int half, int end) {
            t.put(first + number, [&, half, end](int x, int y) {
                const int j = y + half * cell;
                rgba c = look.face(x + end, j);
                if (j < 2)
                    c = look.trim[5];
                else if (j < 4)
                    c = mix(c, ink, 0.45);
                else if (j > 29)
                    c = look.trim[1];
                return (end < 0 && x < 2) ? look.trim[4] : (end > 0 && x > 13) ? look.trim[1] : c;
            });
        };
        for (int half = 0; half < 2; ++half) {
            face(half, half, 0);
            face(2 + half, half, -16);
            face(4 + half, half, 16);
        }
        constexpr unsigned sides[] = {0, open_down, open_left, open_right, open_up, open_up | open_left, open_up | open_right,
            open_down | open_left, open_down | open_right, open_left | open_right, open_up | open_down};
        for (int i = 0; i < int(std::size(sides)); ++i)
            t.put(first + 6 + i, [&, i](int x, int y) { return wall_top(look, x, y, sides[i]); });
        constexpr unsigned corners[] = {open_up | open_left, open_up | open_right, open_down | open_left, open_down | open_right};
        for (int i = 0; i < 4; ++i)
            t.put(first + 17 + i, [&, i](int x, int y) { return wall_top(look, x, y, 0, corners[i]); });
        t.put(first + 31, [&](int x, int y) { return wall_top(look, x, y, open_up | open_left | open_right); });
        // A doorway: the dark of the next room in the face's two halves; then a shut door, a window, a ventilation grid, a lamp.
        for (int half = 0; half < 2; ++half) {
            const auto opening = [&](int number, auto inside) {
                t.put(first + number + half, [&, half, inside](int x, int y) {
                    const int j = y + half * cell;
                    const rgba c = inside(x, j);
                    return c.a ? c : j < 2 ? look.trim[5] : j > 29 ? look.trim[1] : look.face(x, j);
                });
            };
            opening(
                21, [&](int x, int j) { return j < 5 || x < 1 || x > 14 ? (j < 4 ? clear : look.trim[x < 1 ? 5 : 2]) : ink; });
            opening(23, [&](int x, int j) {
                return j < 5                      ? clear
                    : x < 1 || x > 14 || j == 5   ? look.trim[4]
                    : x == 12 && j > 17 && j < 20 ? brass[5]
                                                  : steel[(j - 6) % 12 == 0 ? 1
                                                          : x < 3           ? 5
                                                          : x > 12          ? 2
                                                                            : 3];
            });
            opening(25, [&](int x, int j) {
                return j < 7 || j > 20 || x < 2 || x > 13    ? clear
                    : j == 7 || j == 20 || x == 2 || x == 13 ? look.trim[5]
                                                             : lamp[(x + j) % 9 < 3 ? 4 : 2];
            });
            opening(27, [&](int x, int j) { return j < 9 || j > 17 || x < 3 || x > 12 ? clear : j % 2 ? ink : steel[5]; });
            opening(29, [&](int x, int j) {
                return j < 7 || j > 11 || x < 5 || x > 10 ? clear : j == 7 ? steel[5] : lamp[6 - (j == 11)];
            });
        }
    }
}

// --- floors

// Calm, or the tile's repetition shows: a few short scratches, hardly darker or lighter.
rgba worn(int x, int y, const ramp& colours, int step, std::uint32_t seed, double share = 0.035)
{
    const double s = speck((x + y / 3 * 2) / 3, y, seed);
    return s < share    ? mix(colours[step], colours[step - 1], 0.35)
        : s > 1 - share ? mix(colours[step], colours[step + 1], 0.22)
                        : colours[step];
}

rgba slabs(int x, int y, const ramp& colours, int step, int size, std::uint32_t seed)
{
    if (x % size == 0 || y % size == 0)
        return mix(colours[step], colours[step - 1], 0.8);
    return worn(x, y, colours, step - (speck(x / size, y / size, seed) < 0.2), seed);
}

rgba boards(int x, int y, const ramp& colours, std::uint32_t seed)
{
    const int board = y / 4, plank = (x + board % 3 * 11) / 32;
    if (y % 4 == 3 || (x + board % 3 * 11) % 32 == 0)
        return mix(colours[2], colours[1], 0.5);
    const rgba plain = mix(colours[2], colours[3], 0.45 + 0.5 * speck(plank, board, seed));
    return y % 4 == 0 ? mix(plain, colours[4], 0.3) : plain;
}

rgba parquet(int x, int y)
{
    const bool across = (x / 8 + y / 8) % 2;
    const rgba block = mix(wood[3], bark[3], across ? 0.35 : 0.7);
    return (across ? y : x) % 4 == 0 ? mix(block, bark[1], 0.35) : block;
}

rgba chequer(int x, int y)  // raised lozenges
{
    const int i = x % 8, j = y % 8;
    return (i == 1 && j > 0 && j < 4) || (j == 6 && i > 3 && i < 7) ? steel[4]
        : (i == 2 && j > 0 && j < 4) || (j == 7 && i > 3 && i < 7)  ? steel[1]
                                                                    : steel[2];
}
rgba grating(int x, int y) { return x % 4 == 0 || y % 8 == 0 ? steel[x % 4 == 0 && y % 8 ? 3 : 4] : ink; }
rgba riveted(int x, int y)
{
    const int i = x % 16, j = y % 16;
    if (i == 0 || j == 0)
        return steel[1];
    if ((i == 3 || i == 13) && (j == 3 || j == 13))
        return steel[5];
    return i == 1 || j == 1 ? steel[4] : worn(x, y, steel, 3, 8);
}

void floors(tiles& t)
{
    // What lies around all rooms: masonry, as dark as the tops of their walls.
    t.put(32, [](int x, int y) {
        const int along = (x + y / 8 * 8) % cell;
        return y % 8 == 7 || along == cell - 1
            ? ink
            : mix(stone[0], stone[1], y % 8 == 0 ? 0.6 : 0.2 + 0.2 * speck(along / 4, y / 2, 5));
    });
    const auto sound_rust = [](int x, int y, rgba c) { return hills(x, y, 6, 9) > 0.72 ? mix(c, rust[3], 0.6) : c; };

    t.put(64, [](int x, int y) { return worn(x, y, stone, 3, 11); });
    t.put(65,
        [](int x, int y) { return std::abs(x - 8 + int(hills(0, y, 3, 12) * 6) - 3) < 1 ? stone[1] : worn(x, y, stone, 3, 11); });
    t.put(66, [](int x, int y) {
        return std::hypot(x - 8, y - 8) < 5 + 3 * hills(x, y, 3, 13) ? worn(x, y, stone, 2, 11) : worn(x, y, stone, 3, 11);
    });
    t.put(67, [](int x, int y) { return slabs(x, y, stone, 3, 16, 14); });
    t.put(68,
        [](int x, int y) { return x > 2 && x < 13 && y > 2 && y < 13 ? (x % 3 ? ink : steel[4]) : worn(x, y, stone, 3, 11); });
    t.put(69, [](int x, int y) { return y > 6 && y < 10 && speck(x / 2, y, 15) > 0.2 ? brass[4] : worn(x, y, stone, 3, 11); });
    t.put(70, [](int x, int y) { return x > 6 && x < 10 && speck(x, y / 2, 16) > 0.2 ? brass[4] : worn(x, y, stone, 3, 11); });
    t.put(71, [](int x, int y) { return speck(x / 2, y / 2, 17) < 0.1 ? stone[3] : (x + y) % 16 < 8 ? brass[4] : stone[1]; });
    t.put(72, [](int x, int y) { return worn(x, y, stone, 2, 18); });
    t.put(73, [](int x, int y) { return slabs(x, y, stone, 2, 8, 19); });

    t.put(96, [](int x, int y) { return slabs(x, y, linen, 3, 8, 20); });
    t.put(97, [](int x, int y) { return (x / 8 + y / 8) % 2 ? slabs(x, y, linen, 3, 8, 21) : slabs(x, y, paint, 3, 8, 21); });
    t.put(
        98, [](int x, int y) { return speck(x / 8, y / 8, 22) < 0.3 ? worn(x, y, earth, 2, 22) : slabs(x, y, linen, 3, 8, 22); });
    t.put(99, [](int x, int y) { return slabs(x, y, lamp, 2, 16, 23); });
    t.put(100, [](int x, int y) { return slabs(x, y, brick, 3, 8, 24); });
    t.put(101, [](int x, int y) { return worn(x, y, earth, 2, 25, 0.12); });
    t.put(102, [](int x, int y) { return (x / 8 + y / 8) % 2 ? worn(x, y, linen, 4, 26) : worn(x, y, stone, 2, 26); });

    // Under the open sky.
    t.put(103, [](int x, int y) {
        const double blade = speck((x + y * 5) / 2, y, 41);
        const rgba base = mix(moss[2], moss[3], 0.42);
        return blade < 0.05 ? mix(moss[3], moss[4], 0.22) : blade > 0.94 ? mix(moss[2], moss[1], 0.25) : base;
    });
    t.put(104, [](int x, int y) {
        const double pebble = speck(x / 2, y / 2, 43);
        return pebble < 0.16 ? stone[x % 2 + y % 2 ? 3 : 4] : pebble > 0.85 ? stone[1] : mix(stone[2], earth[2], 0.35);
    });

    // Carpets: middle, then the edge along the top, left, bottom, right; their corners stand a row below, upper ones first.
    const ramp* carpets[] = {&crimson, &moss, &blue, &khaki};
    const auto carpet = [](const ramp& r, int x, int y, int edge) {
        const rgba knot = mix(r[3], r[2], 0.55);
        return edge < 1                                 ? r[1]
            : edge == 1 || edge == 3                    ? brass[3]
            : edge == 2                                 ? r[2]
            : (x + y) % 8 == 0 || (x - y + 16) % 8 == 0 ? knot
                                                        : mix(r[3], r[2], 0.15);
    };
    for (int i = 0; i < 4; ++i) {
        for (int side = 0; side < 5; ++side)
            t.put(448 + i * 5 + side, [&, i, side](int x, int y) {
                return carpet(*carpets[i], x, y, side == 1 ? y : side == 2 ? x : side == 3 ? 15 - y : side == 4 ? 15 - x : 99);
            });
        for (int corner = 0; corner < 4; ++corner)
            t.put(480 + i * 4 + corner, [&, i, corner](int x, int y) {
                return carpet(*carpets[i], x, y, std::min(corner % 2 ? 15 - x : x, corner / 2 ? 15 - y : y));
            });
    }

    // Trodden by many boots: half of the colour has gone.
    // clang-format off
    static const ramp old_wood = [] {
        ramp r = wood;
        for (int i = 0; i < 7; ++i)
            r.steps[std::size_t(i)] = mix(wood[i], bark[i], 0.55);
        return r;
    }();
    // clang-format on
    // Wood, which footsteps know by these numbers: four tiles make a floor without a seam, 753 to 755 are its worn kin.
    for (const int number : {384, 385, 416, 417})
        t.put(number, [number](int x, int y) { return boards(x + number % 2 * 16, y + (number > 400) * 16, old_wood, 27); });
    const ramp* woods[] = {&bark, &bark, &khaki};
    for (int i = 0; i < 3; ++i)
        t.put(753 + i, [&, i](int x, int y) {
            return i == 1 && std::hypot(x - 8, y - 8) < 5 ? ink : boards(x, y, *woods[i], 28 + std::uint32_t(i));
        });
    t.put(756, parquet);

    // Metal: six tiles of each kind; the last ones are worn, striped or stained.
    const auto metal = [&](int first, auto plate) {
        for (int i = 0; i < 6; ++i)
            t.put(first + i, [&, i](int x, int y) {
                const rgba c = plate(x, y);
                return i == 1                                ? sound_rust(x + 5, y, c)
                    : i == 2                                 ? sound_rust(x, y + 40, c)
                    : i == 3 && y < 3                        ? (x / 4 % 2 ? brass[4] : ink)
                    : i == 4 && y > 12                       ? (x / 4 % 2 ? brass[4] : ink)
                    : i == 5 && std::hypot(x - 8, y - 8) < 5 ? mix(c, ink, 0.5)
                                                             : c;
            });
    };
    metal(335, riveted);
    metal(521, chequer);
    metal(553, grating);
    metal(585, riveted);
    metal(617, [](int x, int y) { return worn(x, y, steel, 3, 30); });
}

// --- what lies on floors and hangs on walls; clear around it

canvas detail(void (*draw)(canvas&))
{
    canvas c(cell, cell, 5);
    draw(c);
    return c;
}

void details(tiles& t)
{
    int number = 24 * columns;
    struct stain {
        rgba colour, rim;
    };
    const stain stains[] = {{with_alpha(ink, 150), with_alpha(ink, 105)}, {with_alpha(blood[2], 225), with_alpha(blood[1], 235)},
        {with_alpha(rust[2], 200), with_alpha(rust[2], 120)}, {with_alpha(moss[3], 210), with_alpha(moss[2], 190)}};
    for (int i = 0; i < 4; ++i)  // oil, blood, rust, mould
        for (int variant = 0; variant < 2; ++variant)
            t.put(number++, [&, i, variant](int x, int y) {
                const auto seed = std::uint32_t(i * 7 + variant);
                const double out = std::hypot((x - 7.5) / 8, (y - 7.5) / 6.5) + 1.1 * (hills(x, y, 3.5, seed) - 0.5);
                const bool drop = out > 0.95 && speck(x / 2, y / 2, seed + 60) < 0.07;
                return out < 0.62 ? stains[i].colour : out < 0.82 || drop ? stains[i].rim : clear;
            });
    const auto add = [&](void (*draw)(canvas&)) { t.put(number++, detail(draw)); };
    add([](canvas& c) {
        c.box(0, 7, 16, 2, ink);
        c.box(0, 7, 16, 1, wool[3]);
    });  // cables
    add([](canvas& c) {
        c.box(7, 0, 2, 16, ink);
        c.box(7, 0, 1, 16, wool[3]);
    });
    add([](canvas& c) {
        c.box(7, 7, 9, 2, ink);
        c.box(7, 7, 2, 9, ink);
        c.box(8, 7, 8, 1, wool[3]);
    });
    add([](canvas& c) {
        c.box(0, 7, 9, 2, ink);
        c.box(7, 7, 2, 9, ink);
        c.box(0, 7, 8, 1, wool[3]);
    });
    add([](canvas& c) {
        for (int i = 0; i < 9; ++i)
            c.box(int(speck(i, 0) * 13), int(speck(i, 1) * 13), 2 + i % 2, 2, stone[3 + i % 3]);
    });  // rubble
    add([](canvas& c) {
        for (int i = 0; i < 6; ++i)
            c.box(int(speck(i, 2) * 11), int(speck(i, 3) * 12), 4, 3, linen[4 + i % 2]);
    });  // papers
    add([](canvas& c) {
        for (int i = 0; i < 8; ++i)
            c.set(int(speck(i, 4) * 15), int(speck(i, 5) * 15), lamp[5]);
    });  // broken glass
    add([](canvas& c) {
        c.each(0, 0, cell, cell, [](int x, int y) {
            const double out = std::hypot((x - 7.5) / 8, (y - 8) / 5.5) + 0.5 * (hills(x, y, 4, 61) - 0.5);
            const bool glints = out < 0.5 && (y == 6 || y == 9) && hills(x, y, 3, 62) > 0.5;
            return out > 0.95 ? clear
                : out > 0.78  ? mix(water[1], stone[2], 0.5)
                : glints      ? water[5]
                              : mix(water[2], stone[3], 0.35);
        });
    });  // a puddle
    add([](canvas& c) {
        for (int i = 0; i < 7; ++i)
            c.box(int(speck(i, 6) * 12), int(speck(i, 7) * 14), 3, 1, brass[4]);
    });  // casings
    add([](canvas& c) {
        for (int i = 0; i < 10; ++i)
            c.box(int(speck(i, 8) * 13), int(speck(i, 9) * 13), 2, 1, moss[3 + i % 2]);
    });  // moss in the joints
    // What grows in the open, to lay where one ground ends.
    const legend green{{"g", moss[4]}, {"l", moss[5]}, {"d", moss[3]}, {"y", brass[5]}, {"w", linen[6]}};
    const auto grow = [&](std::string_view tuft, std::initializer_list<std::pair<int, int>> places) {
        canvas c(cell, cell);
        bool mirrored = false;
        for (const auto& [x, y] : places)
            c.draw(picture(green, tuft), x, y, std::exchange(mirrored, !mirrored));
        t.put(number++, c);
    };
    grow("..l..\ng.l.l\n.glg.\n.dgd.", {{9, 0}, {1, 5}, {8, 11}});
    grow("l...l.\n.g.l..\ngdgdg.\n.ddd..", {{1, 1}, {10, 6}, {3, 11}});
    grow(".w...\nwyw..\n.g.w.\n.gwyw\n..gg.", {{1, 1}, {9, 10}});
    number = 32 * columns;  // signs: a colour, a shape, never a word
    const auto board = [&](const ramp& ground, std::string_view sign, rgba mark) {
        canvas c(cell, cell);
        c.box(2, 3, 12, 11, ground[4]);
        c.frame(2, 3, 12, 11, ground[2]);
        c.box(2, 3, 12, 1, ground[5]);
        c.draw(picture({{"m", mark}}, sign), 4, 5);
        t.put(number++, c);
    };
    board(brass, "..mm..\n..mm..\n.mmmm.\n.m..m.\nmm..mm\nmmmmmm", ink);         // danger
    board(brass, "m....m\n.mmmm.\nm.mm.m\n.mmmm.\nm....m", ink);                 // radiation
    board(crimson, ".mm.\n.mm.\nmmmm\nmmmm\n.mm.", linen[6]);                    // fire
    board(linen, "..mm..\n..mm..\nmmmmmm\nmmmmmm\n..mm..\n..mm..", crimson[4]);  // help
    board(moss, "...m..\n...mm.\nmmmmmm\n...mm.\n...m..", linen[6]);             // way out, right
    board(moss, "..m...\n.mm...\nmmmmmm\n.mm...\n..m...", linen[6]);             // way out, left
    board(blue, "..mm\n..m.\n.mm.\n.m..\nmm..", linen[6]);                       // current
    const ramp* posters[] = {&rust, &paint, &violet, &khaki};
    for (int i = 0; i < 4; ++i) {
        canvas c(cell, cell);
        const ramp& r = *posters[i];
        c.box(3, 1, 10, 14, r[4]);
        c.box(4, 2, 8, 6, r[5]);
        c.disk(8, 7 + i % 2, 2.6, 3, r[2]);
        c.box(4, 11, 8, 1, r[2]);
        c.box(4, 13, 5, 1, r[2]);
        c.box(12, 13, 1, 2, clear);
        t.put(number++, c);
    }
    canvas clock(cell, cell);
    clock.disk(8, 8, 5.5, 5.5, steel[3]);
    clock.disk(8, 8, 4.4, 4.4, linen[6]);
    clock.line(8, 8, 8, 5, ink);
    clock.line(8, 8, 10, 9, ink);
    t.put(number++, clock);
    canvas plan(cell, cell);
    plan.box(1, 3, 14, 10, linen[5]);
    plan.frame(1, 3, 14, 10, wood[3]);
    plan.line(3, 10, 8, 6, crimson[4]);
    plan.line(8, 6, 12, 8, crimson[4]);
    plan.box(10, 5, 3, 2, moss[4]);
    t.put(number++, plan);
}

}

void interior(album& art)
{
    tiles t;
    walls(t);
    floors(t);
    details(t);
    for (const auto& [number, picture] : town_tiles())
        t.put(number, picture);
    for (const auto& [number, picture] : outskirts_tiles())
        t.put(number, picture);
    art.draw("ts_indoor", t.picture());
}
