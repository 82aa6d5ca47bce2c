// Roads, rails and parking places, in cells of 96 px.

#include "album.h"
#include "tiles.h"
#include "weathering.h"

namespace {

constexpr int wide = 96;
enum : unsigned { go_right = 1, go_up = 2, go_left = 4, go_down = 8 };

struct road_look {
    const ramp& surface;
    double half_width;
    rgba line;
    double wear;
    bool kerb;
};

// Distance from the middle of the road.
double from_middle(double x, double y, unsigned ways)
{
    const double u = x - 48, v = y - 48;
    switch (ways) {
    case go_right | go_down: return std::abs(std::hypot(x - 96, y - 96) - 48);
    case go_left | go_down: return std::abs(std::hypot(x, y - 96) - 48);
    case go_right | go_up: return std::abs(std::hypot(x - 96, y) - 48);
    case go_left | go_up: return std::abs(std::hypot(x, y) - 48);
    default: break;
    }
    double d = std::hypot(u, v);
    if (ways & go_right && u >= 0)
        d = std::min(d, std::abs(v));
    if (ways & go_left && u <= 0)
        d = std::min(d, std::abs(v));
    if (ways & go_down && v >= 0)
        d = std::min(d, std::abs(u));
    if (ways & go_up && v <= 0)
        d = std::min(d, std::abs(u));
    return d;
}

// How deep the asphalt is broken there; 0 where it is whole. No hole reaches the next tile, which wouldn't go on with it.
double pothole(int x, int y, std::uint32_t seed)
{
    constexpr double whole = 0.7;
    const int to_the_end = std::min({x, y, wide - 1 - x, wide - 1 - y});
    const double broken = 0.75 * hills(x, y * 1.3, 12, seed) + 0.25 * hills(x, y, 4, seed + 9);
    return std::max(0.0, broken - 0.04 * std::max(0, 8 - to_the_end) - whole);
}

// Each frame of a set is one of `side` x `side` tiles of a pattern, so that stains and cracks don't return with every tile.
constexpr int side = 3, pattern = side * wide;

canvas road_tile(const road_look& look, unsigned ways, int variant, int frame = 0)
{
    canvas c(wide, wide);
    const int over = frame % side * wide, down = frame / side * wide;
    const bool along_x = ways == (go_left | go_right), along_y = ways == (go_up | go_down);
    c.each(0, 0, wide, wide, [&](int x, int y) {
        const double middle = from_middle(x + 0.5, y + 0.5, ways);
        const double edge = look.half_width - middle + look.wear * (hills(x, y, 6, 51, 16) - 0.5) * 2;
        if (edge < 0)
            return clear;
        if (edge < 1.5)
            return look.kerb ? stone[5] : look.surface[1];
        if (look.kerb && edge < 3)
            return stone[3];
        // Holes and patches where grass has come through.
        const double broken = hills(x, y, 11, 52 + std::uint32_t(variant + frame * 7), 0);
        if (look.wear > 2 && edge < 7 * broken)
            return surface(
                x, y, mix(look.surface[2], moss[2], 0.5), mix(look.surface[3], moss[3], 0.5), look.surface[1], 53, 0.1);
        if (const double depth = variant || frame % 4 == 1 ? pothole(x, y, 52 + std::uint32_t(variant + frame * 7)) : 0;
            depth > 0)
            return depth < 0.03             ? look.surface[1]
                : speck(x / 2, y, 59) < 0.2 ? mix(earth[3], look.surface[3], 0.4)
                                            : mix(earth[2], look.surface[2], 0.4);
        const int along = along_x ? x : along_y ? y : -1;
        if (look.line.a && middle < 1 && along >= 0 && along % 24 < 13 && speck(x / 2, y / 2, 54) > 0.35)
            return mix(look.line, look.surface[3], 0.35);
        // Old asphalt breaks into plates, and moss grows between them.
        const double worn = clouds(x + over, y + down, 32, 65, pattern) + 0.2 * std::max(0.0, 1 - edge / 12);
        if (worn > 0.6 && facet_at(x + over, y + down, 8, 6, 66, pattern).edge < 0.14)
            return worn > 0.68 ? moss[3] : look.surface[2];
        const rgba tone = mix(look.surface[3], earth[2], worn > 0.56 ? 0.45 : std::abs(middle - 13) < 4 * worn + 2 ? 0.22 : 0.32);
        return surface(x, y, tone, mix(tone, look.surface[4], 0.2), mix(tone, look.surface[2], 0.3), 55, 0.05);
    });
    // Cracks run across.
    for (int crack = 0; crack < 3 + variant; ++crack) {
        double x = 12 + speck(crack, variant + frame * 5, 56 + ways) * 72,
               y = 12 + speck(variant + frame * 5, crack, 57 + ways) * 72;
        for (int i = 0; i < 16; ++i) {
            if (c.filled(int(x), int(y)))
                c.set(int(x), int(y), look.surface[2]);
            x += speck(i, crack, 58) * 2 - 0.6;
            y += speck(crack, i, 59) * 2 - 0.9;
        }
    }
    return c;
}

canvas draw_roads(const road_look& look, int frame = 0)
{
    struct numbered {
        int tile;
        unsigned ways;
        int variant;
    };
    constexpr numbered tiles[] = {{1, go_left | go_right, 0}, {2, go_right | go_down, 0}, {3, go_left | go_down, 0}, {4, 15, 0},
        {5, go_up | go_down, 0}, {6, go_right | go_up, 0}, {7, go_left | go_up, 0}, {8, go_up | go_down | go_right, 0},
        {9, go_up | go_left | go_right, 0}, {10, go_down | go_left | go_right, 0}, {11, go_up | go_down | go_left, 0},
        {12, go_left | go_right, 1}, {13, go_left | go_right, 2}, {14, go_up | go_down, 1}, {15, go_up | go_down, 2}};
    canvas set = tile_set(1, wide);
    in_parallel(std::size(tiles),
        [&](std::size_t i) { place(set, tiles[i].tile, road_tile(look, tiles[i].ways, tiles[i].variant, frame)); });
    return set;
}

// One track; the train's wheels run on the nearer rail, 56 px down.
canvas draw_rails()
{
    canvas c(wide, wide);
    for (int x = 2; x < wide; x += 12)
        for (int y = 27 + int(speck(x, 0, 60) * 4); y < 68; ++y)
            for (int i = 0; i < 5; ++i) {
                const double rotten = speck(x + i, y / 2, 61);
                c.set(x + i, y, y > 65 ? bark[0] : i == 4 ? bark[1] : rotten < 0.15 ? bark[1] : i == 0 ? bark[4] : bark[3]);
            }
    for (const int y : {35, 56}) {
        c.box(0, y - 1, wide, 1, steel[5]);
        c.box(0, y, wide, 1, rust[3]);
        c.box(0, y + 1, wide, 2, rust[1]);
        for (int x = 0; x < wide; ++x)
            if (speck(x / 3, y, 62) < 0.3)
                c.set(x, y - 1, rust[4]);
    }
    canvas set = tile_set(1, wide);
    place(set, 1, c);
    return set;
}

// The cars stand one behind the other between two lines; beyond them is the way.
canvas draw_parking(int frame)
{
    constexpr int near = 72, far = 35;
    const int over = frame % side * wide, down = frame / side * wide;
    canvas set = tile_set(1, wide);
    for (int tile = 1; tile <= 2; ++tile) {
        canvas c(wide, wide);
        c.each(0, 0, wide, wide, [&](int x, int y) {
            const int across = tile == 1 ? y : x, along = tile == 1 ? x + over : y + down;
            const double worn = clouds(x + over, y + down, 32, 64, pattern), up = clouds(x + over, y + down, 48, 68, pattern);
            rgba tar = mix(mix(stone[3], earth[3], 0.22), stone[2], worn < 0.36 ? 0.4 : worn < 0.52 ? 0.2 : 0);
            if (up > 0.58)
                tar = mix(tar, khaki[4], up > 0.66 ? 0.3 : 0.16);
            const bool line =
                across / 2 == far / 2 || across / 2 == near / 2 || (along % 96 < 2 && across > far - 9 && across < far);
            if (line && hills(x, y, 4, 63) > worn - 0.22)
                return mix(linen[4], tar, 0.35);
            if (worn > 0.55 && facet_at(x + over, y + down, 24, 19.2, 66, pattern).edge < 0.04)
                return worn > 0.62 ? moss[3] : stone[2];
            if (across > far + 8 && across < near - 6 && clouds(x + over, y + down, 12, 69, pattern) > 0.72)
                return mix(tar, stone[0], 0.45);  // oil under the cars
            return surface(x, y, tar, mix(tar, stone[4], 0.2), mix(tar, stone[1], 0.25), 64, 0.05);
        });
        place(set, tile, c);
    }
    return set;
}

std::vector<canvas> frames_of(const std::function<canvas(int)>& draw)
{
    std::vector<canvas> frames;
    for (int frame = 0; frame < side * side; ++frame)
        frames.push_back(draw(frame));
    return frames;
}

}

void roads(album& art)
{
    art.draw("ts_road_forest", draw_roads({stone, 27, linen[4], 4, false}));
    art.draw("ts_road_city", frames_of([](int frame) {
           return draw_roads({stone, 34, linen[5], 0.6, true}, frame);
       }))
        .count(side * side)
        .speed(0);
    art.draw("ts_road", draw_roads({earth, 25, clear, 3, false}));
    art.draw("ts_railroad", draw_rails());
    art.draw("ts_parking", frames_of(draw_parking)).count(side * side).speed(0);
}
