/*
 * Puts a dry pool on the lawn behind a motel, with a way of stepping slabs around the house, and
 * vine leaves before its front. The gardens are sought once among all scenery and then kept, as
 * gardens_on checks the ground and the distance to the others. The leaves do not use that list:
 * they are drawn at each motel near the view, even at one that has no garden.
 */
#include "worldgen/ground/town/motel_gardens.h"

#include "core/find.h"
#include "core/lifetime.h"
#include "engine/graphics/draw.h"
#include "engine/world/scenery.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/slabs.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <array>
#include <optional>
#include <vector>

using namespace worldgen;

namespace {

struct garden {
    point pool;        // its middle
    point house_edge;  // where the way around the house ends
};
// Empty means not sought yet, while an empty vector means that the map has no garden.
room_state<std::optional<std::vector<garden>>> kept_gardens;

bool is_motel(const scenery_piece& piece)
{
    static const std::array motels{sprite_id("s_motel_1"), sprite_id("s_motel_1_infestation_quest"), sprite_id("s_motel_2")};
    return contains(motels, piece.sprite);
}

bool is_lawn(const map_generator& map, point middle)
{
    constexpr int half_width = 6, half_height = 3;
    const cell at = cell_at(middle);
    bool is_free = true;
    // A single cell with slabs, water, road or rails rules the place out.
    each_cell({at.column - half_width, at.row - half_height, at.column + half_width, at.row + half_height}, [&](cell c) {
        is_free = is_free && !has_slabs(map, c) && !map.is_water(c) && map.layer_tileset_road->at(c.middle()) == 0
            && map.layer_tileset_railroad->at(c.middle()) == 0;
    });
    return is_free;
}

// The first call decides for good, so the scenery and the ground have to be in place by then.
const std::vector<garden>& gardens_on(const map_generator& map)
{
    if (*kept_gardens)
        return **kept_gardens;
    constexpr double behind = 80, far_apart = 700;
    std::vector<garden> found;
    for (int number = 0; number < scenery_count(); ++number) {
        const scenery_piece* piece = scenery(number);
        if (!piece || !is_motel(*piece))
            continue;
        const rectangle& house = piece->area;
        // The pool is 80 px above the house, in line with its centre. The way ends 14 px to the
        // right of the house and 8 px above its lower edge.
        const garden one{{house.centre().x, house.top - behind}, {house.right + 14, house.bottom - 8}};
        // Of motels whose pools would be less than 700 px apart, the first in the order of the
        // scenery keeps its garden.
        const auto is_near = [&](const garden& other) { return distance(one.pool, other.pool) < far_apart; };
        if (is_lawn(map, one.pool) && std::ranges::none_of(found, is_near))
            found.push_back(one);
    }
    return kept_gardens->emplace(std::move(found));
}

}

void draw_motel_gardens(const map_generator& map)
{
    static const sprite_id pool("s_floor_dry_pool"), slab("s_floor_stepping_slab");
    constexpr double apart = 19, reach = 260;
    const rectangle view = visible_area();
    // Only the pool's middle is tested, so the margin has to allow for the slabs that lead away
    // from it.
    const rectangle near = view.grown(reach);
    for (const auto& [middle, house_edge] : gardens_on(map)) {
        if (!near.contains(middle))
            continue;
        // The corner has the height of the rim and the column of the house's edge, so the way runs
        // level first and then straight along the house.
        const point corner{house_edge.x, middle.y + 44}, rim = middle + point{70, 44};
        const auto lay = [&](point from, point to) {
            // 100 px give 5 steps of 20 px. The end itself gets no slab, so the corner is not laid
            // twice; less than 19 px give none, and nothing is divided by 0.
            const int steps = int(distance(from, to) / apart);
            for (int i = 0; i < steps; ++i) {
                const point at = from + (to - from) * (double(i) / steps);
                // Looks come from the slab's own cell, so that it does not jump about from one
                // frame to the next.
                random_source looks = looks_of(cell_at(at));
                const double frame = any_frame(slab, looks), down = double(looks.whole(-2, 2)),
                             across = double(looks.whole(-3, 3));
                // The shift is in whole px and added after rounding, so the slab stays on the
                // pixel grid.
                draw_sprite(slab, frame, nearest_pixel(at) + point{across, down});
            }
        };
        lay(rim, corner);
        lay(corner, house_edge);
        // Drawn last, over any slab that touches its rim.
        draw_sprite(pool, 0, nearest_pixel(middle));
    }
}

void draw_leaves_before_motels()
{
    static const sprite_id leaves("s_floor_vine_leaves");
    // The leaves hang on the lower corners of the house, so motels somewhat outside of the view
    // are asked for too.
    constexpr double reach = 360;
    constexpr point from_right{-44, 16}, from_left{30, 12};
    const rectangle view = visible_area();
    each_scenery_in(view.grown(reach), [&](const scenery_piece& piece) {
        const rectangle& house = piece.area;
        if (!is_motel(piece))
            return;
        // Each lower corner has its own frame, and both are moved inwards and a little below the
        // wall.
        draw_sprite(leaves, 0, nearest_pixel(point{house.right, house.bottom} + from_right));
        draw_sprite(leaves, 1, nearest_pixel(point{house.left, house.bottom} + from_left));
    });
}
