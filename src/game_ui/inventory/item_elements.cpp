/*
 * Carries stacks between the lists that own them and the elements of the inventory screen. A stack
 * becomes an element through its "loot" property, and `ui_element_loot` reads it back from there.
 * Adding a stack builds the element first, lets it find its own place in the grid, and then either
 * records the new placement or destroys the element. The last two functions pass the contents of a
 * grid on to a `class_loot_grid`.
 */
#include "game_ui/inventory/item_elements.h"

#include "game_ui/inventory/item.h"
#include "game_ui/inventory/loot_buttons.h"
#include "game_ui/inventory/screen.h"
#include "game_ui/widgets/look.h"
#include "items/loot_grid.h"
#include "mods/mod_reports.h"
#include "ui/building.h"
#include "ui/state.h"
#include "ui/widgets/grid_inventory.h"

namespace {

// Reports an error when the element with this name is of another type. The cast gives null then,
// so the reference may only be formed after that check.
uiClassDnDInventory& grid_at(key placement)
{
    auto* const grid = dynamic_cast<uiClassDnDInventory*>(&uiFind(ui_inventory_root(), placement));
    if (!grid)
        uiError("\"", placement, "\" is no grid");
    return *grid;
}

}

const ui_class& ui_item_class() { return ui_class::of<class_ui_item>(); }

ui_element ui_convert_loot_to_element(const loot& stack, uiClassCommon& box, const ui_class& type)
{
    if (stack.quantity() <= 0) {
        trace("Failed to convert loot to element, quantity is less than or equal to 0");
        return {};
    }
    // Opening the box makes it the parent of what is created next. The new element is opened in
    // turn, so two closes are needed to leave the building state as it was.
    uiOpenExisting(ui_element(&box));
    const ui_element made = uiOpenExisting(uiCreate(value(const_cast<ui_class*>(&type))));
    // Setting the property runs the type's own setter. For loot buttons that is `set_stack`, which
    // also gives the element its size and place.
    made->Set(key("loot"), stack.data());
    uiClose();
    uiClose();
    return made;
}

ui_element ui_convert_loot_to_element(const loot& stack, const ui_class& type, key placement, uiClassCommon* root)
{
    if (!placement)
        placement = stack.placement();
    if (uiClassCommon* const box = placement ? uiFindRelaxed(root ? root : ui_inventory_root(), placement) : nullptr)
        return ui_convert_loot_to_element(stack, *box, type);
    trace("Failed to find _destination_struct for ui_convert_loot_to_element, Placement: ", placement);
    return {};
}

// A dragged element may be turned or larger than usual. Its stack keeps the place where it was picked up until it is dropped.
loot ui_convert_element_to_loot(uiClassCommon& element)
{
    const loot stack = ui_element_loot(element);
    if (stack) {
        // A turned or enlarged element keeps its centre rather than its corner, so the corner is
        // worked out from the size at the stack's stored rotation. A stack of 124 by 60 centred on
        // (200, 100) gets the corner (138, 70).
        const point corner = element.GetDragging() && dynamic_cast<uiClassDnDInventory*>(element.parent())
            ? element.local.centre() - ui_loot_size(stack, stack.rotation()) * 0.5
            : point{element.local.left, element.local.top};
        stack.set(loot_key::x, corner.x / art_scale);
        stack.set(loot_key::y, corner.y / art_scale);
    }
    return stack;
}

bool ui_inventory_add_loot(const loot& stack, key placement, const ui_class& type, bool merge, std::optional<bool> turned)
{
    // Read before anything moves, since `set_placement` below overwrites it and the mods are told
    // both places.
    const key before = stack.placement();
    uiClassDnDInventory& grid = grid_at(placement);
    if (turned)
        stack.set(loot_key::rotation, *turned ? 90 : 0);
    const ui_element element = ui_convert_loot_to_element(stack, grid.FindRoot(), type);
    std::optional<bool> placed;
    if (auto* const item = dynamic_cast<class_ui_item*>(element.get())) {
        // `!turned` asks whether a value was given, not what it is: `turned = false` also forbids
        // turning. The result has three states: true when the element now lies in the grid, false
        // when nothing was left to place, and none when there was no room.
        placed = item->AutoPlace(grid, merge, !turned);
        item->settle();
    } else if (auto* const button = dynamic_cast<class_ui_loot_button_shared*>(element.get())) {
        placed = button->AutoPlace(grid) ? std::optional(true) : std::nullopt;
    }
    if (placed == true)
        stack.set_placement(placement);
    else if (element)
        element->Destroy();
    // Runs even when the stack found no room, because a part of it may have been merged. The lists
    // are thus up to date before the mods hear of the transfer.
    ui_inventory_changed();
    if (placed == true)
        mods_inventory_transfer(stack.item(), stack.quantity(), before, placement);
    return placed.has_value();
}

// Stores each element's present place in its stack first, since the cells to mark depend on it.
void PlaceFromInventoryUI(class_loot_grid& cells, const uiClassCommon& grid)
{
    array stacks;
    for (const ui_element& child : grid.children())
        stacks.push(ui_convert_element_to_loot(*child).data());
    cells.PlaceFromInventoryLootArray(stacks);
}

// Reads the stacks without updating their places, which mean nothing in the other grid.
bool TryPlaceFromInventoryUI(class_loot_grid& cells, const uiClassCommon& grid)
{
    array stacks;
    for (const ui_element& child : grid.children())
        stacks.push(ui_element_loot(*child).data());
    return cells.TryPlaceAll(stacks);
}
