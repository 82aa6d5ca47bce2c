#pragma once
// Counts the player's kills for his experience, masteries, quests, statistics and achievements.

#include "engine/world/kinds.h"
#include "npc/data/npc_fields.h"

class npc;

// For bullets and grenades alike: credits an NPC at 0 hit points to the player, once in its life. True when it did so now.
bool credit_kill(npc& victim);

void kill_check_quest(npc_key id);  // experience, the weapon in hand and quests; only in a raid
void kill_add_stat(kind_id kind);   // statistics and achievements
