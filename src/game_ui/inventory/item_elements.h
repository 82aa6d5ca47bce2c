#pragma once
// From stacks to the elements that show them, and back. An element holds the stack itself, not a copy; its type is
// `class_ui_item` or one of the loot buttons.

#include "items/loot.h"
#include "ui/element.h"

#include <optional>

class class_loot_grid;

const ui_class& ui_item_class();

// At the stack's own place in the box. None, with a log line, for an empty stack.
ui_element ui_convert_loot_to_element(const loot& stack, uiClassCommon& box, const ui_class& type = ui_item_class());
// In the box of that name, or of the stack's placement, below that root, or on the inventory screen. None without such a box.
ui_element ui_convert_loot_to_element(
    const loot& stack, const ui_class& type = ui_item_class(), key placement = {}, uiClassCommon* root = nullptr);
loot ui_convert_element_to_loot(uiClassCommon& element);  // with the place where it lies now

// Adds a stack to a grid of the inventory screen: onto stacks of the same item, then into the first free cells, turned if need be
// unless `turned` says how it has to lie. False without room; what was merged stays merged.
bool ui_inventory_add_loot(
    const loot& stack, key placement, const ui_class& type = ui_item_class(), bool merge = true, std::optional<bool> turned = {});

// The first marks the cells that a grid's stacks take. The second finds and marks room for each; false at the first without.
void PlaceFromInventoryUI(class_loot_grid& cells, const uiClassCommon& grid);
bool TryPlaceFromInventoryUI(class_loot_grid& cells, const uiClassCommon& grid);
