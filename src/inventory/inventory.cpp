#include "inventory/inventory.h"

#include "core/log.h"

bool inventory_check_for_space(item_id, double)
{
    NOT_BUILT("the player's inventory");
    return true;
}

bool inventory_add_item(item_id, double, double)
{
    NOT_BUILT("the player's inventory");
    return false;
}

bool inventory_and_stash_remove_item(item_id, double)
{
    NOT_BUILT("the player's inventory");
    return false;
}

void inventory_check_weight() { NOT_BUILT("carried weight"); }
void inventory_screen_forget(const loot&) { NOT_BUILT("the inventory screen"); }

bool loot_action_unload_now(const loot&, bool)
{
    NOT_BUILT("unloading of weapons");
    return true;
}
