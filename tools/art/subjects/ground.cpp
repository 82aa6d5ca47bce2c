// The ground one walks on: floor images, puddles and the tile set of the land.

#include "album.h"
#include "tiles.h"
#include "weathering.h"

#include <array>

namespace ground {

namespace {

constexpr rgba old_snow = mix(snow[3], linen[4], 0.12);  // anything lighter burns out in the cone of sight

// Dust and dry blades pale whatever lies open to the sky.
constexpr rgba sunlit(rgba ground) { return mix(ground, khaki[5], 0.08); }

constexpr rgba green_ground = mix(moss[3], birch[3], 0.2), bog_ground = mix(moss[3], olive[3], 0.3);
constexpr rgba steppe = mix(mix(birch[3], moss[3], 0.35), khaki[4], 0.18), dust = mix(mix(khaki[4], wood[4], 0.3), steppe, 0.12);
constexpr rgba clay = mix(mix(wood[4], khaki[4], 0.5), earth[3], 0.25), path = sunlit(mix(earth[3], khaki[4], 0.3));
constexpr rgba mud = mix(mix(moss[3], pine[3], 0.3), earth[3], 0.2), hay = mix(dead_grass, mix(olive[3], olive[4], 0.3), 0.65);
constexpr rgba soot = sunlit(mix(mix(stone[3], earth[3], 0.6), olive[4], 0.5)),
               cinder = mix(mix(stone[3], earth[4], 0.5), khaki[4], 0.15);
constexpr rgba tar = mix(mix(mix(stone[2], earth[2], 0.6), soot, 0.5), mix(khaki[4], olive[3], 0.35), 0.5);
constexpr rgba ballast = mix(mix(stone[3], earth[3], 0.6), mix(stone[4], khaki[4], 0.6), 0.7);
constexpr rgba bog_mud = mix(mix(earth[2], wool[2], 0.4), water[3], 0.25);
constexpr rgba moor_moss = mix(mix(birch[3], moss[4], 0.5), moss[3], 0.2);
constexpr rgba dry_path = mix(mix(khaki[4], stone[4], 0.35), earth[3], 0.72);
constexpr rgba weeds = mix(mix(moss[3], birch[3], 0.4), olive[3], 0.25),
               hardcore = sunlit(mix(mix(stone[4], khaki[4], 0.6), earth[3], 0.5));
constexpr rgba frosted = mix(mix(moss[3], birch[3], 0.42), mix(moss[4], birch[4], 0.4), 0.36),
               golden_lawn = mix(mix(mix(birch[4], moss[4], 0.55), moss[3], 0.16), mix(birch[3], brass[4], 0.4), 0.2),
               leaf_mould = mix(mix(khaki[4], brass[4], 0.2), mix(golden_lawn, moss[4], 0.3), 0.5);

// Floor images reach far into their neighbours' cells and crumble there, so that a patch has no straight edge. They never leave a
// hole in the cell itself.
constexpr int reach = 8;
bool on_patch(int x, int y, std::uint32_t seed)
{
    constexpr double middle = reach + cell / 2 - 0.5, to_the_corner = 10.4;
    const double out = std::hypot(x - middle, y - middle) - to_the_corner;
    const double edge = 5.6 * hills(x, y, 7, seed) - 0.3;
    return out <= edge || (out < edge + 2 && speck(x / 2, y, seed + 2) < 0.3);
}

// Turf ends in blades.
bool on_turf(int x, int y, std::uint32_t seed)
{
    constexpr double middle = reach + cell / 2 - 0.5, smallest = 8.8;
    const double lobes = 4.5 * hills(x, y, 8, seed), blades = 4.4 * speck(x / 2, y < middle, seed + 2);
    return std::hypot(x - middle, y - middle) <= smallest + lobes + blades * std::abs(y - middle) / 14;
}

// Of a torn picture only tufts are left, fewer the farther out. The game lays such pictures along the edge of a patch.
bool on_torn_patch(int x, int y, std::uint32_t seed)
{
    constexpr double middle = reach + cell / 2 - 0.5, farthest = 16;
    const double out = std::hypot(x - middle, y - middle) / farthest;
    return out < 1 && hills(x, y * 0.8, 2.8, seed + 3) > 0.25 + 0.35 * out * out;
}

// Snow has melted round, without crumbs. The game lays it in layers, which make its edge.
bool on_drift(int x, int y, std::uint32_t seed)
{
    constexpr double middle = reach + cell / 2 - 0.5, smallest = 7.5;
    return std::hypot(x - middle, y - middle) <= smallest + 10 * clouds(x, y, 10, seed);
}

// What the wind has left around a drift: wisps that thin out.
void draw_snow_dust(canvas& c, int)
{
    constexpr double drift = 11, farthest = 19;
    const double middle = c.width() / 2.0 - 0.5;
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double out = (std::hypot(x - middle, y - middle) - drift) / (farthest - drift);
        const double wisp = hills(x / 2.0, y, 2.2, c.seed());
        return out < 1 && wisp > 0.45 + 0.5 * out ? mix(snow[2], snow[3], 0.4) : clear;
    });
}

