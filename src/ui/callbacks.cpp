/*
 * Keeps an element's callbacks as one stack for each slot, all threaded through a single vector:
 * `tops_` has the index of a slot's newest entry, and `below` in an entry leads to the next older
 * one, with -1 as the end. Setting a callback pushes an entry, and Call runs the top one. While it
 * runs, `ui().callback` points at a note of the element, the entry and the arguments, from which
 * uiCallInherited goes one entry down.
 */
#include "ui/work.h"

const ui_slot_names& ui_names_of(ui_slot slot)
{
    // clang-format off
    static constexpr ui_slot_names names[] = {
        {"HoverStart", "enter"}, {"Hover", "over"}, {"HoverEnd", "leave"}, {"CanHover", "canHover"},
        {"ButtonStart", "press"}, {"Button", "hold"}, {"ButtonEnd", "release"}, {"ButtonClick", "click"},
        {"ButtonCanCapture", "canCapture"}, {"ButtonClose", ""},
        {"Init", "init"}, {"Step", "step"}, {"Draw", "draw"}, {"DrawEnd", "draw_end"}, {"OnClose", "onClose"}, {"Push", "push"},
        {"ChildrenChanged", "childrenChanged"}, {"ParentChanged", "parentChanged"},
        {"DnDCanReceive", "canReceiveDnD"}, {"DnDOnReceive", "onReceiveDnD"}, {"DnDOnPlace", "onPlaceDnD"},
        {"LayoutExecute", "layout"}, {"LayoutCheck", "layoutCheck"},
        {"OnValueChange", ""}, {"ValueUpdate", ""},          // sliders let screens set these
        {"BuildIn", "buildIn"},
    };
    // clang-format on
    static_assert(std::size(names) == ui_slot_count);
    return names[static_cast<std::size_t>(slot)];
}

uiClassCommon& uiClassCommon::push_callback(ui_slot slot, callback c)
{
    std::int32_t& top = tops_[static_cast<std::size_t>(slot)];
    // The size before the push is the index that the new entry gets. If a slot's first entry is at
    // 0 and another slot takes 1, its second entry lands at 2 with 0 below it.
    c.below = std::exchange(top, static_cast<std::int32_t>(callbacks_.size()));
    callbacks_.push_back(std::move(c));
    return *this;
}

uiClassCommon& uiClassCommon::CallbackSet(ui_slot slot, ui_behaviour behaviour)
{
    return push_callback(slot, {behaviour, {}, -1});
}

uiClassCommon& uiClassCommon::CallbackSet(ui_slot slot, ref<function> callback)
{
    return push_callback(slot, {nullptr, std::move(callback), -1});
}

void ui_push_callback(uiClassCommon& element, ui_slot slot, const value& written)
{
    element.CallbackSet(slot, ref<function>(written.as_function()));
}

// The numbers after the slots stand for groups of them.
bool uiClassCommon::CallbackCategoryExists(int category) const
{
    constexpr int hovering = 27, buttons = 28, input = 29;
    const auto any = [this](ui_slot first, ui_slot last) {
        return std::any_of(&tops_[std::size_t(first)], &tops_[std::size_t(last)] + 1, [](int top) { return top >= 0; });
    };
    const bool hovers = any(ui_slot::hover_start, ui_slot::hover_end);
    const bool presses = any(ui_slot::button_start, ui_slot::button_can_capture);
    // One number of a group answers for the whole group: 0 is true even when only `hover_end` is
    // filled. 3 and 9 belong to no case and end in the error.
    switch (category) {
    case 0:
    case 1:
    case 2:
    case hovering: return hovers;
    case 4:
    case 5:
    case 6:
    case 7:
    case 8:
    case buttons: return presses;
    case 10:
    case 11:
    case 12:
    case 13: return CallbackExists(static_cast<ui_slot>(category));
    case input: return hovers || presses;
    default: uiError("Unhandled call type ", category);
    }
}

value uiClassCommon::Call(ui_slot slot, const value& first, const value& second)
{
    const int top = tops_[static_cast<std::size_t>(slot)];
    return top < 0 ? value() : run_callback(top, first, second);
}

value uiClassCommon::run_callback(int place, const value& first, const value& second)
{
    // Copies, since the callback may push another one onto this element, and then the vector can
    // move its entries.
    const ui_behaviour behaviour = callbacks_[place].behaviour;
    const ref<function> written = callbacks_[place].written;
    // An entry with neither hides those below it, which is how setting null silences a slot.
    if (!behaviour && !written)
        return {};
    const value self(this);  // it may be destroyed meanwhile
    const ui_running_callback running{this, place, &first, &second};
    const ui_changed<const ui_running_callback*> now(ui().callback, &running);
    if (behaviour)
        return behaviour(*this, first, second);

    const value given[] = {first, second};
    if (!written->is_script())
        return script_call_for(*written, self, given);
    // Only scripts get this far, so the cast below holds, and a script error ends here with
    // undefined as the result.
    const ui_open_scope open;
    try {
        return script_call_for(*written, self, given);
    } catch (const script_error& error) {
        ui_report_script_error(error, static_cast<script_function&>(*written).file());
        return {};
    }
}

value uiCallInherited()
{
    const ui_running_callback* running = ui().callback;
    if (!running)
        return {};
    const int below = running->element->callbacks_[running->place].below;
    return below < 0 ? value() : running->element->run_callback(below, *running->first, *running->second);
}
