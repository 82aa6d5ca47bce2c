#pragma once
// The functions of the game that screens may call, a table for each subject. Screens, also those of mods, rely on every name.
//
//     constexpr ui_exposed_function rows[] = {
//         {"SaveslotGetTime", call<saveslot_get_time>},                            // a function of the game as it stands
//         {"GameInFocus", [](const value&, arguments) -> value { return window_focused(); }},
//     };

#include "ui/environment.h"

using function_table = std::span<const ui_exposed_function>;

function_table basic_functions();
function_table text_functions();
function_table device_functions();
function_table save_functions();
function_table flow_functions();
function_table option_functions();
function_table trading_functions();
function_table player_functions();
function_table progress_functions();
function_table story_functions();
function_table inventory_functions();

// What screens keep through functions of their own.
struct screen_choices {
    std::string equipment;                         // of a new game: a loadout's id
    value trader_page = 0;
};
screen_choices& choices();

// Names whose systems are not there yet: each gives a neutral answer.
void expose_unbuilt_functions();

// Turns a function of the game into one for screens. Arguments and answer are converted by their types.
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
    if constexpr (std::is_void_v<Result>)
        return function(screen_argument<std::remove_cvref_t<Given>>(argument(given, Places))...), value();
    else if constexpr (std::is_constructible_v<value, Result>)
        return value(function(screen_argument<std::remove_cvref_t<Given>>(argument(given, Places))...));
    else
        return field_value(function(screen_argument<std::remove_cvref_t<Given>>(argument(given, Places))...));
}

template <auto Function> value call(const value&, arguments given)
{
    return []<typename Result, typename... Given>(Result (*function)(Given...), arguments given) {
        return call_for_screen(function, given, std::index_sequence_for<Given...>());
    }(Function, given);
}