// The light that the game adds to all snow: three levels, each with a dark lip on its far side from the light.
void draw_snow_ripples(canvas& c, int)
{
    const int period = c.width();
    const auto level = [&](int x, int y) {
        const double height = clouds(x + y, y * 2, 32, 61, period);
        return height > 0.6 ? 3 : height > 0.5 ? 2 : height > 0.4 ? 1 : 0;
    };
    c.each(0, 0, period, c.height(), [&](int x, int y) {
        const int own = level(x, y);
        return white_alpha(level(x - 1, y - 2) > own ? 0 : 0.05 + 0.06 * own);
    });
}

struct floor_look {
    std::string_view name;
    rgba base;  // clear where the land shows between what lies on it
    rgba light, dark;
    std::string_view marks;  // l, d, b: light, dark, base; several pictures side by side, 4 px each
    int count;
};

constexpr std::string_view grains = "ll......dd......\n.d..dd...d..l...";
constexpr std::string_view gravel = "ll...l..dll.dd..\nldd.ldd..ddd.dd.";
constexpr std::string_view blades = "l.....l.l.....d.\n.l.d..l..l.d.d..\n.d.d.d...d.d....";
constexpr std::string_view leaves = ".ll.ll...b..d...\nlb...lb.bb..dd..\n..........d..d..";
constexpr std::string_view fissures = "d......ddd....d.\n.dd..dd...d..d..\n.d.dd.....ddl..d";
constexpr std::string_view treads = "lll.llll.ddd.l..\n.lll.ll.dd...dd.\n..........d..d..";
constexpr std::string_view drifts = "lll.....ddd.....\n...d.ll....d....";

// clang-format off
const floor_look floors[] = {
    {"fringe", clear, hay, mix(hay, forest_ground, 0.45), "lll..ll.dddd.dd.\nlllldlld.ddddddd\n.dd..dd.....dd..", 11},
    {"withered", hay, mix(hay, khaki[5], 0.24), mix(hay, earth[2], 0.42), blades, 8},
    {"mire", mud, mix(mud, moss[5], 0.35), mix(mud, earth[1], 0.4), blades, 8},
    {"dirt", path, mix(path, khaki[4], 0.4), mix(path, earth[2], 0.5), treads, 7},
    {"trail", mix(path, khaki[5], 0.11), mix(path, khaki[5], 0.22), path, treads, 5},
    {"grass_desert", mix(earth[4], birch[3], 0.35), mix(earth[5], birch[4], 0.4), mix(earth[3], birch[3], 0.4), blades, 8},
    {"dirt_swamp", bog_mud, mix(bog_mud, snow[2], 0.09), mix(bog_mud, ink, 0.2), drifts, 5},
    {"grass2", mix(moss[3], moss[4], 0.2), mix(moss[4], moss[5], 0.1), moss[3], blades, 8},
    {"dirt2", ballast, mix(ballast, khaki[5], 0.14), mix(ballast, earth[2], 0.4), gravel, 6},
    {"foglie", clear, mix(rust[4], earth[3], 0.45), mix(rust[2], earth[2], 0.4), leaves, 9},
    {"dirt_rad", mix(earth[2], rot[2], 0.35), mix(earth[3], rot[3], 0.45), earth[1], grains, 8},
    {"grass_forest_2", mix(moss[2], pine[2], 0.3), mix(moss[3], pine[3], 0.3), mix(moss[1], moss[2], 0.5), blades, 7},
    {"steppe", steppe, mix(steppe, khaki[5], 0.15), mix(steppe, olive[2], 0.3), blades, 5},
    {"dust", dust, mix(dust, khaki[5], 0.35), mix(dust, earth[3], 0.4), drifts, 5},
    {"dust_fringe", mix(steppe, dust, 0.5), dust, steppe, blades, 10},
    {"clay", clay, mix(clay, dust, 0.5), mix(clay, earth[2], 0.55), fissures, 8},
    {"soot", soot, mix(soot, olive[4], 0.2), mix(soot, stone[1], 0.25), blades, 5},
    {"cinder", cinder, mix(cinder, stone[4], 0.35), mix(cinder, ink, 0.3), gravel, 9},
    {"cinder_fringe", mix(soot, cinder, 0.5), soot, cinder, gravel, 8},
    {"tar", tar, mix(tar, khaki[5], 0.25), mix(tar, earth[1], 0.35), blades, 8},
    {"moor_moss", moor_moss, mix(moor_moss, birch[4], 0.35), mix(moor_moss, pine[2], 0.25), blades, 5},
    {"moor_path", dry_path, mix(dry_path, khaki[5], 0.25), mix(dry_path, earth[2], 0.3), treads, 7},
    {"weeds", weeds, mix(weeds, birch[4], 0.2), mix(weeds, pine[1], 0.25), blades, 6},
    {"hardcore_fringe", mix(weeds, hardcore, 0.5), hardcore, weeds, gravel, 9},
    {"hardcore", hardcore, mix(hardcore, linen[4], 0.3), mix(hardcore, stone[1], 0.35), gravel, 10},
    {"frosted", frosted, mix(frosted, birch[4], 0.35), mix(frosted, pine[1], 0.2), blades, 6},
    {"leaf_fringe", golden_lawn, mix(golden_lawn, brass[4], 0.4), mix(golden_lawn, rust[3], 0.4), leaves, 6},
    {"leaf_mould", leaf_mould, mix(rust[4], leaf_mould, 0.3), mix(leaf_mould, rust[2], 0.4), leaves, 11},
    {"snow_1", old_snow, old_snow, old_snow, drifts, 0},
    {"snow_2", old_snow, mix(old_snow, snow[4], 0.5), mix(old_snow, snow[2], 0.5), drifts, 3},
    {"snow_3", old_snow, mix(old_snow, snow[4], 0.5), mix(old_snow, snow[2], 0.5), drifts, 5},
    {"snow_4", old_snow, snow[2], mix(snow[2], moss[4], 0.5), blades, 4},
};
// clang-format on

