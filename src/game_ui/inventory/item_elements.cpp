#include "game_ui/inventory/item_elements.h"

#include "game_ui/inventory/item.h"
#include "game_ui/inventory/loot_buttons.h"
#include "game_ui/inventory/screen.h"
#include "game_ui/widgets/look.h"
#include "inventory/containers/container.h"
#include "items/item_getters.h"
#include "items/loot_grid.h"
#include "mods/mod_reports.h"
#include "ui/building.h"
#include "ui/state.h"
#include "ui/widgets/grid_inventory.h"

namespace {

uiClassDnDInventory& grid_named(key placement)
{
    auto* const grid = dynamic_cast<uiClassDnDInventory*>(&uiFind(ui_inventory_root(), placement));
    if (!grid)
        uiError("\"", placement, "\" is no grid");
    return *grid;
}

// The stacks of the same item that lie there, but for the one itself.
std::vector<loot> stacks_like(const loot& stack, const uiClassCommon& grid)
{
    std::vector<loot> alike;
    for (const ui_element& child : grid.children())
        if (const loot other = ui_element_loot(*child); other != stack && loot_stacks_with(other, stack))
            alike.push_back(other);
    return alike;
}

void lay_down(uiClassCommon& element, point centre)
{
    element.move_to(centre.x, centre.y);
    if (auto* const item = dynamic_cast<class_ui_item*>(&element))
        item->settle();
    ui_snap_to_cells(element);
}

}

const ui_class& ui_item_class() { return ui_class::of<class_ui_item>(); }

ui_element ui_convert_loot_to_element(const loot& stack, uiClassCommon& box, const ui_class& type)
{
    if (stack.quantity() <= 0) {
        trace("Failed to convert loot to element, quantity is less than or equal to 0");
        return {};
    }
    uiOpenExisting(ui_element(&box));
    const ui_element made = uiOpenExisting(uiCreate(value(const_cast<ui_class*>(&type))));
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

// What is carried may have another size for the moment, and still lies where it was picked up.
loot ui_convert_element_to_loot(uiClassCommon& element)
{
    const loot stack = ui_element_loot(element);
    if (stack) {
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
    const key before = stack.placement();
    uiClassDnDInventory& grid = grid_named(placement);
    if (turned)
        stack.set(loot_key::rotation, *turned ? 90 : 0);
    const ui_element element = ui_convert_loot_to_element(stack, grid.FindRoot(), type);
    std::optional<bool> placed;
    if (auto* const item = dynamic_cast<class_ui_item*>(element.get())) {
        placed = item->AutoPlace(grid, merge, !turned);
        item->settle();
    } else if (auto* const button = dynamic_cast<class_ui_loot_button_shared*>(element.get())) {
        placed = button->AutoPlace(grid) ? std::optional(true) : std::nullopt;
    }
    if (placed == true)
        stack.set_placement(placement);
    else if (element)
        element->Destroy();
    ui_inventory_changed();
    if (placed == true)
        mods_inventory_transfer(stack.item(), stack.quantity(), before, placement);
    return placed.has_value();
}

bool ui_move_inventory_element(uiClassCommon& element, double quantity, key placement, bool unlimited_stacks, bool all_or_nothing)
{
    if (quantity <= 0) {
        trace("Warning! Move quantity was less than or equal to zero (", quantity, ")");
        return false;
    }
    const ui_element alive(&element);
    const loot stack = ui_element_loot(element);
    uiClassDnDInventory& grid = grid_named(placement);
    if (quantity > stack.quantity()) {
        trace("Warning! Move quantity ", quantity, " is larger than source loot quantity, reducing to ", stack.quantity());
        quantity = stack.quantity();
    }

    const double stack_limit = unlimited_stacks ? HUGE_VAL : item_get_stack_max(stack.item());
    const std::vector<loot> alike = stacks_like(stack, grid);
    double capacity = 0;
    for (const loot& other : alike)
        capacity += std::max(stack_limit - other.quantity(), 0.0);
    const auto place = capacity < quantity ? grid.FindRoom(element, false) : std::nullopt;
    if (capacity < quantity && !place) {
        trace("Warning! Not enough space for new loot for \"", stack.item(), "\" (quantity=", quantity, ", capacity=", capacity,
            ")");
        if (all_or_nothing) {
            trace("Failed guarantee");
            return false;
        }
        if (capacity <= 0) {
            trace("Warning! Not enough space for ", quantity, " units of \"", stack.item(), "\" (capacity=", capacity, ")");
            if (container_drop_at_feet(loot_duplicate(stack)))
                element.Destroy();
            return false;
        }
        quantity = capacity;
    }

    for (const loot& other : alike) {
        const double added = std::clamp(stack_limit - other.quantity(), 0.0, quantity);
        other.set_quantity(other.quantity() + added);
        stack.set_quantity(stack.quantity() - added);
        quantity -= added;
    }
    if (stack.quantity() <= 0) {
        element.Destroy();
    } else if (quantity >= stack.quantity()) {
        stack.set_placement(placement);
        element.ParentChange(&grid);
        lay_down(element, place->centre);
    } else if (quantity > 0) {
        const loot part = loot_duplicate(stack);
        part.set_quantity(quantity);
        part.set_placement(placement);
        stack.set_quantity(stack.quantity() - quantity);
        lay_down(*ui_convert_loot_to_element(part, grid, element.element_class()), place->centre);
    }
    return true;
}

void PlaceFromInventoryUI(class_loot_grid& cells, const uiClassCommon& grid)
{
    array stacks;
    for (const ui_element& child : grid.children())
        stacks.push(ui_convert_element_to_loot(*child).data());
    cells.PlaceFromInventoryLootArray(stacks);
}

bool TryPlaceFromInventoryUI(class_loot_grid& cells, const uiClassCommon& grid)
{
    array stacks;
    for (const ui_element& child : grid.children())
        stacks.push(ui_element_loot(*child).data());
    return cells.TryPlaceAll(stacks);
}
