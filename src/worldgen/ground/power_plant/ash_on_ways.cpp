#include "worldgen/ground/power_plant/ash_on_ways.h"

#include "core/lifetime.h"
#include "engine/graphics/draw.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/kept.h"
#include "worldgen/ground/land/laid_picture.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/land/patterned_ground.h"
#include "worldgen/ground/power_plant/open_land.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <vector>

using namespace worldgen;

namespace {

room_state<kept_for_view<std::vector<laid_picture>>> kept;

// They lie thick along the edge, and reach far over it in places.
std::vector<laid_picture> wisps_in(const map_generator& map, const cell_area& view)
{
    static const sprite_id wisps("s_floor_ash_wisps");
    constexpr double shortest = 0.6, longest = 4;  // cells
    std::vector<laid_picture> found;
    each_cell(view.grown(1), [&](cell c) {
        if (!map.grid_tile.inside(c.column, c.row) || !map.is_walkable(c.column, c.row))
            return;
        random_source looks = looks_of(c + cell{77, 0});
        for (const double down : {-4.0, 4.0}) {
            const point at = c.middle() + point{double(looks.whole(-6, 6)), down + double(looks.whole(-3, 3))};
            const double onto = -distance_from_ways(map, at), reach = longest * (meander(at * 1.1) + 0.2);
            const double frame = any_frame(wisps, looks);
            if (onto > -0.6 && onto < std::max(shortest, reach))
                found.push_back({wisps, frame, at});
        }
    });
    return found;
}

}

void draw_ash_on_ways(const map_generator& map)
{
    const cell_area view = cells_in_view(map, 0);
    for (const laid_picture& one : kept->in(view, [&] { return wisps_in(map, view); }))
        one.draw();
}
