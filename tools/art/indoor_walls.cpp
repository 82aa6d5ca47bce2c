// Walls: a face two cells high, and a dark top with a lit edge towards the room.

#include "indoor_tiles.h"
#include "town_tiles.h"

namespace {

constexpr int first_row_of_walls = 4;

rgba two_tone(int x, int y, const ramp& above, const ramp& below, std::uint32_t seed)
{
    if (y == 14 || y == 15)
        return below[y == 14 ? 5 : 1];
    const ramp& colours = y < 14 ? above : below;
    return colours[(y < 14 ? 4 : 3) - (y > 27) - (speck(x / 3, y / 2, seed) < 0.02)];
}

rgba laboratory_tiles(int x, int y)
{
    if (x % 16 == 0 || y % 16 == 0)
        return steel[2];
    return steel[x % 16 == 1 || y % 16 == 1 ? 5 : 4];
}

rgba dug_earth(int x, int y) { return earth[std::clamp(int(1.6 + hills(x, y, 4, 4, 4) * 3 - y / 24.0), 1, 4)]; }

rgba wallpaper(int x, int y)  // above a skirting board
{
    if (y > 24)
        return wood[y == 25 ? 4 : 2];
    const bool flower = (x + y % 8 / 4 * 4) % 8 == 2 && y % 8 < 3;
    return flower ? khaki[5] : khaki[4 - (hills(x, y, 7, 5) < 0.25)];
}

std::span<const wall_look> walls()
{
    static const wall_look looks[] = {
        {[](int x, int y) { return two_tone(x, y, stone, paint, 1); }, stone, stone},           // bunker
        {planks(wood, 2), wood, bark},                                                          // cottage
        {bricks(brick, 3), brick, brick},                                                       // cellar, workshop
        {laboratory_tiles, lamp, steel}, {dug_earth, earth, earth}, {wallpaper, linen, khaki},  // flat
    };
    return looks;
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

// `end` moves the pattern, so that a face ends with a whole piece of it, and says which side gets an edge: -1 left, 1 right.
rgba face_colour(const wall_look& look, int x, int y, int end)
{
    if (end < 0 && x < 2)
        return look.trim[4];
    if (end > 0 && x > 13)
        return look.trim[1];
    if (y < 2)
        return look.trim[5];
    if (y > 29)
        return look.trim[1];
    const rgba plain = look.face(x + end * cell, y);
    return y < 4 ? mix(plain, ink, 0.45) : plain;  // in the shadow of the edge
}

void draw_faces(indoor_tiles& set, int first, const wall_look& look)
{
    constexpr std::pair<int, int> ends[] = {{0, 0}, {2, -1}, {4, 1}};
    for (const auto& [number, end] : ends)
        for (int half = 0; half < 2; ++half)
            set.put(first + number + half, [&](int x, int y) { return face_colour(look, x, y + half * cell, end); });
}

void draw_tops(indoor_tiles& set, int first, const wall_look& look)
{
    constexpr unsigned sides[] = {0, open_down, open_left, open_right, open_up, open_up | open_left, open_up | open_right,
        open_down | open_left, open_down | open_right, open_left | open_right, open_up | open_down};
    constexpr unsigned corners[] = {open_up | open_left, open_up | open_right, open_down | open_left, open_down | open_right};
    int number = first + 6;
    for (const unsigned open : sides)
        set.put(number++, [&](int x, int y) { return wall_top(look, x, y, open); });
    for (const unsigned corner : corners)
        set.put(number++, [&](int x, int y) { return wall_top(look, x, y, 0, corner); });
    set.put(first + 31, [&](int x, int y) { return wall_top(look, x, y, open_up | open_left | open_right); });
}

// What breaks a face. Each is clear where the face shows.

rgba doorway(const wall_look& look, int x, int y)  // into the dark of the next room
{
    if (y < 4)
        return clear;
    return y == 4 || x < 1 || x > 14 ? look.trim[x < 1 ? 5 : 2] : ink;
}

rgba shut_door(const wall_look& look, int x, int y)
{
    if (y < 5)
        return clear;
    if (y == 5 || x < 1 || x > 14)
        return look.trim[4];
    if (x == 12 && y > 17 && y < 20)
        return brass[5];
    if ((y - 6) % 12 == 0)
        return steel[1];
    return steel[x < 3 ? 5 : x > 12 ? 2 : 3];
}

rgba window_pane(const wall_look& look, int x, int y)
{
    if (y < 7 || y > 20 || x < 2 || x > 13)
        return clear;
    if (y == 7 || y == 20 || x == 2 || x == 13)
        return look.trim[5];
    return lamp[(x + y) % 9 < 3 ? 4 : 2];
}

rgba ventilation_grid(const wall_look&, int x, int y)
{
    if (y < 9 || y > 17 || x < 3 || x > 12)
        return clear;
    return y % 2 ? ink : steel[5];
}

rgba ceiling_lamp(const wall_look&, int x, int y)
{
    if (y < 7 || y > 11 || x < 5 || x > 10)
        return clear;
    return y == 7 ? steel[5] : lamp[y == 11 ? 5 : 6];
}

void draw_openings(indoor_tiles& set, int first, const wall_look& look)
{
    using opening = rgba (*)(const wall_look& look, int x, int y);
    constexpr std::pair<int, opening> openings[] = {
        {21, doorway}, {23, shut_door}, {25, window_pane}, {27, ventilation_grid}, {29, ceiling_lamp}};
    for (const auto& [number, colour_of] : openings)
        for (int half = 0; half < 2; ++half)
            set.put(first + number + half, [&](int x, int y) {
                const int j = y + half * cell;
                const rgba c = colour_of(look, x, j);
                if (c.a)
                    return c;
                return j < 2 ? look.trim[5] : j > 29 ? look.trim[1] : look.face(x, j);
            });
}

void draw_row(indoor_tiles& set, int row, const wall_look& look)
{
    const int first = row * indoor_tiles::columns;
    draw_faces(set, first, look);
    draw_tops(set, first, look);
    draw_openings(set, first, look);
}

}

void draw_indoor_walls(indoor_tiles& set)
{
    for (int row = first_row_of_walls; const wall_look& look : walls())
        draw_row(set, row++, look);
    for (int row = first_row_of_town_walls; const wall_look& look : town_walls())
        draw_row(set, row++, look);
}
