#pragma once
// The reference for modders, written from the tables that bind the names. It is the second half of docs/modding.md.

#include <string>
#include <string_view>

constexpr std::string_view mod_reference_heading = "# Reference\n";

// The page up to that heading, and then the reference as the tables have it now. A game has to be running: its kinds know the
// fields.
std::string with_mod_reference(std::string_view page);
