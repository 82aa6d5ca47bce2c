/*
 * Gathers the pieces that show crystals and goes through them from the tallest down: one that
 * finds its place free keeps them, one too close to an earlier one gets a bare frame.
 */
#include "worldgen/ground/places/rare_crystals.h"

#include "world/families.h"
#include "worldgen/ground/places/apart.h"
#include "worldgen/ground/wild/scenery_looks.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <vector>

void thin_out_crystals(const map_generator& map)
{
    if (map.area == area_id::power_plant)
        return;
    std::vector<instance*> stones;
    for (instance& piece : each(family::decor_parent, who::asleep_too))
        if (has_crystals(piece.sprite(), int(piece.frame)))
            stones.push_back(&piece);
    // Without this order, a small stone could take the place of a large one nearby.
    std::ranges::stable_sort(stones, std::greater(), [](const instance* stone) { return sprite_info(stone->sprite()).height; });
    std::vector<point> shining;
    for (instance* stone : stones)
        if (!takes_place_apart(shining, stone->position(), {380, 240}))
            stone->frame = bare_picture(int(stone->frame));
}
