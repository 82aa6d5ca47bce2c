// The concrete of the works, the camp and the forest: plates that frost and roots have moved, and what has come up between them.

#include "ground_pattern.h"
#include "paving_wear.h"

#include <array>

namespace concrete {

namespace {

// Four flat values, from sunny to cool. People have to stand out from all of them.
constexpr std::array plain{hex(0x7f786a), hex(0x6f6d68), hex(0x61666c), hex(0x545a69)};
constexpr rgba gap = mix(stone[1], earth[1], 0.4), sunny_edge = linen[4];

// A slab or a piece of a broken one. Grass grows where one is gone.
struct plate {
    rgba tone;
    bool is_tilted, is_gone;
};

// What a place is paved with: one slab, which roots may have broken, or hexagons, as on an airfield.
enum class paving { whole, broken, hexagons };
// They run on from slab to slab, every other row moved by half a hexagon.
constexpr int hexagons_across = 16, hexagons_down = 22;

constexpr int measure = 32;  // the game ends yards along such joints

std::uint32_t seed_of_slab(const slab& one) { return scramble(std::uint32_t(one.x * pattern_size + one.y)); }

struct yard {
    std::vector<slab> slabs = poured_slabs(112, 40, measure);
    std::vector<plate> plates;
    std::vector<int> plate_at = std::vector<int>(std::size_t(pattern_size) * pattern_size);

    int number(int x, int y) const
    {
        const auto wrapped = [](int place) { return std::size_t((place % pattern_size + pattern_size) % pattern_size); };
        return plate_at[wrapped(y) * pattern_size + wrapped(x)];
    }
    bool is_joint(int x, int y) const { return number(x, y) != number(x - 1, y) || number(x, y) != number(x, y - 1); }
};

rgba tone_of(int step) { return plain[std::size_t(std::clamp(step, 0, int(plain.size()) - 1))]; }

paving kind_of(const slab& one)
{
    const int x = (one.x + one.width / 2) % pattern_size, y = (one.y + one.height / 2) % pattern_size;
    const double quarter = pattern_clouds(x, y, 128, 319), chance = speck(2, 0, seed_of_slab(one));
    return quarter > 0.52 && chance < 0.8 ? paving::hexagons : chance < 0.3 ? paving::broken : paving::whole;
}

// How cool the concrete is. What was poured in one summer has one tone, in groups that are half as wide as a view.
double coolness(int x, int y)
{
    constexpr int group = 128;
    return 2 + 4.6 * (0.5 - hills(x, y, group, 318, pattern_size / group));
}

class yard_builder {
public:
    yard built()
    {
        for (int piece = 0; piece < hexagons_across * hexagons_down; ++piece)
            made_.plates.push_back(hexagon(piece));
        for (const slab& one : made_.slabs)
            pave(one);
        return std::move(made_);
    }

private:
    static spot middle_of_hexagon(int column, int row)
    {
        constexpr double askew = 0.1;
        const int own = (column + hexagons_across) % hexagons_across, line = (row + hexagons_down) % hexagons_down;
        return {(column + line % 2 * 0.5 + askew * (speck(own, line, 330) - 0.5)) * pattern_size / hexagons_across,
            (row + askew * (speck(own, line, 331) - 0.5)) * pattern_size / hexagons_down};
    }

    static plate hexagon(int piece)
    {
        constexpr double odd_ones = 0.14, tilted = 0.3, gone = 0.06;
        const spot middle = middle_of_hexagon(piece % hexagons_across, piece / hexagons_across);
        const int step = int(std::floor(coolness(int(middle.x), int(middle.y)) + 0.2));
        const double odd = speck(piece, 5, 332), chance = speck(piece, 6, 332);
        const rgba other = tone_of(odd < odd_ones / 2 ? step - 1 : step + 1);
        const bool is_tilted = chance < tilted;
        const bool is_gone = chance > 1 - gone;
        return {odd < odd_ones ? mix(tone_of(step), other, 0.6) : tone_of(step), is_tilted, is_gone};
    }

    static int hexagon_at(int x, int y)
    {
        const int column = x * hexagons_across / pattern_size, row = y * hexagons_down / pattern_size;
        int found = 0;
        double least = pattern_size;
        for (int j = row - 1; j <= row + 2; ++j)
            for (int i = column - 1; i <= column + 1; ++i)
                if (const double away = distance({double(x), double(y)}, middle_of_hexagon(i, j)); away < least) {
                    least = away;
                    found = (j + hexagons_down) % hexagons_down * hexagons_across + (i + hexagons_across) % hexagons_across;
                }
        return found;
    }

    static double distance(const spot& from, const spot& to) { return std::hypot(from.x - to.x, 1.2 * (from.y - to.y)); }

