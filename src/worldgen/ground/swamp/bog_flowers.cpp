#include "worldgen/ground/swamp/bog_flowers.h"

#include "engine/graphics/draw.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/map_generator.h"

#include <algorithm>

using namespace worldgen;

void draw_bog_flowers(const map_generator& map, const cell_area& view)
{
    static const sprite_id flowers("s_floor_bog_flowers");
    constexpr int kinds = 3;
    constexpr double low = 0.25;
    const int sizes = std::max(1, sprite_info(flowers).frames / kinds);
    each_cell(view, [&](cell c) {
        const ground_shown& ground = ground_shown_on(map, c);
        const auto [thickness, kind] = ground.flowers;
        if (thickness <= 0 || ground.height < low || ground.floor == floor_kind::dirt || is_paved(ground.floor)
            || !map.is_walkable(c.column, c.row))
            return;
        random_source looks = looks_of(c);
        const int size = variant_by(thickness, sizes, looks);
        const point at = c.middle() + point{double(looks.whole(-4, 4)), double(looks.whole(-4, 4))};
        draw_sprite(flowers, double(kind * sizes + size), at.x, at.y, either_way(looks), 1);
    });
}
