// The old stone walls that close a map where no rock does: roses hang over them in the city, and crystals have broken through
// them at the power plant. Stretches of four cells are drawn whole and cut into frames, and any of them continues any other.

#include "album.h"
#include "growth.h"
#include "masonry.h"
#include "weathering.h"
#include "winter.h"

#include <cmath>

namespace stone_walls {

namespace {

constexpr int cells = 4, length = cells * cell;
constexpr int left = 4, top = 18, foot = top + cell;  // of the cell in a frame

enum look { bare, fallen, sparse, rich, in_blossom, looks };

// A number of one stone. Where one stretch joins the next, it is the same in all looks.
double chance(const canvas& c, int number, int count, int salt)
{
    const int stone = number % count;
    return speck(stone, salt, stone < 2 || stone == count - 1 ? 7 : c.seed());
}

struct kind_of_wall {
    ramp stones, litter;  // litter: of what lies and grows between them
    void (*overgrow)(canvas& c, look l, bool runs_up);
    rgba joints = mix(litter[1], stones[1], 0.4);
};

// The stones of the gardens have taken on the dust of the street; the roses haven't.
constexpr rgba grey = mix(stone[3], khaki[3], 0.5);
constexpr ramp dust{{grey, grey, grey, grey, grey, grey, grey}}, old_stone = faded(faded(stone, khaki, 0.3), dust, 0.2);
constexpr ramp leaves = faded(pine, moss, 0.4);
constexpr int height = 12, thick = 9;  // px

void climb(canvas& c, const std::vector<clump>& clumps, const ramp& petals, int blossoms)
{
    canvas bush(c.width(), c.height(), c.seed());
    foliage(bush, clumps, leaves, 0.2, 0.72);
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {  // its shade
        const bool is_below = bush.filled(x, y - 1) || bush.filled(x - 1, y);
        return is_below && !bush.filled(x, y) && c.filled(x, y) ? with_alpha(ink, 110) : clear;
    });
    c.draw(bush, 0, 0);
    for (int i = 0; i < blossoms; ++i) {
        const clump& k = clumps[std::size_t(c.random_whole(0, int(clumps.size()) - 1))];
        const int x = int(k.x + c.random(-0.8, 0.7) * k.rx), y = int(k.y + c.random(-0.9, 0.5) * k.ry);
        if (!bush.filled(x, y) || !bush.filled(x + 1, y + 1))
            continue;
        c.set(x, y, petals[6]);
        c.set(x + 1, y, petals[5]);
        c.set(x, y + 1, petals[5]);
        c.set(x + 1, y + 1, petals[3]);
    }
}

void grow_roses(canvas& c, look l, bool runs_up)
{
    struct bush {
        int from, until;  // along a wall that runs up the view
        double hang;
        std::vector<clump> across;
        const ramp& petals;
        int blossoms;
    };
    static const bush bushes[looks] = {{38, 54, 6, {{16, 30, 6, 4}, {46, 20, 7, 4}, {51, 25, 4, 5}}, flesh, 5},
        {12, 50, 9, {{14, 29, 5, 5}, {33, 29, 5, 3}, {50, 28, 5, 5}}, crimson, 9},
        {8, 30, 9, {{12, 31, 6, 3}, {36, 19, 8, 4}, {44, 23, 6, 6}, {30, 24, 4, 5}}, linen, 6},
        {4, 60, 15, {{12, 23, 6, 6}, {21, 18, 9, 4}, {33, 20, 10, 6}, {44, 19, 8, 5}, {18, 30, 6, 4}, {40, 28, 7, 6}}, flesh, 26},
        {10, 52, 13, {{26, 18, 8, 4}, {34, 22, 8, 7}, {20, 24, 4, 5}, {40, 29, 6, 4}}, crimson, 18}};
    const bush& b = bushes[l];
    climb(c, runs_up ? draped(left, b.from, b.until, b.hang) : b.across, b.petals, b.blossoms);
}

struct cluster {
    double x, foot, size;
};
void grow_crystals(canvas& c, look l, bool runs_up)
{
    static const std::vector<cluster> up[looks] = {
        {}, {{12, 34, 10}, {7, 42, 7}}, {{17, 30, 8}}, {{10, 24, 12}, {15, 32, 8}}, {}};
    static const std::vector<cluster> across[looks] = {
        {}, {{28, 28, 12}, {40, 32, 8}}, {{44, 33, 8}}, {{14, 33, 10}, {26, 28, 16}, {36, 33, 11}}, {}};
    for (const cluster& k : (runs_up ? up : across)[l])
        crystal_cluster(c, k.x, k.foot, k.size);
}

constexpr kind_of_wall garden_wall{old_stone, leaves, grow_roses},
    burnt_wall{faded(faded(stone, earth, 0.6), rust, 0.15), faded(earth, stone, 0.4), grow_crystals};

// Here the wall has slid down, and grass grows over it.
void tumble(canvas& c, const kind_of_wall& wall, double x, double y, double rx, double ry)
{
    c.disk(x, y, rx, ry, wall.joints);
    c.each(int(x - rx), int(y - ry), int(2 * rx), int(2 * ry), [&](int i, int j) {
        const double u = (i - x) / rx, v = (j - y) / ry;
        return u * u + v * v < 0.9 ? wall.litter[speck(i, j / 2, 12) < 0.5 ? 3 : speck(i, j / 2, 12) < 0.8 ? 2 : 4] : clear;
    });
    const int stones = int(rx * ry / 6.5);
    for (int i = 0; i < stones; ++i) {
        const double down = (i + 0.5) / stones * 2 - 1, wide = std::sqrt(1 - down * down) * c.random(-0.85, 0.85);
        field_stone(c, wall.stones, x + wide * rx, y + down * ry, c.random(2.4, 4), c.random(1.8, 2.8), c.random(0, 1.4));
    }
}

// Flat stones cover it, each about as long as the next. `number` counts them; the first begins where the stretch does.
constexpr int slabs = 5;
int begin_of_slab(const canvas& c, int number)
{
    const bool is_end = number % slabs == 0;
    return number * length / slabs + (is_end ? 0 : int(7 * chance(c, number, slabs, 31)) - 3);
}

void slab(canvas& c, const kind_of_wall& wall, int x, int y, int width, int height, double fate)
{
    const auto tone = [&](double light) { return mix(wall.stones.at(light), wall.litter[3], fate > 0.8 ? 0.3 : 0); };
    c.box(x, y, width, height, tone(0.62 + 0.12 * fate));
    c.box(x, y, width, 1, tone(0.86));
    c.box(x, y, 1, height, tone(0.86));
    c.box(x, y + height - 1, width, 1, tone(0.5));
    c.box(x + width - 1, y + 1, 1, height - 1, tone(0.5));
    for (const int i : {0, width - 1})
        c.set(x + i, y + height - 1, wall.stones[1]);
}

// One looks down on its cover, and sees the stones of its side in the shade.
canvas wall_running_up(const kind_of_wall& wall, look l)
{
    constexpr int courses = 10;
    constexpr double tall = double(length) / courses;
    canvas c(left + cell + 4, length, std::uint32_t(l) + 1);
    c.box(left, 0, 15, length, wall.joints);
    for (int i = -1; i <= courses; ++i) {
        const auto random = [&](int salt) { return chance(c, i + courses, courses, salt); };
        field_stone(
            c, wall.stones, left + thick + 2.6 + random(1), (i + 0.4 * random(2)) * tall + 2, 3.6, 3, 0.8 + 0.8 * random(3));
    }
    for (int i = 0; i < slabs; ++i) {
        const int y = begin_of_slab(c, i), until = begin_of_slab(c, i + 1), aside = int(2 * chance(c, i, slabs, 32));
        c.box(left, y, thick + 1, until - y, wall.stones[1]);
        slab(c, wall, left + aside, y, thick - aside, until - y - 1, chance(c, i, slabs, 33));
    }
    if (l == fallen)
        tumble(c, wall, left + 7.5, length / 2.0, 9.5, 20);
    wall.overgrow(c, l, true);
    return c;
}

canvas wall_running_across(const kind_of_wall& wall, look l)
{
    constexpr int stones = 8, courses = 3;
    constexpr double wide = double(length) / stones;
    canvas c(length, foot + 2, std::uint32_t(l) + 21);
    c.box(0, foot - height - 2, length, height + 2, wall.joints);
    for (int course = 0; course < courses; ++course)
        for (int i = -1; i <= stones; ++i) {
            const auto random = [&](int salt) { return chance(c, i + stones, stones, courses * salt + course); };
            const double x = (i + 0.5 * (course % 2) + 0.25) * wide + 1.5 * random(1),
                         y = foot - 2 - course * 4 + 0.8 * random(2);
            field_stone(c, wall.stones, x, y, wide / 2 + 0.5 * random(3), 2.4 + 0.5 * random(4), 0.35 + 0.6 * random(5));
        }
    for (int i = 0; i < slabs; ++i) {
        const int x = begin_of_slab(c, i), until = begin_of_slab(c, i + 1), aside = int(2 * chance(c, i, slabs, 32));
        c.box(x, foot - height - 3, until - x, 7, wall.joints);
        slab(c, wall, x, foot - height - 4 + aside, until - x - 1, 6 - aside, chance(c, i, slabs, 33));
    }
    if (l == fallen) {
        c.erase(20, 0, 24, foot - 8);
        tumble(c, wall, length / 2.0, foot - 6.5, 15, 5);
    }
    wall.overgrow(c, l, false);
    return c;
}

// Where the wall ends or turns, larger stones hold it.
void end_of_wall(canvas& c, const kind_of_wall& wall)
{
    c.box(left, top - 4, 16, cell + 4, wall.joints);
    for (int course = 0; course < 3; ++course)
        for (const int side : {0, 1}) {
            const double split = course % 2 ? 6.5 : 9.5, from = side ? split : 0, until = side ? 16 : split;
            field_stone(c, wall.stones, left + (from + until) / 2, foot - 2.5 - course * 4, (until - from) / 2, 2.8,
                0.7 - 0.15 * course + 0.4 * side);
        }
    slab(c, wall, left - 1, top - 5, 18, 9, 0.7);
}

// Snow lies in drifts on top of a wall that runs up the view, and not on the upper end of each of its frames.
canvas under_snow(canvas c)
{
    for (int y = 0; y < c.height(); ++y)
        for (int x = 0; x < c.width(); ++x)
            c.set(x, y, without_snow(x < left + thick ? snow_on_roof(c.get(x, y), x, y, 3) : c.get(x, y)));
    return c;
}

// First those that run up the view, then those that run across it, then an end.
void draw_wall(canvas& c, const kind_of_wall& wall, int frame)
{
    const int stretch = frame / cells, from = frame % cells * cell;
    if (stretch < looks)
        c.draw(under_snow(wall_running_up(wall, look(stretch))).part(0, from, c.width(), cell), 0, top - height);
    else if (stretch < 2 * looks)
        c.draw(wall_running_across(wall, look(stretch - looks)).part(from, 0, cell, c.height()), left, 0);
    else
        end_of_wall(c, wall);
}

}

void draw(album& art)
{
    constexpr int frames = 2 * looks * cells + 1;
    art.draw("s_garden_wall", [](canvas& c, int frame) { draw_wall(c, garden_wall, frame); }).count(frames);
    art.draw("s_rock_bank", [](canvas& c, int frame) { draw_wall(c, burnt_wall, frame); }).count(frames);
}

}
