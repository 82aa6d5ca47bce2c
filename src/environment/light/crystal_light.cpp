/*
 * Finds the crystals in the pictures of the scenery near an area and draws a flat glow on the
 * ground below each. Nothing is stored about them: place and reach are worked out from the piece
 * and its picture at every call.
 */
#include "environment/light/crystal_light.h"

#include "engine/graphics/draw.h"
#include "engine/world/scenery.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr double farthest = 64;
constexpr colour on_the_ground = rgb(84, 56, 180);

}

std::vector<crystal_light> crystals_around(const rectangle& area)
{
    static std::vector<int> near;
    // Wider by the longest reach, so that crystals outside the area that shine into it are found
    // too.
    scenery_in({area.left - farthest, area.top - farthest, area.right + farthest, area.bottom + farthest}, near);
    std::vector<crystal_light> found;
    for (const int number : near) {
        const scenery_piece& piece = *scenery(number);
        const sprite_facts& picture = sprite_info(piece.sprite);
        const auto spot = std::ranges::find(picture.crystals, int(piece.frame), &crystal_spot::frame);
        // The spot is measured from the picture's origin and mirrored with the piece. Reach grows
        // with the root of the crystal's pixels: 100 give 46 px, and from 256 on it stays at 64.
        if (spot != picture.crystals.end())
            found.push_back(
                {piece.place + point{(spot->middle.x - picture.origin.x) * piece.x_scale, spot->middle.y - picture.origin.y},
                    std::min(farthest, 16 + 3 * std::sqrt(spot->pixels))});
    }
    return found;
}

void draw_crystal_light_on_ground()
{
    const sprite_id glow("s_glow_128x128_2");
    const double radius = sprite_info(glow).width / 2.0;
    const draw_scope scope;
    drawing().blending = blending::brighten;
    for (const crystal_light& crystal : crystals_around(visible_area())) {
        const double scale = crystal.reach / radius;
        // Lower than wide, since the ground is seen at a slant.
        draw_sprite(glow, 0, crystal.place.x, crystal.place.y, scale, scale * 0.7, 0, on_the_ground, 1);
    }
}
