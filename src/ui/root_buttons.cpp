// Handles the named buttons in a tree. A click is aimed at the hovered element and carries drag and drop; a cast goes to the
// element that captures it by name. Callbacks may change everything, so each step looks again at what is hovered and captured.

#include "ui/work.h"

#include <algorithm>

namespace {

constexpr double longest_click = 8;  // px that something dragged may move and still be clicked

void set(std::vector<key>& names, key name, bool in)
{
    if (contains(names, name) == in)
        return;
    if (in)
        names.push_back(name);
    else
        std::erase(names, name);
}

struct button_frame {
    bool before, now, consumed;

    button_frame(uiClassRoot& root, key button, bool pressed)
        : before(contains(root.held_buttons, button)), consumed(contains(root.consumed_buttons, button))
    {
        set(root.held_buttons, button, pressed);
        now = pressed && !consumed;
    }
};

void hold(uiClassRoot& root, key button, bool by_pad)
{
    if (const ui_element captured = root.capture.element.lock(); captured && root.capture.button == button)
        captured->Call(ui_slot::button, button, by_pad);
}

// By pad, the first release of the button on a focusable element keeps hold of it, and the second lets it go. True while it is
// held without the button.
bool keep_focus(uiClassRoot& root, key button, const button_frame& frame)
{
    const uiClassCommon* captured = root.capture.element.get();
    if (root.capture.button != button)
        return false;
    if (!captured || !captured->focusable)
        root.capture.focus = false;
    else if (frame.before && !frame.now)
        root.capture.focus = !root.capture.focus;
    return root.capture.focus && !frame.now;
}

// An element that was destroyed while it had the focus holds nothing any more.
bool has_focus(const uiClassRoot& root) { return root.capture.element && root.capture.focus; }

bool is_click(const uiClassRoot& root, const uiClassCommon* dragged)
{
    return dragged ? distance(root.pointer, root.pointer_start.value_or(root.pointer)) < longest_click
                   : root.capture.element.get() == root.hover.get();
}

}

void uiInputButtonClick(uiClassRoot& root, key button, bool pressed, bool by_pad)
{
    const ui_root_scope at_work(root);
    button_frame frame(root, button, pressed);
    if (by_pad && keep_focus(root, button, frame))
        frame.before = frame.now = true;

    if (frame.now && !frame.before) {
        const ui_element hovered = root.hover.lock();
        if (hovered && !has_focus(root) && hovered->CanCaptureClick(button, by_pad))
            uiCaptureSet(root, hovered.get(), button);
    } else if (frame.now) {
        hold(root, button, by_pad);
    } else if (!frame.before) {
        set(root.consumed_buttons, button, false);
        if (!by_pad && root.dragged && has_focus(root))
            hold(root, button, by_pad);  // a pad picked it up, and the mouse carries it on
    } else if (root.capture.button == button) {
        const ui_element dragged = root.dragged.lock();
        if (dragged) {
            const ui_element target = root.hover.lock();
            if (target && target->CanReceiveDnD(*dragged)) {
                dragged->drag_success_ = true;
                target->OnReceiveDnD(*dragged);
            }
            dragged->OnPlaceDnD(root.hover.get());
        }
        const ui_element captured = root.capture.element.lock(), carried = root.dragged.lock();
        if (captured && captured->keeps_hover() && !by_pad)  // the pointer may have left it behind
            root.hover_under_pointer();
        if (captured && !frame.consumed && is_click(root, carried.get()))
            uiClick(carried ? *carried : *captured, button);
        uiCaptureSet(root, nullptr);
        if (dragged)
            dragged->drag_success_ = false;
    }
}

void uiInputButtonCast(uiClassRoot& root, key button, bool pressed, bool by_pad)
{
    const ui_root_scope at_work(root);
    const button_frame frame(root, button, pressed);

    if (frame.now && !frame.before) {
        // A focused element shuts out other buttons of the pad only. Otherwise mouse and keyboard could not close the screen.
        if (by_pad && has_focus(root))
            return;
        ui_element taker;
        if (const ui_element last = root.last_hover.lock())
            taker = last->FindCaptureCast(button, by_pad);
        if (!taker)
            taker = root.FindCaptureCast(button, by_pad);
        uiCaptureSet(root, taker.get(), button);
    } else if (frame.now) {
        hold(root, button, by_pad);
    } else if (!frame.before) {
        set(root.consumed_buttons, button, false);
    } else if (root.capture.button == button) {
        if (const ui_element captured = root.capture.element.lock(); captured && !frame.consumed)
            uiClick(*captured, button);
        uiCaptureSet(root, nullptr);
    }
}

// Lets go of everything without a click, for example in trees below a modal layer. A dragged element is back in its old place.
void uiInputButtonClearAll(uiClassRoot& root, bool clear_hover)
{
    const ui_root_scope at_work(root);
    root.held_buttons.clear();
    root.set_dragged(nullptr);
    uiCaptureSet(root, nullptr);
    if (clear_hover)
        uiHoverSet(root, nullptr, false);
}

void uiInputButtonConsume(uiClassRoot& root, key button)
{
    set(root.held_buttons, button, false);
    set(root.consumed_buttons, button, true);
    // Ends the capture now. The end of a press that lasts a single frame would go unseen, and the element would then keep this
    // capture and take no other button.
    if (root.capture.button == button && !root.capture.focus)
        uiCaptureSet(root, nullptr);
}
