#pragma once
// The events of an element. Each has a slot for its callbacks, and a slot is a stack: a widget's own behaviour lies at the
// bottom, the callbacks that a screen adds lie on top. Only the newest one runs; it calls the one below it with
// uiCallInherited().

#include "core/value.h"

#include <cstdint>
#include <tuple>
#include <type_traits>

class uiClassCommon;

// Screens and mods use the numbers too, so the order must stay.
enum class ui_slot : std::uint8_t {
    hover_start,
    hover,
    hover_end,
    can_hover,
    button_start,
    button,
    button_end,
    button_click,
    button_can_capture,
    button_close,
    init,
    step,
    draw,
    draw_end,
    on_close,
    push,
    children_changed,
    parent_changed,
    dnd_can_receive,
    dnd_on_receive,
    dnd_on_place,
    layout_execute,
    layout_check,
    on_value_change,
    value_update,
    build_in,
    count
};
constexpr std::size_t ui_slot_count = static_cast<std::size_t>(ui_slot::count);

struct ui_slot_names {
    std::string_view setter;    // the end of a method's name: "HoverStart" for CallbackSetHoverStart
    std::string_view property;  // the property that screens assign a function to; empty when there is none
};
const ui_slot_names& ui_names_of(ui_slot slot);

// A widget's own behaviour. What the arguments mean depends on the slot, see docs/screens.md.
using ui_behaviour = value (*)(uiClassCommon& self, const value& first, const value& second);

// Makes a behaviour of a member function with none, one or both of the arguments:
//     CallbackSet(ui_slot::draw, ui_method<&uiClassButton::draw_face>);
template <auto Function> value ui_method(uiClassCommon& self, const value& first, const value& second)
{
    return []<typename Class, typename Result, typename... Given>(
               Result (Class::*)(Given...), uiClassCommon& self, const auto&... both) -> value {
        auto& widget = static_cast<Class&>(self);
        const auto run = [&]() -> decltype(auto) {
            if constexpr (sizeof...(Given) == 0)
                return (widget.*Function)();
            else if constexpr (sizeof...(Given) == 1)
                return (widget.*Function)(std::get<0>(std::tie(both...)));
            else
                return (widget.*Function)(both...);
        };
        if constexpr (std::is_void_v<Result>) {
            run();
            return value();
        } else
            return value(run());
    }(Function, self, first, second);
}

// From inside a running callback: runs the one below it with the same arguments. Undefined when there is none.
value uiCallInherited();
