// What people have left in the clearings of the woods, flat enough to walk over: a sun of stones around a hearth, the
// floor of a burnt house, a garden gone wild, a labyrinth, a fountain and a beekeeper's beds; and around the works a turntable
// for engines and a dry cooling basin. The game mirrors the left half, as in centrepieces.cpp.

#include "album.h"
#include "weathering.h"

#include <algorithm>
#include <array>

namespace old_places {

namespace {

// Places are seen at a slant: v is divided by `squashed` before distances are measured, so a ring
// of radius 90 reaches only 75 up and down. Angles are divided by `turn`, so that a whole circle
// counts as 1.
constexpr double squashed = 80.0 / 96, turn = 6.283185;
constexpr rgba flagstone = mix(mix(stone[4], khaki[4], 0.45), moss[3], 0.12), sandstone = mix(khaki[4], brick[4], 0.3),
               soot = mix(earth[2], stone[3], 0.35), trodden = mix(earth[3], bark[4], 0.3);

// A stone, tile or board has a number of its own, so that its upper edge can be lit and its lower one be dark. What has none is
// soil, and what is clear shows the ground of the clearing.
struct piece {
    rgba tone = clear;
    int number = 0;
};

// The number packs column and row: column 0, row 99 gives 200300. Rows must stay between -200 and
// 799, or two stones in neighbouring columns could share a number and lose the edge between them.
// Such numbers lie far above 1000, which is how worn() tells stones from beds and moss.
piece stone_at(int column, int row, rgba tone, std::uint32_t seed)
{
    const double own = speck(column, row, seed);
    // The further the stone's own draw lies from 0.5, the stronger the tint: 0.9 mixes in 0.16 of
    // khaki[5], while 0.5 leaves the tone as it was.
    return {mix(tone, own < 0.5 ? stone[2] : khaki[5], 0.4 * std::abs(own - 0.5)), 1 + (column + 200) * 1000 + row + 200};
}

// Stones of a ring, with gaps where moss grows.
piece ring_of_stones(double out, double angle, double from, double to, int stones, rgba tone)
{
    // `length` is the arc that one stone covers at this radius. Multiplying `part` by it keeps a
    // joint 1.6 wide however far out it lies; as a fixed share of the angle it would widen like a
    // wedge.
    const double along = angle * stones, part = along - std::floor(along), length = turn * out / stones;
    const bool is_gap = part * length < 1.6 || out < from + 0.8 || out > to - 0.8;
    // The inner radius serves as the row, so rings of one figure need different values of `from`,
    // and none that its other stones use as a row.
    return is_gap ? piece{mix(moss[2], earth[2], 0.4)} : stone_at(int(along), int(from), tone, 901);
}

piece sun_of_stones(double u, double v)
{
    constexpr int rays = 12;
    // The angle is 0 straight up and grows over the left side to 0.5 straight down. It is positive
    // for u below 0, so int() rounds it down there as floor() would; the other round figures
    // measure it the same way.
    const double out = std::hypot(u, v / squashed), angle = std::atan2(-u, -v / squashed) / turn;
    if (out > 93 || (out > 40 && hills(u, v, 13, 902) > 0.86))
        return {};
    if (out > 79)
        return ring_of_stones(out, angle, 79, 93, 32, flagstone);
    if (out < 22)
        return {mix(out < 13 + 6 * hills(u, v, 5, 903) ? soot : trodden, khaki[4], 0.2 * hills(u, v, 4, 904))};
    if (out < 34)
        return ring_of_stones(out, angle, 22, 34, 14, sandstone);
    // `aside` is the way along the arc to the middle line of the nearest ray, and `far` runs from
    // 0 at the foot of a ray to 1 at its tip. The ray narrows with it: at 55.5 from the middle
    // `far` is 0.5 and the half width 4.25.
    const double part = angle * rays, aside = (part - std::round(part)) * turn * out / rays, far = (out - 35) / 41;
    const double half_width = 8.5 * (1 - far);
    if (far > 0 && far < 1 && std::abs(aside) < half_width) {
        const int row = int((out - 35) / 10);
        const bool is_joint = out - 35 - row * 10 < 1;
        // A ray is split lengthwise into a bright and a dark half. The sign of `aside` also goes
        // into the column, so that the halves count as separate stones and an edge is drawn
        // between them.
        const rgba tone = aside < 0 ? mix(brass[3], sandstone, 0.5) : mix(brick[3], rust[3], 0.4);
        return is_joint ? piece{mix(tone, earth[1], 0.5)} : stone_at(int(std::round(part)) * 2 + (aside < 0), row, tone, 905);
    }
    return {mix(mix(moss[3], pine[3], 0.15), moss[4], 0.45 * hills(u, v, 4, 906))};
}

piece burnt_house(double u, double v)
{
    constexpr double across = 80, down = 58, wall = 10, tile = 9, room = 46;
    // Adding 200 shifts the coordinates to positive values. Below, fmod and int cut towards zero,
    // and without the shift the pattern would be mirrored around the middle.
    const double x = std::abs(u), grown = clouds(u + 200, v + 200, 22, 921);
    // The doorstep lies outside the walls, so it has to be found before the test of the outline,
    // which would clear it.
    if (x < 15 && v >= down && v < down + 9)
        return stone_at(0, 99, sandstone, 922);
    if (x > across || std::abs(v) > down || grown > 0.72)
        return {};
    // The sill replaces the lower wall in the doorway and must therefore come before the walls.
    if (x < 11 && v > down - wall)
        return stone_at(0, 98, mix(wood[3], earth[3], 0.4), 923);
    const bool is_side = x > across - wall, is_end = std::abs(v) > down - wall;
    // End walls are divided into blocks along u, side walls and the partition along v. In a corner
    // the end wall wins, so a block there doesn't get joints in both directions.
    if (is_side || is_end || std::abs(x - room) < 3) {
        const double along = is_end ? u + 200 : v + 200, length = 15, part = std::fmod(along, length);
        const bool is_edge = part < 1.4 || (!is_end && is_side && x < across - wall + 1);
        return is_edge ? piece{mix(earth[2], moss[2], 0.5)}
                       : stone_at(int(along / length), is_end ? (v < 0 ? 1 : 2) : 3, flagstone, 924);
    }
    if (x > room) {  // boards, which have charred towards the far wall
        const int board = int((v + 200) / 7);
        // Subtracting 0.004 * v makes charring likelier towards the top: at v = -48 the noise has
        // to pass 0.368, at v = 48 it has to pass 0.752.
        const double burnt = clouds(u + 300, v + 300, 16, 925) - 0.004 * v;
        // Charring changes the tone but keeps the number, so that no false edge runs through a
        // board where the soot begins.
        piece laid = stone_at(board % 2, board, mix(wood[3], earth[3], 0.3), 926);
        laid.tone = burnt > 0.56 ? mix(laid.tone, soot, 0.75) : laid.tone;
        return laid;
    }
    if (x < 19 && v < -down + wall + 19) {  // the hearth
        const bool is_ash = x < 12 && v > -down + wall + 3 && v < -down + wall + 13;
        return is_ash ? piece{mix(mix(earth[3], stone[3], 0.5), stone[4], 0.5 * hills(u, v, 4, 927))}
                      : stone_at(int(u + 200) / 8, int(v + 200) / 5, mix(brick[4], rust[3], 0.35), 928);
    }
    // Half a tile is added so that tile 0 is centred on the middle line, which the mirrored half
    // shares. floor() keeps tiles left of it as wide as the others; int() would make the one at
    // zero nearly double.
    const int column = int(std::floor((u + tile / 2) / tile)), row = int(std::floor((v - 8 + tile / 2) / tile));
    // Counting steps sideways and down gives diamonds around the tile at v = 8: teal at 0 and 3
    // steps, brass at 1 and 2, and a chequered floor beyond.
    const int star = std::abs(column) + std::abs(row);
    const rgba light = mix(khaki[4], linen[3], 0.4), red = mix(brick[3], rust[3], 0.5), teal = mix(paint[3], lamp[3], 0.3);
    return stone_at(column, row,
        star == 3 || star == 0   ? teal
            : star < 3           ? mix(brass[3], khaki[4], 0.4)
            : (column + row) % 2 ? red
                                 : light,
        929);
}

// The rows of a garden, whose crops are drawn on top.
constexpr int row_height = 19, half_a_path = 8;
// Rows end on an ellipse 91 wide and 77 high from the middle: row 3, at v = 57, is about 61 long.
// max() keeps the root real beyond the top and bottom.
double length_of_row(double v) { return 91 * std::sqrt(std::max(0.0, 1 - std::pow(v / 77, 2))); }

piece garden(double u, double v)
{
    const double x = std::abs(u);
    // Half a row is added so that row 0 lies around v = 0. The first 4 of its 19 units become the
    // trodden strip between two beds.
    const int row = int(std::floor((v + 9.5) / row_height));
    const double down = v + 9.5 - row * row_height, end = length_of_row(row * row_height) - 4 * hills(u, v, 4, 931);
    if (x < half_a_path && std::abs(v) < 74) {
        const int slab = int((v + 200) / 13);
        const bool is_joint = std::fmod(v + 200, 13) < 3 || x > half_a_path - 1.5;
        return is_joint ? piece{mix(trodden, moss[3], 0.3)} : stone_at(0, slab, sandstone, 932);
    }
    if (x > end || std::abs(row) > 3)
        return {};
    if (down < 4)
        return {mix(trodden, moss[3], 0.5 * hills(u, v, 6, 933))};
    // Rows -3 to 3 get the numbers 7 to 13: above 0, so that a bed has a lit and a dark edge, and
    // below 1000, so that worn() doesn't take parts of it away as lost stones.
    return {mix(earth[2], bark[3], 0.55), 1 + row + 9};
}

// Pebbles lie in rings, and heather has grown between them. One walks in from below, and from ring to ring to the middle.
constexpr double ring_width = 14;
bool is_row_of_pebbles(double u, double v, double out)
{
    const int ring = int(out / ring_width);
    // Odd rings open where v is above 0 and even ones where it is below, so from one opening to
    // the next one has to go half way round.
    const bool is_gap = std::abs(u) < 7 && (ring % 2 ? v > 0 : v < 0);
    return ring > 0 && out - ring * ring_width < 6 && !is_gap;
}

piece labyrinth(double u, double v)
{
    const double out = std::hypot(u, v / squashed), angle = std::atan2(-u, -v / squashed) / turn;
    if (out > 91)
        return {};
    // There is about one pebble for 9 units of the ring's inner circumference: 9 in ring 1 and 48
    // in ring 5. The count is whole, so that the pebbles close up around the circle.
    const int ring = int(out / ring_width), pebbles = std::max(6, int(ring * ring_width * turn / 9));
    if (is_row_of_pebbles(u, v, out)) {
        // Both coordinates are centred on the pebble, which is an ellipse 4.4 by 3.2 in a cell
        // about 9 by 6. What is left in the corners of the cell becomes mossy soil.
        const double along = angle * pebbles, part = along - std::floor(along) - 0.5, in = out - ring * ring_width - 3;
        if (std::hypot(part * 9 / 4.4, in / 3.2) < 1)
            return stone_at(int(along), ring, mix(flagstone, linen[4], 0.16), 961);
        return {mix(earth[2], moss[2], 0.5)};
    }
    if (out < ring_width)
        return out < 9 ? stone_at(0, 77, mix(sandstone, brass[4], 0.3), 962) : piece{mix(earth[2], moss[2], 0.5)};
    return {out > 84 ? clear : mix(trodden, moss[3], 0.35 + 0.5 * hills(u, v, 5, 963))};
}

// Broad steps lead up to a round basin. It has run dry, and moss has grown over its blue tiles.
piece fountain(double u, double v)
{
    constexpr rgba tile = mix(mix(paint[3], blue[4], 0.3), linen[3], 0.3), bed = mix(moss[3], earth[3], 0.35);
    const double out = std::hypot(u, v / squashed), angle = std::atan2(-u, -v / squashed) / turn;
    // The stairs cut across the rings and reach a little beyond the outermost one: v = 76 is 91.2
    // from the middle. They are therefore tested before the circles and before the limit of 90.
    if (std::abs(u) < 36 && v > 41 && v < 77) {
        // Odd steps are shifted by 9, half a stone, so that the joints of neighbouring steps don't
        // meet.
        const int step = int((v - 41) / 9), stone = int((u + 200 + 9 * (step % 2)) / 18);
        const double down = v - 41 - step * 9;
        // The last 2.5 units of a step are its riser. It has a number apart from the stones above
        // it, so that the tread gets an edge where it ends, and one number for its whole width, so
        // that no joints show in it.
        return down > 6.5 ? piece{mix(stone_at(stone, step, sandstone, 1101).tone, earth[0], 0.5), 9000 + step}
                          : stone_at(stone, step, mix(sandstone, linen[4], 0.16 - 0.04 * step), 1101);
    }
    if (out > 90)
        return {};
    if (out < 9)
        return stone_at(0, 66, mix(sandstone, linen[4], 0.2), 1102);
    // Moss covers the tiles in patches and fills the ring around the middle stone. Its number 5
    // gives the cushions lit and dark edges, but is too low for worn() to remove them as stones.
    if (out < 38 && (out < 12 || hills(u, v, 9, 1103) + 0.3 * hills(u, v, 3, 1104) > 0.72))
        return {mix(bed, moss[4], 0.4 * hills(u, v, 4, 1105)), 5};
    if (out < 25)
        return ring_of_stones(out, angle, 12, 25, 12, tile);
    if (out < 38)
        return ring_of_stones(out, angle, 25, 38, 18, mix(tile, earth[2], 0.18));
    if (out < 50)
        return ring_of_stones(out, angle, 38, 50, 20, mix(sandstone, linen[4], 0.14));
    if (out < 62)
        return ring_of_stones(out, angle, 50, 62, 26, flagstone);
    if (out < 76)
        return {mix(mix(moss[3], pine[3], 0.15), moss[4], 0.45 * hills(u, v, 4, 1106))};
    return ring_of_stones(out, angle, 76, 90, 34, mix(flagstone, brick[4], 0.3));
}

// A beekeeper has laid out the beds as the bees would. `in` is the way from a bed's edge.
struct bed {
    int column = 0, row = 0;
    double in = 0;
};
bed bed_at(double u, double v)
{
    constexpr double across = 34, down = 25;
    bed nearest;
    double least = 1e9, next = 1e9;
    for (int row = -4; row <= 4; ++row)
        for (int column = -4; column <= 4; ++column) {
            // The centres form a honeycomb: odd rows are shifted by half of 34. abs() is needed
            // because row % 2 is -1 for negative odd rows, which would shift them the other way.
            // Rows lie 25 / 0.86, about 29, apart in the measure used here, close to an even grid
            // of six neighbours.
            const double x = (column + 0.5 * std::abs(row % 2)) * across, away = std::hypot(u - x, (v - row * down) / 0.86);
            if (away < least) {
                // The centre that was nearest until now is the second nearest from here on.
                // Without handing it down, `next` would miss it.
                next = least;
                least = away;
                nearest = {column, row, 0};
            } else
                next = std::min(next, away);
        }
    // On the border between two beds both distances are equal and the result is 0. It grows
    // towards the centre, where it is nearly 17.
    nearest.in = (next - least) / 2;
    return nearest;
}

// This measures a bed's centre as bed_at() places it, so 34, 25 and 0.86 must be the same in both,
// and in plant_honeycomb() too. The bed one row down is 33.7 away, one two rows down 58.1.
double out_of(const bed& one) { return std::hypot((one.column + 0.5 * std::abs(one.row % 2)) * 34, one.row * 25 / 0.86); }

// The meadow has taken back some of the outer beds.
bool is_lost(const bed& one) { return out_of(one) > 74 || (out_of(one) > 40 && speck(one.column, one.row, 1115) < 0.2); }

// The rims of clay have sunk until they are level with the soil, and are broken in many places.
piece honeycomb(double u, double v)
{
    constexpr rgba clay = mix(mix(earth[4], khaki[4], 0.4), moss[3], 0.2), soil = mix(earth[4], moss[3], 0.45);
    const bed own = bed_at(u, v);
    const double out = out_of(own), grown = clouds(u + 300, v + 300, 15, 1116) + 0.002 * out;
    // The rim breaks more easily further out, since `out` adds 0.134 to the noise at a distance of
    // 67. What is returned here has no number at all, so quarter() draws no edges and the rims
    // look level.
    if (is_lost(own) || (own.in < 4 && grown > 0.56))
        return {};
    if (own.in < 3)
        return {own.in < 0.8 ? mix(clay, earth[2], 0.35) : clay};
    if (out < 5) {  // the lid of the old hive, coiled out of straw
        const double coil = std::fmod(std::hypot(u, v / 0.86) + 20, 3.2);
        return {coil < 1 ? mix(brass[2], wood[2], 0.5) : mix(brass[3], khaki[4], 0.5)};
    }
    return {own.in < 4 ? mix(soil, earth[1], 0.35) : soil};
}

constexpr rgba rail = mix(steel[4], rust[4], 0.4);
constexpr double track = 8;  // from the middle of a track to its rails

// Engines were turned on a bridge of boards with two rails, which went round on a third one.
piece turntable(double u, double v)
{
    constexpr double bridge = 17, round_rail = 72;
    constexpr rgba gravel = mix(mix(earth[4], khaki[4], 0.5), rust[3], 0.3);
    const double x = std::abs(u), y = std::abs(v), out = std::hypot(u, v / squashed),
                 angle = std::atan2(-u, -v / squashed) / turn;
    const double grown = clouds(u + 200, v + 200, 20, 971);
    // Grass may clear the pit and the ring, but not the bridge, which is why y is compared first.
    if (out > 93 || (y > bridge && grown > 0.74))
        return {};
    // The bridge spans the pit, so its boards and rails are decided before the circles they lie
    // across.
    if (y < bridge && x < 86) {
        if (std::hypot(u, v) < 6)
            return stone_at(0, 88, mix(brass[3], rust[3], 0.3), 972);
        // The two rails have the numbers 77 and 78, the round one 79 and its sleepers 80. They
        // differ from the boards, which gives the rails edges along their length.
        if (std::abs(y - track) < 1.5)
            return {rail, 77 + (v > 0)};
        const int board = int((u + 201) / 7);
        const bool is_gone = speck(board, 3, 973) < 0.08;
        return is_gone ? piece{mix(earth[2], moss[3], 0.5)}
                       : stone_at(board, 55, mix(mix(wood[3], bark[4], 0.6), board % 4 ? stone[3] : rust[3], 0.3), 974);
    }
    if (out > 80)
        return ring_of_stones(out, angle, 80, 93, 28, mix(flagstone, brick[4], 0.3));
    if (std::abs(out - round_rail) < 1.8)
        return {rail, 79};
    // The circle is cut into 80 parts, alternately sleeper and gravel, which makes 40 sleepers in
    // a full round.
    if (std::abs(out - round_rail) < 7)
        return int(angle * 80 + 80) % 2 ? piece{mix(wood[3], earth[2], 0.4), 80} : piece{mix(gravel, earth[2], 0.5)};
    // Moss thickens where the noise passes 0.56. plant_clumps() reads the same noise with the same
    // seed, so its tansy stands in these patches; change one and the other has to follow.
    return {mix(mix(gravel, earth[3], 0.35), moss[4], grown > 0.56 ? 0.75 : 0.2 * hills(u, v, 5, 975))};
}

// Its tiles have kept their colour. Rounded steps of sandstone lead down to them.
piece cooling_basin(double u, double v)
{
    constexpr double across = 90, down = 68, corner = 34, rim = 11, tile = 10;
    // Only the part that reaches into a corner is kept, so `in` is the way inwards from a
    // rectangle with rounded corners. At u = -85, v = 0 it is 5, which is on the rim. It stops
    // growing at 34.
    const double x = std::max(0.0, std::abs(u) - across + corner), y = std::max(0.0, std::abs(v) - down + corner);
    const double in = corner - std::hypot(x, y), grown = clouds(u + 200, v + 200, 20, 981);
    if (in < 0 || grown > 0.74)
        return {};
    if (in < rim) {
        // The diagonals decide whether a stone of the rim belongs to a side, counted along v, or
        // to the top or bottom, counted along u. The same test becomes the row, so that the two
        // kinds don't share numbers.
        const double along = std::abs(u) > std::abs(v) * across / down ? v + 200 : u + 207, part = std::fmod(along, 16);
        return part < 1.3 ? piece{mix(earth[2], moss[2], 0.5)}
                          : stone_at(int(along / 16), std::abs(u) > std::abs(v) * across / down, sandstone, 982);
    }
    if (in < rim + 3)
        return {mix(paint[2], earth[2], 0.4)};
    const int column = int(std::floor((u + tile / 2) / tile)), row = int(std::floor((v + tile / 2) / tile));
    // Adding half of the shorter way, rounded down, makes a star that is rounder than a diamond:
    // the tile two across and two down counts 3 and is gold.
    const int star = std::max(std::abs(column), std::abs(row)) + std::min(std::abs(column), std::abs(row)) / 2;
    constexpr rgba teal = mix(paint[3], lamp[3], 0.25), deep = mix(paint[3], blue[2], 0.4), gold = mix(brass[3], khaki[4], 0.35);
    if (speck(column, row, 983) < 0.07 || grown > 0.66)
        return {mix(mix(earth[3], moss[3], 0.5), moss[4], 0.4 * hills(u, v, 4, 984))};
    return stone_at(column, row, star == 3 || star == 0 ? gold : star < 3 || (column + row) % 2 ? teal : deep, 985);
}

// Tansy or reeds have come up in clumps wherever there is soil.
void plant_clumps(canvas& c, piece (*figure)(double, double), double middle_x, double middle_y, bool are_reeds)
{
    constexpr ramp leaves = faded(birch, moss, 0.4);
    // Rows go downwards, so that nearer clumps cover those behind them. As y changes by 3 it is
    // odd and even in turn, which shifts every other row by 2. The start at 10 leaves room for a
    // reed of 9 with its head.
    for (int y = 10; y < c.height() - 1; y += 3)
        for (int x = 3 + y % 2 * 2; x < c.width() - 2; x += 5) {
            const double u = x - middle_x, v = y - middle_y;
            const piece below = figure(u, v);
            // A number means stone, tile or rail, so plants are kept to bare soil. The noise
            // repeats that of turntable() or cooling_basin(), by the seed, so that clumps gather
            // in their mossy patches.
            if (below.number || !below.tone.a || std::hypot(u, v / squashed) > 90
                || clouds(u + 200, v + 200, 20, are_reeds ? 981 : 971) < 0.57)
                continue;
            const int tall = 4 + int((are_reeds ? 6 : 3) * speck(x, y, 991));
            c.box(x - 1, y, 4, 1, leaves[1]);
            c.box(x, y - tall, 1, tall, leaves[3]);
            c.box(x + 1, y - tall + 2, 1, tall - 2, leaves[4]);
            if (speck(x, y, 992) < 0.3)
                continue;
            c.box(x - 1, y - tall - 1, are_reeds ? 2 : 3, are_reeds ? 4 : 2, are_reeds ? mix(rust[3], wood[3], 0.5) : brass[4]);
            c.box(x - 1, y - tall - 1, are_reeds ? 1 : 2, 1, are_reeds ? wood[5] : brass[5]);
        }
}

// A round cushion of leaves with a lit top, on which the blossoms sit.
struct herb {
    ramp leaves;
    rgba petal, lit;  // clear where it doesn't bloom
    double wide, tall;
};
// The layers are painted from the ground up: shadow, dark leaves, then lit leaves moved up and to
// the left. Blossoms come last, or the leaves would cover them. A herb with clear petals gets
// tufts of its lighter leaves instead.
void cushion(canvas& c, double x, double foot, const herb& kind, std::uint32_t seed)
{
    const auto& [leaves, petal, lit, wide, tall] = kind;
    c.disk(x + 0.5, foot, wide + 1, wide * 0.5, mix(earth[1], pine[1], 0.5));
    c.disk(x, foot - tall * 0.4, wide, tall * 0.6, leaves[2]);
    c.disk(x - wide * 0.15, foot - tall * 0.6, wide * 0.75, tall * 0.42, leaves[3]);
    for (int i = 0; i < 6; ++i) {
        const int left = int(x + wide * (1.5 * speck(i, 1, seed) - 0.9)),
                  top = int(foot - tall * (0.45 + 0.65 * speck(i, 2, seed)));
        c.box(left, top, 2, 2, petal.a ? petal : leaves[3]);
        c.box(left, top, 2, 1, petal.a ? lit : leaves[4]);
    }
}

// Each bed has a plant of its own, and one lies fallow here and there.
void plant_honeycomb(canvas& c, double middle_x, double middle_y)
{
    constexpr ramp grey_green = faded(moss, pine, 0.4), fresh = faded(moss, birch, 0.5);
    static const std::array<herb, 5> herbs{{{grey_green, mix(violet[4], blue[4], 0.6), mix(violet[5], blue[5], 0.5), 3.6, 8},
        {fresh, brass[4], brass[5], 4.4, 6}, {pine, clear, clear, 4.8, 9}, {moss, mix(linen[4], moss[4], 0.25), linen[5], 4, 5},
        {fresh, mix(crimson[4], rust[4], 0.3), flesh[4], 3.4, 7}}};
    constexpr std::array<spot, 7> places{{{-5, -5}, {4, -5}, {-9, 0}, {0, -1}, {8, 0}, {-4, 5}, {5, 5}}};
    // Only beds up to column 0 are planted, as the right half comes from mirroring.
    for (int row = -4; row <= 4; ++row)
        for (int column = -4; column <= 0; ++column) {
            const bed own{column, row, 0};
            // Adding 60 keeps the sum positive, so that the remainder can serve as an index. Kind
            // 5 is the fallow one and has no herb, so it must be skipped before the array is read:
            // column -2 in row 1 gives 59 and stays empty.
            const int kind = (column * 2 + row * 3 + 60) % 6;
            if (is_lost(own) || out_of(own) < 5 || kind == 5)
                continue;
            const double x = middle_x + (column + 0.5 * std::abs(row % 2)) * 34, y = middle_y + row * 25;
            for (std::size_t i = 0; i < places.size(); ++i) {
                // The seed depends on bed and place, so that plants differ from each other but are
                // the same whenever the picture is drawn.
                const std::uint32_t seed = std::uint32_t(1200 + 50 * row + 10 * column) + std::uint32_t(i);
                if (speck(int(i), 3, seed) > 0.2)
                    cushion(
                        c, x + places[i].x + 2 * speck(int(i), 4, seed) - 1, y + places[i].y + 4, herbs[std::size_t(kind)], seed);
            }
        }
}

void plant_heather(canvas& c, double middle_x, double middle_y)
{
    constexpr rgba foot = mix(pine[2], moss[2], 0.5);
    constexpr std::array<std::array<rgba, 2>, 2> tones{{{mix(violet[3], crimson[4], 0.35), mix(violet[4], flesh[4], 0.45)},
        {mix(violet[3], blue[3], 0.3), mix(violet[4], blue[4], 0.3)}}};
    for (int y = 2; y < c.height(); y += 3)
        for (int x = 2 + y % 2 * 2; x < c.width(); x += 4) {
            const double u = x - middle_x, v = y - middle_y, out = std::hypot(u, v / squashed);
            const double in = out - int(out / ring_width) * ring_width;
            // Pebbles take up the first 6 of a ring's 14 units, so heather is kept to the strip
            // from 7.5 to 12.5. Leaving out |u| below 7 keeps the openings between the rings
            // passable.
            if (out < 2 * ring_width || out > 84 || in < 7.5 || in > 12.5 || std::abs(u) < 7 || hills(u, v, 11, 964) < 0.3)
                continue;
            const auto& [dark, lit] = tones[std::size_t(int(out / ring_width) % 2)];
            c.box(x - 1, y, 4, 3, foot);
            c.box(x - 1, y - 1, 3, 2, dark);
            c.box(x - 1, y - 2, 2, 1, lit);
        }
}

void plant(canvas& c, int x, int y, int crop)
{
    constexpr ramp cabbage = faded(paint, moss, 0.3), lettuce = faded(moss, birch, 0.5);
    constexpr std::array<std::array<rgba, 2>, 3> petals{{{mix(rust[4], brass[4], 0.45), brass[5]},
        {mix(violet[4], blue[3], 0.25), mix(violet[5], blue[5], 0.3)}, {crimson[4], crimson[5]}}};
    // Even crops are heads of leaves, odd ones flowers. Of the seven rows, 0 and 4 are cabbage, 2
    // and 6 lettuce, and 1, 3 and 5 take the three pairs of petals in turn.
    if (crop % 2 == 0) {
        const ramp& leaves = crop % 4 ? lettuce : cabbage;
        c.disk(x + 0.5, y + 1.5, 6, 5, leaves[1]);
        c.disk(x, y, 5.6, 4.6, leaves[3]);
        c.disk(x - 0.5, y - 0.5, 4, 3, leaves[4]);
        c.disk(x, y, 2, 1.5, leaves[3]);
        c.box(x - 2, y - 2, 3, 1, leaves[5]);
        return;
    }
    const auto& [petal, lit] = petals[std::size_t(crop / 2 % 3)];
    c.disk(x + 0.5, y + 1.5, 6, 4, pine[1]);
    c.disk(x, y, 5.5, 4, moss[3]);
    // Blossoms are painted from the upper ones to the lower, so that those in front overlap those
    // behind.
    for (const auto& [aside, up] : {std::pair{-4, 2}, {0, 4}, {3, 2}, {-2, -1}, {2, -1}}) {
        c.box(x + aside - 1, y - up, 3, 3, petal);
        c.box(x + aside - 1, y - up, 2, 1, lit);
    }
}

void plant_garden(canvas& c, double middle_x, double middle_y)
{
    for (int row = -3; row <= 3; ++row)
        for (double x = -half_a_path - 7; x > -length_of_row(row * row_height) + 5; x -= 11)
            if (speck(int(x), row, 934) < 0.88)
                plant(c, int(middle_x + x), int(middle_y + row * row_height + 2 * speck(int(x), row, 935)), row + 3);
}

// Bellflowers between the rays of the sun.
void plant_bellflowers(canvas& c, double middle_x, double middle_y)
{
    constexpr rgba petal = mix(violet[4], blue[4], 0.45), lit = mix(violet[5], blue[5], 0.4);
    for (int i = 0; i < 400; ++i) {
        // Places are drawn at random in the left half, and those that don't fit are dropped, so
        // far fewer than 400 flowers come up.
        const double u = -76 * speck(i, 1, 951), v = 64 * (2 * speck(i, 2, 951) - 1), out = std::hypot(u, v / squashed);
        const int x = int(middle_x + u), y = int(middle_y + v);
        // The foot and a point to either side of it are tested, so that a flower doesn't stand on
        // a ray or lean over one.
        if (out < 38 || out > 75 || sun_of_stones(u, v).number || sun_of_stones(u - 3, v + 2).number
            || sun_of_stones(u + 3, v + 2).number || hills(u, v, 12, 952) < 0.42)
            continue;
        c.box(x, y, 1, 3, moss[4]);
        c.box(x - 1, y - 1, 3, 2, petal);
        c.box(x - 1, y - 1, 2, 1, lit);
    }
}

// Sleepers have rotted, and here and there a rail has been taken away.
void sleeper(canvas& c, int frame)
{
    const int middle = c.height() / 2, top = 1 + frame % 3, bottom = c.height() - 1 - frame % 2;
    const rgba board = mix(mix(wood[3], bark[4], 0.6), frame % 3 ? earth[3] : stone[3], 0.4);
    // Holes come from noise with the canvas's own seed. The upper edge is lit before the right and
    // lower ones are darkened, so a corner that belongs to both is lit.
    c.each(1, top, 6, bottom - top, [&](int x, int y) {
        if (hills(x, y, 4, c.seed()) < 0.16)
            return clear;
        return y == top ? mix(board, linen[4], 0.25) : x == 6 || y == bottom - 1 ? mix(board, earth[0], 0.45) : board;
    });
    // Frame 6 lacks the upper rail and frame 7 the lower one. The rails lie `track` from the
    // middle, as on the bridge of turntable(), and are painted as three layers of 3, 2 and 1 rows,
    // each leaving a strip of the one before.
    for (const int side : {-1, 1})
        if (frame != 6 + (side > 0)) {
            const int y = middle + side * int(track) - 1;
            c.box(0, y, 8, 3, mix(rail, earth[0], 0.5));
            c.box(0, y, 8, 2, rail);
            c.box(0, y, 8, 1, mix(rail, linen[4], 0.3));
        }
    if (frame % 4 == 1) {
        c.box(3, middle - 3, 1, 5, moss[4]);
        c.box(5, middle - 1, 1, 4, birch[4]);
    }
}

// Sleepers of a narrow gauge, which have sunk into the grass, and then the rails on them.
void field_rails(canvas& c, int frame)
{
    constexpr int sleepers = 6, far_rail = 3, near_rail = 12;
    // The first six frames hold a sleeper in its cinders, the later ones nothing but rails, so
    // this branch has to return before the rails are drawn.
    if (frame < sleepers) {
        const int top = 1 + frame % 2, bottom = 16 - frame % 3;
        const rgba board = mix(mix(wood[2], earth[3], 0.4), moss[3], 0.12 * (frame % 3)), cinders = mix(earth[1], moss[2], 0.45);
        c.each(0, 1, c.width(), c.height() - 2, [&](int x, int y) {
            // Within 4 rows of the upper and lower edge the noise must pass 0.54 instead of 0.34,
            // so that the cinders thin out into the grass rather than end in a line.
            const int to_the_edge = std::min(y, c.height() - 1 - y);
            return hills(x, y, 3, c.seed()) > 0.34 + (to_the_edge < 4 ? 0.2 : 0) ? cinders : clear;
        });
        c.box(2, top, 4, bottom - top, board);
        c.box(2, top, 3, 1, mix(board, linen[4], 0.25));
        c.box(5, top + 1, 1, bottom - top - 1, mix(board, earth[0], 0.45));
        if (frame % 3 == 2)
            c.box(3, 8, 1, 4, moss[5]);
        return;
    }
    for (const int y : {far_rail, near_rail}) {
        c.box(2, y, 4, 1, mix(rust[4], stone[5], frame % 2 ? 0.6 : 0.45));
        c.box(2, y + 1, 4, 1, mix(rust[3], stone[2], 0.3));
        c.box(2, y + 2, 4, 1, mix(earth[0], moss[1], 0.4));
    }
}

// The wood takes its clearings back from the rim inwards: whole stones are gone, and grass stands in tongues over the others.
// Circles and gardens lie deeper than their rim, which is so narrow that little of it would be left.
double depth_of_a_circle(double u, double v) { return 103 - std::hypot(u, v / squashed); }
// The nearest wall decides, and the result is negative outside, as on the doorstep.
double depth_of_the_house(double u, double v) { return std::min(80 - std::abs(u), 58 - std::abs(v)); }
// v is stretched by 91 / 77, the proportions of length_of_row(), so that the rim follows the ends
// of the rows about 5 further out.
double depth_of_the_garden(double u, double v) { return 96 - std::hypot(u, v * 91 / 77); }

struct old_place {
    piece (*figure)(double, double);
    double (*depth)(double, double);  // how far a point lies behind the rim; nothing grows over a place without one
};

bool is_grassy(const old_place& place, double u, double v)
{
    // Where the noise is 0.6 grass reaches 9.6 inwards; where it is 0.4 it stops 6.4 outside the
    // rim. The second noise opens separate patches up to 46 deep.
    const double depth = place.depth(u, v), tongue = 80 * (clouds(u + 300, v + 300, 17, 1221) - 0.48);
    return depth < tongue || (depth < 46 && clouds(u + 500, v + 500, 15, 1002) > 0.74);
}

// The floor has sunk unevenly, so that its joints wander.
piece worn(const old_place& place, double u, double v)
{
    if (!place.depth)
        return place.figure(u, v);
    const double sunk = 5 * (hills(u + 300, v + 300, 24, 1003) - 0.5), slid = 5 * (hills(u + 300, v + 300, 21, 1004) - 0.5);
    // The shift fades to nothing within 12 of either middle line, so that the halves meet without
    // a break, and the clamp at -0.5 keeps the point from crossing into the right half, where the
    // angles turn negative.
    piece own = place.figure(std::min(u + slid * std::min(1.0, -u / 12), -0.5), v + sunk * std::min(1.0, std::abs(v) / 12));
    const double depth = place.depth(u, v);
    // Soil gives way to the clearing more readily near the rim: the noise needed is 0.285 at a
    // depth of 10 but 0.61 at 60, and from 66 on the soil stays.
    if (!own.number)
        return depth < 66 && clouds(u + 900, v + 900, 14, 1011) > 0.22 + 0.0065 * depth ? piece{} : own;
    const double near_the_rim = std::clamp(1 - depth / 32, 0.0, 1.0);
    // The draw depends on the stone's number, so its pixels share one lot and it goes more or less
    // as a whole. The chance is 0.3 at the rim, 0.15 at a depth of 16 and nothing from 32 on. The
    // patch left behind has no number, so the stones next to it get an edge.
    if (own.number > 1000 && speck(own.number, 1, 1036) < 0.3 * near_the_rim)
        return {mix(mix(earth[3], moss[2], 0.4), moss[3], 0.6 * hills(u, v, 4, 1006))};
    const double soil = clouds(u + 700, v + 700, 17, 1007);
    own.tone = mix(own.tone, mix(earth[3], moss[3], 0.45), 0.08 + 0.24 * near_the_rim + (soil > 0.6 ? 0.25 : 0));
    return own;
}

// Blades stand up from the grass in front of a stone.
rgba blade_over(const old_place& place, double u, double v)
{
    const int column = int(std::floor(u)), row = int(std::floor(v));
    // Height belongs to a column and changes every 9 rows, so that neighbouring pixels of a column
    // agree on one blade. Multiplying two draws makes long blades rare.
    const int tall = 1 + int(7 * speck(column, (row + 400) / 9, 1008) * speck(column, 3, 1009));
    // The search goes down from this pixel to the nearest grass. If that is exactly `tall` away,
    // this is the tip and is lighter; if it is nearer, this is the stalk.
    for (int up = 1; up <= tall; ++up)
        if (is_grassy(place, u, v + up))
            return up == tall ? mix(moss[4], birch[4], 0.4) : speck(column, 5, 1010) < 0.5 ? moss[3] : mix(moss[2], pine[2], 0.4);
    return clear;
}

// Frost has pushed some stones out into the grass.
void scatter_loose_stones(canvas& c, const old_place& place, double middle_x, double middle_y)
{
    constexpr std::array tones{flagstone, mix(brick[3], rust[3], 0.5), sandstone};
    for (int i = 0; i < 34; ++i) {
        // The margins leave room for the widest stone, 6, and for its shadow, so that none is cut
        // off at the border.
        const int x = 2 + int((c.width() - 10) * speck(i, 1, 1012)), y = 2 + int((c.height() - 8) * speck(i, 2, 1012));
        const double u = x + 2 - middle_x, v = y + 2 - middle_y, depth = place.depth(u, v);
        // Stones are kept to a band along the rim, with grass on the left and at the lower right,
        // so that they don't lie on the paving.
        if (depth < -8 || depth > 20 || !is_grassy(place, u - 3, v) || !is_grassy(place, u + 4, v + 3))
            continue;
        const int wide = 4 + int(3 * speck(i, 3, 1012));
        const rgba tone = mix(tones[std::size_t(i % 3)], mix(earth[3], moss[3], 0.5), 0.35);
        c.box(x, y + 1, wide, 3, mix(tone, earth[0], 0.45));
        c.box(x, y, wide, 3, tone);
        c.box(x, y, wide - 1, 1, mix(tone, linen[4], 0.22));
        c.box(x + int(wide * speck(i, 4, 1012)), y + 1, 1, 3, moss[3]);
    }
}

// The position is part of the frame number: places[6], the fountain, fills frames 12 and 13.
// Moving an entry or putting one in between changes which frame shows which place.
constexpr old_place places[] = {{sun_of_stones, depth_of_a_circle}, {burnt_house, depth_of_the_house},
    {garden, depth_of_the_garden}, {labyrinth, depth_of_a_circle}, {turntable, nullptr}, {cooling_basin, nullptr},
    {fountain, depth_of_a_circle}, {honeycomb, nullptr}};

// Even frames are the upper left quarter of a place and odd ones the lower left. The ground is
// drawn pixel by pixel through worn(), then come loose stones and plants, which have to be painted
// over it.
void quarter(canvas& c, int frame)
{
    const old_place& place = places[std::size_t(frame / 2)];
    const auto figure = place.figure;
    // The middle of the place lies on the right border, and on the lower one for an upper quarter
    // or the upper one for a lower quarter. So u is at most -0.5, which worn() and the angles of
    // the figures rely on.
    const double middle_x = c.width(), middle_y = frame % 2 ? 0 : c.height();
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double u = x + 0.5 - middle_x, v = y + 0.5 - middle_y;
        if (place.depth && is_grassy(place, u, v))
            return clear;
        const piece own = worn(place, u, v);
        // Blades are looked for only over something that is drawn, so that they don't float above
        // clear ground.
        if (const rgba blade = place.depth && own.tone.a ? blade_over(place, u, v) : clear; blade.a)
            return blade;
        if (!own.number)
            return own.tone;
        // Halving x and y makes flecks of moss 2 by 2 pixels in size, on about one in twenty.
        const double mark = speck(x / 2, y / 2, 941);
        const rgba tone = mark < 0.05 ? mix(own.tone, moss[3], 0.5) : own.tone;
        // Edges are found by comparing numbers after worn() has shifted and removed stones, so
        // that light and shadow follow the crooked joints. The upper edge is tested first and wins
        // where a stone is one pixel high.
        return worn(place, u, v - 1).number != own.number ? mix(tone, linen[4], 0.22)
            : worn(place, u, v + 1).number != own.number  ? mix(tone, earth[0], 0.45)
            : worn(place, u - 1, v).number != own.number  ? mix(tone, earth[0], 0.2)
                                                          : tone;
    });
    if (place.depth)
        scatter_loose_stones(c, place, middle_x, middle_y);
    // Plants are chosen by the figure and not by the frame, so they stay with their place if the
    // table is reordered.
    if (figure == sun_of_stones)
        plant_bellflowers(c, middle_x, middle_y);
    if (figure == labyrinth)
        plant_heather(c, middle_x, middle_y);
    if (figure == turntable || figure == cooling_basin)
        plant_clumps(c, figure, middle_x, middle_y, figure == cooling_basin);
    if (figure == honeycomb)
        plant_honeycomb(c, middle_x, middle_y);
    if (figure == garden)
        plant_garden(c, middle_x, middle_y);
}

}

void draw(album& art)
{
    // Two frames for each entry, an upper and a lower quarter, so the count grows with the table.
    art.draw("s_floor_clearing", quarter).count(2 * int(std::size(places)));
    art.draw("s_floor_siding", sleeper);
    art.draw("s_floor_field_rails", field_rails);
}

}
