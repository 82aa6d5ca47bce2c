/*
 * Keeps count, over several calls of take, of the free cells and of the units that open stacks
 * still accept. A failed take gives back none of the places it has claimed, so later answers from
 * the same object build on them.
 */
#include "inventory/room_for_items.h"

#include "core/find.h"
#include "inventory/placements.h"
#include "items/item_getters.h"

#include <algorithm>

// The inventory is kept by reference and read again for each new item, so it must outlive this
// object and stay unchanged.
room_for_items::room_for_items(const array& inventory, bool cooked)
    : inventory_(inventory), cooked_(cooked), grid_(inventory_columns, inventory_rows)
{
    grid_.PlaceFromInventoryLootArray(inventory, placement::grid);
}

bool room_for_items::take(item_id item, double quantity)
{
    double& room = room_on_stacks(item);
    // With a maximum of 60, room for 10 and 100 to add, two new places raise the room to 130, and
    // 30 remain for the next call.
    for (; room < quantity; room += item_get_stack_max(item)) {
        const auto place = grid_.TryPlace(item);
        if (!place)
            return false;
        grid_.Place(*place, item);
    }
    room -= quantity;
    return true;
}

double& room_for_items::room_on_stacks(item_id item)
{
    // The remembered number already lacks what earlier calls took; counting the inventory again
    // would promise that room twice.
    if (room* known = find_in(rooms_, item, &room::item))
        return known->units;
    double units = 0;
    for (const value& v : inventory_.items)
        if (const loot stack(v);
            loot_stacks_with(stack, item, cooked_) && stack.quantity() > 0 && inventory_position_takes_more(stack.placement()))
            units += std::max(item_get_stack_max(item) - stack.quantity(), 0.0);
    return rooms_.emplace_back(item, units).units;
}
