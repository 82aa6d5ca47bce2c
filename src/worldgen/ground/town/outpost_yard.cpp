/*
 * Lays a fixed set of hearths, rugs and carpets around each house of one sprite that stands in or
 * near the view. Each house found serves as the origin of the same layout.
 */
#include "worldgen/ground/town/outpost_yard.h"

#include "engine/graphics/draw.h"
#include "engine/graphics/sprites.h"
#include "engine/world/scenery.h"
#include "worldgen/ground/land/ground_shown.h"

#include <array>
#include <vector>

using namespace worldgen;

void draw_outpost_yard(const map_generator& map)
{
    static const sprite_id house("s_mil_house"), hearth("s_floor_hearth"), rug("s_floor_rug"), eagle("s_floor_eagle_carpet");
    struct laid {
        sprite_id picture;
        int frame;
        point from_house;  // whose place is its lower left corner
    };
    static const std::array yard{
        laid{hearth, 0, {-24, 28}},
        laid{hearth, 1, {152, 28}},
        laid{hearth, 1, {-212, 32}},
        laid{hearth, 0, {180, 328}},
        laid{rug, 0, {38, 16}},
        laid{rug, 1, {-62, 40}},
        laid{rug, 2, {182, 48}},
        laid{rug, 3, {-236, 58}},
        laid{rug, 0, {-180, 62}},
        laid{rug, 1, {140, 334}},
        laid{rug, 3, {222, 334}},
        laid{eagle, 0, {62, 98}},
    };
    // The farthest pieces lie 236 px aside and 334 px below their house, so one standing outside
    // the view can still have pieces in it.
    constexpr double across = 260, down = 400;
    const rectangle view = visible_area();
    std::vector<int> near;
    scenery_in({view.left - across, view.top - down, view.right + across, view.bottom + down}, near);
    for (const int number : near) {
        const scenery_piece& piece = *scenery(number);
        if (piece.sprite != house)
            continue;
        // Each piece is tested on its own ground, so a house at the edge of the dirt loses just
        // those that would lie elsewhere.
        for (const auto& [picture, frame, from_house] : yard)
            if (const point at = piece.place + from_house; ground_shown_on(map, cell_at(at)).floor == floor_kind::dirt)
                draw_sprite(picture, frame, std::round(at.x), std::round(at.y));
    }
}
