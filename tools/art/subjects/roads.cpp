// Roads and rails, in cells of 96 px.

#include "album.h"
#include "roadway.h"
#include "tiles.h"
#include "weathering.h"

namespace {

constexpr int wide = piece_of_road;

// Roads out of town, whose edge crumbles by `wear` px.
struct road_look {
    const ramp& surface;
    double half_width;
    rgba line;
    double wear;
};

// How deep the asphalt is broken there; 0 where it is whole. No hole reaches the next tile, which wouldn't go on with it.
double pothole_depth(int x, int y, std::uint32_t seed)
{
    constexpr double whole = 0.7;
    const int to_the_end = std::min({x, y, wide - 1 - x, wide - 1 - y});
    const double broken = 0.75 * hills(x, y * 1.3, 12, seed) + 0.25 * hills(x, y, 4, seed + 9);
    return std::max(0.0, broken - 0.04 * std::max(0, 8 - to_the_end) - whole);
}

canvas road_tile(const road_look& look, unsigned ways, int variant)
{
    canvas c(wide, wide);
    const bool along_x = ways == (go_left | go_right), along_y = ways == (go_up | go_down);
    c.each(0, 0, wide, wide, [&](int x, int y) {
        const double middle = from_middle(x + 0.5, y + 0.5, ways);
        const double edge = look.half_width - middle + look.wear * (hills(x, y, 6, 51, 16) - 0.5) * 2;
        if (edge < 0)
            return clear;
        if (edge < 1.5)
            return look.surface[1];
        // Holes and patches where grass has come through.
        const double broken = hills(x, y, 11, 52 + std::uint32_t(variant), 0);
        if (edge < 7 * broken)
            return surface(
                x, y, mix(look.surface[2], moss[2], 0.5), mix(look.surface[3], moss[3], 0.5), look.surface[1], 53, 0.1);
        if (const double depth = variant ? pothole_depth(x, y, 52 + std::uint32_t(variant)) : 0; depth > 0)
            return depth < 0.03             ? look.surface[1]
                : speck(x / 2, y, 59) < 0.2 ? mix(earth[3], look.surface[3], 0.4)
                                            : mix(earth[2], look.surface[2], 0.4);
        const int along = along_x ? x : along_y ? y : -1;
        if (look.line.a && middle < 1 && along >= 0 && along % 24 < 13 && speck(x / 2, y / 2, 54) > 0.35)
            return mix(look.line, look.surface[3], 0.35);
        // Old asphalt breaks into plates, and moss grows between them.
        const double worn = clouds(x, y, 32, 65, wide) + 0.2 * std::max(0.0, 1 - edge / 12);
        if (worn > 0.6 && facet_at(x, y, 8, 6, 66, wide).edge < 0.14)
            return worn > 0.68 ? moss[3] : look.surface[2];
        const rgba tone = mix(look.surface[3], earth[2], worn > 0.56 ? 0.45 : std::abs(middle - 13) < 4 * worn + 2 ? 0.22 : 0.32);
        return surface(x, y, tone, mix(tone, look.surface[4], 0.2), mix(tone, look.surface[2], 0.3), 55, 0.05);
    });
    // Cracks run across.
    for (int crack = 0; crack < 3 + variant; ++crack) {
        double x = 12 + speck(crack, variant, 56 + ways) * 72, y = 12 + speck(variant, crack, 57 + ways) * 72;
        for (int i = 0; i < 16; ++i) {
            if (c.filled(int(x), int(y)))
                c.set(int(x), int(y), look.surface[2]);
            x += speck(i, crack, 58) * 2 - 0.6;
            y += speck(crack, i, 59) * 2 - 0.9;
        }
    }
    return c;
}

// A dirt road: two ruts with a ridge of grass between them. Tongues of grass break into it from both sides. All noise repeats
// with the tile, so that each joins any other.
class dirt_road {
public:
    dirt_road(unsigned ways, int variant) : ways_(ways), variant_(variant) {}

