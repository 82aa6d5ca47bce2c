// The city's squares and courtyards: slabs in cool and warm stretches, a winding walk of clay
// bricks, the tram's rails, and what has become of them.

#include "paving_wear.h"
#include "tiles.h"

#include <numbers>

namespace town_paving {

namespace {

// Paints a square ground pattern that joins up with itself at its edges, and a separate piece of
// tram rails for streets. squares() first lays out a slab_plan, then decides pixel by pixel what
// shows: tram track, grass over slabs, the setts of the walk or a slab. Stains, sunken lawns,
// grass in the joints and ivy are painted over that finished ground, in this order. Slabs, joint
// grass and ivy share the one plan, which is complete once it is constructed. Chance comes largely
// from a position and a seed, so a place gets the same answer whenever it is asked.
constexpr rgba slate = mix(mix(stone[3], blue[4], 0.14), stone[4], 0.4), grey = mix(mix(stone[4], khaki[4], 0.6), stone[3], 0.6),
               clay = mix(mix(khaki[3], khaki[4], 0.5), brick[4], 0.55),
               sunny = mix(mix(mix(clay, stone[4], 0.25), mix(violet[3], blue[4], 0.6), 0.11), mix(brick[3], khaki[3], 0.5), 0.2),
               mossy = mix(slate, paint[3], 0.25), soil = mix(mix(earth[2], earth[3], 0.6), stone[3], 0.3);

// C++ keeps the sign in a remainder, so the size is added and the remainder taken again: -3
// becomes pattern_size - 3. Slabs and neighbours that reach over an edge rely on this.
int around(int place) { return (place % pattern_size + pattern_size) % pattern_size; }

// Tells a slab from others, from 0 to 1.
double lot_of(const slab& one, std::uint32_t seed) { return speck(one.x, one.y, seed); }

// Large areas have kept their large slabs. Between them the ground has given way, and small stones have filled the gaps.
bool has_given_way(int x, int y) { return pattern_clouds(around(x), around(y), 128, 355) > 0.54; }

// Slabs of many sizes that fit together without a long joint, laid one after the other wherever the next gap is.
class slab_plan {
public:
    // Walks the lattice row by row and starts a slab in each cell that is still free. When it ends
    // no cell is left at 0, which is why under() can subtract 1 without a test.
    slab_plan()
    {
        constexpr std::pair<int, int> large[] = {{3, 2}, {4, 3}, {3, 2}, {2, 2}, {3, 3}, {4, 2}},
                                      small[] = {{1, 1}, {2, 1}, {1, 2}, {2, 2}, {1, 1}, {2, 1}};
        for (int row = 0; row < side; ++row)
            for (int column = 0; column < side; ++column)
                if (!at(column, row)) {
                    // Both tables must have the same number of rows. Otherwise the choice between
                    // them would decay to a pointer, and std::size could not measure it.
                    const auto& sizes = has_given_way(column * unit + unit / 2, row * unit + unit / 2) ? small : large;
                    // A lot of 0.7 gives 0.7 * 6 = 4.2, hence row 4: 3 by 3 units on firm ground,
                    // 1 by 1 where it has given way. The lot has to stay below 1, or the index
                    // would pass the end.
                    const auto [across, down] = sizes[std::size_t(speck(column, row, 341) * double(std::size(sizes)))];
                    int width = 1;
                    // The first cell is known to be free. The width stops before the next taken
                    // one, so a slab meant to be 4 units wide may end up with 1.
                    while (width < across && !at(column + width, row))
                        ++width;
                    lay_slab(column, row, width, down);
                }
    }
    // x and y must lie inside the pattern already. Division rounds towards zero, so -1 / 16 would
    // find cell 0 and not the last one.
    const slab& under(int x, int y) const { return slabs_[std::size_t(at(x / unit, y / unit) - 1)]; }

    // Does a joint lead on from a corner of the lattice, by one unit?
    bool leads_on(int column, int row, int across, int down) const
    {
        // A step to the left or up runs along the cell before the corner, so an edge gives the
        // same answer from both of its ends. From (5, 5) one step left compares the cells (4, 5)
        // and (4, 4).
        const int left = column + std::min(across, 0), top = row + std::min(down, 0);
        // A joint lies where the cells on both sides of the step belong to different slabs: above
        // and below for a level step, left and right for an upright one.
        return across ? at(left, top) != at(left, top - 1) : at(left, top) != at(left - 1, top);
    }

