/*
 * Adds, removes, finds and counts the stacks that the player carries, all on the live list that
 * inventory_get_items() returns. Adding tries the wanted slot, then stacks of the same item, then
 * free grid cells, and passes the rest to inventory_set_aside. Removing runs through a `removal`,
 * which carries the number still wanted from stack to stack and from list to list. Changes are
 * made first, then a save is requested, and mods hear of them last. An open screen has to be told
 * of new and vanished stacks separately.
 */
#include "inventory/inventory.h"

#include "core/find.h"
#include "core/geometry.h"
#include "core/log.h"
#include "engine/world/instance.h"
#include "foundation/player_messages.h"
#include "foundation/save_files.h"
#include "inventory/containers/container.h"
#include "inventory/inventory_screen.h"
#include "inventory/inventory_target.h"
#include "inventory/loot_arrays.h"
#include "inventory/room_for_items.h"
#include "inventory/stash_pages.h"
#include "items/attachments.h"
#include "items/item_getters.h"
#include "mods/mod_events.h"
#include "player/equipment.h"
#include "player/local_player.h"
#include "world/location.h"

#include <algorithm>

namespace {

// On a raid this does nothing, so the callers needn't ask where the player is.
void save_soon(const char* database)
{
    if (is_in_hub())
        db_force_save_soft(database);
}

// A change of equipment. Mods are told when everything lies in its place, because their handlers may look into the inventory.
struct slot_change {
    // A change with no_item as `before` means that the slot was filled, one with no_item as
    // `after` that it was emptied.
    key where;
    item_id before, after;

    void tell() const { mods_perform_event("equipment_changed", player_get_local(), where, before, after); }
};

// Counts the units that are taken out of one stack after another.
struct removal {
    item_id item;
    double left;  // still wanted
    std::vector<slot_change> emptied_slots = {};

