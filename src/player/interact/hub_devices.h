#pragma once
// The devices in the bunker that the player can use: radio, holiday lights and shooting range. Also the milk for Santa.

#include "world/interactions.h"

class player;

void use_hub_device(const player& self, enum_p_int what);  // does nothing for the codes of other interactions
