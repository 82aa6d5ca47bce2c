/*
 * Keeps the raid's list of NPC slots, where a slot's number and the NPC's `ai_roster_index` point
 * at each other.
 */
#include "npc/npc_roster.h"

#include "core/lifetime.h"
#include "npc/actors/npc.h"

namespace {

room_state<std::vector<roster_slot>> roster;

}

std::vector<roster_slot>& raid_npc_roster() { return *roster; }

int roster_add(npc& who)
{
    // The size before the push is the number of the new slot: 0 for the first NPC.
    who.ai_roster_index = static_cast<int>(roster->size());
    roster->push_back({who, who.npc_id, who.hp, who.x(), who.y(), who.follow_path, npc_get_power(who.npc_id)});
    return *who.ai_roster_index;
}

npc* roster_npc(int slot)
{
    // A number out of range or a cleared slot gives null, and so does an NPC that carries another
    // index.
    npc* const who = slot >= 0 && slot < std::ssize(*roster) ? as_npc((*roster)[slot].id.living()) : nullptr;
    return who && who->ai_roster_index == slot ? who : nullptr;
}

void roster_mark_dead(instance_id who)
{
    for (roster_slot& slot : *roster)
        if (slot.id.id() == who) {
            // Only the contents are cleared. Erasing the slot would shift the numbers of those
            // behind it.
            slot.id = nullptr;
            slot.hp = roster_dead_hp;
        }
}
