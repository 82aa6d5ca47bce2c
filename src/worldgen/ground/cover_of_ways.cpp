/*
 * Chooses what lies over the ways by the area of the map. Each row of the table pairs a list of
 * areas with a function that draws one cover, and draw_layers gets the table, the area and the
 * map. One area can have several rows, so their order matters where covers meet.
 */
#include "worldgen/ground/cover_of_ways.h"

#include "worldgen/ground/land/map_layers.h"
#include "worldgen/ground/places/car_park_edges.h"
#include "worldgen/ground/places/car_park_places.h"
#include "worldgen/ground/power_plant/ash_on_ways.h"
#include "worldgen/ground/power_plant/broken_edges.h"
#include "worldgen/ground/power_plant/wet_roads.h"
#include "worldgen/ground/rain_water.h"
#include "worldgen/ground/town/flesh_veins.h"
#include "worldgen/ground/town/road_spills.h"
#include "worldgen/ground/town/tram_rails.h"
#include "worldgen/ground/ways/leaves_on_roads.h"
#include "worldgen/ground/ways/overgrown_ways.h"
#include "worldgen/ground/wild/glades.h"
#include "worldgen/ground/wild/undergrowth.h"
#include "worldgen/map_generator.h"

void draw_cover_of_ways(const map_generator& map)
{
    using enum area_id;
    // The table is built at the first call and kept for later maps, so its rows hold plain
    // functions and get the map as an argument. An empty list, as for rain water, ties a cover to
    // no area.
    static const std::vector<map_layer<const map_generator&>> layers{
        {{power_plant}, draw_wet_roads},
        {{power_plant}, draw_ash_on_ways},
        {{power_plant}, draw_broken_edges},
        {{industrial_area}, draw_road_spills},
        {{city}, draw_rails_on_streets},
        {{forest}, draw_leaves_on_roads},
        {{makeshift_camp, industrial_area, mall, swamp}, draw_overgrown_ways},
        {{industrial_area}, draw_tongues_of_land},
        {{industrial_area}, draw_litter_on_yards},
        {{industrial_area}, draw_flesh_veins},
        {{mall, power_plant}, draw_car_park_edges},
        {{mall}, draw_car_park_places},
        {{}, draw_rain_water},
    };
    draw_layers(layers, map.area, map);
}
