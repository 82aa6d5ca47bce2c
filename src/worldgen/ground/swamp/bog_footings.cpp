#include "worldgen/ground/swamp/bog_footings.h"

#include "engine/graphics/draw.h"
#include "engine/world/scenery.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <array>
#include <vector>

using namespace worldgen;

namespace {

struct footing {
    sprite_id piece;
    double half_width;  // of what touches the ground
    double rise = 0;    // from the lower edge of the picture to the middle of the foot
};

const footing* footing_of(const scenery_piece& piece)
{
    static const std::array<footing, 4> footings{
        {{"s_tree_swamp", 22, 4}, {"s_bog_shack_big", 22, 5}, {"s_bog_shack_small", 13, 4}, {"s_rock_big", 13, 4}}};
    const auto found = std::ranges::find(footings, piece.sprite, &footing::piece);
    return found == footings.end() ? nullptr : &*found;
}

// Wet soil reaches farthest to the lower right, where the thing keeps the sun away, and moss swells on the sunny side. Sedge
// grows before the foot, thickest at its ends.
void draw_footing(const map_generator& map, point foot, double half_width, random_source looks)
{
    static const sprite_id oval("s_floor_bog_pool"), moss("s_floor_tuft"), sedge("s_pool_verge");
    constexpr colour wet_soil = rgb(150, 122, 138), soaked_moss = rgb(176, 162, 168), sunny = rgb(255, 250, 190);
    constexpr double wide_oval = 3, flat_oval = 2, apart = 11;
    constexpr int kinds_of_moss = 8;
    const auto lay = [&](sprite_id picture, double frame, point aside, colour tint) {
        if (const point at = foot + aside; is_natural_soil(map, cell_at(at)))
            draw_sprite(picture, frame, std::round(at.x), std::round(at.y), either_way(looks), 1, 0, tint);
    };
    for (double x = -half_width; x <= half_width; x += apart)
        lay(oval, wide_oval, {x + 3, double(looks.whole(0, 3))}, soaked_moss);
    for (double x = -half_width; x <= half_width; x += apart)
        lay(oval, flat_oval, {x + 3, double(looks.whole(0, 2))}, wet_soil);
    for (const double side : {-1.0, -0.4, 0.9})
        if (looks.chance(75))
            lay(moss, double(looks.whole(0, kinds_of_moss - 1)), {side * half_width, double(looks.whole(5, 9))}, sunny);
    for (double x = -half_width - 5; x <= half_width + 5; x += 7)
        if (looks.chance(std::abs(x) > half_width * 0.6 ? 85 : 35))
            lay(sedge, any_frame(sedge, looks), {x + double(looks.whole(-2, 2)), double(looks.whole(7, 11))}, sunny);
}

}

void draw_bog_footings(const map_generator& map, const cell_area& view)
{
    constexpr double overhang = 48;
    const point from = cell{view.left, view.top}.corner(), to = cell{view.right + 1, view.bottom + 1}.corner();
    std::vector<int> pieces;
    scenery_in({from.x - overhang, from.y - overhang, to.x + overhang, to.y + overhang}, pieces);
    for (const int number : pieces) {
        const scenery_piece& piece = *scenery(number);
        if (const footing* own = footing_of(piece)) {
            const point foot{(piece.area.left + piece.area.right) / 2, piece.area.bottom - own->rise};
            draw_footing(map, foot, own->half_width, looks_of(cell_at(foot)));
        }
    }
}
