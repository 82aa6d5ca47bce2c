#include "worldgen/ground/power_plant/wet_roads.h"

#include "core/lifetime.h"
#include "engine/graphics/draw.h"
#include "engine/world/rooms.h"
#include "engine/world/tiles.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/power_plant/shining_places.h"
#include "worldgen/map_generator.h"

using namespace worldgen;

namespace {

room_state<shining_places> veins;

}

void draw_wet_roads(const map_generator& map)
{
    // The second half of the frames is for roads that run up and down.
    const sprite_id water("s_road_sheen");
    const int variants = sprite_info(water).frames / 2;
    each_cell(cells_under(visible_area(), way_size), [&](cell way) {
        const bool is_road = map.layer_tileset_road->get(way) != 0;
        if (!is_road && !map.layer_tileset_parking->get(way))
            return;
        random_source looks = looks_of(way);
        if (!looks.chance(is_road ? 14 : 5))
            return;
        const neighbours road(way, [&](cell next) { return map.layer_tileset_road->get(next) != 0; });
        const bool is_upright = road.up && road.down, is_level = road.left && road.right;
        if (is_road && !is_upright && !is_level)  // a bend, or an end
            return;
        const double along = is_road && !is_upright ? double(looks.whole(-20, 20)) : 0;  // so that they don't lie in rows
        const int first_look = is_road ? 0 : 1;  // car parks have puddles in their own picture, so that only veins are added
        const int look = int(looks.whole(first_look, variants - 1));
        const point corner{way.column * way_size + along, double(way.row * way_size)};
        draw_sprite(water, double(look + (is_road && is_upright) * variants), corner);
        if (look > 0)  // the first one is water
            veins->add(corner + point{way_size / 2.0, way_size / 2.0});
    });
}

std::vector<point> shining_veins_in(const rectangle& area) { return veins->around(area); }
