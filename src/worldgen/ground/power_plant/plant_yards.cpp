#include "worldgen/ground/power_plant/plant_yards.h"

#include "worldgen/ground/land/seen_cells.h"
#include "worldgen/ground/places/yard_places.h"

void draw_plant_yards(const map_generator& map)
{
    static const sprite_id former_use("s_floor_plant_yards");
    const worldgen::cell_area view = cells_in_view(map);
    const int kinds = sprite_info(former_use).frames;
    each_yard_place_near(map, view, [&](const yard_place& one) {
        if ((one.box.column + 2 * one.box.row) % 3 == 0)
            draw_in_the_middle(map, view, former_use, (one.box.column / 3 + one.box.row) % kinds, one.middle);
    });
}
