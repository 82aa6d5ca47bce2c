#pragma once
// What is wrong with a roaming file, in words that tell a modder where to look.

#include "core/value.h"

#include <string>
#include <vector>

std::vector<std::string> ai_roaming_data_problems(const value& data);  // of its "data"; empty when it is sound