    rgba at(int x, int y) const
    {
        const double middle = from_middle(x + 0.5, y + 0.5, ways_), broad = noise(x, y, 24, 101), fine = noise(x, y, 8, 102);
        const double edge = half_width - middle + 15 * (broad - 0.5) + 7 * (fine - 0.5);
        if (edge < 0 || (edge < 6 && speck(x / 2, y / 3, 103) * 6 > edge + 1))
            return clear;
        const double deep = rut(x, y), slope = rut(x - 1, y - 1) - rut(x + 1, y + 1);
        if (const double wet = water_at(x, y) + 0.5 * (fine - 0.5); wet > 0)
            return wet < 0.14                     ? mix(earth[1], earth[2], 0.5)
                : hills(x / 5.0, y, 2, 110) > 0.7 ? mix(steel[4], blue[3], 0.4)
                                                  : mix(steel[3], earth[2], 0.5);
        rgba tone = mix(earth[3], earth[4], broad > 0.58 ? 0.55 : broad > 0.46 ? 0.4 : 0.25);
        if (middle < 5.5 && middle < 2.5 + 6 * (noise(x, y, 16, 104) - 0.2) && speck(x / 2, y / 2, 105) < 0.78)
            return mix(speck(x / 2, y / 2, 106) < 0.3 ? moss[4] : moss[3], khaki[3], 0.4);
        if (deep > 0)
            tone = mix(tone, earth[2], deep > 0.5 ? 0.5 : 0.3);
        if (std::abs(slope) > 0.3)
            tone = mix(tone, slope > 0 ? earth[5] : earth[1], slope > 0 ? 0.2 : 0.24);
        if (const double stone_there = speck(x / 2, y / 2, 107); stone_there < 0.012)
            return mix(tone, stone[4], 0.5);
        const rgba soil = surface(x, y, tone, mix(tone, earth[5], 0.14), mix(tone, earth[2], 0.3), 108, 0.05);
        return edge < 5 ? with_alpha(soil, edge < 2.5 ? 120 : 190) : soil;
    }

private:
    static constexpr double half_width = 25;

    static double noise(int x, int y, double size, std::uint32_t seed) { return clouds(x, y, size, seed, wide); }

    // How deep wheels have sunk in, from 0 to 1. They have swerved here and there, and the ground is not soft everywhere.
    double rut(int x, int y) const
    {
        const double aside = std::abs(from_middle(x + 0.5, y + 0.5, ways_) - 11 - 9 * (noise(x, y, 32, 109) - 0.5));
        return std::clamp(1.2 - aside / 4.2 - 1.6 * std::max(0.0, noise(x, y, 24, 111) - 0.54), 0.0, 1.0);
    }

    // Rain stands in a rut of some tiles.
    double water_at(int x, int y) const
    {
        const bool along_y = ways_ == (go_up | go_down);
        const double along = along_y ? y : x, aside = along_y ? x : y;
        return variant_ == 0
            ? -1
            : 0.8 - std::hypot((along - 46) / (variant_ == 1 ? 22 : 13), (aside - (variant_ == 1 ? 59 : 37)) / 5);
    }

    unsigned ways_;
    int variant_;
};

canvas cart_track(unsigned ways, int variant)
{
    canvas c(wide, wide);
    c.each(0, 0, wide, wide, [road = dirt_road(ways, variant)](int x, int y) { return road.at(x, y); });
    return c;
}

canvas draw_road(const road_look& look)
{
    return draw_ways([&look](unsigned ways, int variant) { return road_tile(look, ways, variant); });
}

// One track; the train's wheels run on the nearer rail, 56 px down. Three tiles make a stretch.
class track {
public:
    track(int number, bool is_overgrown) : over_(number * wide), is_overgrown_(is_overgrown) {}

    canvas drawn() const
    {
        canvas c(wide, wide);
        c.each(0, 0, wide, wide, [this](int x, int y) { return ballast_at(x + over_, y); });
        for (int x = 2; x < wide; x += 12)
            sleeper(c, x);
        if (is_overgrown_) {
            c.each(0, 0, wide, wide, [this](int x, int y) { return turf_at(x + over_, y); });
            grow(c, 30, 54);
        }
        for (const int y : {35, 56})
            rail(c, y);
        if (is_overgrown_)
            grow(c, 62, 76);
        return c;
    }

private:
    static constexpr int stretch = 3 * wide;

    double cloud(double x, double y, double size, std::uint32_t seed) const { return clouds(x, y, size, seed, stretch); }

    // Pale stones lie in drifts on those that rust and oil have darkened.
    rgba ballast_at(int x, int y) const
    {
        const double edge = 29 - std::abs(y - 47.5) + 14 * (cloud(x, y, 32, 120) - 0.5);
        if (edge < 0 || (edge < 5 && speck(x / 2, y / 2, 121) * 5 > edge))
            return clear;
        const bool is_pale = cloud(x, y * 1.5, 48, 122) > 0.5;
        const rgba bed = is_pale ? mix(stone[3], khaki[4], 0.45) : mix(stone[2], rust[2], 0.3);
        const double pebble = speck((x + y / 2 % 2) / 2, y / 2, 123);
        return pebble < 0.14 ? mix(bed, is_pale ? khaki[5] : stone[4], 0.3) : pebble > 0.8 ? mix(bed, earth[1], 0.4) : bed;
    }

