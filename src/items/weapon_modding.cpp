#include "items/weapon_modding.h"

#include "core/find.h"
#include "foundation/player_messages.h"
#include "inventory/inventory.h"
#include "inventory/loot_actions.h"
#include "inventory/room_for_items.h"
#include "items/attachments.h"
#include "items/mod_container.h"
#include "items/weapons.h"
#include "mods/held_events.h"
#include "world/debug_mode.h"

#include <algorithm>

namespace {

using mounts::barrel, mounts::brake, mounts::handguard;
const key magazine("magazine");
const key points[] = {key("att_1"), key("att_2"), key("att_3"), key("att_4")};

bool is_point(key position) { return contains(points, position); }

bool holds(const loot& weapon, key position) { return loot_mod_cont_exists(weapon.mods(), position); }

bool refuse(const char* reason)
{
    tell_player(reason);
    return false;
}

// The attachments on a handguard have to be removed before the handguard itself.
bool handguard_is_free(const loot& weapon)
{
    const bool taken = std::any_of(std::begin(points), std::end(points), [&](key point) { return holds(weapon, point); });
    return !taken || refuse("You have to uninstall the attachments on the handguard");
}

// Returns the inventory without one unit of the attachment to mount, whose place is then free for the old one.
ref<array> inventory_without(item_id mounted)
{
    const value stacks = deep_copy(inventory_get_items());
    for (const value& v : stacks.as_array()->items)
        if (const loot stack(v); stack.item() == mounted && stack.quantity() > 0) {
            stack.set_quantity(stack.quantity() - 1);
            break;
        }
    return ref<array>(stacks.as_array());
}

bool has_room(const array& inventory, item_id item)
{
    return room_for_items(inventory).take(item, 1) || refuse("Not enough inventory space!");
}

// The rounds in the weapon and the magazine that comes off need room at the same time.
bool rounds_have_room(const array& inventory, const loot& weapon, item_id old_magazine)
{
    room_for_items room(inventory);
    if (weapon.ammo_quantity() > 0 && !room.take(weapon.ammo_id(), weapon.ammo_quantity()))
        return refuse("Not enough inventory space to unload this weapon");
    return !item_exists(old_magazine) || room.take(old_magazine, 1) || refuse("Not enough inventory space!");
}

}

bool loot_weapon_mod_add(const loot& weapon, const loot& attachment, key position)
{
    if (!weapon || !attachment || !position || !weapon.mods())
        return false;
    if (position == handguard && !handguard_is_free(weapon))
        return false;
    const item_id mounted = attachment.item(), old = loot_mod_cont_get(weapon.mods(), position);
    if (!item_mod_fits_position(mounted, position))
        return false;
    const ref<array> others = inventory_without(mounted);
    if ((item_exists(old) && !has_room(*others, old)) || (position == magazine && !rounds_have_room(*others, weapon, old)))
        return false;
    const held_mod_events events;  // held back until the attachment is on the weapon
    // The list that was clicked may be older than the inventory.
    if (!inventory_and_stash_remove_item(mounted, 1) && !general_debug())
        return false;
    if (position == magazine)
        loot_action_unload_now(weapon, true);
    loot_mod_cont_set(*weapon.mods(), position, mounted);
    if (item_exists(old))
        inventory_add_item(old, 1);
    return true;
}

bool loot_weapon_mod_remove(const loot& weapon, key position)
{
    if (!weapon || !position || !holds(weapon, position))
        return false;
    if (position == barrel && holds(weapon, brake))
        return refuse("You have to uninstall the muzzle flash");
    if (position == barrel && holds(weapon, handguard))
        return refuse("You have to uninstall the handguard");
    if (position == handguard && !handguard_is_free(weapon))
        return false;
    const item_id mounted = loot_mod_cont_get(weapon.mods(), position);
    const ref<array> inventory = inventory_get_items();
    if (!general_debug() && !has_room(*inventory, mounted))
        return false;
    if (position == magazine
        && !(rounds_have_room(*inventory, weapon, general_debug() ? no_item : mounted) && loot_action_unload_now(weapon, true)))
        return false;
    loot_mod_cont_delete(*weapon.mods(), position);
    if (!general_debug())
        inventory_add_item(mounted, 1);
    return true;
}

void loot_weapon_mod_attach(const loot& weapon, item_id attachment, key position)
{
    if (const ref<record> mods = weapon.mods())
        loot_mod_cont_set(*mods, position, attachment);
}

bool loot_weapon_get_position_moddable(const loot& weapon, key position)
{
    if ((position == handguard || position == brake) && item_weapon_pos_get_moddable(weapon.item(), barrel)
        && !holds(weapon, barrel))
        return false;
    if (is_point(position) && item_mod_handguard_pos_exists(loot_mod_cont_get(weapon.mods(), handguard), position))
        return true;
    // The place may have vanished with a mod, or with its handguard. An attachment that is still there can be taken off.
    return item_weapon_pos_get_moddable(weapon.item(), position) || holds(weapon, position);
}
