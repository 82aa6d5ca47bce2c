/*
 * Gathers the inner parts of wide pictures near a view, from scenery and decor alike, when it is
 * constructed. Later questions about a point only go through that list, so pictures that move or
 * appear afterwards don't count.
 */
#include "worldgen/ground/land/behind_houses.h"

#include "engine/space/masks.h"
#include "engine/world/scenery.h"
#include "world/families.h"

#include <algorithm>

ground_behind_houses::ground_behind_houses(const rectangle& view)
{
    constexpr double widest_crown = 80, edge = 12, reach_of_light = 72;
    const rectangle near{
        view.left - reach_of_light, view.top - reach_of_light, view.right + reach_of_light, view.bottom + reach_of_light};
    const auto add = [&](const rectangle& picture) {
        // The edge is taken off each side: a picture from 0 to 100 hides only 12 to 88.
        if (picture.width() > widest_crown && picture.overlaps(near))
            hidden_.push_back({picture.left + edge, picture.top + edge, picture.right - edge, picture.bottom - edge});
    };
    each_scenery_in(near, [&](const scenery_piece& piece) { add(piece.area); });
    for (const instance& piece : each(family::decor_parent, who::asleep_too))
        add(picture_area(piece));
}

bool ground_behind_houses::contains(point place) const
{
    return std::ranges::any_of(hidden_, [&](const rectangle& part) { return part.contains(place); });
}
