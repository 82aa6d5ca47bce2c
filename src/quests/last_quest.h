#pragma once
// The last quest: four switches in the power plant, and the door that they unlock.

#include <array>

std::array<bool, 4> last_quest_npp_switches();  // true for each that has been turned off

// Puts a switch that is off into the slot's copy of the log, so that it stays off after a death. True when it did.
bool last_quest_npp_switch_checkpoint(int slot, int objective);
