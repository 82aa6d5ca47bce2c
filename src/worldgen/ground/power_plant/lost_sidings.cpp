/*
 * Lays a short stretch of track below each container wagon in or near the view: sleepers that thin
 * out and slip askew away from the wagon, then rails over them that stop short of both ends.
 */
#include "worldgen/ground/power_plant/lost_sidings.h"

#include "engine/graphics/draw.h"
#include "engine/world/scenery.h"
#include "worldgen/ground/land/cell_looks.h"

#include <algorithm>
#include <cmath>

using namespace worldgen;

void draw_lost_sidings()
{
    static const sprite_id wagons("s_train_container"), track("s_floor_field_rails");
    constexpr int sleepers = 6, piece = 4, sleepers_apart = 8;  // frames, then px
    constexpr double foot = 5, longest = 64, bare = 20;         // px; the rails end before the last sleepers
    const rectangle view = visible_area();
    const auto draw_piece = [&](double frame, double x, double y) { draw_sprite(track, frame, {x, y}); };
    // A siding reaches up to 64 px beyond its wagon, so wagons just outside the view count too.
    each_scenery_in(view.grown(longest), [&](const scenery_piece& wagon) {
        if (wagon.sprite != wagons)
            return;
        const double y = wagon.area.bottom - foot;
        random_source looks = looks_of(cell_at(wagon.place));
        const double left = wagon.area.left - looks.real(longest / 2, longest),
                     right = wagon.area.right + looks.real(longest / 2, longest);
        for (double x = left; x < right; x += sleepers_apart) {
            // Negative below the wagon and up to 1 beyond it: 48 px out gives 0.75, so chance gets
            // 45 and the sleeper may shift by a pixel.
            const double away = std::max(wagon.area.left - x, x - wagon.area.right) / longest;
            const double frame = double(looks.whole(0, sleepers - 1));
            if (!looks.chance(60 * away))
                draw_piece(frame, std::round(x), y + (away > 0.5 ? double(looks.whole(-1, 1)) : 0));
        }
        for (double x = left + bare; x < right - bare; x += piece)
            draw_piece(double(sleepers + looks.whole(0, 1)), std::round(x), y);
    });
}
