// The ground one walks on: floor images, and the tile sets of land, rock and water.

#include "album.h"
#include "tiles.h"

#include <array>

namespace {

constexpr int hang = 4;
constexpr rgba forest_ground = mix(moss[2], moss[3], 0.45), green_ground = mix(moss[3], birch[3], 0.2),
               sand_ground = mix(earth[4], moss[4], 0.35);

// Floor images reach far into their neighbours' cells and crumble there, so that a patch has no straight edge. They never leave a
// hole in the cell itself.
constexpr int reach = 8;
bool on_patch(int x, int y, std::uint32_t seed)
{
    constexpr double middle = reach + cell / 2 - 0.5, to_the_corner = 10.7;
    const double out = std::hypot(x - middle, y - middle) - to_the_corner;
    const double edge = 3.4 * hills(x, y, 4.6, seed);
    return out <= edge || (out < edge + 2 && speck(x / 2, y, seed + 2) < 0.3);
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
constexpr std::string_view drifts = "lll.....ddd.....\n...d.ll....d....";

// clang-format off
const floor_look floors[] = {
    {"dirt", mix(earth[3], earth[2], 0.35), mix(earth[3], earth[4], 0.35), mix(earth[2], earth[3], 0.2), grains, 9},
    {"grass_desert", mix(earth[4], birch[3], 0.35), mix(earth[5], birch[4], 0.4), mix(earth[3], birch[3], 0.4), blades, 8},
    {"dirt_swamp", mix(earth[2], water[2], 0.4), mix(earth[3], water[3], 0.4), mix(earth[1], water[1], 0.4), drifts, 6},
    {"grass2", mix(moss[3], moss[4], 0.2), mix(moss[4], moss[5], 0.1), moss[3], blades, 8},
    {"dirt2", mix(stone[3], earth[3], 0.6), mix(stone[4], earth[3], 0.5), earth[2], gravel, 11},
    {"foglie", clear, mix(rust[4], earth[3], 0.45), mix(rust[2], earth[2], 0.4), leaves, 9},
    {"dirt_rad", mix(earth[2], rot[2], 0.35), mix(earth[3], rot[3], 0.45), earth[1], grains, 8},
    {"grass_forest_2", mix(moss[2], pine[2], 0.3), mix(moss[3], pine[3], 0.3), mix(moss[1], moss[2], 0.5), blades, 7},
    {"snow_1", snow[5], snow[5], snow[5], drifts, 0},
    {"snow_2", snow[5], snow[6], snow[4], drifts, 3},
    {"snow_3", snow[5], snow[6], snow[4], drifts, 5},
    {"snow_4", snow[5], snow[4], mix(snow[4], moss[4], 0.5), blades, 4},
};
// clang-format on

// One cell without a seam: marks lie scattered over it, far from each other.
canvas strewn(const floor_look& look, std::uint32_t seed)
{
    constexpr std::array<std::array<int, 2>, 11> places{
        {{1, 2}, {9, 5}, {4, 11}, {13, 13}, {5, 6}, {12, 0}, {0, 8}, {9, 10}, {13, 8}, {6, 15}, {5, 1}}};
    const canvas marks = picture({{"l", look.light}, {"d", look.dark}, {"b", mix(look.light, look.dark, 0.5)}}, look.marks);
    canvas c(cell, cell);
    c.box(0, 0, cell, cell, look.base);
    for (int i = 0; i < look.count; ++i) {
        const canvas mark = marks.part(int(speck(i, 0, seed) * 4) * 4, 0, 4, marks.height());
        const int x = places[std::size_t(i)][0] + int(seed % 16), y = places[std::size_t(i)][1] + int(seed / 16 % 16);
        for (const int across : {0, cell})
            for (const int down : {0, cell})
                c.draw(mark, x % cell - across, y % cell - down, speck(i, 1, seed) < 0.5);
    }
    return c;
}

void draw_concrete(canvas& c, int variant)
{
    const std::uint32_t seed = 40 + std::uint32_t(variant);
    if (variant == 3) {
        // Lies over the others: a crack with a stain around it.
        double x = hang + 2, y = hang + 5;
        for (int i = 0; i < 13; ++i, x += 1, y += (speck(i, 0, seed) - 0.45) * 2.4) {
            c.set(int(x), int(y), stone[2]);
            if (i % 4 == 1)
                c.set(int(x), int(y) + 1, mix(stone[4], moss[3], 0.5));
        }
        return;
    }
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double dx = std::max({0, hang - x, x - (hang + cell - 1)}), dy = std::max({0, hang - y, y - (hang + cell - 1)});
        if (std::max(dx, dy) > 1.9 * hills(x, y, 4, 60))
            return clear;
        if ((x - hang) % cell == 0 || (y - hang) % cell == 0)
            return mix(stone[4], stone[3], 0.6);  // joints
        return surface(x, y, stone[4], mix(stone[4], stone[5], 0.35), mix(stone[4], stone[3], 0.5), seed, 0.05);
    });
}

