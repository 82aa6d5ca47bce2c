#pragma once
// Read the arguments of API functions. An argument that is missing or has the wrong type raises an error in the calling script.

#include "core/geometry.h"
#include "engine/graphics/sprites.h"

#include <optional>

[[noreturn]] void refuse_argument(arguments given, std::size_t index, std::string_view wanted);  // such as "a number"

double number_argument(arguments given, std::size_t index);

// Numbers for the engine. NaN becomes 0, and all others are limited to plus or minus `largest_mod_number`.
constexpr double largest_mod_number = 1e7;
double bounded_argument(arguments given, std::size_t index);
double bounded_argument(arguments given, std::size_t index, double otherwise);  // may be left out
int whole_argument(arguments given, std::size_t index);
point point_argument(arguments given, std::size_t index);  // x at `index`, and y in the next argument

colour colour_argument(arguments given, std::size_t index);
sprite_id sprite_argument(arguments given, std::size_t index);  // a sprite or its number; -1 is none
array& array_argument(arguments given, std::size_t index);
record& record_argument(arguments given, std::size_t index);
value function_or_empty(const value& given);  // for undefined, returns a function that does nothing

// Warns when the argument is there but no function, mostly because its name is misspelt. A number is left out in silence. Where
// `undefined` takes an earlier function away, `earlier` says whether there is one. In play a mod may also do so to be safe, when
// there is none, so `undefined` only counts as a mistake while the mods load.
void expect_function(arguments given, std::size_t index, std::optional<bool> earlier = {});

// Returns an id or a name as text. For arrays and records it returns the name of their type, which is enough for a message.
std::string name_argument(arguments given, std::size_t index);
