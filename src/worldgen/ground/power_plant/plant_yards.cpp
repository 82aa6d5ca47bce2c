#include "worldgen/ground/power_plant/plant_yards.h"

#include "worldgen/ground/land/seen_cells.h"
#include "worldgen/ground/places/yard_places.h"
#include "worldgen/ground/power_plant/open_land.h"

namespace {

constexpr int trefoil = 1, spring = 3;  // frames

// Neither barrels nor sandbags stand in the water of a hot spring.
int figure_for(const yard_place& one, int kinds)
{
    constexpr double across = 90, down = 52;  // px to each side
    const int figure = (one.box.column / 3 + one.box.row) % kinds;
    const point at = one.middle.middle();
    return figure == spring && has_scenery({at.x - across, at.y - down, at.x + across, at.y + down}) ? trefoil : figure;
}

}

void draw_plant_yards(const map_generator& map)
{
    static const sprite_id former_use("s_floor_plant_yards");
    const worldgen::cell_area view = cells_in_view(map);
    const int kinds = sprite_info(former_use).frames;
    each_yard_place_near(map, view, [&](const yard_place& one) {
        if ((one.box.column + 2 * one.box.row) % 3 == 0)
            draw_in_the_middle(map, view, former_use, figure_for(one, kinds), one.middle);
    });
}
