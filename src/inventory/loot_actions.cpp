#include "inventory/loot_actions.h"

#include "core/log.h"
#include "foundation/player_messages.h"
#include "inventory/inventory.h"
#include "inventory/inventory_screen.h"

bool loot_action_unload_now(const loot& weapon, bool quiet)
{
    const key ammo = weapon.ammo_id();
    const double rounds = weapon.ammo_quantity();
    inventory_write_to_db();
    if (!ammo) {
        trace("Warning! Trying to unload an item (", weapon.item(), ") not marked as a weapon");
        return true;
    }
    if (rounds <= 0) {
        if (!quiet)
            tell_player("This weapon has no ammo");
        return true;
    }
    if (!inventory_check_for_space(ammo, rounds)) {
        tell_player("Not enough inventory space to unload this weapon");
        return false;
    }
    weapon.set_ammo_quantity(0);
    inventory_add_item(ammo, rounds);
    return true;
}
