// What stands far out in the lakes: a fallen birch, boulders, a boat, a landing stage, a buoy, the jib of a crane, a dead tree
// full of crystals, and a pylon.

#include "album.h"
#include "pond.h"
#include "weathering.h"

namespace lake_finds {

namespace {

// The row where things meet the water. The jib and the pylon are cut off here, the crystals stand
// on it, and draw passes it on to the mirror, so moving it means checking the fixed heights in the
// painters as well.
constexpr int waterline = 42;
constexpr ramp silver = faded(linen, stone, 0.3), cushion = faded(moss, birch, 0.15),
               planks = faded(faded(wood, stone, 0.4), moss, 0.1), hull = faded(faded(crimson, wood, 0.35), stone, 0.15),
               old_red = faded(rust, crimson, 0.35), petrified = faded(bark, stone, 0.5);
constexpr rgba light_on_water = mix(water[6], lamp[4], 0.4);

// A ragged clump around (x, y). The factor 1.3 makes it flatter than wide, and the noise eats into
// its edge, so the rim wanders between about 0.6 and 1.1 of size. Halving i and j makes the noise
// change in blocks of two pixels, which read as leaves. Light comes from the upper left.
void leaves(canvas& c, double x, double y, double size)
{
    c.each(int(x - size - 2), int(y - size), int(2 * size + 4), int(2 * size), [&](int i, int j) {
        const double out = std::hypot(i - x, 1.3 * (j - y)) / size;
        const double lit = (x - i + 1.4 * (y - j)) / size + 1.4 * (speck(i / 2, j / 2, 71) - 0.5);
        return out + 0.5 * speck(i / 2, j / 2, 72) > 1.1 ? clear : birch[lit > 0.9 ? 6 : lit > 0.1 ? 5 : lit > -0.8 ? 4 : 3];
    });
}

// The plate of its roots stands up, and its crown still grows.
void fallen_birch(canvas& c)
{
    // The order is from back to front: branches, crown, trunk, the leaves hanging before it, and
    // last the roots. A branch moves half as far right as it rises, so the first runs from (30,
    // 33) to (34.5, 24).
    c.layer(bark[0], [&](canvas& own) {
        for (const auto& [x, y, up] : {std::array{30, 33, 9}, {38, 34, 14}, {52, 36, 22}, {62, 38, 22}})
            own.line(x, y, x + up * 0.5, y - up, silver[3], 2);
    });
    c.layer(moss[0], [&](canvas& own) {
        for (const auto& [x, y, size] : {std::array{62, 15, 6}, {71, 20, 6}, {56, 22, 8}, {66, 27, 9}, {50, 30, 6}, {73, 35, 6}})
            leaves(own, x, y, size);
    });
    c.layer(bark[0], [&](canvas& own) {
        own.each(14, 24, 62, 20, [&](int x, int y) {
            // The trunk sinks and tapers to the right: its upper edge goes from 28 at x = 14 to
            // about 39.6 at x = 75, its thickness from 6.5 to about 3.5, so the thin end dips
            // below the waterline. As down runs from 0 to 1 across the trunk at any thickness, the
            // bands of light narrow with it.
            const double back = 28 + 0.19 * (x - 14), thick = 6.5 - 0.05 * (x - 14), down = (y - back) / thick;
            if (down < 0 || down > 1)
                return clear;
            if (hills(x, 2 * y, 8, 73) > 0.68 && down < 0.5)
                return cushion[4];
            return speck(x / 3, y, 74) < 0.13 ? bark[1] : silver[down < 0.3 ? 6 : down < 0.65 ? 5 : 3];
        });
    });
    c.layer(moss[0], [&](canvas& own) {
        leaves(own, 60, 36, 6);
        leaves(own, 70, 39, 5);
    });
    c.layer(earth[0], [&](canvas& own) {
        for (int i = 0; i < 13; ++i) {
            // The angles run from 1.2 to 5.52 radians, up over the left side and round to the
            // lower right, and leave a gap on the right where the trunk joins. The factor 0.8
            // narrows the fan, as if the plate were seen at a slant.
            const double angle = 1.2 + i * 0.36, far = 11 + 4 * speck(i, 0, 75);
            own.line(13, 32, 13 + 0.8 * far * std::cos(angle), 32 - far * std::sin(angle), bark[i < 7 ? 4 : 3], 2);
        }
        own.ball(13, 32, 7.5, 10, earth, 0.25, 0.8);
        for (int i = 0; i < 6; ++i)
            own.line(13, 32, 9 + 9 * speck(i, 1, 76), 24 + 15 * speck(i, 2, 76), bark[i % 2 ? 2 : 5]);
    });
}

void boulder(canvas& c, double x, double y, double rx, double ry)
{
    c.layer(stone[0], [&](canvas& own) {
        own.each(int(x - rx), int(y - ry), int(2 * rx + 1), int(2 * ry), [&](int i, int j) {
            // Powers above 2 make the outline squarer than an ellipse: u = v = 0.72 gives 1.04 in
            // an ellipse but about 0.94 here, and so still belongs to the stone. The abs is
            // needed, since pow of a negative number with a broken exponent is not a number.
            const double u = (i + 0.5 - x) / rx, v = (j + 0.5 - y) / ry,
                         out = std::pow(std::abs(u), 2.4) + std::pow(std::abs(v), 2.2);
            if (out > 1)
                return clear;
            // The shade grows towards the lower right, and noise read along slanted axes breaks it
            // into faces. The same value picks the step of the moss on top, so moss and stone are
            // lit alike.
            const double facet = u * 0.9 + v * 0.8 + 1.5 * (hills(i * 0.8 + j * 0.3, j * 0.6, 7, c.seed()) - 0.5);
            if (v < -0.45 + 1.1 * (hills(i, j, 6, c.seed() + 1) - 0.5))
                return cushion[(facet < -0.8 ? 5 : facet < -0.3 ? 4 : 3) - (speck(i / 2, j, 82) < 0.25)];
            return mix(stone[facet < -0.5 ? 5 : facet < 0.1 ? 4 : facet < 0.7 ? 3 : 2], olive[2], 0.15);
        });
    });
}

// A young pine has found a hold on them.
void boulders(canvas& c)
{
    // The large boulder comes first, as the pine roots at (45, 22), inside its top; the smaller
    // boulders then go in front of both.
    boulder(c, 49, 37, 16, 17);
    c.layer(pine[0], [&](canvas& own) {
        own.line(45, 22, 41, 3, rust[3], 2);
        for (const auto& [x, y, half] : {std::array{41, 4, 5}, {46, 9, 7}, {37, 12, 6}})
            own.each(x - half, y - 3, 2 * half, 6, [&, x = x, y = y, half = half](int i, int j) {
                // double(half) keeps the fraction: between whole numbers, i - x over half would be
                // 0 nearly everywhere and the tier would lose its rounded ends.
                const double out = std::hypot((i - x) / double(half), (j - y) / 3.0) + 0.5 * speck(i, j / 2, 77);
                return out > 1.15 ? clear : pine[j < y - 1 ? 6 : j < y + 1 ? 5 : 3];
            });
    });
    boulder(c, 29, 40, 12, 10);
    boulder(c, 67, 42, 7, 6);
    boulder(c, 13, 43, 5, 4);
}

void water_lilies(canvas& c, double x, double y, double rx, double ry, int count)
{
    // The darker disk, 0.6 lower, shows as the shadow under the leaf. Every third leaf from the
    // first bears a flower, so a count of 3 gives one flower and a count of 5 gives two.
    for (int i = 0; i < count; ++i) {
        const double at = x + rx * c.random(-1, 1), down = y + ry * c.random(-0.8, 0.8);
        c.disk(at, down + 0.6, 3, 1.6, moss[2]);
        c.disk(at, down, 3, 1.5, i % 2 ? birch[4] : moss[4]);
        if (i % 3 == 0) {
            c.box(int(at) - 1, int(down) - 3, 4, 3, flesh[5]);
            c.box(int(at), int(down) - 3, 2, 2, linen[6]);
        }
    }
}

// Its stern has sunk, and lilies bloom between the thwarts.
void rowing_boat(canvas& c)
{
    // The height of the rim along the boat, with u from -1 at the left end to 1 at the right: 21
    // at the left, 31 in the middle, about 33.4 near u = 0.63 and 31 at the right. The left end
    // thus rises ten rows above the other.
    const auto gunwale = [](double u) { return 31 + 5 * u - 5 * u * u * u * u; };
    c.layer(wood[0], [&](canvas& own) {
        own.each(8, 16, 64, 28, [&](int x, int y) {
            // The box is slightly wider than the boat, so |u| can pass 1 before the test below.
            // max keeps the root from a negative number there.
            const double u = (x - 40) / 30.0, half = 6.2 * std::sqrt(std::max(0.0, 1 - std::pow(std::abs(u), 2.6)));
            if (std::abs(u) > 1)
                return clear;
            const double top = gunwale(u) - half, near = gunwale(u) + half;
            if (y < top || y > near + 8 * (1 - 0.4 * u * u))
                return clear;
            if (y < top + 1.6 || (y > near - 1.8 && y < near))
                return planks[y < top + 1.6 ? 5 : 6];
            // What lies between the two rims is the inside: two thwarts five pixels wide around x
            // = 26 and 46, then four rows of the shaded far side, and murk in the rest.
            if (y < near)
                return std::abs(x - 26) < 3 || std::abs(x - 46) < 3 ? planks[y > near - 4 ? 3 : 4]
                    : y < top + 4                                   ? planks[1]
                                                                    : pond::murk;
            // The strakes are three rows high; each lies a step darker than the one above, and its
            // third row a step darker still. Five rows below the rim on the left: strake 1, third
            // row, so 5 - 1 - 1 = step 3.
            const int strake = int(y - near) / 3;
            return hills(x, y, 4, 78) > 0.66 ? planks[3] : hull[(u < 0 ? 5 : 4) - strake - (int(y - near) % 3 == 2)];
        });
    });
    water_lilies(c, 36, 32, 4, 2, 3);
    water_lilies(c, 56, 34, 6, 2, 5);
    c.line(50, 30, 70, 18, planks[2], 2);
    c.line(50, 29, 70, 17, planks[5]);
    c.disk(71, 17, 3.5, 2.5, planks[5]);
}

// Some planks are gone, its end has sunk, and a gull sits on a post.
void landing_stage(canvas& c)
{
    const auto post = [&](int x, int top, int foot) {
        c.layer(bark[0], [&](canvas& own) {
            own.tube(x, top, 4, foot - top, planks, 2, 5);
            own.box(x, top, 4, 2, planks[6]);
            own.box(x, foot - 4, 4, 4, cushion[2]);
        });
    };
    // These posts stand behind the deck and are painted before it; the second row comes after the
    // deck and stands in front.
    for (const int x : {14, 38, 62})
        post(x, 17, 28);
    c.layer(bark[0], [&](canvas& own) {
        constexpr int boards = 15, wide = 4, deep = 9;
        own.line(7, 34, 66, 36, planks[1], 2);
        for (int i = 0; i < boards; ++i) {
            // The missing boards leave gaps at x = 22, 42 and 46; the loose plank painted after
            // the loop hangs down from the last of them.
            if (i == 4 || i == 9 || i == 10)
                continue;
            // Beyond the gap the deck goes under: boards 11 to 14 sag by 2 to 5 rows, while the
            // earlier ones differ by one row at most.
            const int x = 6 + i * wide, sag = i > 10 ? i - 9 : int(2 * speck(i, 3, 83)), step = speck(i, 0, 79) > 0.5 ? 5 : 4;
            for (int row = 0; row < deep; ++row)
                own.box(
                    x + (deep - row) / 3, 24 + row + sag, wide - 1, 1, hills(x, row, 5, 84) > 0.7 ? cushion[3] : planks[step]);
            own.box(x + (deep - 1) / 3, 24 + sag, wide - 1, 1, planks[6]);
            own.box(x, 24 + deep + sag, wide - 1, 2, planks[2]);
        }
        own.line(46, 34, 50, 42, planks[4], 3);
    });
    // The post at 57 ends higher, at row 23, because the gull's body reaches down to 22 and has to
    // sit on it.
    for (const int x : {7, 31, 57})
        post(x, x == 57 ? 23 : 29, waterline);
    c.ball(60, 19, 5, 3, snow, 0.5, 1);
    c.line(62, 18, 66, 19, stone[3], 2);
    c.ball(56, 16, 2.4, 2.2, snow, 0.7, 1);
    c.box(52, 16, 2, 1, brass[5]);
}

void buoy(canvas& c)
{
    const auto at = [](double y) { return 40 + 0.16 * (waterline - y); };
    c.layer(old_red[0], [&](canvas& own) {
        own.each(18, 2, 50, 40, [&](int x, int y) {
            // u is measured from the leaning axis, so the whole buoy tilts with it. Above row 8
            // the width is 0 and the lamp fills the place; the cage widens from 3.5 to about 7.2,
            // and then come the rim and the float.
            const double u = x + 0.5 - at(y), half = y < 8 ? 0 : y < 26 ? 3.5 + 0.22 * (y - 8) : y < 29 ? 15 : 14;
            if (std::abs(u) > half)
                return clear;
            if (y < 26) {
                // A strut is the outer edge, every ninth row, or a diagonal that crosses from the
                // left edge to the right within nine rows: at y = 9 it is at -half, at 13 in the
                // middle, at 17 at +half.
                const bool is_strut =
                    std::abs(std::abs(u) - half) < 2.2 || y % 9 == 8 || std::abs(u - half * (y % 9 - 4) / 4.0) < 1;
                return is_strut ? old_red[u < 0 ? 5 : 3] : clear;
            }
            const bool is_white = y > 31 && y < 36;
            const int step = (u < -6 ? 5 : u < 5 ? 4 : 2) + (y < 27);
            return hills(x, y * 0.5, 5, 80) > 0.68 ? rust[3]
                : y > 38                           ? cushion[step - 1]
                : is_white                         ? silver[step]
                                                   : old_red[step];
        });
        own.ball(at(5), 6, 4, 4, brass, 0.4, 1);
    });
}

// The lattice leans out of the water, and its hook hangs over it.
void sunken_jib(canvas& c)
{
    const spot foot{12, waterline + 1.0}, tip{66, 6};
    c.layer(brass[0], [&](canvas& own) {
        for (int i = 0; i < 9; ++i) {
            // t and next are the two ends of a section, and the end of one is the start of the
            // next, so the beams join. The jib narrows from 9 at the foot to 4 at the tip.
            const double t = i / 9.0, next = (i + 1) / 9.0, wide = 9 - 5 * t, narrow = 9 - 5 * next;
            const double x = foot.x + (tip.x - foot.x) * t, y = foot.y + (tip.y - foot.y) * t;
            const double to_x = foot.x + (tip.x - foot.x) * next, to_y = foot.y + (tip.y - foot.y) * next;
            const ramp& colour = i % 4 == 2 ? rust : brass;
            own.line(x + wide, y + wide * 0.8, to_x, to_y, colour[2]);
            own.line(x, y, to_x + narrow, to_y + narrow * 0.8, colour[3]);
            own.line(x + wide, y + wide * 0.8, to_x + narrow, to_y + narrow * 0.8, colour[3], 2);
            own.line(x, y, to_x, to_y, colour[5], 2);
        }
        own.ball(68, 8, 4, 4, steel, 0.3, 0.9);
    });
    c.line(70, 11, 70, 28, gunmetal[1]);
    c.box(68, 26, 5, 4, brass[4]);
    c.line(70, 30, 72, 33, steel[4], 2);
    c.line(72, 33, 68, 34, steel[4], 2);
    // The foot and the lower beam reach below the waterline, so the cut has to follow the
    // painting.
    c.erase(0, waterline, c.width(), c.height() - waterline);
}

void shard(canvas& c, double x, double foot, double tall, double lean)
{
    c.layer(amethyst[0], [&](canvas& own) {
        own.polygon({{x - 3, foot}, {x - 3 + lean, foot - tall * 0.7}, {x + lean * 1.3, foot - tall},
                        {x + 3 + lean, foot - tall * 0.65}, {x + 3, foot}},
            amethyst[3]);
        // The second polygon covers the left part up to a ridge from the tip to the middle of the
        // foot, and the first colour stays as the shaded face. For the shard at 54, 20 tall with a
        // lean of 5, the tip lies at (60.5, 22).
        own.polygon({{x - 3, foot}, {x - 3 + lean, foot - tall * 0.7}, {x + lean * 1.3, foot - tall}, {x, foot}}, amethyst[4]);
        own.line(x - 2, foot - 2, x - 2 + lean, foot - tall * 0.7, amethyst[5]);
    });
}

void crystal_tree(canvas& c)
{
    c.layer(petrified[0], [&](canvas& own) {
        for (const auto& [x, y, to_x, to_y] :
            {std::array{38, 24, 20, 8}, {40, 20, 58, 6}, {27, 14, 26, 3}, {50, 12, 66, 14}, {39, 16, 42, 1}})
            own.line(x, y, to_x, to_y, petrified[4], 2);
        own.each(24, 12, 32, 30, [&](int x, int y) {
            // The half width grows with the square of the height below row 12, from 3 to about 11
            // at row 41, which flares the trunk towards the water. Dividing y by 6 stretches the
            // noise into upright streaks of bark.
            const double half = 3 + 0.012 * (y - 12) * (y - 12) * 0.8, u = (x + 0.5 - 39) / half;
            return std::abs(u) > 1 ? clear : petrified[(u < -0.3 ? 6 : u < 0.4 ? 4 : 2) - (speck(x, y / 6, 81) < 0.3)];
        });
    });
    shard(c, 54, waterline, 20, 5);
    shard(c, 25, waterline, 15, -5);
    shard(c, 47, waterline, 12, 1);
    shard(c, 61, waterline, 9, 4);
    shard(c, 32, waterline, 8, -2);
}

void drowned_pylon(canvas& c)
{
    const auto axis = [](double y) { return 42 + 0.2 * (waterline - y); };
    c.layer(steel[0], [&](canvas& own) {
        // Five sections of eight rows, from 2 to 42, end exactly at the waterline. below equals
        // half of the next section, so the legs meet; a new step or slope must keep that.
        for (int y = 2; y < waterline; y += 8) {
            const double half = 2 + 0.2 * y, below = 2 + 0.2 * (y + 8);
            own.line(axis(y) - half, y, axis(y + 8) + below, y + 8, steel[3]);
            own.line(axis(y) + half, y, axis(y + 8) - below, y + 8, steel[3]);
            own.line(axis(y) - half, y, axis(y + 8) - below, y + 8, steel[6], 2);
            own.line(axis(y) + half, y, axis(y + 8) + below, y + 8, steel[4], 2);
        }
        for (const auto& [y, half] : {std::array{10, 17}, {22, 25}}) {
            own.line(axis(y) - half, y + 3, axis(y) + half, y - 3, steel[5], 2);
            own.line(axis(y) - half, y + 3, axis(y), y - 5, steel[4]);
            own.line(axis(y) + half, y - 3, axis(y), y - 5, steel[4]);
        }
    });
    // This list has to match the arms above, as the insulators hang two rows below their ends. The
    // arms rise to the right by 3 either way, hence side * 3. Wires fall from the left ends alone.
    for (const auto& [y, half] : {std::array{10, 17}, {22, 25}})
        for (const int side : {-1, 1}) {
            const int x = int(axis(y) + side * half);
            c.box(x - 1, y - side * 3 + 2, 3, 5, lamp[4]);
            if (side < 0)
                c.line(x, y + 10, x - 5, waterline, gunmetal[1]);
        }
    c.erase(0, waterline, c.width(), c.height() - waterline);
}

constexpr void (*finds[])(canvas&) = {
    fallen_birch, boulders, rowing_boat, landing_stage, buoy, sunken_jib, crystal_tree, drowned_pylon};

}

void draw(album& art)
{
    // Each painter draws its find first, and the mirror follows because it works from what is
    // already on the canvas.
    art.draw_each("s_pond_far_out", finds, [](canvas& c, auto draw) {
        draw(c);
        pond::mirror(c, waterline, light_on_water, pond::deep);
    });
}

}
