#include "worldgen/ground/undergrowth.h"

#include "core/lifetime.h"
#include "engine/graphics/draw.h"
#include "engine/world/scenery.h"
#include "worldgen/ground/cell_looks.h"
#include "worldgen/ground/ground_shown.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <array>
#include <optional>
#include <vector>

using namespace worldgen;

namespace {

struct growth {
    sprite_id picture;
    double frame;
    point at;
    double x_scale = 1;
    colour tint = white;
};

// What grows on the soil is put together anew only when other cells come into view.
struct growths_in_view {
    std::optional<cell_area> view;
    std::vector<growth> growths;
};
room_state<growths_in_view> kept;

// Where many feet have gone, earth is paler in the middle.
void add_trail(const map_generator& map, cell c, std::vector<growth>& growths)
{
    static const sprite_id trail("s_floor_trail");
    constexpr int parts = 2;  // whole frames and torn ones
    random_source looks = looks_of(c);
    const double frame = double(looks.whole(0, std::max(1, sprite_info(trail).frames / parts) - 1));
    const bool mirrored = looks.chance(50);
    const point aside{double(looks.whole(-4, 4)) + mirrored * tile_size, double(looks.whole(-4, 4))};
    growths.push_back({trail, frame, c.corner() + aside, mirrored ? -1.0 : 1.0, ground_shown_on(map, c).tint});
}

// Grass and flowers hang over the edges of trails, and moss and ferns grow below rocks and walls. Elsewhere they stand where the
// land is lush.
void add_herbs(const map_generator& map, cell c, const neighbours& trail, std::vector<growth>& growths)
{
    static const sprite_id herbs("s_floor_herbs");
    constexpr double at_a_trail = 50, at_a_wall = 45, in_the_open = 22, lush = 0.7, to_the_edge = 6;
    const neighbours wall(c, [&](int column, int row) { return !map.is_walkable(column, row) && !map.is_water(column, row); });
    const ground_shown ground = ground_shown_on(map, c);
    random_source looks = looks_of(c);
    if (!looks.chance(trail.any() ? at_a_trail : wall.any() ? at_a_wall : ground.growth > lush ? in_the_open : 0))
        return;
    const neighbours& edge = trail.any() ? trail : wall;
    const point aside{double(edge.right - edge.left), double(edge.down - edge.up)};
    const int living = std::max(1, sprite_info(herbs).frames / 2);  // the second half is withered
    const double frame = double(looks.whole(0, living - 1) + (ground.poison >= blight::withered ? living : 0));
    growths.push_back({herbs, frame, c.middle() + aside * to_the_edge, looks.chance(50) ? -1.0 : 1.0, ground.tint});
}

// Needles, leaves and moss lie around the foot of each tree and rock, in the frame of the piece that stands on them.
void draw_litter(const cell_area& view)
{
    struct footing {
        sprite_id piece, below;
        double rise = 0;  // from the piece's place to the middle of its foot
    };
    static const std::array<footing, 3> footings{
        {{"s_tree", "s_floor_under_tree"}, {"s_tree_dead", "s_floor_under_dead_tree"}, {"s_rock_big", "s_floor_under_rock", 4}}};
    const point from = cell{view.left, view.top}.corner(), to = cell{view.right + 1, view.bottom + 2}.corner();
    std::vector<int> pieces;
    scenery_in({from.x, from.y, to.x, to.y}, pieces);
    for (const int number : pieces) {
        const scenery_piece& piece = *scenery(number);
        const auto found = std::ranges::find(footings, piece.sprite, &footing::piece);
        if (found != footings.end() && piece.place.y < to.y)
            draw_sprite(found->below, piece.frame, piece.place.x, piece.place.y - found->rise);
    }
}

std::vector<growth> growths_in(const map_generator& map, const cell_area& view)
{
    std::vector<growth> trails, herbs;
    const auto is_trodden = [&](int column, int row) { return ground_shown_on(map, {column, row}).floor == floor_kind::dirt; };
    each_cell(view, [&](cell c) {
        const floor_kind floor = ground_shown_on(map, c).floor;
        if (is_paved(floor) || !map.is_walkable(c.column, c.row))
            return;
        const neighbours trail(c, is_trodden);
        if (floor != floor_kind::dirt)
            add_herbs(map, c, trail, herbs);
        else if (trail.all() && map.area != area_id::makeshift_camp)  // whose dirt is a yard
            add_trail(map, c, trails);
    });
    trails.insert(trails.end(), herbs.begin(), herbs.end());
    return trails;
}

}

void draw_undergrowth(const map_generator& map, const cell_area& view)
{
    if (map.area == area_id::swamp || map.area == area_id::power_plant)  // where little grows, and other things lie
        return;
    if (kept->view != view)
        *kept = {view, growths_in(map, view)};
    for (const growth& one : kept->growths)
        draw_sprite(one.picture, one.frame, one.at.x, one.at.y, one.x_scale, 1, 0, one.tint);
    draw_litter(view);
}