    // Old wood is grey, with a pale upper end and a dark side.
    void sleeper(canvas& c, int x) const
    {
        const int number = (x + over_) / 12, top = 26 + int(speck(number, 0, 60) * 4), bottom = 66 + int(speck(number, 1, 60) * 3);
        const double age = speck(number, 2, 60);
        const rgba grain = mix(mix(bark[4], stone[4], 0.65), mix(bark[3], stone[3], 0.4), age);
        for (int y = top; y < bottom; ++y)
            for (int i = 0; i < 6; ++i) {
                const bool is_split = i == 2 + number % 2 && speck(number, y / 7, 61) < 0.5;
                c.set(x + i, y,
                    i == 5 || y == bottom - 1 ? bark[0]
                        : is_split            ? bark[2]
                        : i == 0 || y == top  ? mix(grain, linen[4], 0.35)
                                              : grain);
            }
    }

    void rail(canvas& c, int y) const
    {
        for (int x = 0; x < wide; ++x) {
            const bool is_worn = cloud(x + over_, y, 48, 62) < 0.62;
            c.set(x, y - 1, is_worn ? mix(steel[5], linen[5], 0.5) : rust[4]);
            c.set(x, y, rust[3]);
            c.set(x, y + 1, rust[2]);
            c.set(x, y + 2, rust[0]);
        }
    }

    double swell(int along) const { return std::sin(3.1416 * std::clamp(along / double(stretch), 0.0, 1.0)); }

    // How deep a place lies in the green, which is widest in the middle of the stretch.
    double green_depth(int x, int y) const
    {
        return 1.5 * swell(x) * (0.3 + cloud(x, y, 48, 124)) - 0.72 - std::abs(y - 46) / 75.0 + 0.4 * (cloud(x, y, 16, 125) - 0.5);
    }

    rgba turf_at(int x, int y) const
    {
        if (green_depth(x, y) < 0)
            return clear;
        if (green_depth(x, y + 2) < 0)
            return mix(moss[1], earth[1], 0.4);
        const double blade = speck(x / 2, y / 3, 126);
        return green_depth(x, y - 1) < 0 || blade < 0.1 ? mix(moss[4], olive[4], 0.4) : mix(moss[3], olive[3], blade > 0.6 ? 0.2 : 0.5);
    }

    // Willowherb stands in clumps, taller than the rails.
    void grow(canvas& c, int from, int to) const
    {
        constexpr rgba petals = mix(violet[4], crimson[4], 0.55), lit = mix(violet[5], crimson[5], 0.5);
        for (int y = from; y < to; y += 5)
            for (int x = -5; x < wide + 5; x += 5) {
                const int along = x + over_, foot = x + int(speck(along, y, 127) * 5);
                if (green_depth(along, y) < 0.12 || cloud(along, y, 32, 128) < 0.46)
                    continue;
                const int height = 8 + int(speck(along, y, 129) * 5);
                c.box(foot - 1, y, 3, 1, moss[1]);
                c.line(foot, y - 1, foot, y - height + 5, moss[4]);
                for (int leaf = 2; leaf < height - 5; leaf += 2)
                    c.set(foot + (leaf % 4 ? 1 : -1), y - leaf, moss[leaf % 4 ? 3 : 5]);
                c.box(foot - 1, y - height + 3, 3, 2, petals);
                c.box(foot - 1, y - height + 1, 2, 3, lit);
                c.set(foot, y - height, petals);
            }
    }

    int over_;
    bool is_overgrown_;
};

// A whole stretch as it is, then an overgrown one.
canvas draw_rails()
{
    constexpr int tiles_a_stretch = 3;
    canvas set((2 * tiles_a_stretch + 1) * wide, wide);
    for (int number = 0; number < 2 * tiles_a_stretch; ++number)
        place(set, number + 1, track(number % tiles_a_stretch, number >= tiles_a_stretch).drawn());
    return set;
}

}

void roads(album& art)
{
    art.draw("ts_road_forest", draw_road({stone, 27, linen[4], 4}));
    art.draw("ts_road", draw_ways(cart_track));
    art.draw("ts_railroad", draw_rails());
}