    // pattern_size has to be a multiple of unit, or the pixels past the last full cell would wrap
    // round to the first.
    static constexpr int unit = 16, side = pattern_size / unit;

private:
    // Adding side once allows for places down to -side. Runners of ivy need this, since they count
    // on past the edge without wrapping.
    int at(int column, int row) const { return taken_[std::size_t((row + side) % side * side + (column + side) % side)]; }
    // Height gives way as width did before: rows are taken while they are free over the whole
    // width. The constructor has checked the first row, so a slab is at least one unit high.
    void lay_slab(int column, int row, int width, int height)
    {
        const auto is_free = [&](int down) {
            for (int i = 0; i < width; ++i)
                if (at(column + i, row + down))
                    return false;
            return true;
        };
        int rows = 0;
        // The number is the size of the list before the slab is added, plus 1. The slab must
        // therefore be pushed after its cells are marked, and exactly once.
        for (; rows < height && is_free(rows); ++rows)
            for (int i = 0; i < width; ++i)
                taken_[std::size_t((row + rows) % side * side + (column + i) % side)] = int(slabs_.size()) + 1;
        // From here on sizes are in px. The corner lies inside the pattern, but the slab may reach
        // past the edge, so whoever measures from the corner has to wrap the distance.
        slabs_.push_back({column * unit, row * unit, width * unit, rows * unit});
    }

