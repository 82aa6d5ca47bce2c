#pragma once
// The last quest: four switches in the power plant, and the door that they unlock.

#include <array>

std::array<bool, 4> last_quest_npp_switches();  // true for each that has been turned off
