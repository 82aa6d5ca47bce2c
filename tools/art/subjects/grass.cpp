// Tufts of grass. A forest carries half a million of them: they are small, and the ground shines through.

#include "album.h"
#include "growth.h"

#include <array>

namespace {

constexpr ramp hay = faded(birch, olive, 0.55);

struct tuft {
    std::string_view name;
    const ramp& colours;
    int darkest;
    bool is_snowy;
};

// clang-format off
const tuft tufts[] = {
    {"forest", meadow, 2, false},
    {"forest_tall", meadow, 2, false},
    {"camp_low", hay, 2, false},
    {"camp_tall", hay, 2, false},
    {"dead_low", earth, 3, false},
    {"dead_medium", earth, 3, false},
    {"forest_snow_low", meadow, 2, true},
    {"forest_snow_medium", meadow, 2, true},
    {"snow_low", hay, 2, true},
    {"snow_medium", hay, 2, true},
    {"viola_medium", violet, 2, false},
    {"camp_snow_low", hay, 2, true},
    {"camp_snow_medium", hay, 2, true},
    {"swamp_snow_low", water, 3, true},
    {"swamp_snow_medium", water, 3, true},
};
// clang-format on

// The frames of a tuft go from a few blades to a full clump, first living, then withered ones. The game lays them so that clumps
// stand together.
void draw_tuft(canvas& c, int frame, const tuft& t)
{
    const int size = frame % tuft_sizes;
    const bool withered = frame >= tuft_sizes && &t.colours != &violet, is_clump = is_clump_of_grass(size);
    std::array<rgba, 3> blades{};
    for (std::size_t step = 0; step < blades.size(); ++step) {
        const rgba colour = withered ? withered_meadow[2 + int(step)] : t.colours[t.darkest + int(step)];
        blades[step] = t.is_snowy && !is_clump ? mix(colour, snow[2], 0.5) : colour;
    }
    tuft_of_grass(c, size, blades, t.is_snowy ? snow[4] : clear);
}

}

void grass(album& art)
{
    for (const tuft& t : tufts)
        art.draw("s_grass_" + std::string(t.name), [&t](canvas& c, int frame) { draw_tuft(c, frame, t); });
}
