#pragma once
// What the program was started with. `main` sets it once; tests set what they need.

#include <string>
#include <string_view>
#include <vector>

void set_launch_arguments(std::vector<std::string> arguments);     // without the program's own name
const std::vector<std::string>& launch_arguments();
bool launched_with(std::string_view option);                       // the whole argument, in the same letter case
