/*
 * Reads a loot stack back from its screen element, whose offset in its box becomes the stack's
 * place.
 */
#include "game_ui/item_elements.h"

#include "core/log.h"

void ui_convert_loot_to_element(const loot&, uiClassCommon&) { NOT_BUILT("items on inventory screens"); }

loot ui_convert_element_to_loot(uiClassCommon& element)
{
    constexpr double scale = 4;  // of inventory pictures on screens
    const loot stack(element.Get(key("loot")));
    if (stack) {
        // An offset of 40 pixels gives x 10.
        stack.set(loot_key::x, element.local.left / scale);
        stack.set(loot_key::y, element.local.top / scale);
    }
    return stack;
}
