#include "worldgen/ground/power_plant/ash_on_ways.h"

#include "core/lifetime.h"
#include "engine/graphics/draw.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/land/patterned_ground.h"
#include "worldgen/ground/power_plant/open_land.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <optional>
#include <vector>

using namespace worldgen;

namespace {

struct wisp {
    point at;
    double frame;
};
struct wisps_in_view {
    std::optional<cell_area> view;
    std::vector<wisp> all;
};
room_state<wisps_in_view> kept;

// They lie thick along the edge, and reach far over it in places.
std::vector<wisp> wisps_in(const map_generator& map, const cell_area& view, int variants)
{
    constexpr double shortest = 0.6, longest = 4;  // cells
    std::vector<wisp> found;
    each_cell(view.grown(1), [&](cell c) {
        if (!map.grid_tile.inside(c.column, c.row) || !map.is_walkable(c.column, c.row))
            return;
        random_source looks = looks_of(c + cell{77, 0});
        for (const double down : {-4.0, 4.0}) {
            const point at = c.middle() + point{double(looks.whole(-6, 6)), down + double(looks.whole(-3, 3))};
            const double onto = -distance_from_ways(map, at), reach = longest * (meander(at * 1.1) + 0.2);
            const auto frame = double(looks.whole(0, variants - 1));
            if (onto > -0.6 && onto < std::max(shortest, reach))
                found.push_back({at, frame});
        }
    });
    return found;
}

}

void draw_ash_on_ways(const map_generator& map)
{
    const sprite_id wisps("s_floor_ash_wisps");
    if (const cell_area view = cells_in_view(map, 0); kept->view != view)
        *kept = {view, wisps_in(map, view, sprite_info(wisps).frames)};
    for (const wisp& one : kept->all)
        draw_sprite(wisps, one.frame, one.at.x, one.at.y);
}