    // 0 marks a free cell, and at() reads it as such while the plan is being laid.
    std::vector<int> taken_ = std::vector<int>(std::size_t(side * side));  // the number of the slab there, from 1
    std::vector<slab> slabs_;
};

// Slabs of the sunny side have bleached to a warm tone, those in the shade of the houses have stayed blue. Each slab has a single
// tone, and that of its neighbours is a small step away, or the squares would look like patchwork.
rgba delivered(const slab& one)
{
    // Each tone holds at its own number, and a load between two numbers gets a blend of both. The
    // numbers must rise, as the search takes the first one above the load.
    constexpr std::pair<double, rgba> tones[] = {{0.16, mossy}, {0.3, slate}, {0.4, grey}, {0.5, sunny}};
    constexpr int stretch = 256;
    constexpr double step = 0.035;
    // The middle of the slab is sampled, so the whole slab gets one tone. Its lot shifts the load
    // by up to 0.025 before it is rounded to steps of 0.035: 0.36 with a lot of 0.5 becomes 0.35,
    // halfway from slate to grey.
    const double load =
                     hills(around(one.x + one.width / 2), around(one.y + one.height / 2), stretch, 342, pattern_size / stretch),
                 here = step * std::round((load + 0.05 * (lot_of(one, 350) - 0.5)) / step);
    const auto next = std::find_if(std::begin(tones), std::end(tones), [here](const auto& row) { return here < row.first; });
    // Past either end of the table, both neighbours become the same row. That keeps the lookup
    // inside the table.
    const auto& to = next == std::end(tones) ? tones[3] : *next;
    const auto& from = next == std::begin(tones) ? *next : next[-1];
    // Equal numbers mean an end of the table. Blending there would divide by zero.
    return from.first == to.first ? to.second : mix(from.second, to.second, (here - from.first) / (to.first - from.first));
}

// A joint is open in some places and full of sand in others. Where nobody walks, moss fills it.
rgba seam(int x, int y, rgba tone, double depth)
{
    // Two independent clouds decide: one how open the joint is, the other where moss grows. The
    // specks fray the moss in flecks of 3 by 2 px.
    const double open = pattern_clouds(x, y, 16, 343),
                 wild = pattern_clouds(x, y, 32, 344) + 0.14 * (speck(x / 3, y / 2, 345) - 0.5);
    if (wild > 0.6)
        return mix(tone, moss[wild > 0.68 ? 4 : 3], 0.55);
    // With a depth of 0.2 the share of dark stone is 0.06 where sand fills the joint, 0.2 in
    // ordinary places and 0.3 where it stands open.
    return mix(tone, stone[1], open < 0.36 ? depth * 0.3 : open < 0.6 ? depth : depth * 1.5);
}

// First settles the slab's fate, which depends on the slab alone and so is the same for each of
// its pixels, then goes from the joint and the corners inwards to the face.
rgba laid_slab(const slab& own, int x, int y)
{
    enum fate { whole, sunk, raised, split };
    // The numbers add up: a fifth of the lots split, a fifth sink, 0.22 rise and the rest stay
    // whole. The last row must be 1, or the search could find nothing and its result could not be
    // read.
    constexpr std::pair<double, fate> fates[] = {{0.2, split}, {0.4, sunk}, {0.62, raised}, {1, whole}};
    // A slab of 48 by 32 px is firm by its size. One of 32 by 32 is not above the limit, so for it
    // the ground decides.
    const bool is_firm = own.width * own.height > 32 * 32 || !has_given_way(own.x + own.width / 2, own.y + own.height / 2);
    const bool has_settled = pattern_clouds(around(own.x + own.width / 2), around(own.y + own.height / 2), 128, 356) > 0.5;
    // Firm slabs do not split. Where the ground has settled, 0.4 of them stay level, 0.3 sink and
    // 0.3 rise; elsewhere they stay whole.
    const fate state = is_firm
        ? (!has_settled || lot_of(own, 357) < 0.4 ? whole
                : lot_of(own, 357) < 0.7          ? sunk
                                                  : raised)
        : std::find_if(std::begin(fates), std::end(fates), [&](const auto& row) { return lot_of(own, 349) < row.first; })->second;
    // Wrapped distances from the slab's own corner, so that a slab over the pattern's edge is
    // drawn in one piece.
    const int i = around(x - own.x), j = around(y - own.y), right = own.width - 1 - i, below = own.height - 1 - j;
    const rgba tone = delivered(own);
    // Each corner has its own lot, from -5 to 3, because the two comparisons tell the halves of
    // the slab apart. Values up to 0 leave the corner whole; 3 takes the pixels whose distances to
    // both sides add up to less than 3.
    const int knocked_off = int(9 * speck(own.x + (right < i), own.y + (below < j), 351)) - 5;
    // The joint belongs to the slab's upper row and left column. Its neighbours to the right and
    // below bring their own, so joints stay one pixel wide.
    if (i == 0 || j == 0 || std::min(i, right) + std::min(j, below) < knocked_off)
        return seam(x, y, tone, state == whole ? 0.12 : 0.2);
    const bool lit = i == 1 || j == 1, shaded = right == 0 || below == 0;
    // A sunk slab swaps the edges: its upper left gets the dark tone, as if its neighbours shaded
    // it, and its lower right the pale one.
    if (state == sunk)
        return lit ? mix(tone, stone[1], 0.3) : shaded ? mix(tone, stone[5], 0.2) : mix(tone, stone[2], 0.12);
    if (state == raised)
        return lit ? mix(tone, stone[6], 0.24) : shaded ? mix(tone, stone[1], 0.26) : mix(tone, stone[5], 0.05);
    if (state == split) {
        // far is the height below a crack that starts at 0.2 to 0.7 of the slab's height and leans
        // by up to half a pixel per pixel. With a height of 32 and both lots at 0.5 it starts 14.4
        // px down, plus the bend.
        const double bend = 3 * hills(i, own.x, 5, 352),
                     far = j - own.height * (0.2 + 0.5 * lot_of(own, 353)) - (lot_of(own, 354) - 0.5) * i - bend;
        if (std::abs(far) < 0.6)
            return seam(x, y, tone, 0.32);
        // The part below the crack has a lit lip of about one pixel and is a little darker. The
        // part above goes on to the tone of a whole slab.
        if (far > 0)
            return mix(tone, far < 1.6 ? stone[6] : stone[2], far < 1.6 ? 0.16 : 0.09);
    }
    return lit ? mix(tone, khaki[5], 0.08) : tone;
}

// Where grass has come in from the rails, a bed or the walk. It has widened the joints, and slabs are left as islands.
struct tongue_of_grass {
    // Its middle, in px of the pattern.
    int x, y;
    // Half its width and half its height, as grown_at divides distances from the middle by them.
    double across, down;
    double lean;  // its right end lies higher by this share of its length
};
// A tongue may cross the edge, like the one at x = 2 that reaches 52 px to either side. It goes on
// at the opposite edge.
constexpr tongue_of_grass tongues[] = {{262, 172, 76, 36, 0.3}, {490, 286, 48, 56, -0.3}, {92, 340, 84, 36, -0.15},
    {130, 66, 72, 38, 0.35}, {404, 470, 72, 38, 0.2}, {2, 150, 52, 40, 0.1}, {50, 128, 46, 26, -0.2}, {224, 470, 54, 34, -0.2},
    {498, 20, 56, 30, 0.3}};

// How thick it stands, from 0 at its edge to 1.
double grown_at(int x, int y)
{
    // The signed distance by the shorter way round the pattern, which lets a tongue cross the
    // edge.
    const auto from = [](int place, int middle) { return double(around(place - middle + pattern_size / 2) - pattern_size / 2); };
    double most = 0;
    for (const tongue_of_grass& one : tongues) {
        const double u = from(x, one.x), v = from(y, one.y) + one.lean * u;
        // Where tongues overlap the thicker one counts, so their sum cannot pile up.
        most = std::max(most, 1 - std::hypot(u / one.across, v / one.down));
    }
    // The cloud frays the edge and can push the result below 0: 0.1 with a cloud of 0.2 gives
    // about -0.17. Callers have to take that as bare ground.
    return most > 0 ? std::min(1.0, most + 0.95 * (pattern_clouds(around(x), around(y), 32, 371) - 0.48)) : 0;
}

// How far a place lies inside of a box whose corners have worn round.
double inside_of(int i, int j, int width, int height)
{
    // Near a corner the distance is measured from a circle of this radius. At (1, 1) it is 5 -
    // 5.66, so that pixel is already outside, while one pixel from the middle of a side gives 1.
    constexpr double round = 5;
    const double across = std::min(i, width - i), down = std::min(j, height - j);
    return across < round && down < round ? round - std::hypot(round - across, round - down) : std::min(across, down);
}

// Grass wins in two stages. Thin grass eats in from the slab's edges; thick grass covers the
// ground and leaves shards, which keep the tone of the slab they lie on.
bool is_grown_over(const slab& own, int x, int y)
{
    constexpr int shard_width = 32, shard_height = 16;
    constexpr double widest_joint = 3, all_green = 0.24, share_of_shards = 0.3;
    const double grown = grown_at(x, y) + 0.05 * (hills(x, y, 5, 373) - 0.5);
    if (grown <= 0.02)
        return false;
    // The green seam widens evenly with the growth: at 0.12, half of all_green, it is 1.5 px wide
    // along each side.
    if (grown < all_green)
        return inside_of(around(x - own.x), around(y - own.y), own.width, own.height) < widest_joint * grown / all_green;
    // Odd rows are shifted by half a shard, so that the islands do not stand in columns.
    const int row = y / shard_height, i = x + row % 2 * shard_width / 2;
    const bool has_a_shard = speck(i / shard_width, row, 372) < share_of_shards;
    // The grass gnaws at the shards too. At a growth of 0.5 and a hill of 0.5 it takes 1 + 3 + 1 =
    // 5 px from each side, which leaves a low sliver of the 16 px.
    return !has_a_shard
        || inside_of(i % shard_width, y % shard_height, shard_width, shard_height) < 1 + 6 * grown + 2 * hills(x, y, 6, 378);
}

// Low turf in two flat tones, with a tuft here and there.
rgba short_grass(int x, int y, bool is_below_a_slab)
{
    constexpr int width = 13, height = 8;
    constexpr std::string_view tuft[] = {"l..l.", ".l.ll", ".lll.", "..dd."};
    constexpr rgba grass = mix(mix(moss[3], birch[3], 0.5), moss[4], 0.3), sunny = mix(grass, moss[4], 0.5);
    // The slab above throws its shade here, so neither tufts nor flowers are drawn.
    if (is_below_a_slab)
        return mix(grass, pine[1], 0.6);
    const rgba tone = pattern_clouds(x, y, 32, 375) > 0.5 ? sunny : grass;
    const int row = y / height, column = (x + row % 3 * 4) / width;
    // A tuft of 5 by 4 px is moved by at most 7 and 3 px inside its cell of 13 by 8, so the cell's
    // border does not cut it off.
    const int i = (x + row % 3 * 4) % width - int(8 * speck(column, row, 376)), j = y % height - int(4 * speck(column, row, 377));
    const double drift = pattern_clouds(x, y, 32, 379);
    // Flowers grow denser towards the middle of a drift: at 0.7 they take 0.14 of the blocks of 2
    // by 2 px.
    if (drift > 0.6 && speck(x / 2, y / 2, 380) < 0.7 * (drift - 0.5))
        return y % 2 ? linen[4] : linen[5];
    // About a third of the cells bear a tuft. The limits on i and j also guard the lookup below.
    if (speck(column, row, 374) > 0.34 || i < 0 || i >= 5 || j < 0 || j >= 4)
        return tone;
    const char part = tuft[std::size_t(j)][std::size_t(i)];
    return part == 'l' ? mix(tone, birch[4], 0.42) : part == 'd' ? mix(tone, moss[1], 0.4) : tone;
}

// A walk winds through the squares, and the tram's rails cross it.
struct walk {
    double middle, swing, phase;

