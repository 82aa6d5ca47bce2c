#pragma once

#include "environment/weather/emission.h"

// Runs one frame of an emission for a player who is outdoors: what he sees and hears, and the shock waves.
void emission_effects_step();

// For a player who is under a roof: its long sounds end at the door.
void emission_effects_silence();
