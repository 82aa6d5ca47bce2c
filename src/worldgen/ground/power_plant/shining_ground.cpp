/*
 * Gathers the lights of the ground in an area, one for each point that its sources return. Pools
 * come first and have their tint looked up place by place, while the other sources take scale,
 * strength and tint from their row in a table.
 */
#include "worldgen/ground/power_plant/shining_ground.h"

#include "worldgen/ground/power_plant/ash_marks.h"
#include "worldgen/ground/power_plant/ash_sweeps.h"
#include "worldgen/ground/power_plant/crystal_pools.h"
#include "worldgen/ground/power_plant/plant_yards.h"
#include "worldgen/ground/power_plant/wastelands.h"
#include "worldgen/ground/power_plant/wet_roads.h"

namespace {

// All places of one source look alike. Another such source needs only a row in `sources`.
struct source_of_light {
    std::vector<point> (*places_in)(const rectangle& area);
    double scale, strength;
    colour tint;
};

constexpr colour violet = rgb(190, 90, 255);
constexpr source_of_light sources[] = {
    {shining_marks_in, 1.8, 0.6, rgb(200, 90, 255)},
    {mushroom_rings_in, 1.8, 0.55, rgb(60, 200, 180)},
    {shining_faults_in, 0.8, 0.3, violet},
    {shining_veins_in, 1, 0.5, violet},
    {shining_gutters_in, 0.6, 0.4, violet},
    {shining_brine_in, 1, 0.16, rgb(50, 130, 200)},
    {springs_in_yards, 1.8, 0.6, rgb(40, 170, 170)},
    {hot_lids_in, 1.7, 0.5, rgb(255, 104, 56)},
};

}

std::vector<shining_place> shining_ground_in(const rectangle& area)
{
    std::vector<shining_place> shining;
    // Pools shine twice: small and faint at their glows, wider and stronger at their hearts.
    for (const point place : glows_of_pools_in(area))
        shining.push_back({place, 0.8, 0.13, light_of_pool_at(place)});
    for (const point place : hearts_of_pools_in(area))
        shining.push_back({place, 1.5, 0.45, light_of_pool_at(place)});
    for (const source_of_light& source : sources)
        for (const point place : source.places_in(area))
            shining.push_back({place, source.scale, source.strength, source.tint});
    return shining;
}