    // Both waves make whole turns over the pattern, one and three, so the walk meets itself at the
    // edge. For across at 0 this gives 388 + 43 * sin(0.4), about 404.7.
    double at(double along) const
    {
        constexpr double turn = 2 * std::numbers::pi / pattern_size;
        return middle + swing * std::sin(along * turn + phase) + 9 * std::sin(3 * along * turn + phase);
    }
};
// The two are read along different axes: across gives y for an x, and down gives x for a y.
constexpr walk across{388, 34, 0.4}, down{330, 30, 2.1};
constexpr int half_a_walk = 17;

// Setts between two rows of kerbstones; `in` is how far a pixel lies inside the walk.
rgba small_sett(int x, int y, int in)
{
    constexpr rgba kerb = mix(mix(khaki[4], khaki[5], 0.25), stone[4], 0.3), clay = mix(mix(brick[3], brick[4], 0.45), grey, 0.3);
    // Joints in the kerb follow x + y, so they still cross it where the walk runs aslant.
    if (in < 4)
        return in == 0 ? mix(slate, stone[1], 0.35) : (x + y) % 20 == 0 ? mix(kerb, stone[2], 0.4) : kerb;
    const int row = y / 8, i = (x + row % 2 * 8) % 16;
    const double own = speck((x + row % 2 * 8) / 16, row, 320);
    // The farther a lot is from 0.5, the stronger the tint, up to 0.2. Most setts therefore stay
    // close to the common clay.
    const rgba tone = mix(clay, own < 0.5 ? brick[2] : khaki[4], 0.4 * std::abs(own - 0.5));
    return i == 0 || y % 8 == 0 ? seam(x, y, tone, 0.2) : tone;
}

// A bed that lies a step below the slabs. Grass has taken it, and the wind has left leaves in its near corner.
void sunken_lawn(canvas& pattern, int x, int y, int width, int height)
{
    constexpr int kerb = 4, shadow = 4;
    constexpr rgba top = mix(stone[5], grey, 0.45), grass = mix(mix(moss[2], moss[3], 0.55), soil, 0.2);
    paint_part(pattern, x, y, width, height, [&](canvas& part) {
        part.each(0, 0, width, height, [&](int i, int j) {
            // The distance to the nearest side or cut corner. At (1, 1) the corner term is 1 - 2 =
            // -1, so that pixel is left out; (2, 2) gives 0, the outer line of the kerb.
            const int right = width - 1 - i, below = height - 1 - j,
                      in = std::min({i, j, right, below, (i + j) / 2 - 2, (right + j) / 2 - 2, (i + below) / 2 - 2,
                          (right + below) / 2 - 2});
            if (in < 0)
                return clear;
            if (in < kerb) {
                // Counts along the nearer side, so that a joint crosses the kerb instead of
                // running with it.
                const int along = std::min(i, right) < std::min(j, below) ? j : i;
                return in == 0 || along % 18 == 0 ? mix(top, stone[1], 0.55) : in == 1 ? mix(top, stone[6], 0.16) : top;
            }
            // The kerb throws its shadow from the left and from above, and the upper one is the
            // deeper.
            if (i < kerb + shadow / 2 || j < kerb + shadow)
                return mix(soil, stone[0], 0.6);
            // Leaves gather where the lower or right side is near. With a hill of 0.5 they lie up
            // to 7 px from it, kerb included.
            const double drift = hills(i, j, 9, part.seed()) - 0.05 * std::min(below, right) + 0.1;
            if (drift > 0.25)
                return rotten_leaves(i, j, mix(soil, rust[3], 0.35), part.seed() + 1);
            // Blades are strokes one px wide and 4 px high, as j / 4 keeps one lot for four rows.
            const double grown = hills(i, j, 12, part.seed() + 2), blade = speck(i, j / 4, part.seed() + 3);
            return grown < 0.3 ? mix(soil, moss[2], 0.3)
                : blade > 0.86 ? mix(moss[4], dead_grass, grown)
                : blade < 0.2  ? moss[2]
                               : grass;
        });
    });
}

// The tram has gone this way. Grass has closed in on its rails, and dandelions stand in it.
rgba tram_track(int x, int y, double aside)
{
    constexpr double rail = 8, half_a_rail = 1;
    constexpr rgba kerb = mix(mix(stone[4], khaki[4], 0.5), grey, 0.5), grass = mix(mix(moss[3], birch[3], 0.42), olive[3], 0.25);
    const double out = std::abs(aside), grown = pattern_clouds(x, y, 32, 361), blade = speck(x / 2, y / 2, 362);
    if (out > half_a_walk - 3)
        return out > half_a_walk - 1 ? mix(slate, stone[1], 0.35) : y % 18 == 0 ? mix(kerb, stone[2], 0.4) : kerb;
    // Picks the left half of both rails as the bright one: -8.5 and 7.5 pass the test, -7.5 and
    // 8.5 do not. The other half rusts more where the grass is thick.
    if (std::abs(out - rail) < half_a_rail)
        return (aside < 0) == (out > rail) ? mix(steel[5], steel[4], 0.5) : mix(steel[4], rust[3], grown > 0.55 ? 0.6 : 0.3);
    if (std::abs(out - rail) < half_a_rail + 1)
        return mix(soil, stone[0], 0.4);
    if (grown < 0.36)
        return blade < 0.2 ? mix(soil, stone[4], 0.45) : mix(soil, khaki[3], 0.3);
    // Each stretch of the track has flowers of its own colour, in drifts.
    const double drift = pattern_clouds(x, y, 64, 363), flower = speck(x / 2, y / 2, 364);
    // Flowers keep clear of the kerb and thicken with the drift, from 0.07 at its rim to 0.24 at
    // 0.63.
    if (out < half_a_walk - 5 && drift > 0.56 && flower < 2.4 * (drift - 0.53))
        return y % pattern_size < pattern_size / 2 ? (y % 2 ? crimson[4] : flesh[5]) : (y % 2 ? linen[4] : linen[5]);
    return blade < 0.008 ? brass[5] : blade < 0.12 ? moss[4] : blade < 0.3 ? moss[3] : grass;
}

// Ivy that has come up at one place. It lies thick there, and its runners follow the joints, each leaf farther from the next.
class creeper {
public:
    creeper(const slab_plan& slabs, std::uint32_t seed) : slabs_(slabs), seed_(seed) {}

