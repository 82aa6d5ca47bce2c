#pragma once
// Arguments that a function can't do without. One of the wrong type raises an error in the script that calls.

#include "core/geometry.h"
#include "engine/graphics/sprites.h"

[[noreturn]] void refuse_argument(arguments given, std::size_t index, std::string_view wanted);  // such as "a number"

double number_argument(arguments given, std::size_t index);

// For what goes on to the engine: NaN reads as 0, and nothing lies further from 0 than `largest_mod_number`.
constexpr double largest_mod_number = 1e7;
double bounded_argument(arguments given, std::size_t index);
double bounded_argument(arguments given, std::size_t index, double otherwise);  // one that may be left out
int whole_argument(arguments given, std::size_t index);
point point_argument(arguments given, std::size_t index);  // x, and y behind it

colour colour_argument(arguments given, std::size_t index);
sprite_id sprite_argument(arguments given, std::size_t index);  // a sprite or its number; -1 is none
array& array_argument(arguments given, std::size_t index);
record& record_argument(arguments given, std::size_t index);
value function_or_empty(const value& given);  // one that does nothing in the place of undefined

// The text of an id or a name, for looking up and for messages. Arrays and records read as the name of their type.
std::string name_argument(arguments given, std::size_t index);
