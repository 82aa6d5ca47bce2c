#pragma once
// The one way in which hit points leave an NPC. It doesn't kill: the NPC notices in its own next step.

#include "engine/world/instance.h"
#include "quests/factions.h"

// `attacker` is whatever caused the harm, null when that is gone. Does nothing to what is no NPC.
// `can_be_damaged` is not asked here: it only lets bullets fly past, and blasts, bites and anomalies hurt all the same.
void npc_damage(instance& victim, double amount, const instance* attacker = nullptr);

void lose_standing_with(faction_id faction);  // the price of one hit or kill by the player

// Removes without a death: no body, no event, no quest.
void npc_delete(instance_id doomed);
void npc_delete(kind_id kind);
