/*
 * Saves what is still usable from weapons whose item no longer exists. One pass over inventory and
 * stash collects known attachments and rounds as new stacks, without touching the weapons; a
 * second call stores the stacks. The caller holds them in between, so that the weapons can be
 * removed meanwhile.
 */
#include "game/saves/weapon_parts.h"

#include "core/log.h"
#include "inventory/inventory.h"
#include "inventory/stash_pages.h"
#include "items/attachments.h"
#include "items/loot_grid.h"
#include "items/mod_container.h"
#include "items/weapons.h"

#include <algorithm>

namespace {

void add_stacks(std::vector<loot>& parts, item_id item, int units)
{
    const int full = item_get_stack_max(item);
    // With a maximum of 30, 70 rounds become stacks of 30, 30 and 10. A count of zero or less adds
    // nothing.
    for (; units > 0; units -= full) {
        parts.push_back(class_loot(item, std::min(units, full)));
        loot_set_from_chest(parts.back(), true, 100, false);
    }
}

void take_apart(const loot& weapon, std::vector<loot>& parts)
{
    for (const key position : mod_positions())
        if (const item_id mounted = loot_mod_cont_get(weapon.mods(), position); item_is_known_as(mounted, "w_mod"))
            add_stacks(parts, mounted, 1);
    if (item_is_known_as(weapon.ammo_id(), "ammo"))
        add_stacks(parts, weapon.ammo_id(), std::min(value(weapon.ammo_quantity()).whole(), most_in_weapon));
}

bool put_into_inventory(const loot& part)
{
    // The grid is built anew for each part, so parts that were pushed earlier already take up
    // their cells.
    const ref<array> carried = inventory_get_items();
    class_loot_grid grid(inventory_columns, inventory_rows);
    grid.PlaceFromInventoryLootArray(*carried, placement::grid);
    if (!loot_grid_put(grid, part))
        return false;
    part.set_placement(placement::grid);
    carried->push(part.data());
    return true;
}

}

std::vector<loot> parts_of_unknown_weapons()
{
    std::vector<loot> parts;
    const auto search = [&](const ref<array>& stacks, std::string_view = {}) {
        for (const value& stored : stacks->items)
            if (const loot stack(stored); stack && !item_exists_in_db(stack.item()))
                take_apart(stack, parts);
    };
    search(inventory_get_items());
    for_each_stash_page(search);
    return parts;
}

void stow_parts(const std::vector<loot>& parts)
{
    for (const loot& part : parts) {
        trace("Keeping ", part.quantity(), " of \"", part.item(), "\" from an unknown weapon");
        if (!stash_put(part) && !put_into_inventory(part))
            stash_squeeze_in(part);
    }
}
