/*
 * Computes how sunny a place on the moor is, turns that into one of eight tints, and lays ragged
 * moss on the unpaved land in view. Sun and tint depend on the place alone, so they need no stored
 * state. The moss takes its tint and fullness from the ground shown in its cell.
 */
#include "worldgen/ground/swamp/moor_light.h"

#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/land/ragged.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <array>
#include <vector>

using namespace worldgen;

namespace {

// Bright ground lies on top of darker ground, so that tongues of it reach into the shade.
std::vector<laid_picture> moss_in(const map_generator& map, const cell_area& view)
{
    static const sprite_id moss("s_floor_moor_moss");
    std::vector<laid_picture> laid;
    each_cell(view, [&](cell c) {
        if (!map.grid_tile.inside(c.column, c.row) || map.is_water(c.column, c.row))
            return;
        const ground_shown& ground = ground_shown_on(map, c);
        random_source looks = looks_of(c);
        if (!is_paved(ground.floor))
            laid.push_back(ragged(moss, c, looks, {}, {.tint = ground.tint, .parts = 2, .fullness = ground.growth}));
    });
    // Later pictures cover earlier ones, so those with the higher low byte of the tint end up on
    // top. A stable sort keeps equal ones in the order of their cells.
    std::ranges::stable_sort(laid, {}, [](const laid_picture& one) { return one.tint & 0xff; });
    return laid;
}

}

double sun_on_moor(point place)
{
    constexpr double broad = 0.26, narrow = 1.1, bends = 0.16;
    return std::clamp(0.5 + 0.6 * meander(place * broad) + bends * meander(place * narrow), 0.0, 1.0);
}

colour tint_of_moor(point place)
{
    constexpr std::array<colour, 8> steps{rgb(196, 222, 206), rgb(203, 225, 207), rgb(210, 229, 208), rgb(218, 233, 209),
        rgb(227, 238, 210), rgb(237, 243, 212), rgb(246, 248, 213), rgb(255, 253, 214)};
    // Sun of 0.3 gives 2.4 and so step 2. Full sun gives 8, one past the end, which the minimum
    // brings back to 7.
    return steps[std::min(std::size_t(sun_on_moor(place) * steps.size()), steps.size() - 1)];
}

void draw_moss(const map_generator& map, const cell_area& view) { draw_all(moss_in(map, view)); }