    // The thick patch comes first and the runners after it. draw() takes the first leaf for the
    // middle of the picture, so that leaf must come from the patch.
    void grow(int column, int row, double across, double down, int runners)
    {
        const double x = column * slab_plan::unit, y = row * slab_plan::unit;
        // An area of 44 by 25 gives 500 leaves.
        const int leaves = int(across * down / 2.2);
        for (int i = 0; i < leaves; ++i) {
            // The root spreads the leaves evenly over the area; without it they would crowd in the
            // middle.
            const double angle = 2 * std::numbers::pi * speck(i, 1, seed_), out = std::sqrt(speck(i, 2, seed_));
            // The noise is read on a circle, so the outline of the patch closes without a step
            // where the angle comes round again.
            const double bay = 0.5 + hills(8 + 8 * std::cos(angle), 8 + 8 * std::sin(angle), 3.2, seed_ + 5);
            leaves_.push_back(
                {x + across * out * bay * std::cos(angle), y + down * out * bay * std::sin(angle), out < 0.8 ? 1 : 0});
        }
        for (int i = 0; i < runners; ++i)
            run(column, row, i);
    }

    // Needs grow() to have been called, as it reads the first leaf.
    void draw(canvas& pattern, double petals) const
    {
        constexpr int room = 256;
        constexpr rgba shade = mix(stone[1], moss[1], 0.5);
        std::vector<leaf> sorted = leaves_;
        // Lower leaves are drawn later and overlap those above them. A stable sort keeps the order
        // of leaves at equal height.
        std::ranges::stable_sort(sorted, {}, [](const leaf& one) { return one.y; });
        const int left = int(leaves_.front().x) - room / 2, top = int(leaves_.front().y) - room / 2;
        paint_part(pattern, left, top, room, room, [&](canvas& part) {
            // The shadows go down before the first leaf, so that no shadow falls on a leaf.
            for (const leaf& one : sorted)
                part.box(int(one.x) - left, int(one.y) - top + 2, 2 + 3 * one.size, 2 + one.size, shade);
            for (std::size_t i = 0; i < sorted.size(); ++i)
                draw_leaf(part, int(sorted[i].x) - left, int(sorted[i].y) - top, sorted[i].size, int(i), petals);
        });
    }

private:
    struct leaf {
        double x, y;
        int size;
    };

