#pragma once
// The texts of perks, skills and modules take their numbers from the tables, so that they cannot promise what the game doesn't
// do.
// "[value_1]" stands for the number of that name, and "[value_1:change]" for the same in one of the forms of figures.cpp.

#include "core/value.h"

#include <functional>
#include <optional>
#include <string>
#include <string_view>

using figure_source = std::function<std::optional<double>(std::string_view name)>;

// Returns the text in the player's language. Brackets that name no number stay as they are.
std::string text_with_figures(std::string_view text, const figure_source& figure_of);
std::string description_with_figures(const value& definition);  // its "desc", with the numbers of its other fields
