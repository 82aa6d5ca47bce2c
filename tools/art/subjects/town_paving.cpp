// The city's squares and courtyards: slabs in cool and warm stretches, a winding walk of clay
// bricks, the tram's rails, and what has become of them.

#include "paving_wear.h"
#include "tiles.h"

#include <numbers>

namespace {

constexpr rgba slate = mix(mix(stone[3], blue[4], 0.14), stone[4], 0.4), grey = mix(mix(stone[4], khaki[4], 0.6), stone[3], 0.6),
               clay = mix(mix(khaki[3], khaki[4], 0.5), brick[4], 0.55),
               sunny = mix(mix(mix(clay, stone[4], 0.25), mix(violet[3], blue[4], 0.6), 0.11), mix(brick[3], khaki[3], 0.5), 0.2),
               mossy = mix(slate, paint[3], 0.25), soil = mix(mix(earth[2], earth[3], 0.6), stone[3], 0.3);

int around(int place) { return (place % pattern_size + pattern_size) % pattern_size; }

struct slab {
    int x, y, width, height;

    double own(std::uint32_t seed) const { return speck(x, y, seed); }
};

// Slabs of many sizes that fit together without a long joint, laid one after the other wherever the next gap is.
class slab_plan {
public:
    slab_plan()
    {
        constexpr std::pair<int, int> sizes[] = {{3, 2}, {2, 2}, {3, 2}, {2, 3}, {2, 2}, {4, 2}};
        for (int row = 0; row < side; ++row)
            for (int column = 0; column < side; ++column)
                if (!at(column, row)) {
                    const auto [across, down] = sizes[std::size_t(speck(column, row, 341) * double(std::size(sizes)))];
                    int width = 1;
                    while (width < across && !at(column + width, row))
                        ++width;
                    lay_slab(column, row, width, down);
                }
    }
    const slab& under(int x, int y) const { return slabs_[std::size_t(at(x / unit, y / unit) - 1)]; }

private:
    static constexpr int unit = 16, side = pattern_size / unit;

    int at(int column, int row) const { return taken_[std::size_t(row % side * side + column % side)]; }
    void lay_slab(int column, int row, int width, int height)
    {
        const auto is_free = [&](int down) {
            for (int i = 0; i < width; ++i)
                if (at(column + i, row + down))
                    return false;
            return true;
        };
        int rows = 0;
        for (; rows < height && is_free(rows); ++rows)
            for (int i = 0; i < width; ++i)
                taken_[std::size_t((row + rows) % side * side + (column + i) % side)] = int(slabs_.size()) + 1;
        slabs_.push_back({column * unit, row * unit, width * unit, rows * unit});
    }

