#pragma once

#include <string>
#include <vector>

// Lists the faults of the loaded templates, a line each. The game data must be loaded.
std::vector<std::string> check_templates();
