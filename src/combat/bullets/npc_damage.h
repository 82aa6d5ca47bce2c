#pragma once
// All damage to NPCs goes through `npc_damage`. It only lowers their hit points; an NPC without any dies in its own next step.

#include "engine/world/instance.h"
#include "quests/factions.h"

// `attacker` is the instance that caused the damage, null when that is gone. Nothing happens to a victim that is no NPC.
// The field `can_be_damaged` has no effect here. It only lets bullets fly past; blasts, bites and anomalies still do damage.
void npc_damage(instance& victim, double amount, const instance* attacker = nullptr);

void lose_standing_with(faction_id faction);  // the loss for one hit or one kill by the player

// These remove NPCs without a death: no body, no event, no progress of quests.
void npc_delete(instance_id doomed);
void npc_delete(kind_id kind);
