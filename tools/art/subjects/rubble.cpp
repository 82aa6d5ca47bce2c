// What is left of houses: concrete of blocks of flats, bricks of older walls. A piece stops whoever walks into it, so it covers
// its box to the edges.

#include "album.h"
#include "clutter.h"
#include "growth.h"
#include "masonry.h"
#include "overgrowth.h"
#include "relief.h"
#include "thicket_plants.h"
#include "weathering.h"

namespace {

constexpr ramp concrete = faded(stone, khaki, 0.42), old_brick = faded(brick, khaki, 0.16), iron = faded(rust, stone, 0.25),
               leaves = faded(moss, pine, 0.3);

struct opening {
    int x, up, width, height;
    bool arched = false;

    bool holds(int i, int above) const
    {
        const double aside = std::abs(i - x - (width - 1) / 2.0), head = arched ? aside * aside / width * 1.6 : 0;
        return i >= x && i < x + width && above >= up && above < up + height - head;
    }
};

// Plaster or paint still holds on to the front of a wall in its `coat`.
struct fabric {
    const ramp& colours;
    const ramp* coat = nullptr;

    material with(const relief& r, std::vector<opening> openings = {}) const
    {
        const auto front = [=, seed = r.seed(), wall = bricks(colours, r.seed()), &colours = colours, coat = coat](
                               int x, int up) {
            for (const opening& hole : openings) {
                if (hole.holds(x, up))
                    return colours[hole.holds(x - 2, up) ? 0 : 1];
                if (hole.holds(x, up + 1) || hole.holds(x, up - 1) || hole.holds(x + 1, up))
                    return colours[hole.holds(x, up + 1) ? 6 : 4];
            }
            if (coat && hills(x, up, 8, seed + 5) + 0.012 * up > 0.5)
                return (*coat)[hills(x, up, 5, seed + 6) > 0.66 ? 3 : 4];
            return &colours == &old_brick ? wall(x, 60 - up) : colours[up % 11 == 10 ? 2 : 3];
        };
        return {colours, front};
    }
    material rubble() const { return {.colours = faded(colours, moss, 0.3), .top = 3}; }
};

constexpr fabric of_concrete{concrete}, of_brick{old_brick};

// How much of a wall has crumbled away at a place along it.
double lost(const relief& r, int along, double most) { return std::floor(most * hills(along / 3 * 3, 0, 6, r.seed() + 8)); }

void bars(canvas& c, double x, double y, int count, double lean)
{
    for (int i = 0; i < count; ++i) {
        const double left = x + 3 * i, reach = i % 2 ? 3 : 5;
        c.line(left, y, left + lean * reach, y - reach, iron[4]);
    }
}

using ruin = std::function<void(canvas&, relief&)>;

// One corner of a house: its front with a window hole, and one sees into the room behind it, where something has taken root. The
// lintel lies before it.
struct corner_of_a_house {
    fabric of;
    int high, low;
    thicket plant = thicket::fern;
    const ramp& paper = linen;

    void operator()(canvas& c, relief& r) const
    {
        const int w = r.width(), front = r.depth() - 8;
        r.strew(of.rubble(), 3);
        r.raise({3, 2, w - 6, front}, {.colours = faded(of.colours, wood, 0.4), .top = 3}, 4.5);
        r.raise({1, 0, w - 3, 3}, fabric{of.colours, &paper}.with(r), [&](int x, int) { return r.far() - lost(r, x, 5); });
        r.raise({1, 0, 4, front}, of.with(r), [&](int, int y) { return std::min(r.headroom(y), high - 4.0) - lost(r, y, 4); });
        r.raise({1, front, w - 2, 4}, of.with(r, {{8, low / 2 + 1, 7, high * 2 / 5}}),
            [&](int x, int) { return x < 18 ? high - lost(r, x, 4) : low - lost(r, x, 5); });
        r.raise({9, r.depth() - 4, w - 13, 3}, {concrete}, 4);
        r.draw(c, 0, front);
        draw_thicket_plant(c, plant, {w - 8.0, r.far() + front - 4.0}, {12, double(std::min(14, front / 2 + 4))});
        r.draw(c, front, r.depth());
    }
};

// Steps that lead nowhere: of the house behind them, only the frame of its door stands.
struct porch {
    fabric of;
    int steps, door;  // door: px of its height

