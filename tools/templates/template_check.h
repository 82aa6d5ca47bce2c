#pragma once

#include <string>
#include <vector>

// What is wrong inside the loaded templates, a line each. `content` holds the game data that their people and containers need.
std::vector<std::string> check_templates(const std::string& content);
