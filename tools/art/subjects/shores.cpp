// The tile set of water: a square of 4 x 4 cells, so that banks wander, in four phases, so that waves move.

#include "album.h"
#include "tiles.h"
#include "weathering.h"

namespace {

constexpr int side = 4, period = side * cell, phases = 4;
constexpr int tiles_a_block = 30, natural_block = 2 * tiles_a_block;
constexpr rgba deep = mix(water[2], water[3], 0.3), shallows = mix(water[3], water[4], 0.25);

// Ripples swell, drift a pixel and sink again, each at its own time.
rgba open_water(int x, int y, int phase)
{
    const int lane = y / 4, shifted = (x + int(speck(lane, 0, 50) * period)) % period, ripple = shifted / 16;
    const int age = (phase + int(speck(ripple, lane, 51) * phases)) % phases;
    const int from_middle = std::abs(shifted % 16 - 6 - age), half = std::array{1, 3, 4, 2}[std::size_t(age)];
    if (speck(ripple, lane, 52) > 0.42 || from_middle > half || y % 4 > 1)
        return deep;
    if (y % 4 == 1)
        return mix(deep, water[1], 0.6);
    return age == 2 && from_middle < 2 ? water[5] : mix(water[3], water[4], age == 0 ? 0.2 : 0.7);
}

rgba scum(int x, int y)
{
    return hills(x, y, 4, 47, period / 4) > 0.55 ? mix(rot[5], birch[4], 0.55) : mix(rot[3], birch[3], 0.5);
}

// `land_side` is how far a pixel lies from the water's edge, towards the land. Black mud, a line of acid scum that laps,
// shallows.
rgba shore(int x, int y, int phase, double land_side, double sway)
{
    const double d = land_side + sway * (clouds(x, y, 16, 41, period) - 0.5) * 2.4;
    const double lap = 0.7 * std::sin(6.2832 * (double(phase) / phases + hills(x, y, 16, 45, side)));
    if (d < -5.5 - lap)
        return open_water(x, y, phase);
    if (d < -3 - lap)
        return shallows;
    if (d < -1.1 - lap * 0.6)
        return mix(water[4], rot[2], 0.4);
    if (d < 0.2)
        return scum(x, y);
    if (d < 1.6)
        return earth[0];
    return d < 3.5 ? black_mud : clear;
}

// Reeds grow here and there on the bank.
void reeds(canvas& c, int x, int foot)
{
    c.draw(picture({{"g", moss[4]}, {"l", moss[5]}, {"d", moss[2]}, {"r", rust[3]}}, R"(
...r....
.r.r..r.
.r.l..r.
.l.l..g.
.lgl.lg.
dlgldlg.
.dgddgd.
)"),
        x, foot - 7);
}

// How far each edge of a tile lies from the water.
struct banks {
    int left, right, upper, lower;
};

void draw_block(canvas& set, int first, int frame, const banks& b)
{
    constexpr double sway = 6, roundness = 11;
    const int phase = frame / (side * side);
    const auto tile = [&](int number, auto land_side) {
        if (first == natural_block
            && number != 5) {  // the game draws these banks as pools; only corners of land lie in the water
            if (number >= 15)
                place(set, first + number,
                    patterned_tile(frame, side, [&](int, int, int x, int y) { return open_water(x, y, phase); }));
            return;
        }
        canvas c =
            patterned_tile(frame, side, [&](int i, int j, int x, int y) { return shore(x, y, phase, land_side(i, j), sway); });
        if (number != 5 && number < 15 && speck(frame % (side * side), number, 53) < 0.22)
            reeds(c, 4, 12);
        place(set, first + number, c);
    };
    const auto width = [](int bank) { return bank * 0.55; };
    const auto left = [&](int x, int) { return width(b.left) - x; };
    const auto right = [&](int x, int) { return width(b.right) - (cell - 1 - x); };
    const auto upper = [&](int, int y) { return width(b.upper) - y; };
    const auto lower = [&](int, int y) { return width(b.lower) - (cell - 1 - y); };
    const auto corner = [&](auto one, auto other) {
        return [=](int x, int y) {
            const double s = one(x, y), t = other(x, y), cut = std::max(0.0, roundness / 2 - std::abs(s - t) / 2);
            return std::max(s, t) + cut * cut / roundness * 1.2;
        };
    };
    // A corner of land reaches into the water, as far as the banks beside it.
    const auto spit = [&](int corner_x, int corner_y) {
        return [=, reach = width(b.left)](int x, int y) { return reach - std::hypot(x - corner_x, y - corner_y); };
    };
    tile(1, corner(left, upper));
    tile(2, upper);
    tile(3, corner(right, upper));
    tile(5, [](int, int) { return -99.0; });
    tile(6, left);
    tile(8, right);
    tile(11, corner(left, lower));
    tile(12, lower);
    tile(13, corner(right, lower));
    tile(15, spit(cell - 1, cell - 1));
    tile(16, spit(0, cell - 1));
    tile(20, spit(cell - 1, 0));
    tile(21, spit(0, 0));
}

// One layer of a pool of about 16 px radius. `colour` gets a pixel's place and how far it lies outside the water's edge, at rest
// and as the water laps.
template <typename Colour> void pool_layer(album& art, const char* name, Colour colour)
{
    art.draw(name, [=](canvas& c, int frame) {
        const int shape = frame / phases, phase = frame % phases;
        c.each(0, 0, c.width(), c.height(), [&](int i, int j) {
            const int x = i + shape * c.width();
            const double outside = std::hypot(i - 23.5, j - 23.5) - 16.5 + 4 * (clouds(x, j, 12, 41) - 0.5);
            const double lap = 0.8 * std::sin(6.2832 * (double(phase) / phases + hills(x, j, 16, 45)));
            return colour(x, j, outside, outside + lap, phase);
        });
    });
}

void pools(album& art)
{
    pool_layer(art, "s_pool_mud", [](int x, int y, double outside, double, int) {
        return outside < 1.5 ? earth[0] : outside < 2 + 4 * hills(x, y, 4, 48) ? black_mud : clear;
    });
    pool_layer(art, "s_pool_scum", [](int x, int y, double outside, double, int) { return outside < 0 ? scum(x, y) : clear; });
    pool_layer(art, "s_pool_shallows", [](int, int, double, double lapping, int) {
        return lapping < -3 ? shallows : lapping < -1.4 ? mix(water[4], rot[2], 0.4) : clear;
    });
    pool_layer(art, "s_pool_deep",
        [](int x, int y, double, double lapping, int phase) { return lapping < -5.5 ? open_water(x, y, phase) : clear; });
    art.draw("s_pool_reeds", [](canvas& c, int) { reeds(c, 0, c.height()); });
}

}

void shores(album& art)
{
    pools(art);
    art.draw("ts_water", [](canvas& set, int frame) {
        constexpr banks narrow{8, 8, 8, 8}, wide{16, 16, 16, 16}, quay{8, 8, 0, 16};
        int first = 0;
        for (const banks& block : {narrow, narrow, wide, quay, narrow, wide, narrow}) {
            draw_block(set, first, frame, block);
            first += tiles_a_block;
        }
    });
}