    void run(int column, int row, int number)
    {
        // In quarter turns, so adding 1 turns right, 3 turns left, and 2 would turn back.
        constexpr std::pair<int, int> ways[] = {{1, 0}, {0, 1}, {-1, 0}, {0, -1}};
        constexpr double apart = 3;
        const int length = 3 + int(5 * speck(number, 3, seed_));
        int way = number % 4;
        for (int step = 0; step < length; ++step) {
            int next = way;
            // A little over half the time it tries straight on first, otherwise a right turn. If
            // no joint leads on it keeps its way across a slab, and it does not turn back.
            for (const int turn : {speck(step, number, seed_ + 7) < 0.55 ? 0 : 1, 0, 1, 3})
                if (const auto [across, down] = ways[(way + turn) % 4]; slabs_.leads_on(column, row, across, down)) {
                    next = (way + turn) % 4;
                    break;
                }
            way = next;
            const auto [across, down] = ways[way];
            for (double along = 0; along < slab_plan::unit; along += apart) {
                // Leaves stray up to 3 px from the joint at the root and half a pixel at the tip.
                const double far = (step + along / slab_plan::unit) / length, aside = (1 - far) * 5 + 1;
                const int own = int(step * 16 + along);
                // No leaf is left out in the first eleventh of the runner; halfway along, 0.45 of
                // them are.
                if (speck(own, number, seed_ + 8) < 1.1 * far - 0.1)
                    continue;
                leaves_.push_back({column * slab_plan::unit + across * along + aside * (speck(own, number, seed_ + 9) - 0.5),
                    row * slab_plan::unit + down * along + aside * (speck(own, number, seed_ + 10) - 0.5), far < 0.3 ? 1 : 0});
            }
            column += across;
            row += down;
        }
    }