// Healthy ground has three kinds of whole frames where other ground has one. The game lays the first kind in hollows and the last
// where it is dry.
struct lie_of_ground {
    std::string_view name;
    rgba hollow, dry;
};
constexpr int frames_of_a_kind = 6;
const lie_of_ground lies[] = {
    {"frosted", mix(frosted, pine[3], 0.2), mix(frosted, golden_lawn, 0.75)},
};

floor_look lying(const floor_look& look, int kind)
{
    for (const lie_of_ground& one : lies)
        if (floor_look other = look; one.name == look.name && kind != 1) {
            other.base = kind == 0 ? one.hollow : one.dry;
            other.light = mix(other.base, look.light, 0.6);
            other.dark = mix(other.base, look.dark, 0.6);
            return other;
        }
    return look;
}

// The frames of a ground go from calm ones to those full of marks.
constexpr std::array<double, frames_of_a_kind> fullness{0, 0.2, 0.45, 0.8, 1.2, 1.6};

// One cell without a seam: marks lie scattered over it, far from each other.
canvas strewn(const floor_look& look, double fullness, std::uint32_t seed)
{
    constexpr std::array<std::array<int, 2>, 11> places{
        {{1, 2}, {9, 5}, {4, 11}, {13, 13}, {5, 6}, {12, 0}, {0, 8}, {9, 10}, {13, 8}, {6, 15}, {5, 1}}};
    const canvas marks = picture({{"l", look.light}, {"d", look.dark}, {"b", mix(look.light, look.dark, 0.5)}}, look.marks);
    canvas c(cell, cell);
    c.box(0, 0, cell, cell, look.base);
    const int count = std::min(int(look.count * fullness), int(places.size()));
    for (int i = 0; i < count; ++i) {
        const canvas mark = marks.part(int(speck(i, 0, seed) * 4) * 4, 0, 4, marks.height());
        const int x = places[std::size_t(i)][0] + int(seed % 16), y = places[std::size_t(i)][1] + int(seed / 16 % 16);
        for (const int across : {0, cell})
            for (const int down : {0, cell})
                c.draw(mark, x % cell - across, y % cell - down, speck(i, 1, seed) < 0.5);
    }
    return c;
}

