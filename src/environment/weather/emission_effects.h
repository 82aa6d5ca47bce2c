#pragma once

#include "environment/weather/emission.h"

// A frame of what a player outdoors sees and hears of an emission, the shock waves included.
void emission_effects_step();
