// Tufts of grass. A forest carries half a million of them: they are small, and the ground shines through.

#include "album.h"
#include "growth.h"

#include <array>

namespace grass {

namespace {

constexpr ramp hay = faded(birch, olive, 0.55);

// On the meadows of the camp, the works and the mall, grass keeps close to the colour of its ground, and only its tips are lit.
constexpr ramp close_to_the_ground(const ramp& grass, double lit)
{
    ramp close = grass;
    for (std::size_t step = 2; step < 5; ++step)
        close.steps[step] = mix(grass.steps[step], grass.steps[step + 1], lit);
    return close;
}
constexpr ramp meadow_grass = close_to_the_ground(hay, 0.45), meadow_straw = close_to_the_ground(withered_meadow, 0.1);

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
    {"camp_low", meadow_grass, 2, false},
    {"camp_tall", meadow_grass, 2, false},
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
    const ramp& straw = &t.colours == &meadow_grass ? meadow_straw : withered_meadow;
    std::array<rgba, 3> blades{};
    for (std::size_t step = 0; step < blades.size(); ++step) {
        const rgba colour = withered ? straw[2 + int(step)] : t.colours[t.darkest + int(step)];
        blades[step] = t.is_snowy && !is_clump ? mix(colour, snow[2], 0.5) : colour;
    }
    tuft_of_grass(c, size, blades, t.is_snowy ? snow[4] : clear);
}

// A clump among many: one sees the tips of each before the dark foot of the one behind it. All lean to the right, as the wind has
// combed them, and those on the crest of a wave are the tallest and show their pale side.
void high_grass(canvas& c, int frame)
{
    constexpr int phases = 6, foot = 3;
    struct meadow {
        rgba hollow, crest, tip, foot;
    };
    // They are darker than the lawn, as gusts brighten them.
    constexpr meadow living{mix(mix(moss[2], birch[2], 0.6), moss[3], 0.3), mix(mix(birch[3], moss[3], 0.4), birch[2], 0.3),
        mix(birch[3], birch[4], 0.4), mix(birch[1], moss[2], 0.3)},
        straw{mix(olive[2], birch[3], 0.4), mix(khaki[3], olive[4], 0.35), mix(khaki[4], birch[4], 0.35),
            mix(olive[1], birch[2], 0.4)};
    const meadow& own = frame < phases ? living : straw;
    const double risen = frame % phases / double(phases - 1);
    const rgba body = mix(own.hollow, own.crest, risen), shade = mix(body, own.foot, 0.08 + 0.18 * risen),
               tip = mix(body, own.tip, risen < 0.5 ? 0.08 : 0.6 * risen);
    const int tallest = 6 + int(6 * risen);
    for (int x = 0; x < c.width() - 2; ++x) {
        const bool is_between = (x + frame) % 3 == 0, is_outer = x < 2 || x > c.width() - 5;
        const int tall = tallest - int(3.4 * c.random()) - 2 * is_between - 2 * is_outer;
        for (int up = 0; up < tall; ++up) {
            const int lean = up / 5;
            const rgba tone = up < foot ? mix(own.foot, shade, up / 3.0) : is_between ? shade : up > tall - 3 ? tip : body;
            c.set(x + lean, c.height() - 1 - up, tone);
        }
    }
}

}

void draw(album& art)
{
    art.draw("s_grass_high", high_grass);
    for (const tuft& t : tufts)
        art.draw("s_grass_" + std::string(t.name), [&t](canvas& c, int frame) { draw_tuft(c, frame, t); });
}

}
