#pragma once
// Stacks on inventory screens: each is an element of the type "class_ui_item" in the box that its placement names.

#include "items/loot.h"
#include "ui/element.h"

void ui_convert_loot_to_element(const loot& stack, uiClassCommon& box);
loot ui_convert_element_to_loot(uiClassCommon& element);  // with the place where it lies now
