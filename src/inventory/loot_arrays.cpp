/*
 * Counts, values, fills and tidies lists of stacks by wrapping each entry in a loot. The count of
 * an item and the test for its presence go through loot_get_units_left, so a unit in the hands
 * adds nothing there.
 */
#include "inventory/loot_arrays.h"

#include "inventory/placements.h"
#include "inventory/prices.h"
#include "items/item_getters.h"

#include <algorithm>

bool loot_holds_item(const loot& container, item_id item)
{
    // The category is tested first, so only containers are asked for the item that they hold.
    return item_fits_category(container.item(), "container") && item_container_get_item_id(container.item()) == item;
}

double loot_get_units_left(const loot& stack)
{
    return stack.placement() == placement::hands ? 0 : std::max(stack.quantity(), 0.0);
}

double loot_fill(const loot& stack, double units)
{
    // With a maximum of 60, 50 on the stack and 25 units to add, 10 fit and 15 are returned. An
    // overfull stack takes 0. The units must not be negative, because clamp needs its upper bound
    // at or above 0.
    const double room = std::clamp(item_get_stack_max(stack.item()) - stack.quantity(), 0.0, units);
    stack.set_quantity(stack.quantity() + room);
    return units - room;
}

double loot_array_get_total_of_item(const array& stacks, item_id item)
{
    double total = 0;
    for (const value& v : stacks.items) {
        const loot stack(v);
        if (stack.item() == item)
            total += loot_get_units_left(stack);
        else if (loot_holds_item(stack, item))
            total += stack.container_amount();
    }
    return total;
}

double loot_array_get_total_value(const array& stacks)
{
    double total = 0;
    for (const value& v : stacks.items)
        total += loot_get_value(loot(v));
    return total;
}

bool loot_array_item_exists(const array& stacks, item_id item)
{
    return std::ranges::any_of(
        stacks.items, [&](const value& v) { return loot(v).item() == item && loot_get_units_left(loot(v)) > 0; });
}

bool loot_array_clean_up_empty_items(array& stacks)
{
    // Erasing moves later entries forward, so indices into the list don't survive a call that
    // returns true.
    return std::erase_if(stacks.items, [](const value& v) { return loot(v).quantity() <= 0; }) > 0;
}
