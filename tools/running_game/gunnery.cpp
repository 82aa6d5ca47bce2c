/*
 * Puts weapons and armor straight into the player's item list, without any screen, and sets up
 * dummies to shoot at. Each change to the list is followed by player_init_load_items(), so that
 * the player's equipment is loaded from the new contents.
 */
#include "gunnery.h"

#include "inventory/inventory.h"
#include "items/armed_weapon.h"
#include "npc/actors/npc_setup.h"
#include "player/equipment.h"

namespace {

loot equip(item_id item, key slot)
{
    // The old stack goes first, or the slot would be held by two.
    if (const loot before = inventory_find_loot(slot))
        inventory_forget_stack(before);
    const loot stack = class_loot(item, 1, 0, 0, 0, slot);
    inventory_get_items()->push(stack.data());
    player_init_load_items();
    return stack;
}

}

loot arm_player(item_id weapon, int slot, item_id ammo)
{
    // Any number but 1 means the second slot.
    const loot stack = equip(weapon, slot == 1 ? placement::weapon_1 : placement::weapon_2);
    if (item_exists(ammo))
        stack.set(loot_key::ammo_id, value_of(ammo));
    stack.set_ammo_quantity(item_weapon_get_modded_magazine_size(weapon, stack.mods()));
    return stack;
}

loot dress_player(item_id armor) { return equip(armor, placement::armor); }

void empty_inventory()
{
    inventory_get_items()->items.clear();
    player_init_load_items();
}

npc& put_target(point place, item_id armor)
{
    npc& target = create_as<npc>(kind_by_name("dummy_bunker"), place);
    npc_setup(target, "dummy_bunker");
    // Set after npc_setup(), so that the setup can't overwrite them. damage_taken() counts down
    // from the same target_hp.
    target.state = npc_state::dummy;
    target.armor_id = armor;
    target.hp = target_hp;
    target.hp_set = true;
    return target;
}
