// Tufts of grass. A forest carries half a million of them: they are small, and the ground shines through.

#include "album.h"

#include <array>

namespace {

// Grass is duller than the crowns above it, which keep the bright greens.
constexpr ramp meadow = faded(moss, olive, 0.35), hay = faded(birch, olive, 0.55);
constexpr ramp straw = faded(faded(khaki, brass, 0.3), olive, 0.4);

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

// The frames of a tuft go from a few blades that nearly vanish in the ground to a full clump with a dark foot, first living, then
// withered ones. The game lays them so that clumps stand together.
constexpr int sizes = 6, clumps_from = 4;

void draw_tuft(canvas& c, int frame, const tuft& t)
{
    constexpr std::array<double, sizes> heights{0.3, 0.4, 0.5, 0.65, 0.85, 1}, cover{0.25, 0.4, 0.5, 0.6, 1, 1};
    const auto size = std::size_t(frame % sizes);
    const bool withered = frame >= sizes && &t.colours != &violet, is_clump = size >= clumps_from;
    const int tallest = c.random_whole(1, c.width() - 2);
    for (int x = 0; x < c.width(); ++x) {
        const int aside = std::abs(x - tallest);
        const bool is_blade = aside % 2 == 0;  // between two blades one sees the dark of the clump
        const double share = heights[size] * (is_blade ? 1 - 0.12 * aside : 0.45) * c.random(0.8, 1.05);
        const int tall = std::max(1, int(std::lround(c.height() * share)));
        if (c.random() > cover[size] && aside != 0)
            continue;
        for (int up = 0; up < tall; ++up) {
            const bool is_tip = up >= tall - 1 - tall / 4;
            const int step = !is_clump ? 1 : !is_blade || up < 1 + tall / 4 ? 0 : 1 + (is_tip && x <= tallest);
            const rgba colour = withered ? straw[2 + step] : t.colours[t.darkest + step];
            c.set(x, c.height() - 1 - up, t.is_snowy && !is_clump ? mix(colour, snow[2], 0.5) : colour);
        }
        if (t.is_snowy && is_clump && is_blade)
            c.set(x, c.height() - tall, snow[4]);
    }
}

}

void grass(album& art)
{
    for (const tuft& t : tufts)
        art.draw("s_grass_" + std::string(t.name), [&t](canvas& c, int frame) { draw_tuft(c, frame, t); });
}