    void operator()(canvas& c, relief& r) const
    {
        constexpr int tread = 4, rise = 3, wide = 10;
        const int w = r.width(), wall = r.depth() - steps * tread - 6, left = (w - wide) / 2, landing = steps * rise;
        r.strew(of.rubble(), 3);
        r.raise({left - 3, wall, wide + 6, steps * tread + 4}, of.with(r),
            [&](int, int y) { return rise * std::clamp(steps - (y - wall - 4) / tread, 1, steps); });
        r.raise({1, wall, w - 2, 4}, of.with(r, {{left, landing, wide, door, true}}), [&](int x, int) {
            const int beside = std::max(left - 3 - x, x - left - wide - 2);
            return beside <= 0 ? landing + door + 3 : landing + door * 0.7 - beside / 2 - lost(r, x, 5);
        });
        r.draw(c, 0, wall + 4);
        draw_thicket_plant(c, thicket::fern, {w / 2.0 + 2, r.far() + wall + 3.0 - landing}, {7, 7});
        r.draw(c, wall + 4, r.depth());
    }
};

// A panel of a wall has fallen and leans on what is left of another. A large one has a window hole.
struct leaning_slab {
    const ramp& coat;
    int behind;
    double high, low;

    void operator()(canvas& c, relief& r) const
    {
        const int w = r.width(), deep = r.depth() - behind;
        const auto slope = [&](int x) { return high + (low - high) * (x - 3) / (w - 5); };
        r.strew(of_concrete.rubble(), 4);
        r.raise({1, std::max(0, behind - 3), 6, deep}, of_concrete.with(r), [&](int, int y) { return high - 3 - lost(r, y, 4); });
        r.raise({3, behind, w - 4, deep - 5}, {faded(concrete, coat, 0.2), {}, 6}, [&](int x, int y) {
            const bool is_window = deep > 20 && x > 11 && x < 21 && y > behind + 5 && y < behind + deep - 12;
            return is_window || x > w - 2 - lost(r, y, 4) ? 0 : slope(x);
        });
        r.raise({2, r.depth() - 5, w - 4, 4}, of_concrete.rubble(), [&](int x, int y) {
            const facet block = facet_at(x, y, 6, 5, r.seed() + 3);
            return block.edge < 0.12 ? 2 : slope(x) * (0.3 + 0.4 * block.tone);
        });
        r.draw(c);
        bars(c, 5, r.far() + behind - high + 1, 2, -0.4);
    }
};

// A shelter under the ground: its roof with a hatch, and a slit to look out of.
void bunker(canvas& c, relief& r)
{
    constexpr int high = 10, hatch = 8, bevel = 8;
    constexpr double deep = 5.6;
    const int w = r.width(), d = r.depth();
    r.strew(of_concrete.rubble(), 4);
    material shell = of_concrete.with(r, {{w / 2 - 2, high - 5, 11, 3}});
    shell.top = 4;
    r.raise({1, 2, w - 2, d - 4}, shell, [&](int x, int y) {
        const int corner = std::min(x, w - 1 - x) + std::min(y, d - 3 - y);
        return corner < bevel ? 0 : std::min(high + 0.0, r.headroom(y));
    });
    r.draw(c);
    foliage(c, {{5, 8, 5, 5}, {10, 5, 5, 3.5}, {w - 5.0, 26, 3.5, 4}}, leaves, 0.2, 0.8);
    const double x = w / 2.0, y = r.far() + d * 0.48 - high;
    c.disk(x + 0.7, y + 1.4, hatch + 1, deep + 1, concrete[2]);
    c.disk(x, y + 0.6, hatch, deep, steel[1]);
    c.disk(x, y - 0.7, hatch, deep, iron[3]);
    c.disk(x - 0.4, y - 1, hatch - 1, deep - 1, iron[4]);
    c.disk(x, y - 0.7, hatch - 2.5, deep - 2, iron[2]);
    c.box(int(x) - hatch / 2, int(y - 1), hatch, 1, iron[5]);
}

// A square pillar that has toppled and broken.
struct pillar {
    int high;

