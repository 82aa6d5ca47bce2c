/*
 * Creates stacks, gives weapons their load, tells which units may join a stack, takes units off
 * and works out weights. The functions write straight into the record behind the view, so they
 * need a stack that has one. Taking units off follows a fixed order: the quantity drops, mods hear
 * of it, and then the inventory forgets an empty stack.
 */
#include "items/loot.h"

#include "core/log.h"
#include "inventory/carry_weight.h"
#include "inventory/inventory.h"
#include "items/item_definitions.h"
#include "items/mod_container.h"
#include "items/weapons.h"
#include "mods/mod_events.h"
#include "player/local_player.h"
#include "progression/perks.h"

#include <algorithm>

namespace {

// Call it after the quantity was lowered, since a quantity of 0 or less is what tells that an
// equipment position has lost its item. The stack must still have its item and placement, which
// both events read.
void report_removed(const loot& stack, double count)
{
    mods_perform_event("item_removed", stack.item(), count);
    if (stack.quantity() <= 0 && inventory_position_is_equipment(stack.placement()))
        mods_perform_event("equipment_changed", player_get_local(), stack.placement(), stack.item(), no_item);
}

}

void loot::move_to(double x, double y, double rotation) const
{
    set(loot_key::x, x);
    set(loot_key::y, y);
    set(loot_key::rotation, rotation);
}

loot class_loot(item_id item, double quantity, double x, double y, double rotation, key placement, double durability)
{
    // The item is set before the weapon data, which are worked out from the item in the stack.
    const loot stack(make_ref<record>());
    stack.set(loot_key::item, value(item));
    stack.set_quantity(quantity);
    stack.move_to(x, y, rotation);
    stack.set_placement(placement);
    stack.set_durability(durability);
    const key category = item_get_category(item);
    if (category == "weapon")
        loot_add_weapon_data(stack);
    else if (category == "container")
        stack.set(loot_key::container_amount, 0);
    return stack;
}

void loot_add_weapon_data(const loot& stack, const weapon_load& load)
{
    const item_id weapon = stack.item();
    // Only a member that was left out gets the default. One that holds a value of the wrong type
    // is kept, and fails the checks below before anything is written to the stack.
    const value ammo_id = load.ammo_id.value_or(value(item_weapon_get_ammo(weapon))), rounds = load.ammo_quantity.value_or(0);
    if (!ammo_id.is_text())
        trace_error("Ammo ID must be a string (datatype=", type_name(ammo_id), ", value=", ammo_id, ")");
    if (!rounds.is_number())
        trace_error("Ammo quantity must be a number (datatype=", type_name(rounds), ", value=", rounds, ")");
    // A given record goes into the stack itself, not as a copy, so two weapons must not be given
    // the same one.
    ref<record> mods = load.mods;
    if (!mods) {
        mods = loot_mod_cont_create();
        loot_mod_cont_copy_from_default(*mods, weapon);
    }
    stack.set(loot_key::ammo_id, ammo_id);
    stack.set(loot_key::ammo_quantity, rounds);
    stack.set(loot_key::weapon_fire_mode, value_of(load.fire_mode ? load.fire_mode : item_weapon_get_fire_mode(weapon)));
    stack.set(loot_key::jammed, load.jammed);
    stack.set(loot_key::mods, mods);
}

void loot_set_from_chest(const loot& stack, bool seen, double durability, bool created_from_player)
{
    stack.set(loot_key::seen, seen);
    stack.set_durability(durability);
    stack.set(loot_key::created_from_player, created_from_player);
}

bool loot_stacks_with(const loot& stack, item_id item, bool cooked)
{
    // Who made it matters for consumables alone; other items join whatever their flags say.
    return stack.item() == item && (stack.created_from_player() == cooked || !item_fits_category(item, "consumable"));
}

bool loot_stacks_with(const loot& stack, const loot& other)
{
    return loot_stacks_with(stack, other.item(), other.created_from_player());
}

void loot_clear(const loot& stack)
{
    stack.set(loot_key::item, value(no_item));
    stack.set_quantity(0);
}

loot loot_duplicate(const loot& stack) { return loot(deep_copy(stack.data())); }

std::optional<bool> loot_decrement(const loot& stack, double count, bool fire_events)
{
    if (count <= 0)
        return std::nullopt;
    // Mods hear what was really there: taking 5 from a stack of 2 reports 2, though the quantity
    // is -3 until it is set to 0 below.
    const double removed = std::min(count, std::max(stack.quantity(), 0.0));
    stack.set_quantity(stack.quantity() - count);
    if (fire_events && removed > 0)
        report_removed(stack, removed);
    // A container returns before the inventory can forget it, and without the weight check.
    if (item_fits_category(stack.item(), "container"))
        return true;
    if (stack.quantity() <= 0) {
        stack.set_quantity(0);
        inventory_forget_stack(stack);
    }
    inventory_check_weight();
    return stack.quantity() > 0;
}

std::optional<bool> loot_decrement_container_amount(const loot& stack, double count)
{
    if (count <= 0)
        return std::nullopt;
    // Taking 5 from an amount of 3 leaves 0 and returns false. The container itself stays.
    const double left = std::clamp(stack.container_amount() - count, 0.0, most_in_container);
    stack.set(loot_key::container_amount, left);
    return left > 0;
}

// With a perk, armour weighs less while the player wears it.
double loot_get_worn_factor(const loot& stack)
{
    if (stack.placement() != placement::armor || !item_fits_category(stack.item(), "armor") || !skill_hunter_obtained("bigboned"))
        return 1;
    // The reduction is a fraction: 0.25 gives a factor of 0.75.
    return 1 - skills_hunter_data("bigboned", "weight_reduction");
}

bool loot_get_autoscrap(const loot& stack)
{
    const key category = item_get_category(stack.item());
    return category != "weapon" && category != "armor" && category != "w_mod";
}

double item_get_weight(item_id id, const loot& stack)
{
    // The base weight comes from `id` and the worn factor from the stack's own item, so both
    // should name the same item. A container adds a full stack of its content, whatever its
    // amount: content of 0.1 with a `stack_max` of 20 adds 2.
    const double own = item_get_weight(id) * loot_get_worn_factor(stack);
    const item_definition* const content =
        item_fits_category(id, "container") ? item_find(item_container_get_item_id(id)) : nullptr;
    return content ? own + content->basic.weight * content->basic.stack_max : own;
}