canvas land(rgba base, rgba light, rgba dark, std::uint32_t seed)
{
    canvas c(cell, cell);
    c.each(0, 0, cell, cell, [&](int x, int y) { return surface(x, y, base, light, dark, seed, 0.055); });
    return c;
}

canvas draw_land()
{
    canvas set = tile_set();
    place(set, 2, land(green_ground, mix(green_ground, moss[4], 0.35), mix(green_ground, moss[2], 0.3), 21));
    place(set, 4, land(sand_ground, mix(sand_ground, earth[5], 0.3), mix(sand_ground, earth[3], 0.3), 22));
    place(set, 6, land(forest_ground, mix(forest_ground, moss[4], 0.22), mix(forest_ground, moss[1], 0.25), 23));
    return set;
}

// --- rock: a dark, overgrown top with a lit rim, and a front two cells high

struct rock_look {
    const ramp& face;
    const ramp& cover;
};

rgba rock_top(int x, int y, const rock_look& look)
{
    return surface(
        x, y, mix(look.cover[0], look.cover[1], 0.35), mix(look.cover[0], look.cover[1], 0.8), look.cover[0], 31, 0.04);
}

// `depth` pixels inside the rim; from the edge inwards: grass, stone, shadow.
rgba rock_rim(int x, int y, double depth, const rock_look& look, int lit)
{
    const double edge = depth - 2.6 * speck(x / 2, y / 2, 33);
    if (edge < 0)
        return clear;
    if (edge < 1.5)
        return look.cover[lit];
    if (edge < 3.5)
        return look.cover[lit - 1];
    return edge < 5.5 + 2 * speck(x / 2, y / 2, 39) ? look.cover[1] : rock_top(x, y, look);
}

// Which of the boulders of a cliff shows at a point; they go on without a seam from left to right.
int boulder_at(int x, int y)
{
    constexpr struct {
        int x, y;
        double size;
    } boulders[] = {{5, 12, 4.5}, {13, 8, 1.5}, {14, 17, 2.5}, {1, 21, 0.5}, {8, 26, 4}, {15, 27, 1.5}, {1, 31, 1}};
    int which = 0;
    double nearest = 99;
    for (int k = 0; k < int(std::size(boulders)); ++k)
        for (const int turn : {-cell, 0, cell}) {
            const double u = std::abs(x - boulders[k].x - turn), v = std::abs(y - boulders[k].y);
            const double d =
                std::hypot(u, v) + 0.35 * std::max(u, v) - boulders[k].size + 2.4 * hills(x, y, 4, 35 + std::uint32_t(k), 4);
            if (d < nearest) {
                nearest = d;
                which = k;
            }
        }
    return which;
}

// 32 px high, of boulders with a lit shoulder each, darker towards the ground; grass hangs over the top.
rgba rock_front(int x, int y, const rock_look& look)
{
    const int hanging = 3 + int(speck(x / 2 % 8, 0, 34) * 4.5);
    if (y < hanging)
        return look.cover[y < 2 ? 4 : y < hanging - 1 ? 3 : 2];
    if (y < hanging + 2)
        return look.face[1];
    const int which = boulder_at(x, y), sunk = y > 21;
    if (boulder_at(x, y + 1) != which || boulder_at(x + 1, y) != which)
        return look.face[1 - sunk];
    if (boulder_at(x, y - 1) != which)
        return look.face[4 - sunk];
    if (boulder_at(x, y - 2) != which || boulder_at(x - 1, y) != which)
        return mix(look.face[3 - sunk], look.face[4 - sunk], 0.4);
    const bool shaded = boulder_at(x + 2, y) != which || boulder_at(x, y + 3) != which;
    return look.face[(shaded ? 2 : 3) - sunk];
}

