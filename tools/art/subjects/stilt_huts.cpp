// The huts of the swamp's fishermen. They stand on stilts, each has another roof, and nobody lives there any more.

#include "album.h"
#include "clutter.h"
#include "masonry.h"
#include "weathering.h"

#include <array>

namespace stilt_huts {

namespace {

constexpr int deck = 58, eaves = 32;
constexpr ramp thatch = faded(khaki, brass, 0.2), old_boards = faded(faded(bark, khaki, 0.3), stone, 0.2),
               reed_mat = faded(khaki, olive, 0.3);
constexpr ramp hull = faded(paint, olive, 0.2), flaked = faded(paint, bark, 0.5);
constexpr ramp grey_tin = faded(steel, rust, 0.3), green_tin = faded(paint, rust, 0.25), old_tin = faded(rust, bark, 0.4);

// Stilts, braces and the deck, from whose front edge weed hangs. `ladder` is the ladder's left edge, and rungs are missing.
void stand(canvas& c, int ladder)
{
    for (const int x : {14, 36, 60})
        c.tube(x + 4, 62, 3, 22, bark, 0, 2);
    for (const int x : {8, 28, 48, 68}) {
        c.tube(x, 62, 4, 29, bark, 1, 4);
        c.box(x, 84 + x % 3, 4, 7, mix(moss[2], bark[1], 0.5));  // as high as the water stood
    }
    c.line(10, 68, 30, 86, bark[3], 2);
    c.line(70, 68, 50, 86, bark[2], 2);
    c.each(3, deck, 74, 9,
        [boards = planks(khaki, c.seed())](int x, int y) { return y <= deck + 5 ? boards(x, y) : bark[y == deck + 6 ? 4 : 2]; });
    for (int x = 4; x < 76; x += 2)
        if (speck(x / 5, 0, c.seed()) < 0.4)
            c.line(x, deck + 8, x, deck + 9 + int(6 * speck(x, 1, c.seed())), moss[2 + x % 4 / 2]);
    for (int y = 67; y < 90; y += 4)
        if (speck(y, 2, c.seed()) > 0.2)
            c.box(ladder + 1, y, 9, 1, wood[4]);
    for (const int x : {ladder, ladder + 9})
        c.box(x, 62, 1, 29, wood[3]);
}

// Two boards are nailed across it.
void boarded_door(canvas& c, int x)
{
    door(c, x, deck + 2, old_boards, false, 13, 21);
    c.line(x - 1, deck - 13, x + 13, deck - 10, wood[4], 2);
    c.line(x - 1, deck - 5, x + 13, deck - 8, wood[3], 2);
}

// What lies under the eaves is dark.
void shade(canvas& c, int x, int y, int width, int height)
{
    for (int j = y; j < y + height; ++j)
        for (int i = x; i < x + width; ++i)
            c.tint(i, j, ink, 0.45);
}

// Reeds in layers, with ragged eaves. `shows` says which part of the roof is still there.
template <typename Shows> void thatched_roof(canvas& c, Shows shows)
{
    shade(c, 12, eaves, 56, 6);
    c.each(3, 3, 74, 38, [&](int x, int y) {
        const int slant = std::max(std::abs(x - 40) - 24, 0) * 2, ragged = int(5 * speck(x / 2, 0, c.seed()));
        if (y < 4 + slant + int(2 * hills(x, 0, 5, c.seed())) || y > eaves + ragged || !shows(x, y))
            return clear;
        const int row = (y + x % 3) % 8, step = 4 - (row > 5) - (speck(x, y / 4, c.seed()) < 0.3) - (x > 56) + (y < 8 + slant);
        return clouds(x, y, 13, c.seed()) > 0.6 ? mix(moss[step], olive[step], 0.3) : thatch[step];
    });
}

void thatched(canvas& c)
{
    stand(c, 34);
    front(c, 12, eaves, 56, 28, planks(old_boards, c.seed()));
    boarded_door(c, 33);
    window(c, 52, 42, 10, 9, wood, pane::broken);
    thatched_roof(c, [](int, int) { return true; });
    for (const int x : {20, 34, 48, 58})  // poles hold the ridge down
        c.line(x, 8, x + 5, 1, bark[4], 2);
    c.tube(16, 6, 48, 2, bark, 2, 5, false);
}

// Sheets of three roofs, a stovepipe, and an awning on poles.
void tin_roofed(canvas& c)
{
    stand(c, 22);
    front(c, 10, eaves - 4, 48, 32, planks(flaked, c.seed()));
    boarded_door(c, 21);
    window(c, 42, 40, 10, 9, wood, pane::boarded);
    shade(c, 10, 27, 48, 6);
    c.tube(50, 4, 4, 14, steel, 1, 4);
    c.box(48, 3, 8, 2, rust[3]);
    const std::array<surface_of, 4> sheets{
        sheet_metal(old_tin, 1), sheet_metal(grey_tin, 2), sheet_metal(green_tin, 3), sheet_metal(old_tin, 4)};
    for (int i = 0; i < 4; ++i) {
        const int x = 6 + i * 14, top = 13 + std::array{0, 2, -2, 1}[std::size_t(i)];
        c.each(x, top, 15, 30 - top + i % 2, sheets[std::size_t(i)]);
        c.box(x, top, 15, 1, mix(rust[5], steel[5], 0.4));
        c.box(x, 29 + i % 2, 15, 1, rust[1]);
    }
    c.tube(74, 34, 2, 28, bark, 2, 4);
    c.polygon({{58, 28}, {78, 33}, {78, 39}, {58, 36}}, olive[3]);
    c.line(58, 28, 78, 33, olive[5]);
    c.disk(20, 14, 4, 2.4, stone[4]);  // it keeps the sheets down
    c.disk(38, 20, 3, 2, stone[3]);
    ivy(c, 4, 12, 20, 34, moss, 0.4);
}

// One half of the roof has fallen in, and rafters stand against the sky.
void caved_in(canvas& c)
{
    stand(c, 52);
    front(c, 12, eaves, 56, 28, planks(old_boards, c.seed()));
    for (const int x : {44, 47, 60, 64})
        c.box(x, eaves + 2 + x % 5, 3, 25 - x % 7, bark[0]);
    boarded_door(c, 20);
    c.polygon({{36, 16}, {66, 24}, {67, 37}, {34, 36}}, bark[0]);
    thatched_roof(c, [&](int x, int y) { return x < 37 + 9 * hills(y, 0, 4, c.seed()) || (y > 29 && x % 7 < 3); });
    c.line(30, 5, 68, 22, bark[4], 2);
    for (const int x : {42, 51, 60})
        c.line(x, 10 + (x - 40) / 2, x + 3, 36, bark[x < 50 ? 4 : 3], 2);
    c.line(48, 57, 74, 47, wood[3], 2);  // a beam that has come down on the deck
    ivy(c, 40, 28, 34, 28, moss, 0.45);
}

// A boat, keel up, is the roof.
void boat_roofed(canvas& c)
{
    stand(c, 34);
    front(c, 15, eaves - 2, 50, 30, logs(old_boards, c.seed()));
    boarded_door(c, 33);
    window(c, 20, 42, 9, 9, wood, pane::boarded);
    shade(c, 15, 30, 50, 7);
    for (int x = 3; x < 77; ++x) {
        const double to_bow = std::max(0.0, (x - 30) / 47.0), half = (x < 6 ? 11 : 13) * std::sqrt(1 - std::pow(to_bow, 2.2));
        c.each(x, int(19 - half), 1, int(2 * half) + 1, [&](int, int y) {
            const double across = (y - 19) / 13.0;
            const bool is_seam = (y - 6) % 5 == 4, is_bare = clouds(x, y * 2, 9, c.seed()) > 0.62;
            const int step = std::clamp(int(4.6 - 2.4 * across - is_seam - (x > 62)), 1, 5);
            return is_bare ? old_boards[step] : hull[step];
        });
    }
    c.box(3, 17, 72, 2, old_boards[5]);  // the keel
    c.box(3, 19, 72, 1, hull[1]);
    c.line(12, 32, 12, 52, linen[3]);  // a lifebelt hangs from the gunwale
    c.disk(12, 47, 4, 4.4, crimson[3]);
    c.disk(12, 47, 1.8, 2, bark[1]);
    ivy(c, 44, 6, 30, 26, moss, 0.35);
}

// Hunters lay in wait here: reed mats, a slit all around, and cut reeds on the roof.
void hide(canvas& c)
{
    stand(c, 54);
    c.each(14, 22, 38, 38, [&](int x, int y) {
        const bool is_band = y % 11 == 4, is_worn = clouds(x, y, 8, c.seed()) > 0.68;
        const int step = (x < 17 ? 4 : x > 46 ? 2 : 3) - (speck(x, y / 6, c.seed()) < 0.3);
        return is_band ? bark[3] : is_worn ? olive[step] : reed_mat[step];
    });
    c.box(16, 30, 34, 5, ink);
    c.box(16, 35, 34, 1, wood[4]);
    c.box(31, 30, 2, 5, bark[3]);
    shade(c, 14, 22, 38, 5);
    for (int x = 9; x < 58; ++x) {
        const int top = 12 - int(9 * speck(x / 2, 3, c.seed())) + std::abs(x - 33) / 6, end = 22 + int(5 * speck(x, 4, c.seed()));
        c.line(x + 1, top, x, end, reed_mat[x % 3 == 0 ? 5 : speck(x, 5, c.seed()) < 0.4 ? 2 : 3]);
    }
    c.tube(8, 18, 50, 2, bark, 2, 4, false);
    c.tube(66, 34, 3, 26, bark, 2, 4);
    c.tube(52, 38, 24, 2, bark, 2, 5, false);
    for (const int x : {56, 60, 72}) {  // dried fish
        c.box(x, 41, 2, 6, steel[4]);
        c.box(x, 41, 1, 5, linen[3]);
        c.box(x - 1, 47, 4, 1, steel[3]);
    }
}

// Everything above the deck sags, the ridge most.
void sag(canvas& c)
{
    const canvas straight = c;
    for (int x = 0; x < c.width(); ++x) {
        const double hangs = 5 * std::sin(3.14 * (x + 6 * hills(x, 0, 20, c.seed())) / c.width());
        for (int y = 0; y < deck; ++y) {
            const double from = y - hangs * (1 - double(y) / deck);
            c.set(x, y, from < 0 ? clear : straight.get(x, int(from)));
        }
    }
}

// A little moss on the ridge, a dark waterline, and reeds over the foot.
void weather(canvas& c)
{
    for (int x = 0; x < c.width(); ++x) {
        int top = 0;
        while (top < eaves && !c.filled(x, top))
            ++top;
        const int tongue = int(13 * hills(x, 0, 9, c.seed() + 7) - 6);
        for (int y = top; y < std::min(top + tongue, eaves + 4); ++y)
            c.tint(x, y, moss[y < top + 2 ? 4 : y > top + tongue - 3 ? 2 : 3], 0.75);
    }
    recede(c, 0.08);
    const int foot = c.height() - 1;
    for (int x = 1; x < c.width() - 1; ++x) {
        for (int up = 0; up < 9; ++up)
            c.tint(x, foot - up, up == 8 ? moss[2] : water[0], up == 8 ? 0.7 : 0.6);
        const int tall = int(34 * hills(x, 0, 9, c.seed() + 8) - 19 + 4 * speck(x, 6, c.seed()));
        if (tall > 1)
            c.line(x, foot, x + tall / 5 * (x % 2 ? 1 : -1), foot - tall, mix(moss[2 + (x % 3 == 0)], olive[2], 0.3));
    }
}

constexpr void (*huts[])(canvas&) = {thatched, tin_roofed, caved_in, boat_roofed, hide};

}

void draw(album& art)
{
    art.draw_each("s_stilt_hut", huts, [](canvas& c, auto draw) {
        draw(c);
        sag(c);
        weather(c);
        c.outline(bark[0]);
    });
}

}