    void pave(const slab& one)
    {
        const paving kind = kind_of(one);
        const std::uint32_t seed = seed_of_slab(one);
        const int first = int(made_.plates.size()), pieces = kind == paving::broken ? 5 : 1;
        const double cool = coolness(one.x + one.width / 2, one.y + one.height / 2) + 1.3 * (speck(1, 0, seed) - 0.5);
        std::vector<spot> middles;
        for (int piece = 0; piece < pieces; ++piece) {
            middles.push_back({one.x + speck(piece, 3, seed) * one.width, one.y + speck(piece, 4, seed) * one.height});
            const int own = pieces > 1 ? int(3 * speck(piece, 5, seed)) - 1 : 0;
            made_.plates.push_back(
                {tone_of(int(std::floor(cool)) + own), speck(piece, 6, seed) < (pieces > 1 ? 0.6 : 0.25), false});
        }
        for (int y = one.y; y < one.y + one.height; ++y)
            for (int x = one.x; x < one.x + one.width; ++x) {
                const auto far = [&](const spot& middle) { return distance({double(x), double(y)}, middle); };
                made_.plate_at[std::size_t(y) * pattern_size + std::size_t(x)] = kind == paving::hexagons
                    ? hexagon_at(x, y)
                    : first + int(std::ranges::min_element(middles, {}, far) - middles.begin());
            }
    }

