// The functions about the items that the player owns.

#include "foundation/save_database.h"
#include "inventory/inventory.h"
#include "inventory/stash_pages.h"
#include "items/item_definitions.h"
#include "mods/api/mod_api.h"
#include "world/location.h"

namespace {

// False in the menu, where the save slot may not have been adapted yet to the items that the mods have loaded.
bool game_is_played() { return !is_in_menu() && db_is_loaded("chest"); }

// One body serves five entries of the table. Question is the function of the inventory or stash
// that gives the answer, and it may return a boolean or a count.
template <auto Question> value ask(const value&, arguments given)
{
    const item_id item = argument(given, 0);
    // The order matters: the item is looked up only once the game is played, and Question runs
    // only for an item that exists. Otherwise the answer is the empty value of Question's own
    // type, false for ask<stash_item_exists> and 0 for ask<stash_get_total_of_item>.
    return game_is_played() && item_exists_in_db(item) ? Question(item) : decltype(Question(item)){};
}

// It stands apart from ask because it takes a quantity as well.
value has_space(const value&, arguments given)
{
    const item_id item = argument(given, 0);
    // The 1 is the quantity when the script leaves it out. An unknown item gives false, however
    // much room there is.
    return game_is_played() && item_exists_in_db(item) && inventory_check_for_space(item, argument(given, 1).number(1));
}

// clang-format off
constexpr mod_function inventory_functions[] = {
    {"InventoryItemExists(id)", "True when the player carries or wears the item. What containers hold doesn't count.", ask<inventory_item_exists>},
    {"InventoryItemCount(id)", "How many units the player carries or wears, with those in containers.", ask<inventory_get_total_of_item>},
    {"StashItemExists(id)", "True when the item lies on an unlocked page of the stash. What containers hold doesn't count.", ask<stash_item_exists>},
    {"StashItemCount(id)", "How many units the unlocked pages of the stash hold, with those in containers.", ask<stash_get_total_of_item>},
    {"InventoryAndStashItemCount(id)", "Both counts together.", ask<inventory_and_stash_get_total_of_item>},
    {"InventoryHasSpace(id, quantity = 1)", "Whether that many more units would fit into the inventory, on its stacks and in free cells.", has_space},
};
// clang-format on

}

extern constexpr mod_api_family inventory_api{"Inventory and stash",
    "These only read. For an unknown item, in the menu and in the init script they answer false or 0.", inventory_functions};
