// The swamp's walks of planks, which lie flat on the soil. The game lays them plank by plank.

#include "album.h"
#include "weathering.h"

#include <numbers>

namespace boardwalks {

namespace {

constexpr int variants = 4, directions = 8;
constexpr ramp boards = faded(faded(bark, khaki, 0.45), stone, 0.2);
constexpr rgba soaked = mix(earth[0], bark[1], 0.5), dry_soil = mix(mix(khaki[4], stone[4], 0.3), earth[3], 0.6);

// It lies across the way, which leads in one of the directions. The second has split, the third is short, and moss has taken the
// last. One sees them a little from the front, so that an upright one is shorter.
void plank(canvas& c, int direction, int variant)
{
    const double angle = direction * std::numbers::pi / directions, along = std::cos(angle), down = std::sin(angle);
    const double middle = c.width() / 2.0 - 0.5, near_end = variant == 2 ? 3 : 10.4, far_end = 9.6 + variant % 2;
    const double skew = 0.05 * (variant - 1.5);
    const int tone = 4 - (speck(variant, direction, 5) < 0.4);
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double i = x - middle, j = (y - middle) / 0.76, u = j * along - i * down, v = i * along + j * down + skew * u;
        if (u > near_end || u < -far_end || std::abs(v) > 2.05)
            return clear;
        const bool is_far_from_light = (along + down > 0 ? v : -v) > 0.75;
        if (std::abs(v) > 1.6 && is_far_from_light)
            return mix(boards[1], soaked, 0.35);
        if (variant == 1 && std::abs(v) < 0.5 && u > 2)
            return boards[1];
        if (variant == 3 && clouds(x, y, 6, c.seed()) > 0.5)
            return mix(moss[3], boards[3], 0.3);
        const bool is_nail = std::abs(std::abs(u) - 7) < 0.5 && std::abs(v) < 0.5;
        const bool is_worn = std::abs(u + 0.8 * (variant - 1.5)) < 4.5;  // by feet, which shows that one walks there
        return is_nail ? boards[1]
                       : boards[tone - 1 + is_worn - is_far_from_light
                           + (!is_far_from_light && speck(int(u + 30) / 4, variant, c.seed()) < 0.3)];
    });
}

// The first two are pieces of the beams that carry the planks, the others heads of posts.
void beam(canvas& c, int variant)
{
    if (variant < 2) {
        c.disk(12, 12.5, 2.6, 1.8, boards[1]);
        c.disk(12, 11.7, 2.6, 1.2, boards[2]);
        return;
    }
    c.disk(12.5, 13.5, 3, 1.4, with_alpha(soaked, 90));
    c.box(10, 9, 4, 4, boards[2]);
    c.box(10, 8, 4, 3, boards[3]);
    c.box(10, 8, 3, 2, variant == 2 ? boards[5] : mix(moss[4], boards[4], 0.4));
}

// Wet, dark mud that shows between the planks and around them.
void bed(canvas& c, int)
{
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double out = std::hypot(x - 11.5, y - 11.5) + 6 * (clouds(x, y, 6, c.seed()) - 0.5);
        return out > 10.5 ? clear : with_alpha(soaked, out > 8.5 ? 18 : 36);
    });
}

void trodden(canvas& c, int)
{
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double out = std::hypot(x - 11.5, y - 11.5) + 6 * (clouds(x, y, 5, c.seed()) - 0.5);
        return out > 9 ? clear : with_alpha(dry_soil, out > 7 ? 60 : 110);
    });
}

void stepping_stone(canvas& c, int variant)
{
    const double rx = 4.5 + variant % 3, ry = 3 + variant % 2 * 0.7;
    c.disk(12.5, 13, rx + 1, ry + 0.8, with_alpha(soaked, 130));
    c.disk(12, 12, rx, ry, mix(stone[3], olive[3], 0.3));
    c.disk(11.4, 11.3, rx - 1, ry - 0.9, mix(stone[4], olive[3], 0.35));
    c.box(9, 10, 3, 1, mix(stone[4], khaki[5], 0.3));
    if (variant % 2)
        c.box(12, 12, 4, 2, mix(moss[3], stone[3], 0.3));
}

}

void draw(album& art)
{
    art.draw("s_floor_boardwalk", [](canvas& c, int frame) {
        constexpr void (*others[])(canvas&, int) = {beam, bed, trodden, stepping_stone};
        const int row = frame / variants, variant = frame % variants;
        if (row < directions)
            plank(c, row, variant);
        else
            others[row - directions](c, variant);
    });
}

}
