/*
 * Lets a slot accept one stack, either dropped by the player or put there by `AutoPlace`. One
 * test, `CanReceiveDrag`, decides about hovering, dropping and the hint that is drawn while a
 * fitting stack is carried.
 */
#include "game_ui/inventory/item_slot.h"

#include "game_ui/inventory/item.h"
#include "game_ui/inventory/loot_look.h"
#include "ui/layers.h"

class_ui_item_slot::class_ui_item_slot()
{
    CallbackSet(ui_slot::can_hover, ui_method<&class_ui_item_slot::CanReceiveDrag>);
    CallbackSet(ui_slot::dnd_can_receive, ui_method<&class_ui_item_slot::CanReceiveDrag>);
    CallbackSet(ui_slot::draw, ui_method<&class_ui_item_slot::draw>);
}

bool class_ui_item_slot::AutoPlace(class_ui_item& element)
{
    if (HasChildren())
        return false;
    element.ParentChange(this);
    // The slot's identifier doubles as the placement that the stack is stored under. Slots hold
    // stacks unturned, and `settle` comes last so that it finds the new parent and rotation.
    element.stack().set_placement(item_id(identifier));
    element.stack().set(loot_key::rotation, 0);
    element.settle();
    return true;
}

bool class_ui_item_slot::CanReceiveDrag()
{
    uiClassCommon* const carried = GetDraggedStruct();
    // A taken slot still accepts the stack that was picked up from it, so that it can be put back.
    return carried && (!HasChildren() || carried->parent() == this)
        && ui_element_has_category(*this, ui_element_loot(*carried).item());
}

// Reddens a taken slot under the pointer, as grids do with taken cells. The carried stack would fly back.
void class_ui_item_slot::Draw(double x, double y, bool drag_pass)
{
    // The base class draws first, so the refusal lies on top of the slot's contents.
    uiClassDnDTarget::Draw(x, y, drag_pass);
    const uiClassCommon* const carried = GetDraggedStruct();
    if (carried && carried->parent() != this && HasChildren() && world.contains(uiPointer()))
        ui_draw_refusal(drawn);
}

void class_ui_item_slot::draw()
{
    // At full opacity the hint has alpha 0.25, and 0.5 under the pointer.
    if (CanReceiveDrag())
        ui_fill(drawn, color, opacity() / (GetHover() ? 2 : 4));
}
