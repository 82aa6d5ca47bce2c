/*
 * Elements that are carried while "action" is held, and a place that takes one of them. A press
 * registers the element with the root through uiDraggingSet and stores where it was gripped; the
 * release clears that registration. The hover rules are opposites: a carried kind can be hovered
 * while nothing is dragged, a target while something is. Receiving is split into a test,
 * dnd_can_receive, and the move itself, dnd_on_receive. AutoPlace needs no pointer and puts an
 * element straight into a grid.
 */
#include "ui/widgets/drag_and_drop.h"

#include "ui/host.h"
#include "ui/root.h"
#include "ui/widgets/grid_inventory.h"

namespace {

bool drags(const value& button) { return button.text() == "action"; }

}

void uiClassDnD::list_members(ui_class& m)
{
    uiClassButton::list_members(m);
    m.add<&uiClassDnD::rotation>("rotation");
    m.method<uiClassDnD>("AutoPlace", [](uiClassDnD& e, arguments g) -> value {
        auto* target = dynamic_cast<uiClassDnDInventory*>(ui_element_in(argument(g, 0)));
        return target ? field_value(e.AutoPlace(*target, argument(g, 1).boolean(true), argument(g, 2).truthy())) : value();
    });
}

uiClassDnD::uiClassDnD()
{
    focusable = true;
    CallbackSet(ui_slot::can_hover, [](uiClassCommon& e, const value&, const value&) { return value(!e.GetAnyDragging()); });
    CallbackSet(ui_slot::button_start, ui_method<&uiClassDnD::begin_drag>);
    CallbackSet(ui_slot::button, [](uiClassCommon& e, const value& button, const value&) {
        if (drags(button))
            static_cast<uiClassDnD&>(e).SetDragOffset();
        return value();
    });
    CallbackSet(ui_slot::button_end, ui_method<&uiClassDnD::end_drag>);
}

void uiClassDnD::begin_drag(const value& button)
{
    uiCallInherited();
    uiClassRoot* top = root();
    if (!drags(button) || !top)
        return;
    uiDraggingSet(*top, this);
    SetDragOffset();
}

void uiClassDnD::end_drag(const value& button)
{
    uiCallInherited();
    if (uiClassRoot* top = root(); top && drags(button))
        uiDraggingSet(*top, nullptr);
}

// Solves pointer - capture = position + offset for the offset. With the pointer at x 130, a
// capture of 10 and x() at 100 it is 20.
void uiClassDnD::SetDragOffset() { drag_offset = uiPointer() - uiPointerCapture() - point{x(), y()}; }

std::optional<bool> uiClassDnD::AutoPlace(uiClassDnDInventory& target, bool merge, bool rotate)
{
    // Merging may use the element up and destroy it, so a reference is held until the call ends.
    const ui_element alive(this);
    if (merge && target.Merge(*this))
        return false;
    const auto place = target.FindRoom(*this, rotate);
    if (!place)
        return {};
    // The new parent comes first because the centre from FindRoom is relative to the grid.
    ParentChange(&target);
    move_to(place->centre.x, place->centre.y);
    if (place->turned)
        rotation = rotation == 0 ? 90 : 0;
    uiHost().placed(*this);
    return true;
}

uiClassDnDTarget::uiClassDnDTarget()
{
    CallbackSet(ui_slot::can_hover, [](uiClassCommon& e, const value&, const value&) { return value(e.GetAnyDragging()); });
    notice_hover();
    // A child makes the place refuse, which limits it to one element at a time.
    CallbackSet(ui_slot::dnd_can_receive, [](uiClassCommon& e, const value&, const value&) { return value(!e.HasChildren()); });
    CallbackSet(ui_slot::dnd_on_receive, ui_method<&uiClassDnDTarget::receive>);
    CallbackSet(ui_slot::draw, ui_method<&uiClassDnDTarget::draw>);
}

void uiClassDnDTarget::receive(const value& dragged)
{
    if (const ui_element taken{ui_element_in(dragged)}) {
        taken->ParentChange(this);
        taken->move_to(width() / 2, height() / 2);
    }
}

void uiClassDnDTarget::draw()
{
    const bool held = GetButton(), hovered = GetHover();
    ui_fill(drawn, black, opacity());
    ui_fill(drawn, color, held ? opacity() / 2 : hovered ? opacity() / 4 : 0);
    ui_outline(drawn, held || hovered ? color : blended(color), opacity());
}
