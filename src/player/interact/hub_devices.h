#pragma once
// What the player can work in the bunker: radio, holiday lights, shooting range, and the modules that produce something.

#include "world/interactions.h"

class instance;
class player;

void use_hub_device(const player& self, enum_p_int what);  // nothing for the code of anything else

bool base_slot_has_output(const instance& slot);
void take_base_output(const player& self, const instance& slot);  // as a container at the player's feet

// The slot remembers an output as taken only once its container was opened: an unopened one ends with the room, and is offered
// again.
void note_container_opened(instance_id container);
