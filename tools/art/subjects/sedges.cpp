// The grass of the swamp: bare mud, low moss and clumps of sedge. Tufts have about the tone of the ground and a full body, so
// that neighbours grow together into one soft mass, and only the highest clumps catch the light.

#include "album.h"

#include <array>

namespace sedges {

namespace {

constexpr ramp sedge = faded(faded(water, moss, 0.8), olive, 0.25), golden = faded(faded(olive, birch, 0.25), moss, 0.35);
// It grows on sunny land, and its foot is hardly darker than that.
constexpr ramp straw{{golden[1], golden[2], mix(golden[2], golden[3], 0.7), mix(golden[3], golden[4], 0.5), golden[4],
    mix(golden[4], golden[5], 0.5), golden[5]}};

// From a fleck of mud to a clump. The game lays them so that clumps stand together, with moss around them.
constexpr int sizes = 6;

void fleck(canvas& c, bool has_sprout, const ramp& colours)
{
    const int foot = c.height() - 1, x = c.random_whole(0, 2);
    c.box(x, foot, c.random_whole(2, 3), 1, with_alpha(mix(earth[1], water[1], 0.5), 90));
    if (has_sprout)
        c.box(x + 1, foot - 1, 1, 2, colours[2]);
}

void cushion(canvas& c, int height, const ramp& colours)
{
    const int foot = c.height() - 1, width = std::min(c.width(), 5);
    c.box(0, foot, width, 1, colours[1]);
    c.box(0, foot - height + 1, width, height - 1, colours[2]);
    c.box(1, foot - height, 3, 1, colours[2]);
    if (height > 1)
        c.box(1, foot - height, 2, 1, colours[3]);
}

// Blades that arch outwards from a mound. Their tips are lit by `crown` steps.
void clump(canvas& c, int blades, double share_of_height, int crown, const ramp& colours)
{
    const int foot = c.height() - 1;
    const double middle = c.width() / 2.0 - 0.5;
    c.disk(middle + 0.5, foot + 0.5, c.width() / 2.0, c.height() * share_of_height * 0.45, colours[2]);
    for (int i = 0; i < blades; ++i) {
        const double aside = 2.0 * i / (blades - 1) - 1, bend = aside * middle * c.random(0.7, 1.1), root = middle + aside * 1.4;
        const int tall = std::max(3, int(c.height() * share_of_height * c.random(0.6, 1.05)));
        for (int up = tall / 3; up < tall; ++up) {
            const double share = double(up) / (tall - 1);
            const int step = share > 0.75 ? 2 + crown - (aside > 0.2) : share > 0.5 && aside < 0.2 ? 3 : 2;
            c.set(int(std::lround(root + (bend - aside * 1.4) * share * share)), foot - up, colours[step]);
        }
    }
    c.box(1, foot, c.width() - 2, 1, colours[1]);
}

void tuft(canvas& c, int frame)
{
    const ramp& colours = frame < sizes ? sedge : straw;
    switch (const int size = frame % sizes) {
    case 0:
    case 1: return fleck(c, size == 1, colours);
    case 2:
    case 3: return cushion(c, size - 1, colours);
    case 4: return clump(c, size, 0.75, 1, colours);
    default: return clump(c, size, 1, frame < sizes ? 2 : 1, colours);
    }
}

}

void draw(album& art)
{
    for (const std::string_view name : {"s_grass_swamp_low", "s_grass_swamp_medium", "s_grass_swamp_tall"})
        art.draw(name, tuft);
}

}
