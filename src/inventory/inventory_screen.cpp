#include "inventory/inventory_screen.h"

#include "core/log.h"
#include "foundation/save_database.h"
#include "foundation/settings.h"
#include "game_ui/item_elements.h"
#include "inventory/inventory.h"
#include "inventory/inventory_target.h"
#include "ui/building.h"
#include "ui/layers.h"
#include "ui/state.h"

#include <algorithm>

namespace {

uiClassRoot* screen()
{
    static const key layer("inventory layer");
    return uiDefaultOnion().GetStruct(layer);
}

std::vector<ui_element> item_elements(uiClassRoot& root) { return uiFindAllType(root, "class_ui_item"); }
loot stack_of(const ui_element& element) { return loot(element->Get(key("loot"))); }
bool lies_in(const ui_element& element, key box) { return element->parent() && element->parent()->identifier == value(box); }

uiClassCommon* box_of(uiClassRoot& root, const loot& stack)
{
    return stack.placement() ? root.Find(value(stack.placement())) : nullptr;
}

// Some screens lack the boxes of some slots. What lies there has no element, and stays as it is.
bool is_out_of_sight(uiClassRoot& root, const std::vector<ui_element>& shown, const loot& stack)
{
    return stack.quantity() > 0 && !box_of(root, stack)
        && std::ranges::none_of(shown, [&](const ui_element& element) { return stack_of(element) == stack; });
}

}

bool ui_is_in_stash()
{
    NOT_BUILT("the stash screen");
    return false;
}

void inventory_screen_show(const loot& stack)
{
    uiClassRoot* const root = screen();
    if (uiClassCommon* const box = root ? box_of(*root, stack) : nullptr)
        ui_convert_loot_to_element(stack, *box);
}

void inventory_screen_forget(const loot& stack)
{
    uiClassRoot* const root = screen();
    if (!root)
        return;
    for (const ui_element& element : item_elements(*root))
        if (stack_of(element) == stack)
            element->Destroy();
}

std::optional<std::vector<loot>> inventory_screen_get_items()
{
    uiClassRoot* const root = screen();
    if (!root)
        return std::nullopt;
    std::vector<loot> stacks;
    for (const ui_element& element : item_elements(*root))
        if (!lies_in(element, placement::other_side) && !lies_in(element, placement::sell))
            stacks.push_back(stack_of(element));
    return stacks;
}

void inventory_write_to_db()
{
    uiClassRoot* const root = screen();
    if (!root || !uiOnionCurrentLayer())
        return;
    const std::vector<ui_element> shown = item_elements(*root);
    const ref<array> stacks = make_ref<array>();
    for (const ui_element& element : shown)
        if (element->parent() && !lies_in(element, placement::other_side))
            if (const loot stack = ui_convert_element_to_loot(*element); stack.quantity() > 0)
                stacks->push(stack.data());
    for (const value& v : inventory_get_items()->items)
        if (is_out_of_sight(*root, shown, loot(v)))
            stacks->push(v);
    db_open(inventory_target_db());
    db_write("Inventory", "items", stacks);
    db_close();
}

void autoclose_inventory()
{
    const auto reads = [](const char* layer, setting wish) {
        return settings_get(wish) && uiDefaultOnion().LayerExists(key(layer));
    };
    if (reads("inventory layer", setting::close_inv) || reads("pda layer", setting::close_pda))
        uiGetData().set("player_got_hit", true);
}
