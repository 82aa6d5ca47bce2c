#include "worldgen/ground/power_plant/wet_roads.h"

#include "engine/graphics/draw.h"
#include "engine/world/rooms.h"
#include "engine/world/tiles.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/map_generator.h"

using namespace worldgen;

void draw_wet_roads(const map_generator& map)
{
    // The second half of the frames is for roads that run up and down.
    const sprite_id water("s_road_sheen");
    const int variants = sprite_info(water).frames / 2;
    each_cell(cells_under(visible_area(), way_size), [&](cell way) {
        const bool is_road = map.layer_tileset_road->get(way.column, way.row) != 0;
        if (!is_road && !map.layer_tileset_parking->get(way.column, way.row))
            return;
        random_source looks = looks_of(way);
        if (!looks.chance(is_road ? 45 : 18))
            return;
        const auto has_road = [&](int column, int row) { return map.layer_tileset_road->get(column, row) != 0; };
        const neighbours road(way, has_road);
        const bool is_upright = road.up && road.down, is_level = road.left && road.right;
        if (is_road && !is_upright && !is_level)  // a bend, or an end
            return;
        const double along = is_road && !is_upright ? double(looks.whole(-20, 20)) : 0;  // so that they don't lie in rows
        const int first_look = is_road ? 0 : 1;  // car parks have puddles in their own picture, so that only veins are added
        const double frame = double(looks.whole(first_look, variants - 1) + (is_road && is_upright) * variants);
        draw_sprite(water, frame, way.column * way_size + along, way.row * way_size);
    });
}
