// Roads and rails, in cells of 96 px.

#include "album.h"
#include "growth.h"
#include "roadway.h"
#include "tiles.h"
#include "weathering.h"

#include <array>
#include <cmath>

namespace roads {

namespace {

constexpr int wide = piece_of_road;

// A road that the forest takes back. Its asphalt has broken into plates, which lie close in the middle and drift apart towards
// the verges, until single ones lie in the grass. Moss fills the cracks. All noise repeats with the tile, and holes end within
// theirs, so that each tile joins any other.
class forest_road {
public:
    forest_road(unsigned ways, int variant) : ways_(ways), variant_(variant) {}

    canvas drawn() const
    {
        canvas c(wide, wide);
        c.each(0, 0, wide, wide, [this](int x, int y) { return at(x, y); });
        plant(c);
        return c;
    }

private:
    static constexpr double half_width = 29;
    static constexpr double worn = 0.45;  // from here to the verge plates drift apart

    struct plate {
        bool is_there = false;
        double own = 0;         // tells it from others, from 0 to 1
        double slope = 0;       // how far it faces the light at a place, from -1 to 1
        double out = 0;         // how far from the middle of the road, from 0 to 1 at the verge
        bool is_split = false;  // a fine crack runs along its edge
        double crack = 0;       // how far its edge lies inside the place, and below 0 in a crack
        friend bool operator==(const plate& a, const plate& b) { return a.is_there == b.is_there && a.own == b.own; }
    };

    double middle_at(double x, double y) const { return from_middle(x, y, ways_); }
    bool is_upright() const { return ways_ == (go_up | go_down); }
    bool is_straight() const { return is_upright() || ways_ == (go_left | go_right); }

    // How deep a place lies in the hole of its tile.
    double hole_at(double x, double y) const
    {
        struct hole {
            double aside, reach, across;
        };
        constexpr hole holes[] = {{}, {-5, 44, 17}, {25, 46, 31}};
        if (!variant_)
            return -1;
        const double along = is_upright() ? y : x, aside = is_upright() ? x : y;
        const auto& [place, reach, across] = holes[variant_];
        const double to_the_end = std::min(along, wide - along);
        return std::min(0.8 - std::hypot((along - 48) / reach, (aside - 48 - place) / across), to_the_end / 12 - 0.8);
    }

    plate plate_at(int x, int y) const
    {
        constexpr double size = 24, narrow = 0.05, wider = 0.42, uneven = 4;
        constexpr double smashed = 0.3;  // this share of all plates lies in pieces
        const double across = x + uneven * (hills(x, y, 8, 137, wide / 8) - 0.5),
                     down = y + uneven * (hills(x, y, 8, 138, wide / 8) - 0.5);
        const facet near = facet_at(across, down, size, size, 136, wide);
        const double middle_x = across - near.dx * size, middle_y = down - near.dy * size, turn = 40 * near.tone;
        plate found{false, near.tone, near.dx * std::cos(turn) + near.dy * std::sin(turn),
            middle_at(middle_x, middle_y) / half_width, near.edge < 0.035};
        const bool is_closed = found.out < worn && hills(x, y, 12, 132, wide / 12) < 0.52;
        found.crack = near.edge - (is_closed ? 0 : narrow) - wider * std::max(0.0, found.out - worn);
        if (near.tone < smashed && !is_closed) {
            const facet piece = facet_at(across, down, size / 3, size / 3, 143, wide);
            found.own = smashed * piece.tone;
            found.crack = std::min(found.crack, piece.edge / 3 - narrow);
        }
        const bool is_left = found.out < 0.7 + 0.55 * near.tone && hole_at(middle_x, middle_y) < 0;
        found.is_there = is_left && found.crack > 0;
        return found;
    }

