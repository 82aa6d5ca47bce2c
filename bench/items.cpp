// The game data as it lies in content/, and the room that stacks find in containers.

#include "core/log.h"
#include "core/random.h"
#include "engine/graphics/sprites.h"
#include "game/folders.h"
#include "items/armed_weapon.h"
#include "items/item_definitions.h"
#include "items/item_lookups.h"
#include "items/loot_grid.h"
#include "measure.h"
#include "world/gamedata.h"

namespace {

// As containers are filled at the start of a raid: stacks at random, each where it fits.
void fill_grids(int grids)
{
    constexpr int columns = 8, rows = 11, tries = 30;
    for (int i = 0; i < grids; ++i) {
        class_loot_grid grid(columns, rows);
        for (int n = 0; n < tries; ++n)
            loot_grid_put(grid, class_loot(*game_random().pick(item_ids()), 1));
    }
}

// What every shot asks, of as many weapons as fight at once.
double ask_for_stats(const std::vector<loot>& weapons, int times)
{
    double sum = 0;
    for (int i = 0; i < times; ++i) {
        const loot& weapon = weapons[i % weapons.size()];
        sum += item_weapon_get_modded_stats(weapon.item(), weapon.mods()).recoil;
    }
    return sum;
}

std::vector<loot> all_weapons()
{
    std::vector<loot> weapons;
    for (const key weapon : item_all_weapon_array())
        weapons.push_back(class_loot(weapon, 1));
    return weapons;
}

}

int main()
{
    begin_benchmark();
    load_sprites();
    register_gamedata_usages();
    gamedata_register({.name = "languages"});  // which one is spoken is a setting, and nobody plays here
    print_figure("items.load", median_milliseconds(gamedata_initialize_and_load), "ms for the whole game data");
    print_figure("items.grids", median_milliseconds([] { fill_grids(200); }), "ms to fill 200 containers");
    constexpr int shots = 100'000;
    const std::vector<loot> weapons = all_weapons();
    print_figure(
        "items.stats", median_milliseconds([&] { ask_for_stats(weapons, shots); }) * 1e6 / shots, "ns for those of a weapon");
}
