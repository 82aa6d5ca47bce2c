#pragma once
// What the player can work in the bunker: radio, holiday lights and shooting range.

#include "world/interactions.h"

class player;

void use_hub_device(const player& self, enum_p_int what);  // nothing for the code of anything else