    yard made_;
};

// Light lies along the upper edge of a plate, and one sees how thick it is at the lower one, most of all where it is tilted.
rgba bare(const yard& of, int x, int y)
{
    const int own = of.number(x, y);
    const auto& [tone, is_tilted, is_gone] = of.plates[std::size_t(own)];
    if (is_gone)
        return of.number(x, y - 3) != own || of.number(x - 2, y) != own ? mix(gap, earth[1], 0.5) : mix(earth[2], moss[3], 0.5);
    if (of.is_joint(x, y))
        return mix(tone, gap, 0.66);
    if (of.is_joint(x, y - 1) || of.is_joint(x - 1, y))
        return mix(tone, sunny_edge, is_tilted ? 0.34 : 0.18);
    for (int down = 1; down <= (is_tilted ? 3 : 1); ++down)
        if (of.number(x, y + down) != own)
            return mix(tone, gap, is_tilted ? 0.42 : 0.24);
    return tone;
}

bool lies_on(const slab& one, int x, int y)
{
    return x >= one.x && y >= one.y && x < one.x + one.width && y < one.y + one.height;
}

// On a warm one, rain would look like the sea on a beach.
bool is_cool(const yard& of, const slab& one)
{
    const rgba tone = of.plates[std::size_t(of.number(one.x + one.width / 2, one.y + one.height / 2))].tone;
    return tone == plain[2] || tone == plain[3];
}

// Rain stands where a slab has sunk askew. It mirrors the sky in level dashes, and ends at the joints.
struct hollow {
    slab place;
    double down, aside;  // how steeply it has sunk, from its middle
    double depth(int x, int y) const
    {
        const double i = x - place.x - place.width / 2.0, j = y - place.y - place.height / 2.0;
        return j * down + i * aside - 5 + 7 * (hills(x, y, 14, seed_of_slab(place)) - 0.5)
            + 3 * (hills(x, y, 5, seed_of_slab(place)) - 0.5);
    }
};

rgba under_water(const hollow& of, int x, int y, rgba tone)
{
    constexpr rgba deep = mix(wool[3], blue[3], 0.3), sky = mix(wool[4], blue[4], 0.3), cloud = mix(sky, linen[5], 0.3);
    const double depth = of.depth(x, y);
    if (depth < 0)
        return depth > -2.5 ? mix(tone, gap, 0.28) : tone;
    // The far bank stands in it as a dark rim, and light lies along the near one.
    if (of.depth(x, y - 2) < 0)
        return mix(tone, deep, 0.9);
    if (of.depth(x, y + 2) < 0)
        return speck(x / 9, 0, seed_of_slab(of.place)) < 0.75 ? mix(tone, cloud, 0.85) : mix(tone, sky, 0.6);
    if (depth < 4)
        return mix(tone, deep, 0.5);
    // The sky lies on it in level bands, with the dark bank between them.
    const double drift =
        hills(x, 6 * y, 44, seed_of_slab(of.place) + 1) + 0.2 * (hills(x, 3 * y, 8, seed_of_slab(of.place) + 2) - 0.5);
    return drift > 0.7 ? mix(tone, cloud, 0.8) : drift > 0.3 ? mix(tone, sky, 0.72) : mix(tone, deep, 0.66);
}

double across_seams(double from, double to)
{
    const double way = std::abs(from - to);
    return std::min(way, pattern_size - way);
}

// How thick green lies, in px, or less than 0 on bare slabs. It grows from a few places where joints cross, spills over the slabs
// there, and thins out along the joints.
double thickness(const yard& of, const std::vector<spot>& hearts, int x, int y)
{
    constexpr int widest = 12;
    constexpr double reach = 84;
    // Long veins follow the joints through whole quarters of a yard.
    double near = 2 * (pattern_clouds(x, y, 128, 354) - 0.5) + 0.8 * (pattern_clouds(x, y, 32, 359) - 0.5), deep = -widest;
    for (const spot& heart : hearts) {
        const double away = std::hypot(across_seams(heart.x, x), across_seams(heart.y, y));
        near = std::max(near, 1 - away / reach);
        deep = std::max(deep, 13 - away + 22 * (pattern_clouds(x, y, 16, 350) - 0.45));
    }
    const plate& own = of.plates[std::size_t(of.number(x, y))];
    if (own.is_gone)
        return 9 * (pattern_clouds(x, y, 8, 351) - 0.24);
    const double lobes = 12 * (pattern_clouds(x, y, 32, 352) - 0.5) + 8 * (pattern_clouds(x, y, 8, 351) - 0.5);
    if (near <= 0)
        return deep + lobes;
    int to_joint = widest;
    for (int away = 0; away < widest && to_joint == widest; ++away)
        if (of.is_joint(x + away, y) || of.is_joint(x - away, y) || of.is_joint(x, y + away) || of.is_joint(x, y - away))
            to_joint = away;
    if (to_joint == widest)
        return deep + lobes;
    return std::max(deep, 13 * near * near - 1 - to_joint + 10 * near * (pattern_clouds(x, y, 64, 353) - 0.5)) + lobes;
}

canvas overgrown(const yard& of, const std::vector<spot>& hearts, const canvas& bare)
{
    constexpr rgba dark = mix(moss[2], olive[2], 0.4), middle = mix(moss[3], birch[3], 0.45), light = mix(moss[4], birch[4], 0.4),
                   tip = mix(birch[5], moss[4], 0.35);
    std::vector<double> deep(std::size_t(pattern_size) * pattern_size);
    in_parallel(pattern_size, [&](std::size_t y) {
        for (int x = 0; x < pattern_size; ++x)
            deep[y * pattern_size + std::size_t(x)] = thickness(of, hearts, x, int(y));
    });
    const auto at = [&](int x, int y) {
        const auto wrapped = [](int place) { return std::size_t((place + pattern_size) % pattern_size); };
        return deep[wrapped(y) * pattern_size + wrapped(x)];
    };
    // Blades stand up along the upper edge of the green.
    const auto blade = [&](int x, int y) {
        const double chance = speck(x, y / 8, 356);
        for (int down = 1; down <= int(chance < 0.3 ? 14 * chance : 0); ++down)
            if (at(x, y + down) >= 0)
                return true;
        return false;
    };
    return ground_pattern([&](int x, int y) {
        if (at(x, y) < 0) {
            if (blade(x, y))
                return blade(x, y - 1) ? middle : light;
            return at(x, y - 1) >= 0 || at(x - 1, y - 1) >= 0 ? mix(bare.get(x, y), gap, 0.6) : bare.get(x, y);
        }
        if (at(x, y + 1) < 0 || at(x + 1, y + 1) < 0)
            return dark;
        // Tufts gather in drifts, with calm moss between them.
        constexpr int width = 7, height = 5;
        const double lush = pattern_clouds(x, y, 32, 355) + 0.06 * (speck(x / 3, y / 2, 358) - 0.5);
        const int row = y / height, i = x + int(width * speck(0, row, 357)), column = i / width;
        const rgba ground = lush > 0.58 ? mix(middle, light, 0.45) : lush < 0.42 ? mix(middle, dark, 0.4) : middle;
        constexpr std::string_view tuft[height] = {".l...t.", ".ll.l..", "..lll..", "..dld..", "...d..."};
        const char part = speck(column, row, 354) < std::max(0.16, 2.6 * (lush - 0.42))
            ? tuft[std::size_t(y % height)][std::size_t(i % width)]
            : '.';
        return part == 't' ? tip : part == 'l' ? light : part == 'd' ? mix(ground, dark, 0.6) : ground;
    });
}

}

void draw(album& art)
{
    const yard made = yard_builder().built();
    std::vector<spot> hearts;
    std::vector<hollow> hollows;
    for (const slab& one : made.slabs) {
        const double chance = speck(7, 0, seed_of_slab(one));
        if (chance < 0.16)
            hearts.push_back({double(one.x), double(one.y)});
        else if (chance > 0.5 && is_cool(made, one) && kind_of(one) == paving::whole)
            hollows.push_back({one, speck(8, 0, seed_of_slab(one)) < 0.5 ? 0.7 : -0.7, speck(9, 0, seed_of_slab(one)) - 0.5});
    }
    const canvas dry = ground_pattern([&](int x, int y) { return bare(made, x, y); });
    canvas wet = ground_pattern([&](int x, int y) {
        for (const hollow& one : hollows)
            if (lies_on(one.place, x, y) && !made.is_joint(x, y) && !made.is_joint(x, y - 1))
                return under_water(one, x, y, dry.get(x, y));
        return dry.get(x, y);
    });
    const canvas seen_through_paint = ground_pattern([&](int x, int y) {
        const rgba tone = wet.get(x, y);
        return made.is_joint(x, y) || tone != dry.get(x, y) ? tone : clear;
    });
    // Long tracks lead across the largest slabs.
    skid(wet, 66, 290, 210, 0.3);
    skid(wet, 300, 490, 230, -0.24);
    skid(wet, 380, 160, 150, 0.34);
    art.draw("s_floor_concrete", overgrown(made, hearts, wet));
    art.draw("s_floor_concrete_cover", overgrown(made, hearts, seen_through_paint));
}

}