    std::vector<int> taken_ = std::vector<int>(std::size_t(side * side));  // the number of the slab there, from 1
    std::vector<slab> slabs_;
};

// Slabs of the sunny side have bleached to a warm tone, those in the shade of the houses have stayed blue. The tone changes
// softly from one to the other, also within a slab, or the squares would look like patchwork.
rgba delivered(const slab& one, int x, int y)
{
    constexpr std::pair<double, rgba> tones[] = {{0.2, mossy}, {0.36, slate}, {0.47, grey}, {0.58, sunny}};
    constexpr int stretch = 128;
    const auto load = [](int i, int j) { return hills(around(i), around(j), stretch, 342, pattern_size / stretch); };
    const double own = one.own(350), here = 0.7 * load(x, y) + 0.3 * load(one.x, one.y) + 0.06 * (own - 0.5);
    const auto next = std::find_if(std::begin(tones), std::end(tones), [here](const auto& row) { return here < row.first; });
    const auto& to = next == std::end(tones) ? tones[3] : *next;
    const auto& from = next == std::begin(tones) ? *next : next[-1];
    const rgba tone =
        from.first == to.first ? to.second : mix(from.second, to.second, (here - from.first) / (to.first - from.first));
    return mix(tone, own < 0.5 ? stone[2] : khaki[5], 0.12 * std::abs(own - 0.5));
}

// A joint is open in some places and full of sand in others. Where nobody walks, moss fills it.
rgba seam(int x, int y, rgba tone, double depth)
{
    const double open = pattern_clouds(x, y, 16, 343),
                 wild = pattern_clouds(x, y, 32, 344) + 0.14 * (speck(x / 3, y / 2, 345) - 0.5);
    if (wild > 0.6)
        return mix(tone, moss[wild > 0.68 ? 4 : 3], 0.55);
    return mix(tone, stone[1], open < 0.36 ? depth * 0.3 : open < 0.6 ? depth : depth * 1.5);
}

// Where a slab is gone, gravel and grass are left.
rgba bare_bed(int x, int y, int i, int j)
{
    if (i <= 2 || j <= 2)
        return mix(soil, stone[0], 0.3);
    const double grown = pattern_clouds(x, y, 16, 346) + 0.3 * (speck(x, y / 3, 347) - 0.5);
    return grown > 0.56               ? mix(moss[grown > 0.68 ? 4 : 3], soil, 0.3)
        : speck(x / 2, y, 348) < 0.12 ? mix(soil, stone[4], 0.5)
                                      : soil;
}

rgba laid_slab(const slab& own, int x, int y)
{
    enum fate { whole, sunk, raised, split, gone };
    constexpr std::pair<double, fate> fates[] = {{0.03, gone}, {0.07, split}, {0.13, sunk}, {0.18, raised}, {1, whole}};
    const fate state =
        std::find_if(std::begin(fates), std::end(fates), [&](const auto& row) { return own.own(349) < row.first; })->second;
    const int i = around(x - own.x), j = around(y - own.y), right = own.width - 1 - i, below = own.height - 1 - j;
    if (state == gone && own.width * own.height <= 32 * 32)
        return bare_bed(x, y, i, j);
    const rgba tone = delivered(own, x, y);
    const int knocked_off = int(9 * speck(own.x + (right < i), own.y + (below < j), 351)) - 5;
    if (i == 0 || j == 0 || std::min(i, right) + std::min(j, below) < knocked_off)
        return seam(x, y, tone, state == whole ? 0.12 : 0.2);
    const bool lit = i == 1 || j == 1, shaded = right == 0 || below == 0;
    if (state == sunk)
        return lit ? mix(tone, stone[1], 0.3) : shaded ? mix(tone, stone[5], 0.2) : mix(tone, stone[2], 0.12);
    if (state == raised)
        return lit ? mix(tone, stone[6], 0.24) : shaded ? mix(tone, stone[1], 0.26) : mix(tone, stone[5], 0.05);
    if (state == split) {
        const double bend = 3 * hills(i, own.x, 5, 352),
                     far = j - own.height * (0.2 + 0.5 * own.own(353)) - (own.own(354) - 0.5) * i - bend;
        if (std::abs(far) < 0.6)
            return seam(x, y, tone, 0.32);
        if (far > 0)
            return mix(tone, far < 1.6 ? stone[6] : stone[2], far < 1.6 ? 0.16 : 0.09);
    }
    return lit ? mix(tone, khaki[5], 0.08) : tone;
}

// A walk winds through the squares, and the tram's rails cross it.
struct walk {
    double middle, swing, phase;

    double at(double along) const
    {
        constexpr double turn = 2 * std::numbers::pi / pattern_size;
        return middle + swing * std::sin(along * turn + phase) + 9 * std::sin(3 * along * turn + phase);
    }
};
constexpr walk across{388, 34, 0.4}, down{330, 30, 2.1};
constexpr int half_a_walk = 17;

// Setts between two rows of kerbstones; `in` is how far a pixel lies inside the walk.
rgba small_sett(int x, int y, int in)
{
    constexpr rgba kerb = mix(mix(khaki[4], khaki[5], 0.25), stone[4], 0.3), clay = mix(mix(brick[3], brick[4], 0.45), grey, 0.3);
    if (in < 4)
        return in == 0 ? mix(slate, stone[1], 0.35) : (x + y) % 20 == 0 ? mix(kerb, stone[2], 0.4) : kerb;
    const int row = y / 8, i = (x + row % 2 * 8) % 16;
    const double own = speck((x + row % 2 * 8) / 16, row, 320);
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
            const int right = width - 1 - i, below = height - 1 - j,
                      in = std::min({i, j, right, below, (i + j) / 2 - 2, (right + j) / 2 - 2, (i + below) / 2 - 2,
                          (right + below) / 2 - 2});
            if (in < 0)
                return clear;
            if (in < kerb) {
                const int along = std::min(i, right) < std::min(j, below) ? j : i;
                return in == 0 || along % 18 == 0 ? mix(top, stone[1], 0.55) : in == 1 ? mix(top, stone[6], 0.16) : top;
            }
            if (i < kerb + shadow / 2 || j < kerb + shadow)
                return mix(soil, stone[0], 0.6);
            const double drift = hills(i, j, 9, part.seed()) - 0.05 * std::min(below, right) + 0.1;
            if (drift > 0.25)
                return rotten_leaves(i, j, mix(soil, rust[3], 0.35), part.seed() + 1);
            const double grown = hills(i, j, 12, part.seed() + 2), blade = speck(i, j / 4, part.seed() + 3);
            return grown < 0.3 ? mix(soil, moss[2], 0.3)
                : blade > 0.86 ? mix(moss[4], dead_grass, grown)
                : blade < 0.2  ? moss[2]
                               : grass;
        });
    });
}