    void operator()(canvas& c, relief& r) const
    {
        const int w = r.width(), d = r.depth(), gap = w * 3 / 5;
        r.strew(of_concrete.rubble(), 3);
        const auto part = [&](int from, int to, int y) {
            r.raise({from, y, to - from, d - y - 2}, of_concrete.with(r),
                [&, from, to](int x, int j) { return x < from + lost(r, j, 3) || x >= to - lost(r, j + 7, 4) ? 0 : high; });
        };
        part(1, gap, 3);
        part(gap + 1, w - 1, 5);
        r.draw(c);
        for (const int y : {6, 9, 12})
            c.line(gap - 3, r.far() + y - high, gap + 3, r.far() + y + 1 - high, iron[4]);
    }
};

// The lowest courses of a small room, in which flowers have sown themselves.
struct walled_garden {
    fabric of;
    int high;
    const ramp& petals;

    void operator()(canvas& c, relief& r) const
    {
        const int w = r.width(), d = r.depth(), thick = w > 20 ? 4 : 3;
        const auto up = [&](int along, int y, double share) { return std::min(r.headroom(y), high * share) - lost(r, along, 4); };
        r.strew(of.rubble(), 3);
        r.raise({thick, 2, w - 2 * thick, d - 6}, {.colours = faded(earth, moss, 0.6), .top = 2}, 2);
        r.raise({1, 0, w - 2, 3}, of.with(r), [&](int x, int y) { return up(x, y, 1); });
        r.raise({1, 0, thick, d - 2}, of.with(r), [&](int, int y) { return up(y, y, 1.2); });
        r.raise({w - 1 - thick, 0, thick, d - 2}, of.with(r), [&](int, int y) { return up(y + 9, y, 0.9); });
        r.draw(c, 0, d - 5);
        const int rows = d / 9;
        for (int row = 0; row < rows; ++row)
            for (int x = thick + 2; x < w - thick - 1; x += c.random_whole(3, 5)) {
                const int foot = r.far() + d - 6 - 7 * (rows - 1 - row) - c.random_whole(0, 2), tall = c.random_whole(4, 7);
                c.box(x - 1, foot - tall + 2, 3, tall - 2, leaves[3]);
                c.box(x - 1, foot - tall + 2, 2, 2, leaves[5]);
                c.box(x, foot - tall, 2, 2, petals[c.random() < 0.5 ? 5 : 4]);
            }
        r.raise({1, d - 5, w - 2, 4}, of.with(r), [&](int x, int y) {
            return std::max(3.0, up(x + 5, y, d < 20 ? 0.5 : x < w / 2 ? 1 : 0.7));
        });
        r.draw(c, d - 5, d);
    }
};

// A wall from end to end of its ground with an arched hole, highest on the left. It once was a cellar, a gate or a hearth.
struct wall_with_an_arch {
    fabric of;
    int high, low;

    void operator()(canvas& c, relief& r) const
    {
        const int w = r.width(), front = r.depth() - 8, arch = high * 3 / 5;
        r.strew(of.rubble(), 4);
        r.raise({w - 6, 2, 5, front}, of.with(r), [&](int, int y) { return std::min(r.headroom(y), low - 1.0) - lost(r, y, 4); });
        r.raise({1, front, w - 2, 6}, of.with(r, {{w / 2 - 6, 1, 11, arch, true}}), [&](int x, int) {
            return std::max(arch + 3.0, (x < w / 3 ? high : high + (low - high) * 1.5 * (x - w / 3) / w) - lost(r, x, 4));
        });
        r.draw(c);
    }
};

// A ring of a well. Water stands in it, or somebody has planted it.
struct well {
    fabric of;
    const ramp* petals = nullptr;