    // Takes as many of the units that are `there` as are still wanted, and returns how many.
    double take(double there)
    {
        // With 5 wanted, a stack of 3 gives 3 and leaves 2 wanted, and a following stack of 10
        // gives only those 2. `left` must not be negative, because std::clamp needs a lower bound
        // that isn't above the upper one.
        const double taken = std::clamp(there, 0.0, left);
        left -= taken;
        return taken;
    }
    bool take_units(const loot& stack)
    {
        const double taken = take(loot_get_units_left(stack));
        if (taken <= 0)
            return false;
        stack.set_quantity(stack.quantity() - taken);
        // Only a slot that runs empty is a change of equipment; a stack that keeps some units
        // isn't. The change is noted and not told yet, as more stacks may follow.
        if (stack.quantity() <= 0 && inventory_position_is_equipment(stack.placement()))
            emptied_slots.push_back({stack.placement(), item, no_item});
        return true;
    }
    void tell(double asked) const
    {
        // The body is brought up to date before the handlers run, so they don't meet equipment
        // that is already gone.
        if (!emptied_slots.empty())
            player_init_load_items();  // takes it off the body, which otherwise happens when a screen closes
        for (const slot_change& change : emptied_slots)
            change.tell();
        // Reports what was really removed: 10 asked with 4 still wanted gives 6. Without any
        // removal there is no event.
        if (left < asked)
            mods_perform_event("item_removed", item, asked - left);
    }
};

// Takes units out of stacks and containers, and removes the stacks that are then empty.
void take_everywhere(array& stacks, removal& wanted, const char* database, bool spare_slots = false)
{
    // `wanted` is shared by several lists, so this remembers its state on entry. Only a list that
    // gave something causes a save.
    const double before = wanted.left;
    // Used up stacks are collected and erased after the loop, since erasing inside it would
    // invalidate its iterators.
    std::vector<loot> used_up;
    for (const value& v : stacks.items) {
        const loot stack(v);
        // A spared stack is skipped as a whole, so what it holds as a container isn't touched
        // either.
        if (spare_slots && inventory_position_is_equipment(stack.placement()))
            continue;
        // A stack of the item itself loses units and is noted once it is empty. All others,
        // including one that still has some left, are asked for what they hold inside, and then
        // only container_amount shrinks while the container stays.
        if (stack.item() == wanted.item && wanted.take_units(stack) && stack.quantity() <= 0)
            used_up.push_back(stack);
        else if (loot_holds_item(stack, wanted.item))
            stack.set(loot_key::container_amount, stack.container_amount() - wanted.take(stack.container_amount()));
    }
    std::erase_if(stacks.items, [&](const value& v) { return contains(used_up, loot(v)); });
    std::ranges::for_each(used_up, inventory_screen_forget);
    if (wanted.left < before)
        save_soon(database);
}

// An emptied stack returns to its old place when it is filled again. False when another stack lies there by now.
bool place_is_vacant(const array& stacks, const loot& emptied)
{
    // A slot has room for one stack. The search passes over stacks with quantity 0, so the emptied
    // stack doesn't block itself.
    if (emptied.placement() != placement::grid)
        return inventory_find_loot_index_in_position(stacks, emptied.placement()) < 0;
    class_loot_grid grid(inventory_columns, inventory_rows);
    grid.PlaceFromInventoryLootArray(stacks, placement::grid);
    return grid.is_free_for(emptied);
}

// The three fill functions return the units that found no room.
double fill_stacks(const array& stacks, item_id item, double quantity, bool cooked)
{
    // Stacks that were used up are still in the list and are refilled, too, if their old place is
    // vacant.
    for (const value& v : stacks.items)
        if (const loot stack(v);
            quantity > 0 && loot_stacks_with(stack, item, cooked) && inventory_position_takes_more(stack.placement())) {
            const bool was_emptied = stack.quantity() <= 0;
            if (was_emptied && !place_is_vacant(stacks, stack))
                continue;
            if (was_emptied) {
                // Any old element goes first, because the refilled stack is shown anew below and
                // would otherwise appear twice.
                inventory_screen_forget(stack);
                // The test above also lets negative quantities through, so the refill starts from
                // exactly 0.
                stack.set_quantity(0);
            }
            quantity = loot_fill(stack, quantity);
            if (was_emptied)
                inventory_screen_show(stack);
        }
    return quantity;
}

// Splits the units into new stacks of at most the stack maximum: 130 units with a maximum of 60
// become 60, 60 and 10.
double fill_grid(array& stacks, item_id item, double quantity, double durability, bool cooked)
{
    class_loot_grid grid(inventory_columns, inventory_rows);
    grid.PlaceFromInventoryLootArray(stacks, placement::grid);
    while (quantity > 0) {
        const loot stack = class_loot(item, std::min<double>(quantity, item_get_stack_max(item)), 0, 0, 0, placement::grid);
        // The stack that found no cell is discarded before it reaches the list. Its units are
        // still in `quantity` and so go back to the caller.
        if (!loot_grid_put(grid, stack))
            break;
        loot_set_from_chest(stack, true, durability, cooked);
        stacks.push(stack.data());
        inventory_screen_show(stack);
        quantity -= stack.quantity();
    }
    return quantity;
}

// Another item in the slot is left alone, and the whole quantity is returned. A free slot takes
// everything as one new stack, so nothing is left over.
double fill_slot(array& stacks, key where, item_id item, double quantity, double durability, bool cooked)
{
    // The index is -1 for a free slot, which gives an empty loot and leads on to the new stack.
    if (const loot there(stacks.at(inventory_find_loot_index_in_position(stacks, where))); there)
        return loot_stacks_with(there, item, cooked) ? loot_fill(there, quantity) : quantity;
    const loot stack = class_loot(item, quantity, 0, 0, 0, where);
    loot_set_from_chest(stack, true, durability, cooked);
    stacks.push(stack.data());
    inventory_screen_show(stack);
    return 0;
}

// Durability and the cooked mark are set before the stack is handed on, so that they survive in
// the pile or the stash. The event is sent only for a pile, since units in the stash are not lost.
void set_aside(item_id item, double quantity, double durability, bool cooked)
{
    trace("Failed to place ", quantity, " of ", item);
    const loot stack = class_loot(item, quantity);
    loot_set_from_chest(stack, true, durability, cooked);
    if (const container* const pile = inventory_set_aside(stack))
        mods_perform_event("item_dropped", item, quantity, pile->id());
}

}

