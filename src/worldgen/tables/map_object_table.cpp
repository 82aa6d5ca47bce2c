/*
 * Keeps the scattered objects in one array in which a row's index is its id. A row may therefore
 * be changed in place or added at the end, but one put in between would shift every id after it.
 */
#include "worldgen/tables/map_object_table.h"

#include "core/log.h"

#include <algorithm>

namespace {

// By id.
// clang-format off
constexpr map_object_def map_objects[] = {
    {"tree_special", 12},
    {"radio_tower", 10},
    {"wolf_spawn", 6},
    {"boar_spawn", 7},
    {"spider_burrow", 8},
    {"spine_spawn", 7},                                // 5
    {"ghoul_spawn", 6},
    {"devourer_spawn", 6},
    {"ghoul_spawn", 4},
    {"blink_spawn", 6},
    {"anomaly_fire_generator_small", 1, 3, 0, 0},      // 10
    {"anomaly_fire_generator_medium", 4, 10, 2, 2},
    {"anomaly_fire_generator_big", 10, 60, 4, 20},
    {"anomaly_gas_generator_small", 1, 3, 0, 0},
    {"anomaly_gas_generator_medium", 4, 10, 2, 2},
    {"anomaly_gas_generator_big", 10, 60, 4, 20},      // 15
    {"anomaly_electric_generator", 12},
    {"boss_arman", 6},
    {"spawn_green_army", 6},
    {"spawn_crimson", 6},
};
// clang-format on

}

bool map_object_exists(int id) { return id >= 0 && id < std::ssize(map_objects); }

const map_object_def& map_object(int id)
{
    // The lookup below checks nothing itself, so an id such as -1 or 20 has to end here.
    if (!map_object_exists(id))
        trace_error("There is no map object ", id, ".");
    return map_objects[id];
}

int map_object_id_of(std::string_view kind)
{
    // "ghoul_spawn" has rows 6 and 8 and gives 6. A result of 0 may also mean "tree_special",
    // whose id is 0.
    const auto row = std::ranges::find(map_objects, kind, &map_object_def::place_obj);
    return row != std::end(map_objects) ? static_cast<int>(row - std::begin(map_objects)) : 0;
}
