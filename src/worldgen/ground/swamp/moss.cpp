#include "worldgen/ground/swamp/moss.h"

#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/ground/land/ragged.h"
#include "worldgen/map_generator.h"

#include <algorithm>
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
    std::ranges::stable_sort(laid, {}, [](const laid_picture& one) { return one.tint & 0xff; });
    return laid;
}

}

void draw_moss(const map_generator& map, const cell_area& view) { draw_all(moss_in(map, view)); }
