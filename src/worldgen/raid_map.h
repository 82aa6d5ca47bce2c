#pragma once
// Questions that the rest of the game asks about the map of a raid. Outside a raid they have a neutral answer, such as no snow
// and no radiation. The grids themselves are in map_generator.h.

#include "core/geometry.h"

#include <cstdint>

class map_generator;

// The layer that covers the ground of a cell. Templates store these numbers.
enum class floor_kind : std::int8_t {
    none = -1,
    dirt,
    concrete,
    desert_grass,
    no_decor,  // unseen; keeps scattered scenery away
    swamp_dirt,
    grass,
    rail_bed,
    leaves,
    radioactive_dirt,
    forest_grass,
    no_grass,  // unseen; only violet grass grows here
};
constexpr bool is_paved(floor_kind kind) { return kind == floor_kind::concrete || kind == floor_kind::rail_bed; }

map_generator* raid_map();   // null outside a raid; also answers while the game is paused
bool raid_is_playable();     // the map is built and the player has gone in
bool raid_is_being_built();  // whoever asks about the land now would keep a wrong answer for the whole raid

double raid_map_height();   // of the outdoor map, in pixels; 0 outside a raid
bool is_indoors(point at);  // in the band of interiors below the outdoor map
bool view_is_indoors();     // what is drawn now shows interiors alone

floor_kind floor_kind_at(point at);
bool is_water_at(point at);
bool is_snow_at(point at);
double snow_in_view();  // the share of the land that lies under snow; 0 indoors
bool is_road_at(point at);
double radiation_at(point at);

// True for open outdoor ground that nothing blocks, and outside a raid for every position.
bool check_position_free(point at);