// The rain hasn't washed all of it away.
void chalk(canvas& pattern, int x, int y, const canvas& drawing)
{
    paint_part(pattern, x, y, drawing.width(), drawing.height(), [&](canvas& part) {
        part.each(0, 0, part.width(), part.height(), [&](int i, int j) {
            const rgba colour = drawing.get(i, j);
            return colour.a ? with_alpha(colour, hills(i, j, 6, part.seed()) < 0.3 ? 50 : 135) : clear;
        });
    });
}

canvas hopscotch()
{
    constexpr int field = 13;
    constexpr std::pair<int, int> fields[] = {
        {1, 7}, {1, 6}, {0, 5}, {2, 5}, {1, 4}, {0, 3}, {2, 3}, {1, 2}, {1, 1}};  // half columns, rows
    canvas c(2 * field + 1, 8 * field);
    for (int number = 1; const auto& [column, row] : fields) {
        const int left = column * field / 2, top = row * field;
        c.frame(left, top, field + 1, field + 1, linen[5]);
        c.text(left + 6, top + 4, std::to_string(number++), linen[5]);
    }
    c.line(field / 2, field, 4, 5, linen[5]);  // heaven is the last field
    c.line(field * 3 / 2, field, 2 * field - 4, 5, linen[5]);
    c.line(4, 5, 2 * field - 4, 5, linen[5]);
    return c;
}

canvas childs_drawing()
{
    return picture({{"w", linen[5]}, {"y", brass[5]}, {"r", flesh[5]}, {"b", blue[5]}}, R"(
......y.............................
..y...y...y.........................
...y.....y..............w...........
.....yyy...............w.w..........
....y...y.............w...w.........
yy..y...y..yy........w.....w........
....y...y...........wwwwwwwww.......
.....yyy.............w.....w........
...y.....y...........w.bbb.w........
..y...y...y....rrr...w.b.b.w....rr..
......y........r.r...w.bbb.w...r..r.
...............rrr...w.....w....rr..
................r....w.....w....r...
..............rrrrr..wwwwwww..rrrrr.
................r...............r...
................r..............r.r..
...............r.r............r...r.
..............r...r.................
)");
}

// The tram has gone this way. Grass has closed in on its rails, and dandelions stand in it.
rgba tram_track(int x, int y, double aside)
{
    constexpr double rail = 8, half_a_rail = 1;
    constexpr rgba kerb = mix(mix(stone[4], khaki[4], 0.5), grey, 0.5), grass = mix(mix(moss[3], birch[3], 0.42), olive[3], 0.25);
    const double out = std::abs(aside), grown = pattern_clouds(x, y, 32, 361), blade = speck(x / 2, y / 2, 362);
    if (out > half_a_walk - 3)
        return out > half_a_walk - 1 ? mix(slate, stone[1], 0.35) : y % 18 == 0 ? mix(kerb, stone[2], 0.4) : kerb;
    if (std::abs(out - rail) < half_a_rail)
        return (aside < 0) == (out > rail) ? mix(steel[5], steel[4], 0.5) : mix(steel[4], rust[3], grown > 0.55 ? 0.6 : 0.3);
    if (std::abs(out - rail) < half_a_rail + 1)
        return mix(soil, stone[0], 0.4);
    if (grown < 0.36)
        return blade < 0.2 ? mix(soil, stone[4], 0.45) : mix(soil, khaki[3], 0.3);
    // Each stretch of the track has flowers of its own colour, in drifts.
    const double drift = pattern_clouds(x, y, 64, 363), flower = speck(x / 2, y / 2, 364);
    if (out < half_a_walk - 5 && drift > 0.56 && flower < 2.4 * (drift - 0.53))
        return y % pattern_size < pattern_size / 2 ? (y % 2 ? crimson[4] : flesh[5]) : (y % 2 ? linen[4] : linen[5]);
    return blade < 0.008 ? brass[5] : blade < 0.12 ? moss[4] : blade < 0.3 ? moss[3] : grass;
}

