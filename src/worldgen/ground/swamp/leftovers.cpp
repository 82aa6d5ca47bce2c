/*
 * Goes once through the swamp's decor and gives pieces with these pictures a kind by their frame.
 * The choice is greedy: a piece is compared with the final kinds of those handled before it, and
 * its own result is then added for the later ones. Pieces that come early therefore influence the
 * rest, but not the other way round.
 */
#include "worldgen/ground/swamp/leftovers.h"

#include "core/find.h"
#include "engine/space/masks.h"
#include "world/families.h"
#include "worldgen/ground/places/apart.h"
#include "worldgen/map_generator.h"
#include "worldgen/steps/cells.h"

#include <array>
#include <vector>

using namespace worldgen;

void tell_leftovers_apart(const map_generator& map)
{
    constexpr int kinds = 11, in_water = 5;  // the first kinds also stand in water
    static const std::array<sprite_id, 2> pictures{"s_bog_shack_big", "s_bog_shack_small"};
    constexpr double alone = 0.9;  // in views; so far from its like, a piece keeps the kind that it has drawn
    if (map.area != area_id::swamp)
        return;
    struct leftover {
        point place;
        int kind;
    };
    std::vector<leftover> chosen;
    for (instance& piece : each(family::decor_parent, who::asleep_too)) {
        // The frame is used as the kind, so a picture with another count of frames is left as it
        // is.
        if (!contains(pictures, piece.sprite()) || sprite_info(piece.sprite()).frames != kinds)
            continue;
        const rectangle area = picture_area(piece);
        const point place{(area.left + area.right) / 2, area.bottom};
        // Right and bottom lie just past the picture, so one pixel less gives the cells under its
        // two lower corners.
        const cell left = cell_at({area.left, area.bottom - 1}), right = cell_at({area.right - 1, area.bottom - 1});
        const bool is_wet = map.is_water(left) || map.is_water(right);
        distances_to_kinds away(kinds);
        for (const leftover& other : chosen)
            away.add(other.kind, views_between(place, other.place));
        const int drawn = int(piece.frame) % kinds;
        const int kind = away.to(drawn) > alone ? drawn : away.farthest(is_wet ? in_water : kinds);
        piece.frame = kind;
        chosen.push_back({place, kind});
    }
}
