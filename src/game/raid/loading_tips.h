#pragma once

#include <string_view>
#include <vector>

// Language keys of the tips that fit the input device. A tip that matters more stands in the list more often.
std::vector<std::string_view> loading_tips(bool keyboard, bool steam_deck);