    // Lit at its upper left, dark below. Blossoms stand in groups.
    void draw_leaf(canvas& c, int x, int y, int size, int number, double petals) const
    {
        constexpr rgba dark = mix(moss[2], pine[2], 0.4), middle = mix(moss[3], pine[3], 0.35), lit = mix(moss[4], olive[4], 0.3),
                       brightest = mix(moss[5], birch[4], 0.4);
        constexpr std::array tones{dark, middle, lit, brightest};
        constexpr std::array<std::array<std::string_view, 4>, 2> shapes{{{"lm", "md", "", ""}, {".ll.", "lmmm", "lmmd", ".dd."}}};
        // Neighbours share the light of a hill, and each leaf differs from it by at most 0.12.
        const double sun = hills(x, y, 15, seed_ + 3) + 0.24 * (speck(number, 4, seed_) - 0.5);
        const int face = sun > 0.6 ? 2 : sun > 0.3 ? 1 : 0;
        const auto& shape = shapes[std::size_t(size)];
        for (int j = 0; j < 4; ++j)
            for (int i = 0; i < int(shape[std::size_t(j)].size()); ++i)
                if (const char part = shape[std::size_t(j)][std::size_t(i)]; part != '.')
                    c.set(x + i, y + j, tones[std::size_t(std::max(0, face + (part == 'l') - (part == 'd')))]);
        // Hills choose the groups, then three large leaves in ten within them blossom.
        if (size && petals > 0 && hills(x, y, 12, seed_ + 4) > 1 - petals && speck(number, 5, seed_) < 0.3) {
            c.box(x + 1, y, 2, 2, linen[5]);
            c.set(x + 2, y + 1, linen[4]);
        }
    }

    // A reference, so the plan has to outlive the creeper.
    const slab_plan& slabs_;
    std::uint32_t seed_;
    std::vector<leaf> leaves_;
};

// Grass stands in the joints, in families.
void plant_joints(canvas& pattern, const slab_plan& slabs)
{
    constexpr rgba foot = mix(moss[2], olive[2], 0.4), blade = mix(moss[4], olive[4], 0.4), tip = mix(moss[5], birch[4], 0.3);
    constexpr int unit = slab_plan::unit;
    for (int row = 0; row < slab_plan::side; ++row)
        for (int column = 0; column < slab_plan::side; ++column) {
            // Doubles as the test and the measure of height: the deeper inside a family, the
            // taller the grass.
            const double family = pattern_clouds(column * unit, row * unit, 64, 391) - 0.64;
            if (family < 0 || !slabs.leads_on(column, row, 1, 0))
                continue;
            // The part starts 8 px above the joint, so row 8 in it is the joint and blades grow
            // upwards from there.
            paint_part(pattern, column * unit, row * unit - 8, unit, 12, [&](canvas& part) {
                // The margin of 2 px keeps the side blade, which ends at i + 2, within the unit.
                for (int i = 2 + int(4 * part.random()); i < unit - 2; i += 4 + int(5 * part.random())) {
                    const int tall = 2 + int(14 * family + 2 * part.random());
                    part.box(i - 1, 8, 4, 1, foot);
                    part.line(i, 8, i, 8 - tall, blade);
                    part.set(i, 8 - tall, tip);
                    part.line(i + 1, 8, i + 2, 9 - tall / 2 - 1, blade);
                    part.set(i - 1, 8 - tall / 2, blade);
                }
            });
        }
}

// column and row count units of the slab plan, while across and down are px.
struct stand_of_ivy {
    int column, row;      // the corner of slabs where it comes up
    double across, down;  // how far it lies thick, in px
    int runners;
    double petals = 0;  // the share of it that blossoms
};

// Setts hold the rails where the tram crosses a street, and wheels have worn both bright. Grass comes in at the kerbs, which are
// the first rows and the last ones.
void rails_on_a_street(canvas& c, int)
{
    constexpr int width = 7, height = 4;
    constexpr double rail = 8, half_a_track = 15;
    constexpr rgba sett = mix(stone[4], khaki[4], 0.5), joint = mix(stone[2], earth[3], 0.5), green = mix(moss[3], olive[3], 0.3),
                   lit = mix(moss[4], olive[4], 0.4);
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        // Measured from the pixel's centre, so that both sides come out alike.
        const double aside = x + 0.5 - c.width() / 2.0, out = std::abs(aside);
        const int row = y / height, i = (x + row % 2 * 3) % width, column = (x + row % 2 * 3) / width;
        if (std::abs(out - rail) < 1)
            return (aside < 0) == (out > rail) ? steel[5] : mix(steel[5], steel[4], 0.6);
        if (std::abs(out - rail) < 2)
            return mix(stone[1], earth[1], 0.5);
        const int from_kerb = std::min(y, c.height() - 1 - y);
        // Each row of setts ends by its own lot, 12 to 15 px from the middle and different on each
        // side.
        if (out > half_a_track - 3 * speck(row, aside > 0, 381))
            return clear;
        // Comes after the rails, so grass does not cover them. It reaches 3 to 14 rows in from
        // either end.
        if (from_kerb < 14 - 11 * speck(x / 2, 0, 382) && out < half_a_track - 1)
            return speck(x / 2, y / 3, 383) < 0.25 ? lit : green;
        if (i == 0 || y % height == 0)
            return speck(column, row, 384) < 0.3 ? mix(green, joint, 0.4) : joint;
        const double own = speck(column, row, 385);
        return mix(sett, own < 0.5 ? stone[3] : khaki[5], 0.5 * std::abs(own - 0.5) + (y % height == 1 ? 0.12 : 0));
    });
}

