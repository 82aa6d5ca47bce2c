// Tufts of grass. A forest carries half a million of them: they are small, and the ground shines through.

#include "album.h"
#include "weathering.h"

namespace {

struct tuft {
    std::string_view name;
    const ramp& colours;
    int darkest;
    int snowy;
};

// clang-format off
const tuft tufts[] = {
    {"forest", moss, 2, 0},
    {"forest_tall", moss, 2, 0},
    {"camp_low", birch, 2, 0},
    {"camp_tall", birch, 2, 0},
    {"dead_low", earth, 3, 0},
    {"dead_medium", earth, 3, 0},
    {"forest_snow_low", moss, 2, 2},
    {"forest_snow_medium", moss, 2, 2},
    {"snow_low", birch, 2, 2},
    {"snow_medium", birch, 2, 2},
    {"swamp_low", water, 3, 0},
    {"swamp_medium", water, 3, 0},
    {"swamp_tall", water, 3, 0},
    {"viola_medium", violet, 2, 0},
    {"camp_snow_low", birch, 2, 2},
    {"camp_snow_medium", birch, 2, 2},
    {"swamp_snow_low", water, 3, 2},
    {"swamp_snow_medium", water, 3, 2},
};
// clang-format on

// Blades that fan out from one foot; the left ones catch the light. The second half of the frames is withered.
void draw_tuft(canvas& c, int frame, const tuft& t)
{
    const int w = c.width(), h = c.height(), blades = 2 + frame % 3;
    const bool withered = frame >= 3 && &t.colours != &violet;
    for (int i = 0; i < blades; ++i) {
        const double aside = blades > 1 ? 2.0 * i / (blades - 1) - 1 : 0;
        const int tall = std::max(2, int(h * (1 - 0.3 * std::abs(aside)) * c.random(0.7, 1.05)));
        const double foot = w / 2.0 - 0.5 + aside * 0.6, tip = w / 2.0 - 0.5 + aside * (w / 2.0 - 0.5) * c.random(0.6, 1);
        for (int j = 0; j < tall; ++j) {
            const double up = double(j) / std::max(1, tall - 1);
            const int step = int(up * 2.5) - (aside > 0.4);
            const rgba colour =
                withered ? mix(mix(khaki[3 + step], brass[2 + step], 0.35), olive[3], 0.3) : t.colours[t.darkest + step];
            c.set(int(std::lround(foot + (tip - foot) * up * up)), h - 1 - j, colour);
        }
        if (t.snowy && c.random() < 0.7)
            c.set(int(std::lround(tip)), h - tall, snow[5]);
    }
}

}

void grass(album& art)
{
    for (const tuft& t : tufts)
        art.draw("s_grass_" + std::string(t.name), [&t](canvas& c, int frame) { draw_tuft(c, frame, t); });
}
