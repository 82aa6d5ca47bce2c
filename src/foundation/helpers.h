#pragma once
// Small things that many systems share.

#include "core/random.h"
#include "core/value.h"
#include "engine/world/instance.h"

#include <optional>
#include <string>

inline bool chance(double percent) { return game_random().chance(percent); }

// A whole number, both ends included. Fractions of a bound are dropped.
inline double draw_between(double from, double to) { return double(game_random().whole(std::int64_t(from), std::int64_t(to))); }
double gauss(double mean, double deviation);  // normally distributed; draws two random numbers until a pair fits

// Elements are compared as the game compares values: numbers within 0.00001, arrays and records by identity.
std::optional<std::size_t> array_find_index_our(const array& items, const value& wanted);
bool array_contains_our(const array& items, const value& wanted);
void array_push_unique(array& items, const value& item);
array& array_move_down_value(array& items);  // every element takes the value of the next one, the last keeps its own

// Joins its arguments into one text, without separator; records appear as compact JSON.
template <typename... Parts> std::string concat(const Parts&... parts)
{
    std::string text;
    (append_text(text, value(parts)), ...);
    return text;
}

// The place of an instance, from 0, among those of its kind, sorted by their ids as text; none when it doesn't exist.
std::optional<int> instance_get_unique_number(const instance& who);
