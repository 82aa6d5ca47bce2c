#pragma once
// Numbers of the slot's database "general", which anybody can edit. One that is out of range is brought into it, anything else
// than a number counts as missing, and both are logged.

#include <string_view>

double stored_number(std::string_view section, std::string_view name, double if_missing, double least, double most);
int stored_whole(std::string_view section, std::string_view name, int if_missing, int least, int most);