// Creates the section and the list when they are missing, so callers needn't test for null. What
// they get is the stored list itself and not a copy: pushing to it or erasing from it changes the
// inventory.
ref<array> inventory_get_items()
{
    static const key section("Inventory"), items("items");
    const ref<record> data = db_get_data(inventory_target_db());
    if (!data->get(section).is_record())
        data->set(section, make_ref<record>());
    record& inventory = *data->get(section).as_record();
    if (!inventory.get(items).is_array())
        inventory.set(items, make_ref<array>());
    return ref<array>(inventory.get(items).as_array());
}

bool inventory_add_item(item_id item, double quantity, double durability, key where, bool cooked)
{
    if (quantity <= 0)
        return true;
    const ref<array> stacks = inventory_get_items();
    const bool suits_slot = inventory_position_takes(where, item_get_category(item));
    // This must be asked before anything is filled, because afterwards the slot is occupied in
    // either case. Topping up a slot is no change of equipment.
    const bool fills_slot = suits_slot && !inventory_find_loot(where);
    double left = quantity;
    if (suits_slot)
        left = fill_slot(*stacks, where, item, left, durability, cooked);
    left = fill_stacks(*stacks, item, left, cooked);
    left = fill_grid(*stacks, item, left, durability, cooked);

    // Some units found room in the inventory itself, so only then is it saved.
    if (left < quantity)
        save_soon("pre_raid");
    if (left > 0)
        set_aside(item, left, durability, cooked);
    // If 50 are added and 20 find no room, this is 30 on a raid but 50 in the hub.
    const double stored = is_in_hub() ? quantity : quantity - left;  // the stash is the player's, too
    if (fills_slot)
        slot_change{where, no_item, item}.tell();
    if (stored > 0)
        mods_perform_event("item_acquired", item, stored);
    return stored > 0;
}

container* inventory_set_aside(const loot& stack)
{
    // The pile can be null. The player is then told nothing, and the caller gets the null.
    if (!is_in_hub()) {
        container* const pile = container_drop_at_feet(stack);
        if (pile)
            tell_player("inventory.full.at_feet");
        return pile;
    }
    // At least 1, or the loop below would never advance for a maximum of 0.
    const double full = std::max<double>(item_get_stack_max(stack.item()), 1);
    // Cuts the stack into parts that are no larger than a full one: 130 with a maximum of 60 gives
    // 60, 60 and 10.
    for (double left = stack.quantity(); left > 0; left -= full) {
        const loot part = loot_duplicate(stack);
        part.set_quantity(std::min(left, full));
        if (!stash_put(part))
            stash_squeeze_in(part);
    }
    tell_player("inventory.full.into_stash");
    return nullptr;
}

// Unlike take_everywhere, this leaves emptied stacks in the list with quantity 0, where
// fill_stacks can refill them.
void inventory_remove_item(item_id item, double quantity)
{
    removal wanted{item, quantity};
    for (const value& v : inventory_get_items()->items)
        if (const loot stack(v); stack.item() == item)
            wanted.take_units(stack);
    if (wanted.left < quantity)
        save_soon("pre_raid");
    wanted.tell(quantity);
}

// Removal isn't undone when there are too few units: the result is then false, but what was found
// is gone.
bool inventory_and_stash_remove_item(item_id item, double quantity, take_from order)
{
    removal wanted{item, quantity};
    take_everywhere(*inventory_get_items(), wanted, "pre_raid", order == take_from::slots_last);
    if (is_in_hub())
        for (const ref<array>& page : stash_get_unlocked_pages())
            take_everywhere(*page, wanted, "chest");
    // The second pass reaches the slots that the first one spared. If 5 are wanted with 2 in the
    // grid, 1 in the stash and 4 in a slot, the slot gives only 2.
    if (order == take_from::slots_last)
        take_everywhere(*inventory_get_items(), wanted, "pre_raid");
    wanted.tell(quantity);
    return wanted.left <= 0;
}

void inventory_clean_up_empty_items()
{
    if (loot_array_clean_up_empty_items(*inventory_get_items()))
        save_soon("pre_raid");
}

