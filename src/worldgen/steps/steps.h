#pragma once
// The steps that build a map, in the order in which the generator runs them, three frames apart. What a step draws from the
// random source, and in which order, is part of the map that a seed gives.

#include "worldgen/map_generator.h"

class npc;

namespace worldgen {

void terrain_floor(map_generator& map);                        // terrain.cpp: open ground and rock, the fixed layouts
void terrain_railroad_strada(map_generator& map);              // ways.cpp
void terrain_floor2(map_generator& map);                       // terrain.cpp: patches of bare earth
void autotiling_road_railroad(map_generator& map);             // ways.cpp
void fermata_treno(map_generator& map);                        // ways.cpp: the train's stop
void dalla_griglia_map_alla_griglia_tile(map_generator& map);  // walls.cpp: open ground becomes walkable cells
void terrain_water(map_generator& map);                        // water.cpp
void autotiling_terrain(map_generator& map);                   // walls.cpp
void create_solid(map_generator& map);                         // walls.cpp
void place_building(map_generator& map);                       // buildings.cpp
void place_map_obj(map_generator& map);                        // scatter.cpp: dens and anomalies
void place_decoration(map_generator& map);                     // scatter.cpp: stashes, snow and scenery
void aggiustamenti(map_generator& map);                        // settling.cpp: shores, interiors, rabbits and exits
void place_quest_items(map_generator& map);                    // settling.cpp
void place_grass(map_generator& map);                          // settling.cpp
void finish(map_generator& map);                               // settling.cpp: the air drop's place, train and camera
void dynamic_npc(map_generator& map);                          // population.cpp: travelling groups
void dynamic_npc_path(map_generator& map);                     // population.cpp: the roster; everybody wakes up
void finish_2(map_generator& map);                             // settling.cpp: mods hear of the map

// Pieces of those steps.
void autotiling_water(map_generator& map);
void create_shore_colliders(const map_generator& map);
void place_interiors(const map_generator& map);
bool place_extraction_points(map_generator& map);  // false when the map was given up
void place_quest_objectives(map_generator& map);
void choose_looks_of_ways(const map_generator& map);  // way_looks.cpp: what streets and rails show
void place_bosses_and_waves(const map_generator& map);
void find_room_to_stand(npc& who);  // out of walls, water, fire, gas and others; also for those who come during the raid
void wake_parked_npcs();            // those that were created while the map was not playable yet

// The fixed rectangles of this map in which nothing is built or spawned from that step on.
enum class exclusion_step { terrain = 1, buildings = 2, decoration = 4, groups = 8 };
void prevent_spawn(map_generator& map, exclusion_step step);

}