// Where children have drawn with chalk, their feet have kept the slabs bare.
constexpr spot playgrounds[] = {{253, 302}, {58, 239}};
double trodden(int x, int y)
{
    constexpr double reach = 64;
    double most = 0;
    for (const spot& middle : playgrounds)
        most = std::max(most, 1 - std::hypot(x - middle.x, y - middle.y) / reach);
    return most;
}

// Grass comes up through the joints first, and spreads from there over the edges of the slabs. It lies in islands, with plain
// slabs between them.
bool is_overgrown(const slab_plan& slabs, int x, int y)
{
    constexpr double wild_from = 0.6, in_joints = 0.08, reach = 7, near_an_island = 0.55;
    x = around(x);
    y = around(y);
    const slab& own = slabs.under(x, y);
    const int i = around(x - own.x), j = around(y - own.y);
    const double from_joint = std::min({i, j, own.width - i, own.height - j}), island = pattern_clouds(x, y, 64, 371),
                 wild =
                     0.76 * island + 0.21 * pattern_clouds(x, y, 16, 372) + 0.03 * speck(x / 2, y / 2, 373) - 0.5 * trodden(x, y);
    return island > near_an_island && wild > wild_from - in_joints * std::max(0.0, 1 - from_joint / reach);
}

// It throws a narrow shadow onto the slabs before it. Each island has flowers of one colour.
rgba overgrown(const slab_plan& slabs, int x, int y, rgba slab_below)
{
    constexpr std::array petals{linen[6], brass[5], linen[5], flesh[5]};
    const bool is_rim = !is_overgrown(slabs, x, y + 1) || !is_overgrown(slabs, x + 1, y);
    if (!is_overgrown(slabs, x, y))
        return is_overgrown(slabs, x, y - 1) || is_overgrown(slabs, x - 1, y - 1) ? mix(slab_below, stone[0], 0.42) : slab_below;
    if (!is_rim && pattern_clouds(x, y, 32, 375) > 0.5 && speck(x / 2, y / 2, 376) < 0.12)
        return mix(petals[std::size_t(4 * pattern_clouds(x, y, 128, 377)) % petals.size()], moss[4], y % 2 ? 0.3 : 0);
    return turf_on_paving(x, y, pattern_size, pattern_clouds(x, y, 32, 378) > 0.5, is_rim);
}

canvas squares()
{
    const slab_plan slabs;
    canvas pattern = ground_pattern([&](int x, int y) {
        const double from_rails = x + 0.5 - down.at(y);
        if (std::abs(from_rails) < half_a_walk)
            return tram_track(x, y, from_rails);
        const int in = int(std::floor(half_a_walk - std::abs(y - across.at(x))));
        const rgba tone = in >= 0 ? small_sett(x, y, in) : laid_slab(slabs.under(x, y), x, y);
        // The wind heaps leaves against the kerb.
        if (in < 0 && pattern_clouds(x, y, 32, 322) + 0.025 * in > 0.6)
            return rotten_leaves(x, y, mix(tone, rust[3], 0.15), 323);
        const double patina = pattern_clouds(x, y, 128, 304) + 0.12 * (speck(x / 2, y, 303) - 0.5);
        const rgba worn = patina > 0.6 ? mix(tone, stone[2], patina > 0.7 ? 0.18 : 0.09) : tone;
        return in < 0 ? overgrown(slabs, x, y, worn) : worn;
    });
    oil(pattern, 120, 470, 28);
    skid(pattern, 380, 60, 110, 0.3);
    fissures(pattern, 3, 324, stone[1], stone[1]);
    sunken_lawn(pattern, 180, 30, 120, 30);
    sunken_lawn(pattern, 440, 200, 30, 130);
    chalk(pattern, 240, 250, hopscotch());
    chalk(pattern, 40, 230, childs_drawing());
    return pattern;
}

}

void town_paving(album& art) { lay(art, "s_floor_setts", squares(), brink::kerb); }
