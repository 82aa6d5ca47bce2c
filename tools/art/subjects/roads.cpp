// Roads and rails, in cells of 96 px.

#include "album.h"
#include "tiles.h"
#include "weathering.h"

namespace {

constexpr int wide = 96;
enum : unsigned { go_right = 1, go_up = 2, go_left = 4, go_down = 8 };

// Roads out of town, whose edge crumbles by `wear` px.
struct road_look {
    const ramp& surface;
    double half_width;
    rgba line;
    double wear;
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

constexpr int frames_side = 3, pattern = frames_side * wide;

// A street's tile in one frame of its set: the frames are a square of tiles, over which stains and dust go on.
class street_tile {
public:
    street_tile(unsigned ways, int variant, int frame)
        : ways_(ways), seed_(scramble(std::uint32_t(frame * 64 + variant * 16) + ways)), over_(frame % frames_side * wide),
          down_(frame / frames_side * wide), c_(wide, wide, seed_)
    {
    }

    canvas drawn()
    {
        c_.each(0, 0, wide, wide, [this](int x, int y) { return surface_at(x, y); });
        if (is_straight()) {
            if (c_.random() < 0.45)
                mend({c_.random(12, 44), c_.random() < 0.5 ? -25.0 : 5.0});
            if (c_.random() < 0.6)
                gully(c_.random_whole(16, 70));
            for (int hole = c_.random_whole(0, 2); hole > 0; --hole)
                pothole({c_.random(20, 76), c_.random(-24, 24)});
        } else {
            pothole({c_.random(44, 60), c_.random(-14, 14)});
        }
        for (int crack = 0; crack < 2; ++crack)
            sealed_crack({c_.random(14, 70), c_.random(-22, 22)});
        return std::move(c_);
    }

private:
    static constexpr double half_width = 34, kerb = 2, gutter = 5;

    bool goes(unsigned way) const { return ways_ & way; }
    bool along_x() const { return ways_ == (go_left | go_right); }
    bool is_straight() const { return along_x() || ways_ == (go_up | go_down); }
    // Things have a place along the street and beside its middle; this is where it lies in the tile.
    struct street_place {
        double along, aside;
    };
    spot in_tile(street_place p) const { return along_x() ? spot{p.along, 48 + p.aside} : spot{48 + p.aside, p.along}; }
    double to_the_kerb(double x, double y) const { return half_width - from_middle(x + 0.5, y + 0.5, ways_); }

    // One sees the kerb's face where the street lies before it, and its shaded side where the street lies to its right.
    double height_of_kerb(int x, int y) const
    {
        const double down = to_the_kerb(x, y + 1) - to_the_kerb(x, y), right = to_the_kerb(x + 1, y) - to_the_kerb(x, y);
        return down > 0.5 ? 2 : right > 0.5 ? 1 : 0;
    }

    rgba surface_at(int x, int y) const
    {
        const double edge = to_the_kerb(x, y), middle = half_width - edge;
        if (edge < 0)
            return clear;
        if (edge < kerb)
            return (x + y) % 12 == 0 ? stone[3] : mix(stone[5], khaki[4], 0.3);
        if (edge < kerb + height_of_kerb(x, y))
            return mix(stone[1], earth[1], 0.4);
        const double dust = clouds(x + over_, y + down_, 32, 65, pattern) + 0.1 * (speck(x / 2, y, 66) - 0.5);
        rgba tone = mix(stone[3], earth[2], 0.34);
        if (std::abs(middle - 9) < 2.5 || std::abs(middle - 25) < 2.5)
            tone = mix(tone, stone[4], 0.13);  // where wheels run
        else if (std::abs(middle - 17) < 2)
            tone = mix(tone, stone[1], 0.13);  // where engines drip
        if (edge < gutter)
            return dust > 0.6 ? mix(tone, moss[3 + (x + y) % 5 / 3], 0.7)
                : dust > 0.5  ? mix(tone, earth[3], 0.6)
                              : mix(tone, stone[1], 0.4);
        if (dust + std::max(0.0, 0.16 - edge / 60) > 0.62)
            tone = mix(tone, khaki[4], 0.16);
        if (const rgba paint = marking_at(x, y, middle); paint.a && hills(x, y, 4, 67) < (is_straight() ? 0.72 : 0.86))
            return mix(tone, paint, 0.5);
        // Old asphalt breaks into plates, and plants grow between them.
        if (const double worn = clouds(x + over_, y + down_, 24, 62, pattern) + std::max(0.0, 0.1 - edge / 100); worn > 0.66)
            if (facet_at(x + over_, y + down_, 16, 12, 63, pattern).edge < 0.07)
                return worn > 0.72 ? mix(tone, moss[3], 0.7) : mix(tone, stone[1], 0.3);
        return surface(x, y, tone, mix(tone, stone[4], 0.16), mix(tone, stone[1], 0.2), 68, 0.05);
    }