    void operator()(canvas& c, relief& r) const
    {
        constexpr int high = 9;
        const double x = r.width() / 2.0, radius = x - 0.8, y = r.depth() - radius * 0.8 - 3;
        const auto out = [&](int i, int j) { return std::hypot((i + 0.5 - x) / radius, (j + 0.5 - y) / radius / 0.8); };
        r.strew(of.rubble(), 4);
        r.raise({0, 0, r.width(), r.depth()}, of.with(r), [&](int i, int j) { return out(i, j) < 1 ? high : 0; });
        r.draw(c);
        c.each(0, 0, r.width(), r.far() + int(y), [&](int i, int j) {
            const int at = j - r.far() + high;
            return out(i, at) > 0.66 ? clear : out(i, at - 3) > 0.66 ? ink : water[out(i - 1, at - 3) > 0.5 ? 3 : 5];
        });
        if (!petals)
            return;
        const double foot = r.far() + y - high;
        foliage(c, {{x - 2, foot - 2, 4, 4}, {x + 2.5, foot - 4, 4, 4.5}, {x, foot - 7, 3, 3}}, leaves, 0.2, 0.85);
        for (int i = 0; i < 7; ++i)
            c.box(int(x + c.random(-5, 4)), int(foot - c.random(0, 9)), 2, 1, (*petals)[i % 2 ? 5 : 4]);
    }
};

// The stump of a fluted column.
void column(canvas& c, relief& r)
{
    constexpr int high = 16, base = 4;
    const double x = r.width() / 2.0, y = r.depth() - 10;
    const auto fluted = [](int i, int) { return concrete[i % 3 == 1 ? 2 : i < 7 ? 4 : 3]; };
    const auto out = [&](int i, int j) { return std::hypot(i + 0.5 - x, (j + 0.5 - y) * 1.2); };
    r.strew(of_concrete.rubble(), 3);
    r.raise({1, r.depth() - 18, r.width() - 2, 16}, of_concrete.with(r), base);
    r.raise({1, 0, r.width() - 2, r.depth()}, {concrete}, [&](int i, int j) { return out(i, j) < 6.5 ? base + 2 : 0; });
    r.raise({1, 0, r.width() - 2, r.depth()}, {concrete, fluted},
        [&](int i, int j) { return out(i, j) < 5 ? high - lost(r, i, 6) : 0; });
    r.draw(c);
}

// A chimney on its hearth. The house around it has gone.
struct chimney_stump {
    fabric of;
    int high;

    void operator()(canvas& c, relief& r) const
    {
        const int w = r.width(), d = r.depth(), hearth = high / 2;
        r.strew(of.rubble(), 3);
        r.raise({1, d - 15, w - 2, 12}, of.with(r, {{w / 2 - 3, 1, 7, hearth - 2, true}}), hearth);
        r.raise({3, d - 13, w - 6, 8}, of.with(r), [&](int x, int) { return high - lost(r, x, 3); });
        r.draw(c);
        c.box(w / 2 - 2, r.far() + d - 10 - high, 4, 3, ink);
    }
};

// A pier of a gate, with a ball on it and a part of the wall behind.
struct gate_pier {
    fabric of;
    int high;

    void operator()(canvas& c, relief& r) const
    {
        const int w = r.width(), d = r.depth();
        r.strew(of.rubble(), 3);
        r.raise(
            {4, 0, w - 8, d - 8}, of.with(r), [&](int, int y) { return std::min(r.headroom(y), high * 0.5) - lost(r, y, 4); });
        r.raise({2, d - 12, w - 4, 10}, of.with(r), high);
        r.raise({1, d - 12, w - 2, 11}, {concrete}, 3);
        r.draw(c);
        const double x = w / 2.0, y = r.far() + d - 8 - high;
        c.ball(x, y - 3, 4.5, 4.5, concrete, 0.3, 0.95);
    }
};

// A pedestal, on which the boots of some hero are left.
struct pedestal {
    fabric of;

    void operator()(canvas& c, relief& r) const
    {
        const int w = r.width(), d = r.depth();
        constexpr ramp bronze = faded(brass, paint, 0.55);
        r.strew(of.rubble(), 3);
        r.raise({1, d - 20, w - 2, 18}, {concrete}, 4);
        r.raise({3, d - 16, w - 6, 11}, of.with(r), 13);
        r.draw(c);
        const int foot = r.far() + d - 20;
        for (const int x : {w / 2 - 3, w / 2 + 1}) {
            c.box(x - 1, foot - 7, 4, 9, bronze[1]);
            c.box(x, foot - 7 + x % 3, 2, 7, bronze[4]);
            c.box(x - 1, foot - 1, 3, 2, bronze[5]);
        }
        c.box(w / 2 - 3, r.far() + d - 14, 6, 3, bronze[4]);
        c.box(w / 2 - 3, r.far() + d - 14, 6, 1, bronze[5]);
    }
};

// A basin of a fountain, in which rain stands under lilies.
struct basin {
    fabric of;

