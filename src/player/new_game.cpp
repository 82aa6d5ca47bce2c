/*
 * Writes the items, seasonal gifts, skills, money and base that a new game starts from. Items are
 * gathered in a starting_grid, which gives them places, and then stored as one list. The items and
 * the money both look up the chosen loadout, so its id must be stored before either is set up;
 * otherwise both fall back to the first loadout.
 */
#include "player/new_game.h"

#include "core/log.h"
#include "foundation/save_database.h"
#include "inventory/inventory_target.h"
#include "inventory/loadouts.h"
#include "inventory/placements.h"
#include "items/item_definitions.h"
#include "items/loot_grid.h"
#include "progression/hub_base.h"
#include "progression/skills.h"

namespace {

constexpr const char* first_loadout = "equipment_1";

struct event_item {
    const char *flag, *item;
    int count;
};
// clang-format off
constexpr event_item event_items[] = {
    {"santa ak", "santa_ak", 1},
    {"santa armor", "armor_natale", 1},
    {"santa backpack", "backpack_santa", 1},
    {"santa grenade", "grenade_christmas", 5},
};
// clang-format on

key chosen_loadout() { return item_id(db_read_ext(inventory_target_db(), "loadout", "id", first_loadout)); }

// Collects the starting items and finds a place in the grid for each. They count as the player's own.
class starting_grid {
public:
    void put(const loot& stack, key where)
    {
        loot_set_from_chest(stack, true, 100, true);
        stack.set_placement(where);
        // A stack that finds no room is left out of the list and only logged, so the player
        // doesn't get it.
        if (loot_grid_put(grid_, stack))
            stacks->push(stack.data());
        else
            trace("No room for ", stack.quantity(), " of ", stack.item(), " in ", where);
    }

    const ref<array> stacks = make_ref<array>();

private:
    class_loot_grid grid_{inventory_columns, inventory_rows};
};

void store(const std::string& database, const char* section, const char* name, const value& content)
{
    db_open(database);
    db_write(section, name, content);
    db_close();
}

}

void player_init_new_game_items()
{
    starting_grid grid;
    bool wears_backpack = false;
    for (const loot& stack : loadout_make_stacks(chosen_loadout())) {
        // Only the first backpack is worn, and it takes no room in the grid. A second one is
        // packed like any other item.
        if (wears_backpack || !item_fits_category(stack.item(), "backpack")) {
            grid.put(stack, placement::grid);
            continue;
        }
        wears_backpack = true;
        stack.set_placement(placement::backpack);
        grid.stacks->push(stack.data());
    }
    store(inventory_target_db(), "Inventory", "items", grid.stacks);
}

void player_init_event_items()
{
    starting_grid grid;
    for (const event_item& row : event_items)
        if (db_read_ext("shared settings", "Christmas event items", row.flag, false).truthy())
            for (int i = 0; i < row.count; ++i)
                grid.put(class_loot(row.item, 1), placement::other_side);
    // Without a gift nothing is written, and the stash page keeps what it holds.
    if (grid.stacks->size() > 0)
        store("chest", "chest_0", "items", grid.stacks);
}

void player_init_new_game_skills()
{
    skills_reset();
    store(inventory_target_db(), "stats", "money", loadout_get_starting_money(chosen_loadout()));
}

void player_init_new_game_base() { base_reset(); }
