#pragma once
// Makes the elements that show stacks, and gets the stacks back from them. An element holds the stack itself, not a copy. Its
// type is `class_ui_item` or one of the loot buttons.

#include "items/loot.h"
#include "ui/element.h"

#include <optional>

class class_loot_grid;

const ui_class& ui_item_class();

// Makes an element for the stack, at the stack's own place in `box`. Returns none, and logs that, for an empty stack.
ui_element ui_convert_loot_to_element(const loot& stack, uiClassCommon& box, const ui_class& type = ui_item_class());
// The same in the box named `placement`, or by default in the one of the stack's own placement. It looks for the box below
// `root`, by default on the inventory screen. Returns none when there is no such box.
ui_element ui_convert_loot_to_element(
    const loot& stack, const ui_class& type = ui_item_class(), key placement = {}, uiClassCommon* root = nullptr);
loot ui_convert_element_to_loot(uiClassCommon& element);  // also stores the element's present place in the stack

// Adds a stack to a grid of the inventory screen. It first fills up stacks of the same item, and puts the rest into the first
// free cells. The stack may be turned to fit, unless `turned` says how it has to lie. Returns false when there is no room for
// the rest; the part that was merged stays merged.
bool ui_inventory_add_loot(
    const loot& stack, key placement, const ui_class& type = ui_item_class(), bool merge = true, std::optional<bool> turned = {});

// The first function marks the cells that the stacks of a grid take. The second finds free cells for each stack of another
// grid, and returns false when one doesn't fit.
void PlaceFromInventoryUI(class_loot_grid& cells, const uiClassCommon& grid);
bool TryPlaceFromInventoryUI(class_loot_grid& cells, const uiClassCommon& grid);
