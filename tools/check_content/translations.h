#pragma once

#include <string>
#include <vector>

// Compares two string tables, given as CSV: every English row needs a row in the other language, with the same placeholders and
// as many line breaks. The other language has no rows of its own, and no comma cuts a text.
std::vector<std::string> translation_faults(const std::string& english, const std::string& translation);
