#pragma once
// The places of the hub that the player can go to at once, by the names that screens and markers use.

#include <string_view>

// Some open with the story. A name that is no place counts as open.
bool teleport_allowed(std::string_view place);
void teleport_to(std::string_view place);
