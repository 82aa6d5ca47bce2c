// Car parks, in cells of 96 px: bays of pale plates, painted lanes of tar between them, and beds that have run wild. Their
// picture is 5 x 5 cells large and repeats.

#include "album.h"
#include "tiles.h"
#include "weathering.h"

namespace {

constexpr int wide = 96;
constexpr int park_side = 5, park = park_side * wide;

// What has happened to a place in the car park. `depth_at` is above 0 inside it.
struct stain {
    double x, y, across, down;
    rgba (*colour)(int x, int y, double depth, rgba tar);

    double depth_at(int i, int j) const
    {
        const double u = std::remainder(i - x, park) / across, v = std::remainder(j - y, park) / down;
        return 1 - std::hypot(u, v) + 0.9 * (clouds(i, j, 32, 81, park) - 0.5) + 0.2 * (clouds(i, j, 8, 82, park) - 0.5);
    }
};

rgba dripped_oil(int x, int y, double depth, rgba tar)
{
    return mix(tar, stone[1], depth > 0.4 ? 0.52 : depth > 0.16 || speck(x / 2, y / 2, 83) < 0.3 ? 0.34 : 0.16);
}

// A car has burnt out there. Its tyres' wire and the rust of its sills are left.
rgba burnt_tar(int x, int y, double depth, rgba tar)
{
    if (depth > 0.2 && depth < 0.34 && speck(x / 3, y / 2, 84) < 0.5)
        return mix(tar, rust[2], 0.55);
    return depth > 0.34 ? mix(tar, speck(x / 2, y, 85) < 0.1 ? wool[3] : stone[1], 0.6) : mix(tar, stone[1], 0.28);
}

rgba washed_sand(int x, int y, double depth, rgba tar)
{
    return mix(tar, khaki[4], depth > 0.3 ? 0.36 : depth > 0.1 || speck(x / 2, y, 86) < 0.4 ? 0.22 : 0.08);
}

// Rain stands in a hollow and shows the sky.
rgba standing_rain(int x, int y, double depth, rgba tar)
{
    constexpr rgba deep = mix(stone[2], blue[2], 0.4), sky = mix(mix(steel[4], blue[3], 0.3), stone[3], 0.3);
    if (depth < 0.14)
        return mix(tar, stone[1], 0.36);  // it was higher yesterday
    const double cloud = clouds(x, y * 2, 32, 87, park) + 0.3 * depth;
    const bool ripple = hills(x / 6.0, y, 1.5, 88) > 0.86;
    return depth < 0.18 ? mix(deep, sky, 0.25)
        : ripple        ? mix(sky, steel[5], 0.25)
        : cloud > 0.62  ? sky
                        : mix(deep, sky, cloud > 0.5 ? 0.65 : 0.35);
}

constexpr stain stains[] = {{84, 150, 40, 20, dripped_oil}, {330, 60, 46, 22, burnt_tar}, {196, 262, 56, 24, standing_rain},
    {420, 330, 62, 40, washed_sand}, {60, 400, 34, 15, standing_rain}, {290, 420, 26, 15, dripped_oil},
    {440, 196, 22, 11, standing_rain}};

// A strip that was cut out for a pipe and tarred anew.
bool is_mended(int x, int y) { return (x > 236 && x < 262 && y > 92 && y < 212) || (x > 120 && x < 237 && y > 190 && y < 212); }

// The bays lie from `far` to `near` px of each cell, and the lane beyond them.
constexpr int far = 28, near = 84;
constexpr rgba white_paint = mix(linen[4], stone[3], 0.42), yellow_paint = mix(mix(brass[4], brass[3], 0.5), stone[3], 0.15),
               blue_paint = mix(mix(blue[3], paint[3], 0.3), stone[3], 0.25);

enum class bay { plain, blue_one, hatched, bed, trolleys };

// Every row has other bays, by cells of the pattern.
bay bay_at(int column, int row)
{
    constexpr std::string_view rows[park_side] = {"...o.", "o.h..", "..b.t", ".t..o", "h...."};
    switch (rows[std::size_t(row)][std::size_t(column)]) {
    case 'b': return bay::blue_one;
    case 'h': return bay::hatched;
    case 'o': return bay::bed;
    case 't': return bay::trolleys;
    default: return bay::plain;
    }
}

// What is painted on a place of a cell; `along` runs with the lane.
rgba paint_at(int along, int across, bay kind, int column, int row)
{
    const bool in_bay = across >= far && across < near;
    if (across - far < 3 && across >= far)
        return white_paint;
    if (near - across <= 3 && across < near)
        return white_paint;
    if (in_bay && along < 3)
        return white_paint;
    if (in_bay) {
        const int aside = along - 49, below = across - (far + near) / 2;
        if (kind == bay::hatched && along > 8 && along < 91 && across > far + 7 && across < near - 8)
            return (along + across) % 20 < 8 ? yellow_paint : clear;
        if (kind == bay::blue_one && along > 7 && along < 92 && across > far + 6 && across < near - 7) {
            const double out = std::hypot(aside + 2, below - 4);  // a wheelchair
            const bool is_sign = (out > 8 && out < 11.5 && !(aside > 2 && below < 0))
                || (std::abs(aside + 2) < 2 && below > -10 && below < 4) || std::hypot(aside + 2, below + 14) < 3.5
                || (below > 1 && below < 5 && aside > -4 && aside < 8) || (aside > 5 && aside < 9 && below > 1 && below < 14);
            return is_sign ? white_paint : blue_paint;
        }
        if (kind == bay::trolleys && along > 12 && along < 87)
            return (across - far) % 14 < 3 && across > far + 8 && across < near - 8 ? yellow_paint : clear;
        return clear;
    }
    // An arrow in the lane. What lies above the bays belongs to the lane of the row before.
    const int lane_row = across < far ? (row + park_side - 1) % park_side : row;
    if ((column + 2 * lane_row) % park_side > 1)
        return clear;
    const int lane = across >= near ? across - near : across + wide - near, below = std::abs(lane - (wide - near + far) / 2),
              ahead = lane_row % 2 ? 74 - along : along - 22;
    const bool is_shaft = ahead >= 0 && ahead < 32 && below < 3,
               is_head = ahead >= 32 && ahead < 50 && below <= (50 - ahead) * 0.62;
    return is_shaft || is_head ? white_paint : clear;
}

// A bed between stones that lie level with the tar. Grass and asters have taken it, and the wind leaves its leaves there.
rgba bed_at(int along, int across, int i, int j, rgba tar)
{
    constexpr int kerb = 4;
    constexpr rgba stones = mix(mix(stone[4], khaki[4], 0.4), stone[3], 0.2), soil = mix(earth[2], earth[3], 0.4),
                   grass = mix(mix(moss[3], birch[3], 0.25), soil, 0.15);
    const int left = along - 7, right = 92 - along, above = across - far - 6, below = near - 7 - across;
    const int in = std::min({left, right, above, below, (left + above) / 2 - 2, (right + above) / 2 - 2, (left + below) / 2 - 2,
        (right + below) / 2 - 2});
    if (in < 0)
        return clouds(i, j, 24, 94, park) + 0.06 * in > 0.42 ? rotten_leaves(i, j, mix(tar, rust[3], 0.2), 95) : tar;
    if (in < kerb)
        return in == 0 || (left + above) % 16 == 0 ? mix(stones, stone[1], 0.5) : in == 1 ? mix(stones, linen[4], 0.2) : stones;
    const double grown = clouds(i, j, 16, 96, park) + 0.1 * clouds(i, j, 48, 103, park), blade = speck(i, j / 4, 97);
    if (grown < 0.47)
        return rotten_leaves(i, j, mix(soil, rust[3], 0.3), 100);
    // Flowers stand in clumps, each on a dark leaf.
    const int column = i / 3, row = j / 3, in_column = i % 3, in_row = j % 3;
    if (speck(column, row, 98) < 0.9 * (grown - 0.42) && in_column < 2) {
        const ramp& petals = hills(i, j, 26, 99) < 0.5 ? violet : brass;
        return in_row == 2 ? moss[2] : mix(petals[in_row + in_column ? 3 : 4], grass, 0.15);
    }
    return blade > 0.9 ? mix(moss[4], birch[3], 0.4) : blade < 0.1 ? mix(moss[2], grass, 0.4) : grass;
}

canvas draw_parking(int frame)
{
    constexpr int plate = 80;
    constexpr rgba dark_tar = mix(mix(stone[2], stone[3], 0.55), earth[3], 0.16),
                   plates = mix(mix(stone[3], khaki[4], 0.3), earth[3], 0.22);
    const int over = frame % park_side * wide, down = frame / park_side * wide;
    canvas set(3 * wide, wide);
    for (int tile = 1; tile <= 2; ++tile) {
        canvas c(wide, wide);
        c.each(0, 0, wide, wide, [&](int x, int y) {
            const int across = tile == 1 ? y : x, along = tile == 1 ? x : y, i = x + over, j = y + down;
            const double grain = 0.08 * (speck(i / 2, j, 69) - 0.5);
            const double dust = clouds(i, j, 96, 70, park) + grain, worn = clouds(i, j, 48, 71, park) + grain;
            const bool in_bay = across >= far && across < near;
            rgba tar = in_bay ? plates : dark_tar;
            tar = dust > 0.6 ? mix(tar, khaki[4], 0.14) : dust < 0.4 ? mix(tar, stone[2], 0.2) : tar;
            const bool mended = is_mended(i, j);
            if (mended)
                tar = mix(tar, stone[1], is_mended(i - 2, j - 2) && is_mended(i + 2, j + 2) ? 0.2 : 0.42);
            else if (in_bay && (along % 24 == 0 || (across - far) % 28 == 0))
                tar = mix(tar, clouds(i, j, 32, 91, park) > 0.52 ? moss[3] : stone[1], 0.4);
            const bay kind = bay_at(frame % park_side, frame / park_side);
            if (kind == bay::bed && in_bay && along > 2 && across >= far + 3 && across < near - 3)
                return bed_at(along, across, i, j, tar);
            if (const rgba paint = paint_at(along, across, kind, frame % park_side, frame / park_side); paint.a && !mended)
                if (const double left = hills(i, j, 5, 73) + 0.9 * (worn - 0.5); left < 0.72)
                    tar = mix(tar, paint, left > 0.56 ? 0.3 : 0.72);
            // The wind drives leaves along the line where the lane begins.
            const double drift = clouds(i, j, 48, 101, park) - 0.022 * std::abs(across - near - 3);
            if (drift > 0.5)
                return rotten_leaves(i, j, mix(tar, rust[3], 0.25), 102);
            for (const stain& one : stains)
                if (const double depth = one.depth_at(i, j); depth > 0)
                    return one.colour(i, j, depth, tar);
            // The lanes' tar was laid in plates. Weeds stand in the joints between them, and nowhere else.
            const int bend = int(3 * clouds(i, j, 24, 90, park));
            const int from_joint = in_bay ? plate : std::min((i + bend) % (2 * plate), (j + bend + 24) % plate);
            if (const double green = clouds(i, j, 32, 91, park);
                from_joint < 3 && green > 0.54 && speck(i / 2, j / 2, 92) < 3 * green - 1.2)
                return mix(tar, moss[speck(i / 2, j / 2, 93) < 0.35 ? 4 : 3], 0.75);
            if (from_joint == 1)
                return mix(tar, stone[1], 0.5);
            if (worn > 0.6 && facet_at(i, j, 40, 32, 74, park).edge < 0.025)
                return mix(tar, stone[1], 0.42);
            return surface(x, y, tar, mix(tar, stone[4], 0.14), mix(tar, stone[1], 0.16), 75, 0.03);
        });
        place(set, tile, c);
    }
    return set;
}

}

void car_parks(album& art)
{
    std::vector<canvas> frames(std::size_t(park_side * park_side));
    in_parallel(frames.size(), [&](std::size_t i) { frames[i] = draw_parking(int(i)); });
    art.draw("ts_parking", std::move(frames));
}
