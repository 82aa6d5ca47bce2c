// Tufts of grass. A forest carries half a million of them: they are small, and the ground shines through.

#include "album.h"

namespace {

struct tuft { std::string_view name; const ramp& colours; int darkest; int snowy; };

const tuft tufts[] = {
    {"forest", moss, 2, 0}, {"forest_tall", moss, 2, 0}, {"camp_low", birch, 2, 0}, {"camp_tall", birch, 2, 0}, {"dead_low", earth, 3, 0},
    {"dead_medium", earth, 3, 0}, {"forest_snow_low", moss, 2, 2}, {"forest_snow_medium", moss, 2, 2}, {"snow_low", birch, 2, 2},
    {"snow_medium", birch, 2, 2}, {"swamp_low", water, 3, 0}, {"swamp_medium", water, 3, 0}, {"swamp_tall", water, 3, 0},
    {"viola_medium", violet, 2, 0}, {"camp_snow_low", birch, 2, 2}, {"camp_snow_medium", birch, 2, 2}, {"swamp_snow_low", water, 3, 2},
    {"swamp_snow_medium", water, 3, 2},
};

void draw_tuft(canvas& c, int frame, const tuft& t)
{
    const int w = c.width(), h = c.height(), blades = 2 + frame % 2 + (w > 5);
    for (int i = 0; i < blades; ++i) {
        const int foot = w / 2 - blades / 2 + i;
        const int tall = std::max(2, int(h * (0.5 + 0.5 * c.random())));
        const int lean = c.random_whole(-1, 1) + (i == 0 ? -1 : i == blades - 1 ? 1 : 0);
        for (int j = 0; j < tall; ++j) {
            const double up = double(j) / tall;
            c.set(foot + int(lean * up * up * 1.6), h - 1 - j, t.colours[t.darkest + int(up * 2.6) - (i == blades - 1)]);
        }
        if (t.snowy && c.random() < 0.7)
            c.set(foot + int(lean * 1.2), h - tall, snow[5]);
    }
}

}

void grass(album& art)
{
    for (const tuft& t : tufts)
        art.draw("s_grass_" + std::string(t.name), [&t](canvas& c, int frame) { draw_tuft(c, frame, t); });
}
