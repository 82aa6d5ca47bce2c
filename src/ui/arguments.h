#pragma once
// What a script gives to a function of the framework.

#include "core/value.h"

#include <string>

inline double number(arguments given, std::size_t place) { return argument(given, place).number(); }
inline std::string text(arguments given, std::size_t place) { return to_text(argument(given, place)); }
inline key name(arguments given, std::size_t place)
{
    return argument(given, place).is_undefined() ? key() : key(text(given, place));
}