    void operator()(canvas& c, relief& r) const
    {
        const int w = r.width(), d = r.depth(), high = 6;
        r.strew(of.rubble(), 3);
        const auto out = [&](int x, int y) {
            return std::pow(std::abs(x + 0.5 - w / 2.0) / (w / 2.0 - 1), 3)
                + std::pow(std::abs(y + 0.5 - d / 2.0) / (d / 2.0 - 0.5), 3);
        };
        r.raise(
            {0, 0, w, d}, of.with(r), [&](int x, int y) { return out(x, y) < 1 ? std::min(high + 0.0, r.headroom(y) + 1) : 0; });
        r.draw(c);
        c.each(0, 0, w, r.far() + d - high, [&](int x, int y) {
            const int j = y - r.far() + high;
            if (out(x, j) > 0.5)
                return clear;
            return out(x, j - 2) > 0.5 ? water[1] : hills(x, j * 2, 6, r.seed()) > 0.55 ? water[5] : water[4];
        });
        for (const auto& [x, y] : {spot{10, 5}, {17, 8}, {22, 5}}) {
            c.box(int(x), int(y) + r.far() - high, 4, 2, moss[5]);
            c.box(int(x) + 1, int(y) + r.far() - high - 1, 2, 2, x == 17 ? linen[6] : moss[4]);
        }
    }
};

// A trough in which flowers have sown themselves.
struct trough {
    fabric of;
    const ramp& petals;