    // Each plate has sunk in on its own side. Its broken edge is bright towards the light and dark on the other side.
    rgba at(int x, int y) const
    {
        constexpr rgba asphalt = mix(stone[3], khaki[4], 0.5), lit = mix(stone[4], khaki[5], 0.5),
                       broken = mix(stone[1], earth[1], 0.5), line = mix(linen[4], khaki[4], 0.3);
        const plate here = plate_at(x, y);
        const auto is_there = [&](int across, int down) { return plate_at(x + across, y + down).is_there; };
        if (!here.is_there) {
            if (is_there(0, -1) || (here.out > worn && is_there(0, -2)))
                return broken;
            return here.out < 0.8 ? moss_in_crack(x, y, here.crack) : clear;
        }
        const double sunk = here.out < worn ? 0.5 : 1, light = sunk * (1.1 * (here.own - 0.5) + 0.9 * here.slope);
        const rgba tone = light > 0.3 ? mix(asphalt, lit, 0.4)
            : light > 0               ? mix(asphalt, lit, 0.12)
            : light > -0.3            ? mix(asphalt, broken, 0.08)
                                      : mix(asphalt, broken, 0.22);
        if (!is_there(0, -1) || !is_there(-1, 0))
            return mix(lit, linen[4], 0.2);
        if (!is_there(0, 1) || !is_there(1, 0))
            return mix(tone, broken, 0.4);
        const double along = is_upright() ? y : x, aside = (is_upright() ? x : y) - 47.5 + 3 * (here.own - 0.5);
        if (is_straight() && std::abs(aside) < 1.6 && int(along) % 48 < 27 && here.own < 0.75)
            return line;
        if (here.is_split)
            return mix(tone, mix(moss[2], broken, 0.4), 0.5);
        return hills(x, y, 6, 135, wide / 6) > 0.8 ? mix(tone, broken, 0.22) : tone;
    }

    // Where a plate is gone, only a seam of moss is left around the hole, and the land shows in its middle.
    static rgba moss_in_crack(int x, int y, double crack)
    {
        constexpr rgba cushion = mix(moss[3], olive[3], 0.3), lit = mix(moss[4], olive[4], 0.4);
        if (crack > 0.12 * hills(x, y, 5, 134))
            return clear;
        return speck(x / 2, y / 2, 133) < 0.14 ? lit : cushion;
    }

    // Flowers of one colour stand in each hole.
    void plant(canvas& c) const
    {
        constexpr int apart = 6;
        for (int y = 8; y < wide - 4; y += apart)
            for (int x = 4; x < wide - 4; x += apart) {
                const int i = x + int(speck(x, y, 139) * apart), j = y + int(speck(x, y, 140) * apart);
                if (hole_at(i, j) < 0.12 || middle_at(i, j) > half_width || plate_at(i, j).is_there
                    || clouds(i, j, 24, 142, wide) < 0.42)
                    continue;
                tuft(c, i, j);
                if (speck(x, y, 141) < 0.7)
                    flower(c, i, j, variant_ == 1 ? brass[4] : linen[4], variant_ == 1 ? brass[5] : linen[5], 3);
            }
    }

    static void tuft(canvas& c, int x, int y)
    {
        c.box(x - 2, y, 5, 1, moss[1]);
        for (int blade = -1; blade <= 1; ++blade)
            c.line(x + blade, y - 1, x + blade * 2, y - 4 + std::abs(blade), blade > 0 ? moss[3] : mix(moss[4], olive[4], 0.4));
    }

    unsigned ways_;
    int variant_;
};

// A dirt road. Grass nibbles at its verges and stands between its ruts in a strip that breaks off at times. The land shows there,
// so that its green is that of the meadow. All noise repeats with the tile, so that each joins any other.
class dirt_road {
public:
    dirt_road(unsigned ways, int variant) : ways_(ways), variant_(variant) {}

    rgba at(int x, int y) const
    {
        constexpr rgba clay = mix(earth[4], khaki[3], 0.3), dusty = mix(clay, earth[5], 0.35),
                       trodden = mix(clay, earth[3], 0.32), damp = mix(trodden, earth[2], 0.32),
                       shade = mix(trodden, earth[2], 0.4);
        const int blade = y + int(3 * speck(x, 0, 103));  // whose tips stand up from an edge
        if (is_grass(x, blade))
            return clear;
        if (is_grass(x, blade - 1) || is_grass(x, blade - 2))
            return shade;
        if (const double wet = water_at(x, y); wet > 0)
            return wet < 0.16                     ? damp
                : hills(x / 5.0, y, 2, 110) > 0.7 ? mix(steel[4], blue[3], 0.4)
                                                  : mix(steel[3], earth[2], 0.5);
        const double deep = rut(x, y), slope = rut(x - 1, y - 2) - rut(x + 1, y + 2);
        if (deep > 0.35)
            return slope < -0.5 ? damp : trodden;
        if (slope > 0.5 && noise(x, y, 16, 112) > 0.5)
            return dusty;
        if (speck(x / 3, y / 2, 107) < 0.012)
            return mix(clay, stone[4], 0.4);
        return noise(x, y, 16, 113) > 0.62 ? mix(clay, dusty, 0.5) : clay;
    }

private:
    static constexpr double half_width = 26;