void inventory_forget_stack(const loot& stack)
{
    // Nothing is saved if the stack wasn't in the list, but its element is removed from the screen
    // all the same.
    if (std::erase_if(inventory_get_items()->items, [&](const value& v) { return loot(v) == stack; }))
        save_soon("pre_raid");
    inventory_screen_forget(stack);
}

// A stack of 5 becomes one of 4 and the unit, which is a duplicate with its own record. Later
// changes to one don't touch the other.
loot inventory_take_unit(const loot& stack)
{
    const loot unit = loot_duplicate(stack);
    unit.set_quantity(1);
    unit.set_placement({});
    inventory_get_items()->push(unit.data());
    loot_decrement(stack, 1, false);
    return unit;
}

void inventory_put_back_unit(const loot& unit, key where)
{
    // The unit leaves the list before it is added again, so that mods that hear of the addition
    // don't find it twice.
    inventory_forget_stack(unit);
    inventory_add_item(unit.item(), unit.quantity(), unit.durability(), where, unit.created_from_player());
}

double inventory_get_total_of_item(item_id item) { return loot_array_get_total_of_item(*inventory_get_items(), item); }
double inventory_and_stash_get_total_of_item(item_id item)
{
    return inventory_get_total_of_item(item) + stash_get_total_of_item(item);
}

double inventory_get_total_value() { return loot_array_get_total_value(*inventory_get_items()); }
bool inventory_item_exists(item_id item) { return loot_array_item_exists(*inventory_get_items(), item); }

bool inventory_category_exists(std::string_view category)
{
    return std::ranges::any_of(inventory_get_items()->items,
        [&](const value& v) { return loot(v).quantity() > 0 && item_fits_category(loot(v).item(), category); });
}

loot inventory_find_loot(key where)
{
    const ref<array> stacks = inventory_get_items();
    return loot(stacks->at(inventory_find_loot_index_in_position(*stacks, where)));
}

int inventory_find_loot_index_in_position(const array& stacks, key where)
{
    const auto found = std::ranges::find_if(
        stacks.items, [&](const value& v) { return loot(v).placement() == where && loot(v).quantity() > 0; });
    // An empty key never matches, although stacks without a placement exist, such as the units
    // from inventory_take_unit.
    return where && found != stacks.items.end() ? int(found - stacks.items.begin()) : -1;
}

ref<array> inventory_and_stash_get_mod_array(item_id weapon, key position)
{
    const ref<array> found = make_ref<array>();
    const auto count = [&](const array& stacks) {
        for (const value& v : stacks.items) {
            const item_id item = loot(v).item();
            if (loot(v).quantity() <= 0 || !item_mod_fits_weapon(item, weapon) || !item_mod_fits_position(item, position))
                continue;
            // Adds 1 for each further stack, whatever its size. The entries are new stacks, so
            // changing them leaves the inventory as it is.
            if (const value* known = find_in(found->items, item, [](const value& f) { return loot(f).item(); }))
                loot(*known).set_quantity(loot(*known).quantity() + 1);
            else
                found->push(class_loot(item, 1).data());
        }
    };
    count(*inventory_get_items());
    if (is_in_hub())
        for (const ref<array>& page : stash_get_unlocked_pages())
            count(*page);
    return found;
}

bool inventory_check_for_space(item_id item, double quantity)
{
    return room_for_items(*inventory_get_items()).take(item, quantity);
}

bool inventory_check_for_space_for_quest(const value& entries, double factor)
{
    constexpr double most = 999;
    const ref<array> stacks = inventory_get_items();
    // All entries share one room, so each has to fit beside those before it.
    room_for_items room(*stacks);
    const auto fits = [&](const value& entry) {
        // An amount of 3 with the factor 1.5 is 4.5 and counts as 5. An amount of 0 counts as 1,
        // and nothing counts as more than 999.
        return room.take(entry["item"], std::clamp(round_up(entry["amount"].number() * factor), 1.0, most));
    };
    return entries.is_array() ? std::ranges::all_of(entries.as_array()->items, fits) : fits(entries);
}
