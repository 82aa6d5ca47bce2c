#pragma once

#include <string>

void building_index_load(const std::string& file);  // reads every template that it lists
