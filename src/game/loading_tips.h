#pragma once

#include <string_view>
#include <vector>

// Language keys, for those who play so. A tip that matters more stands in the list more often.
std::vector<std::string_view> loading_tips(bool keyboard, bool steam_deck);
