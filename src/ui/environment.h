#pragma once
// The names that screens know. A file keeps what a name meant when it was compiled, so everything is added before the first
// screen opens.

#include "script/environment.h"
#include "ui/classes.h"

#include <type_traits>

script_environment& uiScriptGetEnvironment();

// `build NAME { }` makes an element with the constructor. Without `overwrite` a name that is taken keeps its meaning.
void uiAddBoxType(std::string_view name, const value& constructor, bool overwrite = true);
template <typename T> void uiAddBoxType(std::string_view name, bool overwrite = true)
{
    uiAddBoxType(name, value(&ui_class::of<T>()), overwrite);
}

// The class of the elements that `build NAME` makes; null when a function makes them, or when NAME can't be built.
const ui_class* uiFindBoxType(std::string_view name);

// Functions run with the element whose callback called them as their self:
//     uiAddFunction("Double", [](arguments given) -> value { return argument(given, 0).number() * 2; });
void uiAddFunction(std::string_view name, const value& function);
template <typename F>
requires(!std::is_convertible_v<F, value>) void uiAddFunction(std::string_view name, F body)
{
    uiAddFunction(name, value(make_function(name, std::move(body))));
}

// The same for a whole table of functions.
struct ui_exposed_function {
    const char* name;
    value (*body)(const value& self, arguments given);
};
void uiAddFunctions(std::span<const ui_exposed_function> functions);
