#pragma once
// Finds the faults of a roaming file, and tells a modder in which place they are.

#include "core/value.h"

#include <string>
#include <vector>

std::vector<std::string> ai_roaming_data_problems(const value& data);  // takes the file's "data"; empty when there is no fault
