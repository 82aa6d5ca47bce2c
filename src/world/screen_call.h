#pragma once
// The functions of the game that screens may call, a table for each subject. Screens, also those of mods, rely on every name.
//
//     constexpr ui_exposed_function rows[] = {
//         {"SaveslotGetTime", call<saveslot_get_time>},                            // a function of the game as it stands
//         {"GameInFocus", [](const value&, arguments) -> value { return window_focused(); }},
//     };

#include "engine/world/fields.h"
#include "ui/environment.h"

using function_table = std::span<const ui_exposed_function>;

// Turns a function of the game into one for screens. Arguments and result are converted by their types.
template <auto Function> value call(const value&, arguments given);

template <typename T> T screen_argument(const value& v)
{
    if constexpr (std::is_same_v<T, std::string_view>) {
        return v.text();
    } else if constexpr (std::is_constructible_v<T, const value&>) {
        return T(v);
    } else {
        T read{};
        read_field(v, read);
        return read;
    }
}

template <typename Result, typename... Given, std::size_t... Places>
value call_for_screen(Result (*function)(Given...), arguments given, std::index_sequence<Places...>)
{
    const auto run = [&]() -> Result {
        return function(screen_argument<std::remove_cvref_t<Given>>(argument(given, Places))...);
    };
    if constexpr (std::is_void_v<Result>) {
        run();
        return {};
    } else if constexpr (std::is_constructible_v<value, Result>) {
        return value(run());
    } else {
        return field_value(run());
    }
}

template <auto Function> value call(const value&, arguments given)
{
    return []<typename Result, typename... Given>(Result (*function)(Given...), arguments given) {
        return call_for_screen(function, given, std::index_sequence_for<Given...>());
    }(Function, given);
}