canvas squares()
{
    const slab_plan slabs;
    canvas pattern = ground_pattern([&](int x, int y) {
        // The track is tested before the walk, so the rails run through where the two cross.
        const double from_rails = x + 0.5 - down.at(y);
        if (std::abs(from_rails) < half_a_walk)
            return tram_track(x, y, from_rails);
        // Rounding down matters: a plain cast would turn -0.4 into 0 and add a row to the walk.
        const int in = int(std::floor(half_a_walk - std::abs(y - across.at(x))));
        // Callers ask about pixels above and to the left, which may be -1 or -2, so both are
        // wrapped before the plan is asked.
        const auto is_green = [&](int i, int j) {
            return is_grown_over(slabs.under(around(i), around(j)), around(i), around(j));
        };
        if (in < 0 && is_green(x, y))
            return short_grass(x, y, !is_green(x, y - 1) || !is_green(x, y - 2));
        rgba tone = in >= 0 ? small_sett(x, y, in) : laid_slab(slabs.under(x, y), x, y);
        // A slab's pixel with grass right above it or to its left is lit, which makes the slab
        // stand out of the turf.
        if (in < 0 && (is_green(x, y - 1) || is_green(x - 1, y)))
            tone = mix(tone, khaki[6], 0.28);
        // The wind heaps leaves against the kerb.
        if (in < 0 && pattern_clouds(x, y, 32, 322) + 0.025 * in > 0.6)
            return rotten_leaves(x, y, mix(tone, rust[3], 0.15), 323);
        const double patina = pattern_clouds(x, y, 128, 304) + 0.12 * (speck(x / 2, y, 303) - 0.5);
        return patina > 0.6 ? mix(tone, stone[2], patina > 0.7 ? 0.18 : 0.09) : tone;
    });
    oil(pattern, 120, 470, 28);
    skid(pattern, 380, 60, 110, 0.3);
    fissures(pattern, 3, 324, stone[1], stone[1]);
    sunken_lawn(pattern, 180, 30, 120, 30);
    sunken_lawn(pattern, 440, 200, 30, 130);
    plant_joints(pattern, slabs);
    constexpr stand_of_ivy stands[] = {{5, 5, 44, 25, 6, 0.5}, {26, 13, 18, 30, 5}, {10, 27, 34, 12, 4, 0.45}, {16, 13, 14, 9, 4},
        {22, 29, 16, 24, 4, 0.5}, {29, 21, 26, 9, 3}};
    // Seeds run from 400 to 500 in steps of 20. A creeper uses up to seed + 10, so the stands do
    // not share their chances.
    for (std::uint32_t seed = 380; const stand_of_ivy& one : stands) {
        creeper ivy(slabs, seed += 20);
        ivy.grow(one.column, one.row, one.across, one.down, one.runners);
        ivy.draw(pattern, one.petals);
    }
    return pattern;
}

}

void draw(album& art)
{
    lay(art, "s_floor_setts", squares(), brink::kerb);
    art.draw("s_floor_tram_rails", rails_on_a_street);
}

}