    // A broken line along the middle, and zebra crossings where streets meet.
    rgba marking_at(int x, int y, double middle) const
    {
        if (is_straight())
            return middle < 1 && (along_x() ? x : y) % 24 < 13 ? linen[5] : clear;
        const bool is_bend = ways_ == (go_right | go_down) || ways_ == (go_left | go_down) || ways_ == (go_right | go_up)
            || ways_ == (go_left | go_up);
        if (is_bend)
            return middle < 1 ? linen[5] : clear;
        const int u = x - 48, v = y - 48, far = std::max(std::abs(u), std::abs(v)), across = std::abs(u) > std::abs(v) ? y : x;
        const unsigned way = std::abs(u) > std::abs(v) ? (u > 0 ? go_right : go_left) : v > 0 ? go_down : go_up;
        return goes(way) && far >= 35 && across % 8 < 4 ? linen[5] : clear;
    }

    // A piece that was cut out and tarred anew.
    void mend(street_place from)
    {
        const int length = c_.random_whole(18, 36), width = c_.random_whole(13, 20);
        for (int i = 0; i < length; ++i)
            for (int j = 0; j < width; ++j) {
                const bool rim = i == 0 || j == 0 || i == length - 1 || j == width - 1;
                const spot at = in_tile({from.along + i, from.aside + j});
                c_.tint(int(at.x), int(at.y), stone[1], rim ? 0.5 : speck(i / 2, j, seed_) < 0.08 ? 0.1 : 0.24);
            }
    }

    void gully(int along)
    {
        for (int i = 0; i < 9; ++i)
            for (int j = 0; j < 4; ++j) {
                const spot at = in_tile({double(along + i), half_width - 6 + j});
                c_.set(int(at.x), int(at.y), i % 2 ? stone[0] : mix(steel[3], rust[3], 0.3));
            }
    }

    // Its near wall lies in the light, its far wall in the shade, and gravel between them.
    void pothole(street_place where)
    {
        const spot middle = in_tile(where);
        const double size = c_.random(5, 11);
        const auto deep = [&](int x, int y) {
            return 1 - std::hypot((x - middle.x) / size, (y - middle.y) / (size * 0.7)) + 0.9 * (hills(x, y, 5, seed_) - 0.5);
        };
        const int room = int(size * 1.6);
        c_.each(int(middle.x) - room, int(middle.y) - room, 2 * room, 2 * room, [&](int x, int y) {
            if (deep(x, y) < 0.15 || to_the_kerb(x, y) < gutter)
                return clear;
            if (deep(x - 1, y - 1) < 0.15)
                return mix(stone[1], earth[1], 0.5);
            if (deep(x + 1, y + 1) < 0.15)
                return mix(stone[4], earth[3], 0.4);
            const double gravel = speck(x / 2, y, seed_);
            return gravel < 0.12 ? mix(earth[3], stone[4], 0.4) : gravel > 0.85 ? earth[1] : mix(earth[2], stone[2], 0.4);
        });
    }

    // Men with a kettle of tar have closed it.
    void sealed_crack(street_place from)
    {
        const double angle = c_.random(0, 6.28);
        const int length = c_.random_whole(18, 42);
        spot at = in_tile(from);
        for (int i = 0; i < length; ++i) {
            const double way = angle + 1.8 * (speck(i / 5, length, seed_) - 0.5);
            at = {at.x + std::cos(way), at.y + std::sin(way)};
            for (const int thick : {0, 1})
                if (to_the_kerb(at.x, at.y) > gutter + 1)
                    c_.tint(int(at.x), int(at.y) + thick, stone[1], 0.3);
        }
    }

    unsigned ways_;
    std::uint32_t seed_;
    int over_, down_;
    canvas c_;
};

// All ways through a tile; `draw` gets them, and a number for each of several straight ones.
canvas draw_ways(const std::function<canvas(unsigned ways, int variant)>& draw)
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
    canvas set((std::size(tiles) + 1) * wide, wide);
    in_parallel(std::size(tiles), [&](std::size_t i) { place(set, tiles[i].tile, draw(tiles[i].ways, tiles[i].variant)); });
    return set;
}

canvas draw_road(const road_look& look)
{
    return draw_ways([&look](unsigned ways, int variant) { return road_tile(look, ways, variant); });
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
    canvas set(2 * wide, wide);
    place(set, 1, c);
    return set;
}

std::vector<canvas> frames_of(int side, const std::function<canvas(int frame)>& draw)
{
    std::vector<canvas> frames(std::size_t(side * side));
    in_parallel(frames.size(), [&](std::size_t i) { frames[i] = draw(int(i)); });
    return frames;
}

canvas draw_streets(int frame)
{
    return draw_ways([frame](unsigned ways, int variant) { return street_tile(ways, variant, frame).drawn(); });
}

}

void roads(album& art)
{
    art.draw("ts_road_forest", draw_road({stone, 27, linen[4], 4}));
    art.draw("ts_road", draw_ways(cart_track));
    art.draw("ts_railroad", draw_rails());
    art.draw("ts_road_city", frames_of(frames_side, draw_streets));
}