    void operator()(canvas& c, relief& r) const
    {
        const int w = r.width(), d = r.depth(), high = 7;
        r.strew(of.rubble(), 3);
        r.raise({1, 1, w - 2, d - 3}, of.with(r), [&](int x, int y) {
            const bool is_rim = std::min({x - 1, w - 2 - x, y - 1, d - 3 - y}) < 2;
            return std::min(r.headroom(y), is_rim ? high : high - 2.0);
        });
        r.draw(c);
        std::vector<clump> bed;
        for (int x = 6; x < w - 5; x += 5)
            bed.push_back({double(x), r.far() + d * 0.5 - high - c.random(0, 2), 4, d * 0.2 + 1});
        foliage(c, bed, leaves, 0.25, 0.85);
        for (int i = 0; i < w * d / 40; ++i)
            c.box(int(c.random(4, w - 6)), r.far() - high + int(d * c.random(0.25, 0.6)), 2, 1, petals[i % 2 ? 5 : 4]);
    }
};

// Crystals break through every other piece of concrete, so the most telling ones have odd places.
const std::vector<ruin> low_concrete = {
    leaning_slab{stone, 4, 11, 3},
    walled_garden{of_concrete, 6, brass},
    wall_with_an_arch{of_concrete, 13, 8},
    pillar{7},
    walled_garden{of_concrete, 6, blue},
    wall_with_an_arch{{concrete, &linen}, 16, 6},
    pillar{6},
    leaning_slab{khaki, 3, 12, 3},
    leaning_slab{stone, 3, 10, 4},
    trough{of_concrete, crimson},
    wall_with_an_arch{{concrete, &khaki}, 14, 6},
    basin{of_concrete},
};

const std::vector<ruin> upright_concrete = {
    chimney_stump{of_concrete, 18},
    well{of_concrete},
    gate_pier{of_concrete, 12},
    gate_pier{of_concrete, 15},
    column,
    well{of_concrete, &crimson},
    pedestal{of_concrete},
    chimney_stump{{concrete, &linen}, 20},
    well{of_concrete},
    pedestal{of_concrete},
    gate_pier{{concrete, &linen}, 14},
    column,
};

const std::vector<ruin> tall_concrete = {
    leaning_slab{stone, 14, 18, 5},
    corner_of_a_house{of_concrete, 30, 12, thicket::elder},
    porch{{concrete, &linen}, 3, 15},
    porch{of_concrete, 3, 16},
    corner_of_a_house{{concrete, &linen}, 28, 12},
    bunker,
    wall_with_an_arch{{concrete, &khaki}, 30, 16},
    leaning_slab{khaki, 12, 19, 4},
};

const std::vector<ruin> low_brick = {
    wall_with_an_arch{{old_brick, &linen}, 15, 7},
    trough{of_brick, linen},
    walled_garden{of_brick, 6, blue},
    wall_with_an_arch{of_brick, 16, 6},
    walled_garden{{old_brick, &linen}, 7, crimson},
    basin{of_brick},
    trough{of_brick, brass},
    wall_with_an_arch{{old_brick, &khaki}, 15, 6},
};

const std::vector<ruin> upright_brick = {
    chimney_stump{of_brick, 20},
    gate_pier{of_brick, 15},
    well{of_brick, &linen},
    pedestal{of_brick},
    chimney_stump{{old_brick, &linen}, 18},
    well{of_brick},
    gate_pier{{old_brick, &linen}, 14},
    well{of_brick, &brass},
};

const std::vector<ruin> tall_brick = {
    corner_of_a_house{{old_brick, &linen}, 24, 10, thicket::elder},
    wall_with_an_arch{of_brick, 25, 9},
    porch{{old_brick, &linen}, 2, 9},
    corner_of_a_house{of_brick, 22, 9},
    wall_with_an_arch{{old_brick, &linen}, 22, 13},
    walled_garden{of_brick, 8, brass},
    corner_of_a_house{{old_brick, &khaki}, 23, 11},
    porch{of_brick, 2, 9},
};

// Moss and dirt lie on whatever is light, since that faces the sky.
void weather(canvas& c)
{
    for (int y = 0; y < c.height(); ++y)
        for (int x = 0; x < c.width(); ++x)
            if (const rgba own = c.get(x, y); c.filled(x, y) && own.r + own.g + own.b > 400) {
                const double cover = clouds(x, y * 1.3, 10, c.seed() + 50);
                c.tint(x, y, cover < 0.33 ? moss[4] : earth[4], cover < 0.33 ? 0.7 : cover < 0.4 ? 0.25 : 0);
            }
}

// Young crystals at its foot mark both ends of its box.
void grow_crystals(canvas& c)
{
    const int w = c.width(), h = c.height();
    crystal_cluster(c, w * c.random(0.35, 0.65), h - (w > h ? 6 : 9), w > h ? 11 : w < 20 ? 12 : 18);
    if (w < 20)
        return;  // the others fill it already
    for (const int side : {-1, 1})
        for (const int from_the_end : {6, 3})
            crystal(c, w / 2.0 + side * (w / 2.0 - from_the_end), h - 2, c.random(4, 8), 3, side, faded(amethyst, violet, 0.35),
                c.random());
}

void draw_ruins(album& art, const std::string& name, const std::vector<ruin>& ruins, bool radiates)
{
    sheet& ruined = art.draw(name, frame_drawing{});
    ruined.drawing = [=, &ruins, far = ruined.mask.value()[1]](canvas& c, int frame) {
        relief form(c, far);
        ruins[std::size_t(frame)](c, form);
        weather(c);
        const bool has_crystals = radiates && frame % 2 == 0;
        recede(c, has_crystals ? 0.1 : 0.27);
        if (has_crystals)
            grow_crystals(c);
        sink_in(c, 6);
    };
    let_overgrow(ruined.count(int(ruins.size())));
}

}

void rubble(album& art)
{
    draw_ruins(art, "s_concrete_32x16", low_concrete, true);
    draw_ruins(art, "s_concrete_16x32", upright_concrete, true);
    draw_ruins(art, "s_concrete_32x48", tall_concrete, true);
    draw_ruins(art, "s_brick_2x1", low_brick, false);
    draw_ruins(art, "s_brick_1x2", upright_brick, false);
    draw_ruins(art, "s_brick_2x2", tall_brick, false);
}
