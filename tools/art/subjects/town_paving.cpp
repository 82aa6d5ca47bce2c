// The city's squares and courtyards: slabs of many formats, walks laid slantwise, tarred yards, and what has become of them.

#include "paving_wear.h"
#include "tiles.h"

namespace {

constexpr rgba grey = mix(mix(stone[4], khaki[4], 0.4), stone[3], 0.72), sand = mix(grey, khaki[4], 0.3),
               slate = mix(grey, mix(stone[3], blue[3], 0.25), 0.3), mossy = mix(grey, moss[3], 0.18),
               soil = mix(mix(earth[2], earth[3], 0.6), stone[3], 0.3),
               asphalt = mix(mix(stone[3], earth[3], 0.2), stone[4], 0.12);

int around(int place) { return (place % pattern_size + pattern_size) % pattern_size; }

// Part of the town with an edge of its own. Parts of one kind that overlap are one.
struct quarter {
    int left, top, width, height;

    int depth_at(int x, int y) const
    {
        const int i = around(x - left), j = around(y - top);
        return std::min({i, j, width - 1 - i, height - 1 - j}) + 1;
    }
};

constexpr quarter yards[] = {{176, 32, 208, 112}, {304, 88, 128, 128}, {400, 320, 160, 128}};
constexpr quarter walks[] = {{32, 160, 54, 352}, {32, 240, 330, 48}, {240, 240, 46, 230}};

template <std::size_t count> int depth_in(const quarter (&quarters)[count], int x, int y)
{
    int depth = 0;
    for (const quarter& part : quarters)
        depth = std::max(depth, part.depth_at(x, y));
    return depth;
}

struct slab {
    int x, y, width, height;

