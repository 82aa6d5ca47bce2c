/*
 * Reads the radiation a little below the player's position, where his feet are, and adds to it in
 * cells of 8 px; without a raid map, adding does nothing.
 */
#include "environment/hazards/radiation.h"

#include "player/player.h"
#include "worldgen/map_generator.h"

namespace {

constexpr double cell_size = 8, to_the_feet = 8;
constexpr int widest_disk = 12;  // cells

}

double radiation_get_amount()
{
    const player* who = local_player();
    return who && !map_is(area_id::prologue) ? nearest_whole(radiation_at({who->x(), who->y() + to_the_feet})) : 0;
}

void set_radiation_disk(point centre, double amount, int disks)
{
    map_generator* map = raid_map();
    // For 88 in 3 disks, the radii are 4, 6 and 12 cells: the middle gets 88, the outermost ring
    // about 29.
    for (int disk = disks; map && disk > 0; --disk)
        map->grid_radiation.each_in_disk(cell_of(centre.x, cell_size), cell_of(centre.y, cell_size), widest_disk / disk,
            [&](float& cell) { cell += static_cast<float>(amount / disks); });
}
