// What lies flat in the city's parks: trodden paths, traces of the gardeners, and how lawns have grown over their kerbs.

#include "album.h"
#include "growth.h"
#include "weathering.h"

#include <array>

namespace parkland {

namespace {

// Paints park ground into transparent cells, one picture per frame number. The album hands each
// drawing a canvas and a frame, and the frame settles subject, size or colour while the canvas's
// seed and random numbers scatter the details. Paths and spills start from the same ragged patch,
// slabs share one routine, and grass is laid over most subjects with blades. Later strokes cover
// earlier ones, so ground comes first, then stones, then grass, flowers or leaves.
constexpr rgba path_edge = mix(mix(earth[3], olive[3], 0.35), bark[3], 0.2),
               path_middle = mix(mix(khaki[4], earth[4], 0.5), earth[3], 0.38);
constexpr rgba old_slab = mix(mix(stone[4], khaki[4], 0.45), stone[3], 0.5), below_a_slab = mix(earth[1], moss[1], 0.4);
constexpr ramp fresh = faded(moss, birch, 0.3), golden = faded(khaki, brass, 0.45);

void blades(canvas& c, double x, double y, int count, double wide, const ramp& colours)
{
    for (int i = 0; i < count; ++i) {
        const int left = int(x + c.random(-wide, wide)), foot = int(y + c.random(-1.5, 2)), tall = c.random_whole(2, 4);
        c.box(left - 1, foot, 3, 1, colours[2]);
        // The stem ends one row above the foot: with foot 20 and tall 3 it fills rows 17 to 19.
        // The tip then sits beside row 17, to the left for even blades and to the right for odd
        // ones.
        c.box(left, foot - tall, 1, tall, colours[3]);
        c.set(left + (i % 2 ? 1 : -1), foot - tall, colours[4]);
    }
}

// A patch around the middle that falls apart into dabs of two pixels.
template <typename Colour> void patch(canvas& c, double across, double down, Colour colour)
{
    const double x = c.width() / 2.0, y = c.height() / 2.0;
    c.each(0, 0, c.width(), c.height(), [&](int i, int j) {
        // Distance from the middle, scaled so that 1 is the rim of the ellipse. The noise pushes
        // the rim in or out, and a value of 0.5 leaves it where it is.
        const double out = std::hypot((i + 0.5 - x) / across, (j + 0.5 - y) / down) + 0.6 * (hills(i, j, 4, c.seed()) - 0.5);
        // Adding j % 2 before halving shifts the pixel pairs by one on odd rows, so the dabs
        // interlock like bricks instead of lining up in columns.
        return out > 1 || (out > 0.78 && speck((i + j % 2) / 2, j, c.seed()) < 0.45) ? clear : colour(i, j);
    });
}

void edge_of_path(canvas& c, int)
{
    // The flecks use seed + 1 because patch already spends the plain seed on its holes; with the
    // same one, flecks and holes could follow the same pattern.
    patch(
        c, 12, 9, [&](int x, int y) { return speck(x / 2, y, c.seed() + 1) < 0.06 ? mix(path_edge, earth[2], 0.4) : path_edge; });
}

void middle_of_path(canvas& c, int)
{
    patch(c, 7, 5, [&](int x, int y) {
        const double mark = speck(x / 2, y, c.seed() + 1);
        return mark < 0.07 ? mix(path_middle, khaki[5], 0.3) : mark > 0.95 ? path_edge : path_middle;
    });
}

// The lawn has closed in on a slab, and one of its corners is gone.
void flat_slab(canvas& c, double x, double y, int wide, int high, int gone)
{
    const int left = int(x) - wide / 2, top = int(y) - high / 2;
    // One pixel more on each side than the slab, for the dark rim of earth around it.
    c.each(left - 1, top - 1, wide + 2, high + 2, [&](int i, int j) {
        // Steps to the nearest side: 0 on the slab's outermost pixels, -1 on the rim.
        const int in_x = std::min(i - left, left + wide - 1 - i), in_y = std::min(j - top, top + high - 1 - j);
        const bool right = i > x, below = j > y;
        // Corners count 0 upper left, 1 upper right, 2 lower left, 3 lower right. Any other value
        // of gone leaves the slab whole.
        const int corner = int(right) + 2 * int(below), cut = corner == gone ? 5 : 1;
        // A missing corner loses the pixels whose two distances add up to less than 4, a triangle
        // of ten. At other corners only rim pixels go, which rounds the rim. This has to come
        // before the rim test, or earth would be drawn around the missing corner.
        if (in_x + in_y < cut - 1)
            return clear;
        if (in_x < 0 || in_y < 0)
            return below_a_slab;
        if (hills(i, j, 4, c.seed()) > 0.8)
            return mix(old_slab, moss[3], 0.55);
        return j == top || i == left ? mix(old_slab, linen[4], 0.2)
            : in_y == 0 || in_x == 0 ? mix(old_slab, stone[2], 0.4)
                                     : old_slab;
    });
}

void stepping_stone(canvas& c, int frame)
{
    // The three remainders run out of step, so the eight frames differ in shape: frame 0 is 13 by
    // 9 without its upper left corner, frame 4 is 15 by 9 and whole.
    flat_slab(c, 16 + c.random(-1, 1), 12 + c.random(-1, 1), 13 + frame % 3 * 2, 9 + frame % 2, frame % 5);
    blades(c, 10, 17, 2, 3, fresh);
    blades(c, 22, 17, 2, 2, fresh);
}

void grass_beside(canvas& c, int frame) { blades(c, 16, 13, 5 + frame % 3, 5, frame % 4 == 3 ? golden : fresh); }

// Nobody has cut it for years. Green with the white heads of yarrow, then golden with ripe ears.
void high_grass(canvas& c, int frame)
{
    constexpr int variants = 4;
    const bool is_ripe = frame >= variants;
    const ramp& colours = is_ripe ? golden : fresh;
    const double x = c.width() / 2.0, half = 7 + frame % 3 * 2;
    // Roots vary by a few pixels around this row, and the sward below reaches three rows under it,
    // down to the last row of the cell.
    const int foot = c.height() - 4;
    c.each(0, foot - 3, c.width(), 7, [&](int i, int j) {
        const double out = std::hypot((i + 0.5 - x) / (half + 2), (j - foot + 0.5) / 3.5);
        return out > 0.75 + 0.4 * speck(i / 2, j, c.seed()) ? clear : mix(colours[2], colours[3], 0.4);
    });
    for (int i = 0; i < 15 + frame % 3 * 3; ++i) {
        const double aside = c.random(-1, 1), lean = aside * 0.35 + c.random(-0.12, 0.16);
        // Blades get shorter towards the sides, down to 0.55 of their height: a draw of 14 gives
        // 14 in the middle and 7 at the edge.
        const int tall = int((1 - 0.45 * aside * aside) * c.random(8, 16)), base = foot + c.random_whole(-2, 2);
        double left = x + aside * half;
        // The sideways step grows with height, so a blade bends near its top rather than slanting.
        // With lean 0.4 and tall 11 it ends 2 pixels aside. The final value of left places the
        // flower head.
        for (int up = 0; up < tall; ++up, left += lean * up / tall)
            c.set(int(left), base - up,
                up > tall - 3       ? colours[5]
                    : up > tall / 2 ? colours[4]
                    : up > 1        ? colours[3]
                                    : colours[2]);
        if (i % 4 == 1 && tall > 10) {
            const rgba head = is_ripe ? brass[4] : linen[4], lit = is_ripe ? brass[5] : linen[5];
            c.box(int(left) - 1, base - tall - 1, is_ripe ? 1 : 3, is_ripe ? 3 : 2, head);
            c.set(int(left) - 1, base - tall - 1, lit);
        }
    }
}

// A round bed between stones. Nobody has planted it again, but its flowers come up every year.
void flower_bed(canvas& c, int frame)
{
    constexpr double x = 56, y = 32, across = 36, down = 21;
    constexpr std::array<std::array<rgba, 2>, 3> petals{
        {{crimson[4], flesh[5]}, {mix(violet[4], blue[4], 0.5), blue[5]}, {brass[4], brass[5]}}};
    constexpr rgba mould = mix(earth[2], rust[2], 0.2);
    c.each(0, 0, c.width(), c.height(), [&](int i, int j) {
        const double out = std::hypot((i - x) / across, (j - y) / down);
        return out > 0.98 ? clear : speck(i / 2, j, c.seed()) < 0.08 ? mix(mould, earth[4], 0.4) : mould;
    });
    for (int row = -4; row <= 4; ++row)
        for (int column = -7; column <= 7; ++column) {
            // Odd rows are shifted by about half a column. The remainder is negative above the
            // middle, so those rows move left and the ones below move right.
            const double u = x + column * 4.4 + row % 2 * 2, v = y + row * 4.2;
            // One noise value sets three stages: below 0.3 the soil stays bare, below 0.45 there
            // is only grass, and above that a flower opens on the grass.
            const double out = std::hypot((u - x) / across, (v - y) / down), grown = hills(u, v, 13, c.seed() + 2);
            if (out > 0.85 || grown < 0.3)
                continue;
            blades(c, u, v + 1, 2, 1.5, fresh);
            if (grown < 0.45)
                continue;
            // The inner ring takes the next frame's colours: frame 0 is crimson outside and blue
            // violet within, frame 2 brass outside and crimson within.
            const auto& [petal, lit] = petals[std::size_t(out < 0.42 ? (frame + 1) % 3 : frame % 3)];
            c.box(int(u) - 1, int(v) - 4, 3, 2, petal);
            c.box(int(u) - 1, int(v) - 4, 2, 1, lit);
        }
    for (int i = 0; i < 34; ++i) {
        // 34 steps of 0.1848 make one full turn of 6.283. Change the count and the step together,
        // or the ring gets a gap or overlaps itself.
        const double angle = i * 0.1848, u = x + across * std::cos(angle), v = y + down * std::sin(angle);
        if (hills(i, frame * 7, 3, c.seed()) > 0.74)
            continue;
        // The shade starts two rows lower than the stone and is a pixel wider, so it shows below
        // and to the right once the stone covers the rest.
        c.box(int(u) - 3, int(v) + 1, 6, 3, below_a_slab);
        c.box(int(u) - 3, int(v) - 1, 5, 3, old_slab);
        c.box(int(u) - 3, int(v) - 1, 4, 1, mix(old_slab, linen[4], 0.35));
    }
    // These angles all have a positive sine, which puts the tufts on the near, lower rim, over the
    // stones.
    for (const double angle : {0.6, 1.3, 2.2, 2.8})
        blades(c, x + across * std::cos(angle), y + down * std::sin(angle) + 3, 4, 4, fresh);
}

// Here stood benches. The slabs have sunk into the lawn, some more than others.
void sunken_terrace(canvas& c, int frame)
{
    for (int row = 0; row < 4; ++row)
        for (int column = 0; column < 5; ++column) {
            const double from_middle = std::hypot((column - 2) / 2.4, (row - 1.5) / 2);
            // Losses rise with the square of the distance: the limit is about 0.13 for the middle
            // slab of the second row and 0.79 for the upper left corner.
            if (c.random() < 0.1 + 0.55 * from_middle * from_middle)
                continue;
            // Slabs of 15 by 10 on steps of 17 and 12 leave joints of two pixels before they are
            // jostled.
            const double x = 22 + column * 17 + row % 2 * 5, y = 14 + row * 12;
            flat_slab(c, x + c.random(-1, 1), y + c.random(-1, 1), 15, 10, c.random_whole(0, 6));
            if ((column + row + frame) % 3 == 0)
                blades(c, x + 8, y + 6, 3, 4, fresh);
            if ((column + row) % 4 == 1)
                fallen_leaf(c, x + c.random(-5, 5), y + c.random(-3, 3), column + row);
        }
}

// A low border that once kept feet off a lawn. It bends, and half of its stones lean.
void border_stones(canvas& c, int frame)
{
    const double bend = frame % 2 ? 16 : -16;
    for (int i = 0; i < 13; ++i) {
        // along runs from -1 to 1. With bend 16 the ends lie at y 40 and the middle at 24; with
        // -16 the arc is turned over.
        const double along = (i - 6) / 6.0, x = 56 + along * 48, y = 32 + bend * (along * along - 0.5);
        if ((i + frame) % 7 == 4)
            continue;
        // Each stone sits 0 to 2 pixels lower, in an uneven order that changes with the frame.
        const int left = int(x) - 3, top = int(y) - 3 + (i * 5 + frame) % 3;
        c.box(left, top + 5, 7, 2, below_a_slab);
        c.box(left, top + 2, 6, 3, mix(old_slab, stone[2], 0.45));
        c.box(left, top, 6, 2, mix(old_slab, linen[4], 0.25));
        blades(c, x + 3, top + 7, 2, 2, i % 4 ? fresh : golden);
    }
}

// Somebody had begun to rake them together.
void raked_leaves(canvas& c, int)
{
    for (int i = 0; i < 170; ++i) {
        // Multiplying two draws crowds the leaves towards the middle, as in a heap.
        const double angle = c.random(0, 6.28), far = c.random() * c.random(0.4, 1);
        fallen_leaf(c, 56 + 46 * far * std::cos(angle), 32 + 25 * far * std::sin(angle), c.random_whole(0, 3));
    }
}

// They lie thick below the crown and thin out where the wind takes them, to the lower right.
void leaves_below_a_tree(canvas& c, int frame)
{
    for (int i = 0; i < 210; ++i) {
        // Leaves fly up to 1.2 times as far towards angle 0.6, which is lower right since y grows
        // downwards, and 0.8 times as far the opposite way.
        const double angle = c.random(0, 6.28), far = c.random(0.15, 1) * c.random(0.5, 1),
                     drift = 1 + 0.2 * std::cos(angle - 0.6);
        const double x = 44 + 38 * far * drift * std::cos(angle), y = 26 + 22 * far * drift * std::sin(angle);
        if (hills(x, y, 7, c.seed()) > 0.36)
            fallen_leaf(c, x, y, i % 5 ? frame % 2 + 2 * (i % 2) : i);
    }
}

// Earth has washed over the kerb, grass grows on it, and leaves have caught in the grass. Green, golden, and full of leaves.
void spill(canvas& c, int frame, bool upright)
{
    constexpr int variants = 5;
    constexpr std::array<rgba, 3> soils{mix(mix(moss[3], birch[3], 0.42), mix(moss[4], birch[4], 0.4), 0.34),
        mix(mix(birch[4], moss[4], 0.5), mix(birch[3], khaki[3], 0.4), 0.35), mix(mix(earth[3], rust[3], 0.25), olive[3], 0.25)};
    // Five frames for each kind: 0 to 4 green, 5 to 9 golden, 10 to 14 leafy. A frame of 15 or
    // more would read past the end of soils.
    const int kind = frame / variants;
    const rgba soil = soils[std::size_t(kind)];
    const double across = upright ? c.random(6, 10) : c.random(13, 22), down = upright ? c.random(12, 19) : c.random(5, 8.5);
    patch(c, across, down, [&](int x, int y) { return speck(x / 2, y, c.seed() + 1) < 0.1 ? mix(soil, khaki[4], 0.25) : soil; });
    const double x = c.width() / 2.0, y = c.height() / 2.0;
    // A copy, because its foot colour is changed below while the shared ramps are constants.
    ramp colours = kind == 0 ? fresh : golden;
    colours.steps[2] = mix(colours[2], soil, 0.45);  // so that it doesn't look like a hedge
    for (int i = 0; i < (kind == 2 ? 6 : 17); ++i)
        blades(c, x + c.random(-across, across) * 0.85, y + c.random(-0.8, 0.9) * down, 1, 1, colours);
    for (int i = 0; i < (kind == 2 ? 26 : 3); ++i)
        fallen_leaf(c, x + c.random(-across, across), y + c.random(-1, 1) * down, i);
}

}

void draw(album& art)
{
    art.draw("s_floor_park_path", [](canvas& c, int frame) {
        constexpr int variants = 8;
        constexpr void (*parts[])(canvas&, int) = {edge_of_path, middle_of_path, stepping_stone, grass_beside};
        // Frame 19 becomes part 2 with variant 3, a stepping stone. The sprite can have at most 32
        // frames with these four parts.
        parts[frame / variants](c, frame % variants);
    });
    art.draw("s_floor_park_trace", [](canvas& c, int frame) {
        constexpr void (*traces[])(canvas&, int) = {flower_bed, sunken_terrace, raked_leaves, border_stones};
        // Here the subjects alternate from frame to frame: frame 9 is the terrace in its variant
        // 2.
        traces[frame % 4](c, frame / 4);
    });
    art.draw("s_floor_high_grass", high_grass);
    art.draw("s_floor_park_leaves", leaves_below_a_tree);
    art.draw("s_floor_spill", [](canvas& c, int frame) { spill(c, frame, false); });
    art.draw("s_floor_spill_upright", [](canvas& c, int frame) { spill(c, frame, true); });
}

}
