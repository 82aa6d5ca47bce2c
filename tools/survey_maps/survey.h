#pragma once
// Builds maps in the running game and looks at them as a whole.

#include "running_game.h"
#include "world/location.h"
#include "worldgen/map_generator.h"

#include <cstdint>
#include <string>
#include <vector>

constexpr area_id all_maps[] = {area_id::forest, area_id::makeshift_camp, area_id::industrial_area, area_id::swamp, area_id::mall,
    area_id::city, area_id::power_plant, area_id::prologue};

constexpr int state_before_culling = 18;  // the map is complete, and everything on it is awake

// A new game, in the hub.
class map_survey : public running_game {
public:
    explicit map_survey(display_mode display = display_mode::recorded);

    // Turns in so many quests of the database, and takes the next few into the log. The story can't be turned back.
    void tell_story(int quests_turned_in);
    void cover_with_snow(double share);                // every map that is built from now on
    void leave_for(area_id area, std::uint32_t seed);  // from anywhere; returns with the generator in state 0
    map_generator& build(area_id area, std::uint32_t seed, int state = state_before_culling);
    map_generator& build_until(int state);
    void go_in();  // until the map is playable
};

// Lists the faults of a map, a line each: an exit, entrance, container or quest thing that can't be walked to, an entrance
// without a way back, a door without a key, somebody inside a wall, in water, fire or gas, a gap into the void.
std::vector<std::string> map_faults(const map_generator& map);

// A hash of the grids and of everything that stands still on the map.
std::uint64_t map_fingerprint(const map_generator& map);