canvas draw_rock(const rock_look& look)
{
    canvas set = tile_set();
    const auto tile = [&](int number, auto colour) {
        canvas c(cell, cell);
        c.each(0, 0, cell, cell, colour);
        place(set, number, c);
    };
    const auto from_left = [](int x) { return double(x); };
    const auto from_right = [](int x) { return double(cell - 1 - x); };
    // The back rim stands in the lower half of the floor cell above the rock.
    const auto back = [](int y) { return double(y - 7); };
    tile(1, [&](int x, int y) { return rock_rim(x, y, std::min(back(y), from_left(x)), look, 4); });
    tile(2, [&](int x, int y) { return rock_rim(x, y, back(y), look, 4); });
    tile(3, [&](int x, int y) { return rock_rim(x, y, std::min(back(y), from_right(x)), look, 3); });
    tile(4, [&](int x, int y) { return rock_top(x, y, look); });
    tile(5, [&](int x, int y) { return rock_rim(x, y, from_left(x), look, 4); });
    tile(6, [&](int x, int y) { return rock_top(x, y, look); });
    tile(7, [&](int x, int y) { return rock_rim(x, y, from_right(x), look, 3); });
    for (int half = 0; half < 2; ++half) {
        const auto front = [&, half](int x, int y) { return rock_front(x, y + half * cell, look); };
        tile(half ? 13 : 9, [&](int x, int y) {
            return x < int(speck(0, y / 3, 37) * 3) ? clear : x < 3 ? look.face[half ? 2 : 4] : front(x, y);
        });
        tile(half ? 14 : 10, front);
        tile(half ? 15 : 11, [&](int x, int y) {
            return x > 15 - int(speck(1, y / 3, 37) * 3) ? clear : x > 13 ? look.face[1] : front(x, y);
        });
    }
    // Where the side rims run into other rock.
    tile(16, [&](int x, int y) { return rock_rim(x, y, std::max(from_right(x), double(6 - y)), look, 3); });
    tile(17, [&](int x, int y) { return rock_rim(x, y, std::max(from_left(x), double(6 - y)), look, 4); });
    tile(20, [&](int x, int y) { return rock_rim(x, y, std::max(from_right(x), back(y)), look, 3); });
    tile(21, [&](int x, int y) { return rock_rim(x, y, std::max(from_left(x), back(y)), look, 4); });
    return set;
}

// --- water

// Low waves: a lit back, a dark foot, here and there a glint.
rgba open_water(int x, int y)
{
    static const canvas waves = picture({{"g", water[4]}, {"l", mix(water[2], water[3], 0.75)}, {"d", water[1]}}, R"(
................
....lll.........
...ldddll.......
..d.....dd......
................
...........ll...
..........dddd..
................
.ll.............
lddl............
d..dd....gl.....
........lddll...
.......d....dd..
................
................
................
)");
    const rgba c = waves.get(x % cell, y % cell);
    return c.a ? c : water[2];
}

// `land` is how far a pixel lies from the water's edge, towards the land. Mud, a line of foam, shallows with a few reeds.
rgba shore(int x, int y, double land_side, int bank)
{
    const double rough = hills(x, y, 4, 41, 4) + 0.35 * hills(x, y, 2, 45, 8) - 0.67;
    const double d = land_side + 4.6 * rough;
    if (d < -4.5)
        return open_water(x, y);
    if (d < -2.5)
        return mix(water[2], water[3], 0.7);
    if (d < -0.6)
        return speck(x, y, 46) < 0.1 ? moss[4] : water[3];
    if (d < 0.3)
        return speck(x / 3, y / 3, 47) < 0.65 ? water[5] : water[4];
    if (d < 2.2)
        return mix(earth[1], earth[2], 0.5);
    const double end = std::min(7.5, bank - 3.0) - 2 * speck(x / 2, y / 2, 43);
    if (d < end)
        return speck(x / 2, y / 2, 48) < 0.07 ? stone[3]
                                              : surface(x, y, mix(earth[2], earth[3], 0.6), earth[3], earth[2], 42, 0.08);
    if (d < end + 1.6 && speck(x, y, 49) < 0.5)
        return moss[3];
    return clear;  // the ground goes on
}

