// The areas that some of the generator's steps keep free: around quest sites, entrances and the prologue's scripted places.

#include "worldgen/steps/cells.h"
#include "worldgen/steps/steps.h"

namespace worldgen {

namespace {

constexpr int terrain = int(exclusion_step::terrain), buildings = int(exclusion_step::buildings),
              decoration = int(exclusion_step::decoration), groups = int(exclusion_step::groups);

struct exclusion {
    area_id area;
    int steps;
    cell_area cells;
    bool forbids_spawning = false;  // nothing is placed there during the raid either
};

// clang-format off
constexpr exclusion exclusions[] = {
    {area_id::swamp, terrain | buildings | decoration, {175, 0, 299, 91}},  // near the crystal
    {area_id::mall, terrain | decoration, {79, 54, 232, 134}},              // near the entrances
    {area_id::mall, terrain | decoration, {239, 61, 246, 66}},              // the way to the bridge
    {area_id::mall, terrain | decoration, {239, 27, 293, 59}},              // the power grid
    {area_id::city, terrain | decoration, {262, 277, 299, 291}},            // the train
    {area_id::city, decoration | groups, {159, 32, 215, 72}},               // the headquarters
    {area_id::city, decoration, {99, 238, 105, 243}},
    {area_id::city, decoration, {269, 238, 276, 245}},
    {area_id::city, decoration, {260, 175, 263, 199}},
    {area_id::city, decoration, {266, 117, 269, 169}},
    {area_id::city, decoration, {232, 137, 267, 139}},
    {area_id::city, decoration, {123, 172, 149, 179}},
    {area_id::city, decoration, {67, 156, 70, 178}},                        // from the park to the school
    {area_id::city, groups, {262, 278, 299, 289}},                          // where the player arrives
    {area_id::industrial_area, buildings, {60, 42, 80, 56}},                // the field laboratory
    {area_id::industrial_area, buildings, {128, 213, 183, 228}},            // the goods siding
    {area_id::industrial_area, buildings, {83, 215, 96, 228}},              // the Corporation's lost bag
    {area_id::industrial_area, decoration, {192, 96, 200, 102}},            // the outpost's building site
    {area_id::industrial_area, decoration, {65, 44, 79, 54}},               // the laboratory's key
    {area_id::industrial_area, buildings | decoration, {190, 71, 257, 138}},  // the port
    {area_id::industrial_area, terrain | decoration, {183, 31, 288, 74}, true},  // Horizon's ship
    {area_id::prologue, terrain | decoration, {44, 99, 58, 112}},
    {area_id::prologue, terrain | decoration, {49, 58, 62, 71}},
    {area_id::prologue, terrain | decoration, {107, 57, 133, 86}},
    {area_id::prologue, terrain | decoration, {81, 176, 105, 199}},
    {area_id::prologue, terrain | decoration, {26, 177, 54, 201}},
};
// clang-format on

}

void prevent_spawn(map_generator& map, exclusion_step step)
{
    // Travelling groups avoid reserved cells, and may start on occupied ones.
    const code mark = step == exclusion_step::groups ? reserved : occupied;
    for (const exclusion& row : exclusions) {
        if (row.area != map.area || !(row.steps & int(step)))
            continue;
        fill(map.grid_building, row.cells, mark);
        if (row.forbids_spawning)
            fill(map.grid_prevent_spawn, row.cells, true);
    }
}

}
