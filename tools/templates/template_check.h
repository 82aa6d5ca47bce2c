#pragma once

#include <string>
#include <vector>

// What is wrong inside the loaded templates, a line each. The game data must be loaded.
std::vector<std::string> check_templates();
