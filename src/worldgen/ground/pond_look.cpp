/*
 * Picks the look that ponds are painted with, by the area of the raid's map. The looks are built
 * once, on the first call, and the caller gets a reference that stays valid. Fields that a look
 * doesn't name keep their defaults from the header.
 */
#include "worldgen/ground/pond_look.h"

#include "worldgen/map_generator.h"

namespace {

// No rim is set, which gives these ponds their moving water. The frames far out count from
// `first`, so the harbour's 2 and 4 mean frames 2 to 5.
pond_look wild(std::uint32_t first, std::uint32_t kinds, sprite_id stain = no_sprite)
{
    return {.murk = "s_pool_deep",
        .deep = "s_pool_deeper",
        .deepest = "s_pool_deepest",
        .stain = stain,
        .edge = "s_pool_edge",
        .gravel = "s_pool_gravel",
        .water_plants = "s_pond_reeds",
        .bare_of_plants = 0.05,
        .far_out = "s_pond_far_out",
        .first = first,
        .kinds = kinds,
        .room = 3};
}

}

const pond_look& look_of_ponds()
{
    static const pond_look woods = wild(0, 4), harbour = wild(2, 4, "s_bog_rim");
    static const pond_look swamp{.murk = "s_bog_water",
        .deep = "s_bog_deeper",
        .deepest = "s_bog_deeper",
        .darkest = rgb(168, 186, 206),
        .rim = "s_bog_rim",
        .lily_fields = 40,
        .reedy = 85,
        .bare = 16,
        .water_plants = "s_pond_irises",
        .islets = 70,
        .far_out = "s_bog_village",
        .kinds = 3};
    static const pond_look plant{.murk = "s_bog_water",
        .deep = "s_bog_deeper",
        .deepest = "s_bog_deeper",
        .darkest = rgb(140, 176, 206),
        .rim = "s_bog_rim",
        .leaves = rgb(214, 150, 236),
        .far_out = "s_pond_far_out",
        .first = 6,
        .kinds = 2};
    // Without a raid map, the look of the woods stands in.
    const map_generator* map = raid_map();
    if (!map)
        return woods;
    switch (map->area) {
    case area_id::swamp: return swamp;
    case area_id::power_plant: return plant;
    case area_id::industrial_area: return harbour;
    default: return woods;
    }
}
