#pragma once
// Things that the generator scatters over open ground besides scenery: dens, squads and fields of anomalies. Quests and the
// maps of area_table.cpp name the rows by id.

#include <string_view>

struct map_object_def {
    std::string_view place_obj;  // the kind
    int place_radius;            // in cells: of the ground that it takes up, and of an anomaly's field
    int place_amount = 0;        // emitters of a fire or gas field
    int place_crystal_amount = 0;
    int place_chance_spawn_scientist = 0;
};

bool map_object_exists(int id);
const map_object_def& map_object(int id);     // fatal for an id without a row
int map_object_id_of(std::string_view kind);  // of its first row; 0 for a kind that has none
