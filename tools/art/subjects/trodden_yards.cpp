// What people leave on the bare earth between their huts: paths, ruts, straw, ash and puddles. The picture
// lies on the dirt of the camp and of yards in the forest, 24 x 24 cells of it, and repeats.

#include "album.h"
#include "tiles.h"
#include "weathering.h"

namespace trodden_yards {

namespace {

constexpr int side = 24, size = side * cell;

constexpr rgba dry_clay = mix(wood[5], khaki[5], 0.35);  // warm beside the blue-green shade of the wood

double noise(int x, int y, double hill, std::uint32_t seed) { return clouds(x, y, hill, seed, size); }

// A line that crosses the picture and goes on at its other end.
struct way {
    double at, bend, second_bend, phase;

    double aside(int along, int across) const
    {
        constexpr double turn = 2 * 3.14159265 / size;
        const double middle = at + bend * std::sin(along * turn + phase) + second_bend * std::sin(3 * along * turn + 2 * phase);
        return std::remainder(across - middle, size);
    }
};
constexpr way paths_across[] = {{90, 34, 9, 0.4}, {270, 46, 7, 2.1}}, paths_down[] = {{140, 40, 10, 1.2}};
constexpr way lorry_across{180, 50, 6, 3.6}, lorry_down{318, 36, 8, 0.2};

double nearest_path(int x, int y)
{
    double nearest = size;
    for (const way& one : paths_across)
        nearest = std::min(nearest, std::abs(one.aside(x, y)));
    for (const way& one : paths_down)
        nearest = std::min(nearest, std::abs(one.aside(y, x)));
    return nearest;
}

constexpr int half_an_axle = 10;

// How far a place lies beside the middle of the nearest track, and along that.
struct place_on_track {
    int aside, along;
};
place_on_track nearest_track(int x, int y)
{
    const int across = int(std::lround(lorry_across.aside(x, y))), down = int(std::lround(lorry_down.aside(y, x)));
    return std::abs(across) < std::abs(down) ? place_on_track{across, x} : place_on_track{down, y};
}

// Clover has come up between the ruts.
rgba wheel_track(int x, int y)
{
    constexpr int half_a_wheel = 3;
    const auto [aside, along] = nearest_track(x, y);
    const int in_rut = std::abs(aside) - half_an_axle, edge = aside < 0 ? -in_rut : in_rut;
    const double lost = noise(x, y, 48, 401);
    if (lost > 0.66 || std::abs(aside) > half_an_axle + half_a_wheel + 1)
        return clear;
    if (std::abs(in_rut) > half_a_wheel) {
        const double tuft = hills(x, y, 4, 416);
        return in_rut > 0 || tuft < 0.42     ? clear
            : speck(x / 2, y / 2, 417) < 0.1 ? linen[5]
            : speck(x, y / 2, 418) < 0.3     ? moss[4]
                                             : mix(moss[3], birch[3], 0.4);
    }
    if (edge == -half_a_wheel)
        return with_alpha(earth[1], 190);
    if (edge == half_a_wheel)
        return with_alpha(khaki[5], 150);
    return (along + std::abs(edge)) % 4 < 2 ? with_alpha(earth[2], 190) : with_alpha(earth[3], 170);
}

// 1 in the middle of a blot, 0 and less beyond its ragged edge.
double blot(int x, int y, spot middle, double across, double down)
{
    const double out = std::hypot(std::remainder(x - middle.x, size) / across, std::remainder(y - middle.y, size) / down);
    return 1 - out + 0.8 * (noise(x, y, 12, 402) - 0.5);
}

// Straw that was strewn where the mud is deepest, and trodden in.
rgba straw(int x, int y, double thick)
{
    const bool lies = speck(x / 4, y, 412) < 0.35 + 0.5 * thick, stands = speck(x, y / 3, 413) < 0.22;
    return lies ? with_alpha(mix(khaki[4], brass[3], 0.3), stands ? 235 : 175) : stands ? with_alpha(khaki[5], 130) : clear;
}

// Where nobody walks, clover and daisies have closed over the earth.
rgba clover(int x, int y, double thick)
{
    const rgba leaf = mix(moss[4], birch[3], 0.35);
    if (thick < 0.2 && speck(x / 2, y / 2, 421) > 3 * thick + 0.2)
        return clear;
    if (speck(x / 2, y / 2, 422) < 0.09 * std::min(1.0, 3 * thick))
        return (x + y) % 2 ? linen[6] : linen[5];
    return speck(x / 2, y / 2, 423) < 0.24 ? moss[3] : speck(x / 2, y, 424) < 0.2 ? mix(leaf, birch[4], 0.6) : leaf;
}

// Where feet have gone for years, earth is pale and firm, and ends in a worn step. Beside it lie pebbles and crumbs, and dry mud
// has cracked.
rgba bare_earth(int x, int y)
{
    const auto worn_at = [](int at_x, int at_y) {
        return 1.5 - nearest_path(at_x, at_y) / 8 + 1.3 * (noise(at_x, at_y, 16, 405) - 0.5)
            + 0.7 * (noise(at_x, at_y, 6, 419) - 0.5);
    };
    constexpr double path = 0.3, middle = 1.05;
    const double worn = worn_at(x, y);
    const bool is_crumb = speck(x / 2, y / 2, 420) < 0.035;
    if (worn > path)
        return worn_at(x - 1, y - 2) < path               ? with_alpha(earth[3], 120)
            : is_crumb && worn < middle                   ? with_alpha(earth[3], 110)
            : worn > middle && speck(x / 5, y, 406) < 0.8 ? with_alpha(mix(dry_clay, khaki[6], 0.2), 165)
                                                          : with_alpha(dry_clay, 140);
    if (is_crumb && worn > -0.9)
        return y % 2 ? with_alpha(earth[2], 150) : with_alpha(mix(stone[4], khaki[5], 0.5), 210);
    const double dried = noise(x, y, 48, 407);
    if (dried > 0.58 && facet_at(x, y, 12, 8, 425, size).edge < 0.05 && noise(x, y, 12, 426) < 0.55)
        return with_alpha(earth[2], 90);
    return with_alpha(dry_clay, dried > 0.58 ? 48 : 80);
}

rgba earth_at(int x, int y)
{
    for (const spot heap : {spot{250, 150}, {100, 300}, {340, 30}})
        if (const double thick = blot(x, y, heap, 44, 24); thick > 0)
            if (const rgba stalks = straw(x, y, thick); stalks.a)
                return stalks;
    for (const spot fire : {spot{188, 128}, {40, 316}})
        if (const double burnt = blot(x, y, fire, 15, 9); burnt > 0)
            return burnt > 0.45 && speck(x / 2, y, 404) < 0.5 ? with_alpha(wool[3], 190)
                                                              : with_alpha(black_mud, burnt > 0.2 ? 170 : 90);
    if (const rgba track = wheel_track(x, y); track.a)
        return track;
    for (const spot lawn : {spot{130, 30}, {64, 62}, {216, 236}, {20, 110}, {340, 210}, {110, 356}})
        if (const double thick = blot(x, y, lawn, 34, 17); thick > 0)
            return clover(x, y, thick);
    return bare_earth(x, y);
}

}

void draw(album& art)
{
    canvas ground(size, size);
    ground.each(0, 0, size, size, earth_at);
    for (const spot pool : {spot{64, 186}, {322, 300}, {226, 64}})
        puddle(ground, pool.x, pool.y, 19, 8, std::uint32_t(pool.x));
    std::vector<canvas> frames;
    for (int row = 0; row < side; ++row)
        for (int column = 0; column < side; ++column)
            frames.push_back(ground.part(column * cell, row * cell, cell, cell));
    art.draw("s_floor_yard", std::move(frames));
}

}