    // Worn tiles go their own way between their ends: from 0 there to 1 in their middle.
    double worn(int x, int y) const
    {
        const double along = std::sin(3.1416 * (ways_ == (go_up | go_down) ? y : x) / wide);
        return variant_ ? along * along : 0;
    }
    double noise(int x, int y, double size, std::uint32_t seed) const
    {
        return std::lerp(clouds(x, y, size, seed, wide), clouds(x, y, size, seed + 40 * unsigned(variant_), wide), worn(x, y));
    }

    bool is_grass(int x, int y) const
    {
        constexpr double bays = 20, nibbled = 14, strip = 2.5, widest_strip = 7, uneven = 40;
        const double middle = from_middle(x + 0.5, y + 0.5, ways_), fine = noise(x, y, 8, 102) - 0.5;
        const double verge = half_width - middle + bays * (noise(x, y, 32, 101) - 0.5) + nibbled * fine;
        const double lost = variant_ == 2 ? 16 * worn(x, y) : 0;
        return verge < 0 || middle < std::min(widest_strip, strip + uneven * (noise(x, y, 32, 104) - 0.5)) + 6 * fine - lost;
    }

    // How deep wheels have sunk in, from 0 to 1. Ruts swell in soft ground, and where it was deepest, some have driven beside
    // them.
    double rut(int x, int y) const
    {
        const double middle = from_middle(x + 0.5, y + 0.5, ways_), soft = noise(x, y, 32, 109),
                     swerve = noise(x, y, 32, 111) - 0.5;
        const double old = 1 + 7 * soft - std::abs(middle - 12 - 8 * swerve),
                     other = 9 * (soft - 0.45) - std::abs(middle - 19 + 12 * swerve);
        return std::clamp(std::max(old, other) / 2.5, 0.0, 1.0);
    }

    // Rain stands in a rut of some tiles.
    double water_at(int x, int y) const
    {
        const bool along_y = ways_ == (go_up | go_down);
        const double along = along_y ? y : x, aside = along_y ? x : y;
        return variant_ == 0 ? -1
                             : 0.8 + 0.7 * (noise(x, y, 8, 114) - 0.5)
                - std::hypot((along - 46) / (variant_ == 1 ? 22 : 13), (aside - (variant_ == 1 ? 60 : 36)) / 5.5);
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
        const int number = (x + over_) / 12, top = 26 + int(speck(number, 0, 60) * 4),
                  bottom = 66 + int(speck(number, 1, 60) * 3);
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

    // How deep a place lies in the green. It comes out of the grass before the track in tongues of uneven height, which hide the
    // feet of the sleepers and climb over the nearer rail, highest in the middle of the stretch.
    double green_depth(int x, int y) const
    {
        constexpr double foot = 76;
        const double tall = 88 * swell(x) * cloud(x, 0, 24, 124) - 15 + 8 * (cloud(x, y, 8, 125) - 0.5);
        return std::min(y - foot + tall, foot + 9 * cloud(x, 9, 16, 121) - y) / 30;
    }

    rgba turf_at(int x, int y) const
    {
        constexpr rgba leaf = mix(moss[3], olive[3], 0.3), lit = mix(moss[4], olive[4], 0.4), foot = mix(moss[1], earth[1], 0.4);
        const double deep = green_depth(x, y);
        if (deep < 0)
            return clear;
        if (deep < 0.1 && green_depth(x, y - 2) < 0)
            return lit;
        return cloud(x, y * 1.5, 16, 126) > 0.62 ? lit : cloud(x, y * 1.5, 16, 126) < 0.36 ? mix(leaf, foot, 0.35) : leaf;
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

void draw(album& art)
{
    art.draw("ts_road_forest", draw_ways([](unsigned ways, int variant) { return forest_road(ways, variant).drawn(); }));
    art.draw("ts_road", draw_ways(cart_track));
    art.draw("ts_railroad", draw_rails());
}

}