    double own(std::uint32_t seed) const { return speck(x, y, seed); }
};

// Slabs of many sizes that fit together without a long joint, laid one after the other wherever the next gap is.
class slab_plan {
public:
    slab_plan()
    {
        constexpr std::pair<int, int> sizes[] = {{4, 4}, {3, 3}, {4, 3}, {3, 4}, {5, 3}, {3, 2}, {2, 3}, {4, 2}};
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
    static constexpr int unit = 8, side = pattern_size / unit;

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

// Three quarries have supplied the town, one after the other, and each delivery lies together.
rgba delivered(int x, int y, double own)
{
    const double load = pattern_clouds(around(x), around(y), 128, 342) + 0.2 * (own - 0.5);
    const rgba tone = load < 0.4 ? slate : load < 0.5 ? grey : load < 0.6 ? sand : mossy;
    return mix(tone, own < 0.5 ? stone[2] : stone[5], (own < 0.5 ? 0.2 : 0.12) * std::abs(own - 0.5));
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
    constexpr std::pair<double, fate> fates[] = {{0.022, gone}, {0.1, split}, {0.2, sunk}, {0.32, raised}, {1, whole}};
    const fate state =
        std::find_if(std::begin(fates), std::end(fates), [&](const auto& row) { return own.own(349) < row.first; })->second;
    const int i = around(x - own.x), j = around(y - own.y), right = own.width - 1 - i, below = own.height - 1 - j;
    if (state == gone && own.width * own.height <= 24 * 24)
        return bare_bed(x, y, i, j);
    const rgba tone = delivered(own.x, own.y, own.own(350));
    const int knocked_off = int(9 * speck(own.x + (right < i), own.y + (below < j), 351)) - 5;
    if (i == 0 || j == 0 || std::min(i, right) + std::min(j, below) < knocked_off)
        return seam(x, y, tone, state == whole ? 0.16 : 0.26);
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
    return lit ? mix(tone, stone[5], 0.13) : tone;
}

// Small plates that lie slantwise between two rows of kerbstones.
rgba walk(int x, int y, int depth)
{
    constexpr int kerb = 5, plate = 16;
    if (depth <= kerb) {
        const bool joint = depth == 1 || depth == kerb || (x % 24 == 0 && y % 24 != 0) || (y % 24 == 0 && x % 24 != 0);
        const rgba top = mix(grey, stone[5], 0.12 + 0.1 * speck(x / 24, y / 24, 355));
        return joint ? seam(x, y, grey, 0.24) : depth == 2 ? mix(top, stone[6], 0.1) : top;
    }
    const int up = around(x + y), down = around(x - y), i = up % plate, j = down % plate;
    const double own = speck(up / plate, down / plate, 356);
    const rgba laid = mix(slate, sand, pattern_clouds(x, y, 128, 342));
    const rgba tone = own < 0.3 ? mix(laid, brick[3], 0.2) : own > 0.8 ? mix(laid, stone[2], 0.16) : laid;
    if (own > 0.975)
        return bare_bed(x, y, i, 3);
    return i < 1 || j < 1 ? seam(x, y, tone, 0.2) : i < 3 ? mix(tone, stone[5], 0.08) : tone;
}

rgba small_sett(int x, int y)
{
    const int row = y / 4, i = (x + row % 2 * 3) % 6;
    const rgba tone = mix(mix(grey, brick[3], 0.22), stone[3], 0.4 * speck((x + row % 2 * 3) / 6, row, 320));
    return i == 0 || y % 4 == 0 ? seam(x, y, tone, 0.2) : tone;
}

constexpr int border = 12;

// Cars were parked here between painted lines.
rgba tarred(int x, int y, int depth)
{
    constexpr int bay = 32, line_ends = 44;
    const rgba tar = surface(x, y, asphalt, mix(asphalt, stone[4], 0.16), mix(asphalt, stone[2], 0.2), 321, 0.04);
    const double worn = pattern_clouds(x, y, 16, 357) + 0.3 * (speck(x, y, 358) - 0.5);
    if (x % bay < 2 && depth > border + 3 && depth < line_ends && worn > 0.42)
        return mix(tar, linen[4], worn > 0.55 ? 0.3 : 0.17);
    return pattern_clouds(x, y, 64, 359) > 0.6 ? mix(tar, stone[2], 0.2) : tar;
}

// Where people take the shortest way, the surface is worn light. 1 in the middle of such a path, 0 beside it.
double trodden(int x, int y)
{
    constexpr double turn = 2 * 3.14159265 / pattern_size, half_width = 15;
    const double down = 300 + 70 * std::sin(x * turn) + 16 * std::sin(3 * x * turn + 1);
    const double across = 90 + 60 * std::sin(y * turn + 2) + 14 * std::sin(2 * y * turn);
    const double aside = std::min(std::abs(y - down), std::abs(x - across)) + 12 * (pattern_clouds(x, y, 16, 318) - 0.5);
    return std::clamp(1.5 - aside / half_width, 0.0, 1.0);
}

// Rain stands where the slabs have sunk. It is too shallow to hide them, and shows a few strips of sky.
void rain_water(canvas& pattern, int x, int y, int width, int height)
{
    constexpr rgba deep = mix(stone[2], blue[2], 0.35), sky = mix(steel[4], blue[4], 0.35), glint = mix(steel[5], blue[5], 0.3);
    paint_part(pattern, x, y, width, height, [&](canvas& part) {
        const auto depth = [&](int i, int j) {
            const double out = std::hypot((i + 0.5) * 2 / width - 1, (j + 0.5) * 2 / height - 1);
            return 0.78 - out + 0.5 * (hills(i, j * 1.5, 9, part.seed()) - 0.6);
        };
        part.each(0, 0, width, height, [&](int i, int j) {
            const double here = depth(i, j);
            if (here < 0)
                return here > -0.13 ? with_alpha(stone[1], 40) : clear;
            if (depth(i, j - 1) < 0)
                return with_alpha(stone[0], 90);
            if (depth(i, j + 1) < 0)
                return with_alpha(glint, 80);
            const double strip = hills(i / 9.0, j, 1.7, part.seed() + 1);
            return strip > 0.66 && here > 0.1 ? with_alpha(sky, 125) : with_alpha(deep, here < 0.16 ? 80 : 125);
        });
    });
}

// A channel under an iron grating. Rust has run out of it.
void drain(canvas& pattern, int x, int y, int length, bool upright)
{
    constexpr int width = 7, reach = 9;
    const int across = width + 2 * reach;
    paint_part(pattern, x, y, upright ? across : length, upright ? length : across, [&](canvas& part) {
        part.each(0, 0, part.width(), part.height(), [&](int i, int j) {
            const int along = upright ? j : i, aside = (upright ? i : j) - reach;
            if (aside < 0 || aside >= width) {
                const int out = aside < 0 ? -aside : aside - width + 1;
                const double run = hills(along, 0, 4, part.seed() + std::uint32_t(aside < 0)) - 0.5;
                return out < 20 * run ? with_alpha(rust[3], 70 - 6 * out) : clear;
            }
            if (aside == 0 || aside == width - 1)
                return mix(grey, stone[aside ? 2 : 5], 0.3);
            const bool is_lost = hills(along / 12, 3, 1.5, part.seed()) > 0.72;
            if (is_lost)
                return mix(soil, aside == 1 ? stone[0] : moss[3], 0.5);
            return aside == 1 || along % 12 == 0 ? stone[1] : along % 3 == 0 ? stone[1] : mix(steel[3], rust[3], 0.45);
        });
    });
}

// Earth in a frame of setts. The tree has gone; its leaves and grass are left.
void tree_pit(canvas& pattern, int x, int y)
{
    constexpr int size = 30, frame = 5;
    paint_part(pattern, x, y, size, size, [&](canvas& part) {
        part.each(0, 0, size, size, [&](int i, int j) {
            const int in = std::min({i, j, size - 1 - i, size - 1 - j});
            if (in < frame) {
                const int along = in == std::min(j, size - 1 - j) ? i : j;
                const rgba tone = mix(mix(grey, brick[3], 0.3), stone[4], 0.4 * speck(along / 5, i < j, part.seed()));
                return in == 0 || in == frame - 1 || along % 5 == 0 ? mix(tone, stone[1], 0.35)
                    : in == 1                                       ? mix(tone, stone[5], 0.2)
                                                                    : tone;
            }
            if (i == frame || j == frame)
                return mix(soil, stone[0], 0.5);
            const double grown = hills(i, j, 6, part.seed()) + 0.3 * (speck(i, j / 3, part.seed()) - 0.5);
            return grown > 0.58 ? mix(moss[grown > 0.7 ? 4 : 3], soil, 0.25) : rotten_leaves(i, j, soil, part.seed());
        });
    });
}

canvas squares()
{
    const slab_plan slabs;
    canvas pattern = ground_pattern([&](int x, int y) {
        const int yard = depth_in(yards, x, y), path = depth_in(walks, x, y), in = yard - border;
        // Leaves rot where a yard ends and along kerbs, since the rain leaves them there.
        const double drift = pattern_clouds(x, y, 32, 322);
        if (in > 0 && drift - 0.025 * in > 0.42)
            return rotten_leaves(x, y, tarred(x, y, yard), 323);
        rgba tone = in > 0 ? tarred(x, y, yard)
            : yard > 0     ? yard == 1 || yard == border ? mix(grey, stone[5], 0.14) : small_sett(x, y)
                : path > 0 ? walk(x, y, path)
                           : laid_slab(slabs.under(x, y), x, y);
        if (yard <= 0 && path > 5 && drift - 0.03 * (path - 5) > 0.5)
            return rotten_leaves(x, y, tone, 324);
        const double grain = 0.12 * (speck(x / 2, y, 303) - 0.5);
        const double patina = pattern_clouds(x, y, 128, 304) + grain, worn = trodden(x, y) + grain;
        if (worn > 0.4)
            tone = mix(tone, khaki[5], worn > 0.8 ? 0.14 : 0.07);
        return patina > 0.58 ? mix(tone, stone[2], patina > 0.68 ? 0.16 : 0.08) : tone;
    });
    trench(pattern, 96, 330, 130, 20);
    trench(pattern, 330, 240, 20, 90);
    trench(pattern, 230, 90, 44, 30);
    drain(pattern, 100, 196, 190, false);
    drain(pattern, 370, 330, 150, true);
    for (const spot at : {spot{120, 70}, {120, 130}, {300, 400}, {470, 250}})
        tree_pit(pattern, int(at.x), int(at.y));
    oil(pattern, 300, 60, 34);
    oil(pattern, 450, 380, 26);
    skid(pattern, 200, 140, 90, 0.3);
    fissures(pattern, 7, 324, stone[1], stone[1]);
    for (const quarter& pool : {quarter{130, 380, 56, 26}, {8, 60, 44, 20}, {450, 130, 50, 28}, {330, 120, 60, 24},
             {320, 470, 48, 22}, {180, 296, 40, 18}, {440, 480, 34, 16}})
        rain_water(pattern, pool.left, pool.top, pool.width, pool.height);
    return pattern;
}

}

void town_paving(album& art) { lay(art, "s_floor_setts", squares(), brink::kerb); }
