/*
 * Holds the state of one tree's input and moves hover, capture and dragging from one element to
 * another. Each setter compares the old element with the new one, ends the old state and then
 * begins the new, holding references to both because callbacks may destroy them. Pointer movement
 * leads to a new hover search, unless the captured element keeps the hover. The free pointer
 * functions answer for the current root.
 */
#include "ui/building.h"
#include "ui/work.h"

#include "ui/files.h"

uiClassRoot::uiClassRoot() : pointer(uiPointer()) { is_root_ = true; }

// The root itself stays, with its layer and its input; the file's `build UiRoot` opens it again.
void uiClassRoot::ReplaceFromFile(const std::string& path)
{
    uiTrace("Reloading \"" + toString() + "\" (file = \"" + path + "\")");
    // Keeps the root alive while its children go and the file runs.
    const ref<uiClassRoot> alive(this);
    const ui_root_scope at_work(*this);
    const ui_changed now(ui().refilled, alive);
    ChildrenClear();
    uiFileExecute(path);
}

void uiClassRoot::DestroyInner()
{
    uiClassCommon::DestroyInner();
    // Emptied before it is called, so it can't run a second time.
    if (after_destroy)
        std::exchange(after_destroy, nullptr)();
}

void uiClassRoot::set_dragged(uiClassCommon* element)
{
    if (uiClassCommon* before = dragged.get())
        before->dragging_ = false;
    dragged = element;
    if (element)
        element->dragging_ = true;
}

void uiClassRoot::hover_under_pointer() { uiHoverSet(*this, HoverSearch({pointer, dragged, false}).get(), false); }

// Setters

void uiHoverSet(uiClassRoot& root, uiClassCommon* element, bool scroll, bool scroll_when_same)
{
    const ui_element next(element), before = root.hover.lock();
    if (next == before) {
        if (!next)
            return;
        next->Call(ui_slot::hover);
        if (scroll_when_same)
            next->ScrollParentToSelf();
        return;
    }
    if (before) {
        // `root.hover` still names the old element during `hover_end`, and is empty during
        // `hover_start`.
        before->Call(ui_slot::hover_end);
        root.hover = {};
    }
    if (next) {
        next->Call(ui_slot::hover_start);
        root.hover = root.last_hover = next.get();
        if (scroll)
            next->ScrollParentToSelf();
    }
}

void uiCaptureSet(uiClassRoot& root, uiClassCommon* element, key button)
{
    const ui_element next(element), before = root.capture.element.lock();
    if (next == before)
        return;
    if (before) {
        before->Call(ui_slot::button_end, root.capture.button);
        root.capture = {};
        root.pointer_start.reset();
    }
    if (next) {
        // Stored before `button_start`, so that the callback sees the capture. A pointer at 110,
        // 50 over a centre at 100, 45 gives an offset of 10, 5.
        root.capture = {next.get(), button, false, root.pointer - next->world.centre()};
        root.pointer_start = root.pointer;
        next->Call(ui_slot::button_start, button);
    }
}

void uiDraggingSet(uiClassRoot& root, uiClassCommon* element)
{
    const ui_element next(element), before = root.dragged.lock();
    if (next == before)
        return;
    root.set_dragged(next.get());
    // After a drop, the hover returns to the dropped element if another one has it; if nothing is
    // hovered, it stays so.
    if (!next && root.hover && root.hover.get() != before.get())
        uiHoverSet(root, before.get(), true, true);
}

void uiClick(uiClassCommon& element, const value& button) { element.Call(ui_slot::button_click, button); }

// Pointer

void uiInputPointer(uiClassRoot& root, point at)
{
    const ui_root_scope at_work(root);
    root.pointer = at;
    const uiClassCommon* held = root.capture.element.get();
    if (!held || !held->keeps_hover())
        root.hover_under_pointer();
}

point uiPointer()
{
    const uiClassRoot* root = uiCurrentRoot();
    return root ? root->pointer : point{HUGE_VAL, HUGE_VAL};
}

point uiPointerStart()
{
    const uiClassRoot* root = uiCurrentRoot();
    return root && root->pointer_start ? *root->pointer_start : uiPointer();
}

point uiPointerCapture()
{
    const uiClassRoot* root = uiCurrentRoot();
    return root ? root->capture.grabbed_at : point{};
}
