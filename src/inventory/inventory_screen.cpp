/*
 * Carries changes both ways between the stored list of stacks and the elements of an open
 * inventory screen. Code that changes the list calls show and forget to update the elements, while
 * inventory_screen_store rebuilds the list from the elements. Without an open screen these calls
 * do nothing, so callers needn't check for one.
 */
#include "inventory/inventory_screen.h"

#include "foundation/save_files.h"
#include "foundation/settings.h"
#include "game_ui/inventory/item_elements.h"
#include "game_ui/inventory/loot_look.h"
#include "game_ui/inventory/screen.h"
#include "inventory/inventory.h"
#include "player/local_player.h"
#include "ui/building.h"
#include "ui/layers.h"
#include "ui/state.h"
#include "world/location.h"

#include <algorithm>

namespace {

std::vector<ui_element> item_elements(uiClassRoot& root) { return uiFindAllType(root, "class_ui_item"); }
loot stack_of(const ui_element& element) { return ui_element_loot(*element); }
bool lies_in(const ui_element& element, key box) { return element->parent() && element->parent()->identifier == value(box); }

// The box is looked up by the stack's placement. A stack without one has no box and therefore
// never gets an element.
uiClassCommon* box_of(uiClassRoot& root, const loot& stack)
{
    return stack.placement() ? root.Find(value(stack.placement())) : nullptr;
}

// Some screens lack the boxes of some slots. What lies there has no element, and stays as it is.
bool is_out_of_sight(uiClassRoot& root, const std::vector<ui_element>& shown, const loot& stack)
{
    // Both tests are needed: a stack whose box is missing may still have an element elsewhere on
    // the screen.
    return stack.quantity() > 0 && !box_of(root, stack)
        && std::ranges::none_of(shown, [&](const ui_element& element) { return stack_of(element) == stack; });
}

}

void inventory_screen_show(const loot& stack)
{
    uiClassRoot* const root = ui_inventory_root();
    if (uiClassCommon* const box = root ? box_of(*root, stack) : nullptr)
        ui_convert_loot_to_element(stack, *box);
}

void inventory_screen_forget(const loot& stack)
{
    uiClassRoot* const root = ui_inventory_root();
    if (!root)
        return;
    // The elements were gathered in a vector beforehand, so destroying one doesn't disturb the
    // loop.
    for (const ui_element& element : item_elements(*root))
        if (stack_of(element) == stack)
            element->Destroy();
}

std::optional<std::vector<loot>> inventory_screen_get_items()
{
    uiClassRoot* const root = ui_inventory_root();
    if (!root)
        return std::nullopt;
    std::vector<loot> stacks;
    for (const ui_element& element : item_elements(*root))
        if (!lies_in(element, placement::other_side) && !lies_in(element, placement::sell))
            stacks.push_back(stack_of(element));
    return stacks;
}

std::vector<loot> inventory_screen_get_all_items()
{
    std::vector<loot> stacks;
    if (uiClassRoot* const root = ui_inventory_root())
        for (const ui_element& element : item_elements(*root))
            stacks.push_back(stack_of(element));
    return stacks;
}

// Without a player the screen was never filled.
void inventory_screen_store()
{
    uiClassRoot* const root = ui_inventory_root();
    if (!root || !local_player())
        return;
    const std::vector<ui_element> shown = item_elements(*root);
    const ref<array> stored = inventory_get_items();
    value_list stacks;
    // Stacks laid out for sale are stored, too, for they are still the player's. Those of the
    // other side and empty ones are left out.
    for (const ui_element& element : shown)
        if (element->parent() && !lies_in(element, placement::other_side))
            if (const loot stack = ui_convert_element_to_loot(*element); stack.quantity() > 0)
                stacks.push_back(stack.data());
    // Must run before the list is replaced, or equipment that this screen has no box for would be
    // lost.
    for (const value& v : stored->items)
        if (is_out_of_sight(*root, shown, loot(v)))
            stacks.push_back(v);
    // Only the contents are exchanged, so others who hold this list see the new stacks.
    stored->items = std::move(stacks);
    if (is_in_hub())
        db_force_save_soft("pre_raid");
}

void inventory_write_to_db()
{
    if (uiOnionCurrentLayer())
        inventory_screen_store();
}

void autoclose_inventory()
{
    const auto reads = [](const char* layer, setting wish) {
        return settings_get(wish) && uiDefaultOnion().LayerExists(key(layer));
    };
    // Only sets a flag in the screen's data; the layer isn't closed here.
    if (reads("inventory layer", setting::close_inv) || reads("pda layer", setting::close_pda))
        uiGetData().set("player_got_hit", true);
}