// The swamp's turf is plain, or has grown into clumps that the wind has bent one way. Nothing turns it upside down.
canvas turf(const floor_look& look, int fullness, std::uint32_t seed)
{
    constexpr std::array<std::string_view, 4> clumps{"...l...l.\n.l..l.ll.\n..ll.lml.\n.lmlmmml.\n..dmdddd.",
        "..l..l...\n...l.ll..\n.lmlmlm..\n..ddddd..", "....l....\n.l...l.l.\n..l.lmml.\n..lmlmmd.\n...ddddd.",
        "...l..\n.l.ll.\n..mlm.\n..ddd."};
    constexpr std::array<std::array<int, 2>, 5> places{{{9, 12}, {17, 8}, {16, 17}, {8, 20}, {20, 22}}};
    const legend tones{
        {"l", mix(look.base, birch[5], 0.4)}, {"m", mix(look.base, birch[4], 0.3)}, {"d", mix(look.base, pine[1], 0.4)}};
    canvas c(cell + 2 * reach, cell + 2 * reach);
    c.box(0, 0, c.width(), c.height(), look.base);
    for (int i = 0; i < fullness; ++i) {
        const auto [x, y] = places[std::size_t(i + int(seed % 3)) % places.size()];
        c.draw(picture(tones, clumps[std::size_t(speck(i, 3, seed) * 4)]), x - 4 + int(seed / 8 % 5), y - 3 + int(seed / 64 % 4));
    }
    return c;
}

// What wolves and winters have left on a clearing; most cells have nothing. The game turns these pictures over, so that nothing
// in them may have an upper side.
void draw_remains(canvas& c, int frame)
{
    const rgba bone = mix(linen[4], khaki[4], 0.5), old_bone = mix(bone, earth[3], 0.5);
    const legend bones{{"b", bone}, {"o", old_bone}};
    constexpr std::string_view skeleton = R"(
bbb.................bb..
..bbobbobbobbobbobbbb.b.
...b..b..b..b..b..bbbbbb
..b..b..b..b..b.....obb.
..b..b..b..b..o.........
..o..o..o..o............
...o..o..o..............
)";
    constexpr std::string_view loose[] = {R"(
bb......bb
.bbbbbbbb.
oo......oo
)",
        R"(
.bbb.....b.
bb.bb..bb..
bbbbo.b....
.o.o..o.ooo
)",
        R"(
b..........
.bb..b...o.
...bb..oo..
....oobb...
)"};
    constexpr int skeletons = 1, loose_bones = 4, stones = 22;  // the frames that show them end there
    const int x = c.random_whole(9, 12), y = c.random_whole(9, 14);
    if (frame < skeletons) {
        c.draw(picture(bones, skeleton), 4, 11);
    } else if (frame < loose_bones) {
        c.draw(picture(bones, loose[frame - skeletons]), x, y);
    } else if (frame < stones) {
        for (int stone_left = frame % 4 + 1; stone_left > 0; --stone_left) {
            const double size = c.random(1.5, 3.6), left = 16 + c.random(-7, 7), top = 16 + c.random(-6, 6);
            const rgba grey = mix(stone[3 + stone_left % 2], earth[3], 0.4);
            c.disk(left, top, size + 0.8, size * 0.8 + 0.6, mix(grey, earth[0], 0.65));
            c.disk(left, top, size, size * 0.75, grey);
            c.disk(left, top, size * 0.5, size * 0.3, mix(grey, stone[5], 0.25));
        }
    }
}

// A hollow in damp ground, and `inside` for each pixel of it. The bank at the upper left lies in its own shadow.
template <typename Colour> void hollow(canvas& c, int size, rgba rim, Colour inside)
{
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double aside = (x - 36) / (11 + size * 2.0), down = (y - 20) / (6 + size * 0.8);
        const double deep = 0.85 - std::hypot(aside, down) + 1.1 * (clouds(x, y * 1.5, 12, c.seed()) - 0.5);
        if (deep < 0)
            return deep > -0.16 && speck(x / 2, y, c.seed()) < 0.6 ? with_alpha(mix(rim, ink, 0.5), 110) : clear;
        return deep < 0.13 ? mix(rim, aside + 2 * down < 0 ? ink : earth[3], 0.35) : inside(x, y);
    });
}

// What the water mirrors breaks up into streaks and leaves the rest of it dark.
bool mirrors_sky(int x, int y, std::uint32_t seed) { return clouds(x, y * 2.6, 14, seed + 3) > 0.56; }

