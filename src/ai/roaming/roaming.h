#pragma once
// Roaming groups arrive, cross the map, follow gunfire, fight off screen and loot those they killed. Their badly wounded leave
// the map. The rest of the game calls them through these functions.

#include "core/geometry.h"
#include "core/value.h"

#include <string>

class container;
class instance;
class npc;

void ai_roaming_step(point player);        // in every frame of a playable raid, after all have stepped
void ai_roaming_noise_add(point gunshot);  // of a gun without silencer
std::string ai_roaming_debug_text();

void ai_roaming_body_dropped(container& body, instance_id killer);  // the killer claims it, if it can
bool ai_roaming_body_is_marked(instance_id body);
bool ai_roaming_body_needs_warning(instance_id body);  // true when it is claimed, and the player has not tried to open it yet
// True when the body stays closed: its owner warns the player off. At the second try it opens, and the owner turns hostile.
bool ai_roaming_claim_on_interact(const instance& body, const instance& player);
bool ai_roaming_npc_is_hostile_to(const npc& who, const instance& other);  // for that reason, whatever their factions think
