#pragma once

#include "core/text_map.h"

#include <string>
#include <vector>

// Lists what quests name but the game lacks, a line each. `placed` has the kinds that stand in some template.
std::vector<std::string> check_quests(const text_set& placed);
