/*
 * Lays one flat picture of wet ground at the foot of certain trees, shacks and rocks in and around
 * the view. `footing_of` looks a piece up by its sprite and gives null for whatever is not in its
 * table, which is then skipped. The foot worked out from the table settles the rest: its cell
 * seeds the looks and has to be natural soil.
 */
#include "worldgen/ground/swamp/bog_footings.h"

#include "core/find.h"
#include "engine/graphics/draw.h"
#include "engine/world/scenery.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/map_generator.h"

#include <array>
#include <cmath>

using namespace worldgen;

namespace {

enum width { wide, narrow };

struct footing {
    sprite_id piece;
    width own;
    double rise;  // from the lower edge of its picture to the middle of its foot
};

const footing* footing_of(const scenery_piece& piece)
{
    static const std::array<footing, 4> footings{
        {{"s_tree_swamp", wide, 4}, {"s_bog_shack_big", wide, 4}, {"s_bog_shack_small", narrow, 3}, {"s_rock_big", narrow, 4}}};
    return find_in(footings, piece.sprite, &footing::piece);
}

}

void draw_bog_footings(const map_generator& map, const cell_area& view)
{
    static const sprite_id picture("s_floor_bog_footing");
    constexpr double overhang = 48;
    constexpr int shapes = 3;
    each_scenery_in(pixels_of(view, overhang), [&](const scenery_piece& piece) {
        const footing* own = footing_of(piece);
        if (!own)
            return;
        const point foot{std::round((piece.area.left + piece.area.right) / 2), std::round(piece.area.bottom - own->rise)};
        random_source looks = looks_of(cell_at(foot));
        // `wide` is 0 and `narrow` is 1, so a wide footing takes one of the frames 0 to 2 and a
        // narrow one 3 to 5.
        const double frame = double(own->own * shapes + looks.whole(0, shapes - 1));
        if (is_natural_soil(map, cell_at(foot)))
            draw_sprite(picture, frame, foot, either_way(looks), 1);
    });
}
