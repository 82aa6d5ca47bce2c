#include "shrubs.h"

#include "crowns.h"
#include "winter.h"

#include <algorithm>
#include <cmath>

namespace {

// How wide the crown is and how far up it begins, in shares of the height. A thin one has gaps, through which one sees branches.
struct habit {
    double width, clear_stem;
    bool is_thin = false;
};

// What covers the lit side of a crown. `share` of 1 would hide all of its leaves.
struct adornment {
    const ramp& colours;
    double share, usual_share = 0;  // where it is in blossom, and elsewhere
};

struct species {
    ramp leaves;
    const ramp& stems;
    habit shape;
    adornment best;
};

constexpr ramp hawthorn = faded(pine, moss, 0.5), elder = faded(birch, moss, 0.3), hazel = faded(birch, moss, 0.15);
constexpr ramp rowan = faded(pine, birch, 0.3), osier = faded(brass, khaki, 0.3), rose = faded(rust, olive, 0.35);
constexpr ramp sumach = faded(rust, brass, 0.3), sloe = faded(olive, moss, 0.4);
constexpr ramp blossom = faded(flesh, crimson, 0.3), elder_umbels = faded(faded(linen, khaki, 0.45), moss, 0.36);

// In the order of the thickets.
const species all_species[] = {
    {hawthorn, bark, {0.78, 0.16}, {blossom, 0.62}},
    {elder, bark, {0.88, 0.1}, {elder_umbels, 0.6}},
    {hazel, wood, {0.8, 0.3, true}, {brass, 0.5}},
    {rowan, khaki, {0.68, 0.3}, {crimson, 0.45, 0.2}},
    {osier, wood, {0.84, 0.26, true}, {brass, 0.45}},
    {rose, bark, {0.9, 0.1}, {crimson, 0.45, 0.18}},
    {sumach, bark, {0.75, 0.26}, {rust, 0.5}},
    {sloe, bark, {0.76, 0.14}, {blue, 0.35}},
};

constexpr std::array<int, shrub_sizes> heights{57, 46, 38, 31, 28, 16};

// Masses of leaves, from the dark ones at the back and below to the lit one on top.
std::vector<clump> crown_of(canvas& c, spot foot, double height, const habit& shape)
{
    struct mass {
        double aside, up, width, height;  // shares of the crown
    };
    constexpr mass masses[] = {{0.62, 0.16, 0.34, 0.15}, {-0.6, 0.2, 0.36, 0.16}, {0.04, 0.22, 0.42, 0.17},
        {0.66, 0.45, 0.33, 0.16}, {-0.66, 0.5, 0.34, 0.16}, {0.2, 0.52, 0.42, 0.18}, {0.4, 0.73, 0.38, 0.15},
        {-0.33, 0.76, 0.42, 0.17}, {0.02, 0.88, 0.34, 0.12}};
    constexpr double smallest_width = 3.4, smallest_height = 2.4;
    const double half = 0.87 * height * shape.width / 2, bottom = foot.y - height * shape.clear_stem,
                 high = bottom - (foot.y - height);
    constexpr std::array gaps{2, 5, 7};
    std::vector<clump> crown;
    for (const mass& m : masses)
        if (!shape.is_thin || std::ranges::find(gaps, &m - masses) == gaps.end())
            crown.push_back({foot.x + half * (m.aside + c.random(-0.1, 0.1)), bottom - high * (m.up + c.random(-0.05, 0.05)),
                std::max(smallest_width, half * m.width * c.random(0.9, 1.15)),
                std::max(smallest_height, high * m.height * c.random(0.9, 1.1))});
    return crown;
}

// Blossoms and berries hide the leaves that face the light, in clusters as large as a bough.
void adorn(canvas& c, const ramp& leaves, const adornment& best)
{
    const canvas bare = c;
    const auto light_at = [&](int x, int y) {  // its step in the ramp
        const rgba at = bare.get(x, y);
        int step = 0;
        while (step < 6 && (leaves[step].r != at.r || leaves[step].g != at.g))
            ++step;
        return step;
    };
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const int light = bare.filled(x, y) ? light_at(x, y) : 0;
        const double cluster = 0.8 * hills(x, y * 1.3, 7, c.seed() + 9) + 0.2 * speck(x / 2, y / 2, c.seed() + 10);
        return light < 1 || cluster > best.share * (0.85 + 0.1 * light) ? clear : best.colours[light];
    });
}