void draw_hollows(album& art)
{
    art.draw("s_floor_dry_pan", [](canvas& c, int size) {
        hollow(c, size, mix(clay, linen[4], 0.3),
            [&](int x, int y) { return facet_at(x, y, 7, 5, c.seed()).edge < 0.16 ? earth[3] : mix(dust, linen[4], 0.4); });
    });
    art.draw("s_floor_oil_slick", [](canvas& c, int size) {
        hollow(c, size, mix(stone[1], earth[1], 0.5), [&](int x, int y) {
            const int film = int(clouds(x, y * 2, 16, c.seed()) * 24) - 12;
            const rgba oil = mix(wool[1], earth[1], 0.5);
            return film < 0 || film > 2 || !mirrors_sky(x, y / 2, c.seed())
                ? oil
                : mix(std::array{violet[3], lamp[3], brass[3]}[std::size_t(film)], oil, 0.5);
        });
    });
    art.draw("s_floor_rain_pool", [](canvas& c, int size) {
        const rgba water_there = mix(mix(water[1], blue[1], 0.4), stone[2], 0.35);
        hollow(c, size, mix(earth[1], earth[2], 0.4),
            [&](int x, int y) { return mirrors_sky(x, y, c.seed()) ? mix(blue[2], stone[3], 0.6) : water_there; });
    });
    art.draw("s_floor_thin_ice", [](canvas& c, int frame) {
        const int size = frame * 7 / 4;
        const rgba ice = mix(snow[1], stone[2], 0.6);
        hollow(c, size, mix(stone[2], earth[2], 0.4), [&](int x, int y) {
            const bool is_crack = facet_at(x, y, 11, 7, c.seed()).edge < 0.07;
            return mirrors_sky(x, y, c.seed()) ? mix(ice, snow[2], is_crack ? 0.7 : 0.4)
                                               : mix(ice, is_crack ? snow[2] : ink, 0.25);
        });
    });
}

// Cushions of moss and darker hollows, in a square of 16 x 16 cells.
void draw_land(canvas& set, int frame)
{
    constexpr int side = 16, period = side * cell;
    const auto land = [&](int number, rgba base, rgba light, rgba dark) {
        place(set, number, patterned_tile(frame, side, [&](int, int, int x, int y) {
            const double lush = clouds(x, y, 32, 21, period) + 0.1 * (speck(x / 2, y, 22) - 0.5);
            const rgba tone = lush > 0.62 ? mix(base, light, 0.28) : lush < 0.38 ? mix(base, dark, 0.4) : base;
            const double mark = speck((x + y) / 2, y, 23);
            return mark < 0.03 ? mix(tone, light, 0.3) : mark > 0.97 ? mix(tone, dark, 0.35) : tone;
        }));
    };
    land(2, green_ground, moss[4], moss[2]);
    land(4, bog_ground, moss[4], mix(moss[2], pine[2], 0.5));
    land(6, mix(forest_ground, moss[4], 0.18), birch[4], pine[2]);
}

}

void draw(album& art)
{
    for (const floor_look& look : floors) {
        const bool has_kinds = std::ranges::any_of(lies, [&](const lie_of_ground& one) { return one.name == look.name; });
        art.draw("s_floor_" + std::string(look.name), [&look, has_kinds](canvas& c, int frame) {
            const std::uint32_t seed = c.seed();
            const bool is_torn = frame >= frames_of_a_kind * (has_kinds ? 3 : 1);
            if (look.name == "moor_moss" && !is_torn) {
                const canvas surface = turf(look, std::max(0, frame - 1), seed);
                return c.each(
                    0, 0, c.width(), c.height(), [&](int x, int y) { return on_turf(x, y, seed) ? surface.get(x, y) : clear; });
            }
            const canvas surface = strewn(has_kinds && !is_torn ? lying(look, frame / frames_of_a_kind) : look,
                fullness[std::size_t(frame % frames_of_a_kind)], seed);
            const auto covers = look.name.starts_with("snow") ? on_drift : is_torn ? on_torn_patch : on_patch;
            c.each(0, 0, c.width(), c.height(),
                [&](int x, int y) { return covers(x, y, seed) ? surface.get((x + reach) % cell, (y + reach) % cell) : clear; });
        });
    }
    art.draw("s_floor_snow_dust", draw_snow_dust);
    art.draw("s_floor_snow_ripples", draw_snow_ripples);
    art.draw("s_floor_remains", draw_remains);
    art.draw("s_floor_puddle", [](canvas& c, int frame) { puddle(c, 36, 20, 12 + frame * 2, 6 + frame * 0.9, c.seed()); });
    draw_hollows(art);
    art.draw("ts_floor", draw_land);
}

}