// Reeds grow where two shores meet: seldom enough not to look sown.
void reeds(canvas& c, int x, int foot)
{
    c.draw(picture({{"g", moss[4]}, {"l", moss[5]}, {"d", moss[2]}, {"r", rust[3]}}, R"(
...r....
.r.r..r.
.r.l..r.
.l.l..g.
.lgl.lg.
dlgldlg.
.dgddgd.
)"),
        x, foot - 7);
}

canvas draw_water()
{
    canvas set = tile_set(7);
    struct banks {
        int left, right, upper, lower;
    };
    constexpr banks blocks[7] = {
        {8, 8, 8, 8}, {8, 8, 8, 8}, {16, 16, 16, 16}, {8, 8, 0, 16}, {8, 8, 8, 8}, {8, 8, 8, 8}, {16, 16, 16, 16}};
    for (int block = 0; block < 7; ++block) {
        const banks b = blocks[block == 5 ? 6 : block == 6 ? 5 : block];
        const auto tile = [&](int number, int bank, auto land_side) {
            canvas c(cell, cell);
            c.each(0, 0, cell, cell, [&](int x, int y) { return shore(x, y, land_side(x, y), bank); });
            if (number == 1 || number == 13)
                reeds(c, number == 1 ? 7 : 1, number == 1 ? 14 : 10);
            else if (number == 16 || number == 20)
                reeds(c, 4, 11);
            place(set, block * 30 + number, c);
        };
        // The last pixels of the bank belong to the water, so that its edge is ragged.
        const double l = b.left - 3, r = cell - b.right + 2, u = b.upper - 3, d = cell - b.lower + 2;
        const auto left = [l](int x, int) { return l - x; };
        const auto right = [r](int x, int) { return x - r; };
        const auto upper = [u](int, int y) { return u - y; };
        const auto lower = [d](int, int y) { return y - d; };
        const auto corner = [&](auto a, auto c) {
            return [a, c](int x, int y) {
                const double s = a(x, y), t = c(x, y);
                return s > -6 && t > -6 ? std::max({s, t, std::hypot(s + 6, t + 6) - 6}) : std::max(s, t);
            };
        };
        const auto notch = [&](auto a, auto c) { return [a, c](int x, int y) { return std::min(a(x, y), c(x, y)); }; };
        tile(1, b.left, corner(left, upper));
        tile(2, b.upper, upper);
        tile(3, b.right, corner(right, upper));
        tile(5, cell, [](int, int) { return -9.0; });
        tile(6, b.left, left);
        tile(8, b.right, right);
        tile(11, b.left, corner(left, lower));
        tile(12, b.lower, lower);
        tile(13, b.right, corner(right, lower));
        // A corner of land reaches into the water.
        const auto near_left = [](int x, int) { return 2.0 - x; };
        const auto near_right = [](int x, int) { return x - 13.0; };
        const auto near_top = [](int, int y) { return 2.0 - y; };
        const auto near_bottom = [](int, int y) { return y - 13.0; };
        tile(15, 8, notch(near_right, near_bottom));
        tile(16, 8, notch(near_left, near_bottom));
        tile(20, 8, notch(near_right, near_top));
        tile(21, 8, notch(near_left, near_top));
    }
    return set;
}

}

void ground(album& art)
{
    for (const floor_look& look : floors)
        art.draw("s_floor_" + std::string(look.name), [&look](canvas& c, int) {
            const std::uint32_t seed = seed_of(look.name);
            const canvas surface = strewn(look, seed);
            c.each(0, 0, c.width(), c.height(),
                [&](int x, int y) { return on_patch(x, y, seed) ? surface.get((x + reach) % cell, (y + reach) % cell) : clear; });
        });
    for (int variant = 0; variant < 4; ++variant)
        art.draw(variant ? "s_floor_concrete" + std::to_string(variant + 1) : "s_floor_concrete",
            [variant](canvas& c, int) { draw_concrete(c, variant); });

    art.draw("ts_floor", draw_land());
    art.draw("ts_wall_forest", draw_rock({stone, pine}));
    art.draw("ts_wall", draw_rock({brick, moss}));
    art.draw("ts_water", draw_water());
}