// Blades that hardly differ from the carpet on which they stand, so that a clump has no rim.
constexpr ramp blades_on(rgba carpet)
{
    constexpr rgba shade = pine[1], sun = birch[5];
    return {{mix(carpet, shade, 0.75), mix(carpet, shade, 0.45), mix(carpet, shade, 0.26), mix(carpet, shade, 0.12), carpet,
        mix(carpet, sun, 0.2), mix(carpet, sun, 0.45)}};
}
constexpr rgba grass_of_glades = mix(mix(birch[4], pine[5], 0.5), moss[3], 0.34),
               straw_of_glades = mix(mix(mix(khaki[4], olive[4], 0.5), moss[4], 0.5), mix(brass[4], khaki[4], 0.4), 0.45);
constexpr ramp blades_of_meadows[kinds_of_meadow] = {blades_on(grass_of_glades), blades_on(mix(grass_of_glades, moss[4], 0.3)),
    blades_on(mix(grass_of_glades, pine[4], 0.2)), blades_on(straw_of_glades)};

}

void draw_shrub(canvas& c, thicket where, spot foot, int size)
{
    const species& kind = all_species[int(where)];
    const double height = heights[std::size_t(size)];
    const bool is_low_in_blossom = size == low_in_blossom;  // broad and bright, as it has to stand in for a high one
    const bool is_in_blossom = size == 0 || is_low_in_blossom;
    habit shape = kind.shape;
    adornment best = kind.best;
    if (is_low_in_blossom) {
        shape.width *= 1.45;
        best.share *= 1.2;
    }
    canvas shrub(c.width(), c.height(), c.seed());
    const double spread = height * shape.width * 0.26;
    for (const double way : {0.2, -1.0, 1.0})
        for (int up = 0; up < int(height * 0.6); ++up) {
            const double t = up / (height * 0.6);
            const int x = int(std::floor(foot.x + way * (3 + spread * t)));
            shrub.box(x, int(foot.y) - 1 - up, height > 36 && t < 0.4 ? 2 : 1, 1, kind.stems[way < 0 ? 3 : 2]);
            if (way < 0)
                shrub.set(x, int(foot.y) - 1 - up, kind.stems[4]);
        }
    canvas crown(c.width(), c.height(), c.seed());
    full_crown(crown, crown_of(shrub, foot, height, shape), kind.leaves,
        is_low_in_blossom   ? 0.3
            : is_in_blossom ? 0.18
                            : 0.1,
        is_in_blossom ? 0.95 : 0.8);
    if (!is_in_blossom)
        best.share = best.usual_share;
    if (best.share > 0)
        adorn(crown, kind.leaves, best);
    shrub.draw(crown, 0, 0);
    shrub.outline(kind.leaves[0]);
    c.draw(shrub, 0, 0);
}

const ramp& blades_of_meadow(int kind) { return blades_of_meadows[kind]; }

const ramp& blades_of_any_meadow()
{
    static constexpr ramp blades = blades_on(mix(grass_of_glades, straw_of_glades, 0.4));
    return blades;
}

void draw_tussock(canvas& c, spot foot, double width, double height, const ramp& blades, double light)
{
    const int half = std::max(1, int(width / 2));
    for (int i = -half; i <= half; ++i) {
        const double aside = i / (half + 0.5);
        const int tall = std::max(2, int(height * (1 - 0.6 * aside * aside) * c.random(0.5, 1.05)));
        const int base = int(foot.y - 2.4 * aside * aside * c.random(0.3, 1));
        for (int up = 0; up < tall; ++up) {
            const double t = double(up) / tall, own = light + 0.36 * (t - 0.5) - 0.1 * aside;
            c.set(int(foot.x) + i + int(std::lround(1.8 * aside * t * t)), base - up,
                snow_on_leaf(blades.at(own), t > 0.7 ? own : 0));
        }
    }
}

void draw_grass_before(canvas& c, const ramp& blades)
{
    const int foot = c.height() - 1;
    const double middle = c.width() / 2.0;
    const bool is_left_high = c.random() < 0.5;
    c.erase(0, foot - 1, c.width(), 2);  // no line of shade between the blades
    for (double x = 3; x < c.width() - 2; x += c.random(3, 5)) {
        const double end = std::abs(x - middle) / middle, aside = (x < middle) == is_left_high ? end : 0.6 * end;
        const double high = c.random(2, 5) + 7 * std::pow(aside, 5);
        draw_tussock(c, {x, double(foot - c.random_whole(0, 1))}, c.random(5, 8), high + 1, blades, 0.62);
    }
}
