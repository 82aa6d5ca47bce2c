#pragma once
// The outdoor NPCs of a raid, also while they sleep far from the player. Walking and fighting off screen is worked out on these
// slots. A slot is never removed, moved or reused, so an NPC's `ai_roster_index` stays valid for the whole raid.

#include "engine/world/instance.h"
#include "npc/data/npc_definitions.h"

#include <vector>

class npc;

struct roster_slot {
    handle<> id;  // none once the NPC has died or left the map
    npc_key npc_id;
    double hp = 0;  // as it was when the slot was last synchronised
    double x = 0, y = 0;
    bool follow_path = false;
    double power = 0;  // decides fights off screen
};
constexpr double roster_dead_hp = -10;

std::vector<roster_slot>& raid_npc_roster();  // empty outside a raid, and while its map is built

int roster_add(npc& who);                // a new slot as the NPC is now; sets and returns its `ai_roster_index`
npc* roster_npc(int slot);               // active or asleep; null unless the slot is alive
void roster_mark_dead(instance_id who);  // nothing happens for an NPC without a slot
