// The wet soil in which the swamp's trees, rocks and leftovers stand. The game lays it below them, so that only its ends and its
// front show: there, cushions of moss swell, and sedge and a few reeds grow.

#include "album.h"
#include "weathering.h"

#include <algorithm>
#include <array>
#include <numbers>
#include <vector>

namespace bog_footings {

namespace {

constexpr ramp cushion = faded(moss, birch, 0.3), sedge = faded(faded(moss, birch, 0.5), khaki, 0.1);
constexpr rgba wet = mix(mix(earth[2], moss[2], 0.45), bark[2], 0.3),
               damp = with_alpha(mix(mix(earth[2], moss[2], 0.6), olive[2], 0.3), 170);

// Its lower edge is dark, and its upper left is lit.
void swell(canvas& c, double x, double y, double size)
{
    c.disk(x + 0.5, y + 1.2, size + 0.6, size * 0.6, cushion[1]);
    c.disk(x, y, size, size * 0.58, cushion[2]);
    c.disk(x - size * 0.12, y - size * 0.14, size * 0.8, size * 0.42, cushion[3]);
    if (size > 3)
        c.disk(x - size * 0.3, y - size * 0.26, size * 0.42, size * 0.18, mix(cushion[3], cushion[4], 0.6));
}

// Blades that arch outwards, the outer ones lower.
void blades(canvas& c, double x, double foot, int tall)
{
    c.disk(x, foot, 3.5, 1.4, sedge[1]);
    for (int i = -3; i <= 3; ++i) {
        const double high = tall * (1 - 0.13 * std::abs(i)) * c.random(0.7, 1);
        c.line(x + i * 0.6, foot, x + i * 1.5, foot - high, sedge[i < 0 ? 3 : 2]);
        if (i == -2 || i == 1)
            c.set(int(x + i * 1.5), int(foot - high), sedge[4]);
    }
}

void footing(canvas& c, int frame)
{
    constexpr int shapes = 3;  // for wide things, then as many for narrow ones
    const double middle = c.width() / 2.0, ground = 14, half = frame < shapes ? 31 : 20, deep = frame < shapes ? 9.5 : 7.5;
    const auto out = [&](int x, int y) {
        return std::hypot((x - middle - 1) / half, (y - ground) / deep) + 0.34 * (hills(x * 0.7, y, 6, c.seed()) - 0.5);
    };
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double here = out(x, y);
        return here < 0.86 ? wet : here < 1.06 ? damp : clear;
    });
    struct plant {
        double x, y;
        bool is_sedge;
    };
    std::vector<plant> plants;
    const double apart = frame < shapes ? 0.075 : 0.11;
    for (double turn = -0.12; turn < 1.12; turn += apart) {  // from the right end round the front to the left
        const double angle = turn * std::numbers::pi, to_end = std::abs(std::cos(angle));
        if (c.random() < 0.5 + 0.4 * to_end)
            plants.push_back({middle + half * 0.9 * std::cos(angle) + c.random(-2, 2),
                ground + deep * (0.85 * std::sin(angle) + c.random(-0.1, 0.15)), c.random() < 0.42});
    }
    std::ranges::sort(plants, {}, &plant::y);
    for (const auto& [x, y, is_sedge] : plants)
        if (is_sedge)
            blades(c, x, y + 1, c.random_whole(5, 10));
        else
            swell(c, x, y, c.random(2.4, 5.2));
}

}

void draw(album& art) { art.draw("s_floor_bog_footing", footing); }

}
