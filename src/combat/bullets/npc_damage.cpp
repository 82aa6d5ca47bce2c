/*
 * Takes hit points from NPCs, records who is to blame when they run out, and tells mods about the
 * loss. `npc_damage` leaves a victim at or below zero in place, while `npc_delete` marks an NPC
 * and destroys it at once.
 */
#include "combat/bullets/npc_damage.h"

#include "mods/mod_events.h"
#include "npc/actors/npc.h"
#include "player/local_player.h"

void npc_damage(instance& victim, double amount, const instance* attacker)
{
    npc* const hurt = as_npc(&victim);
    if (!hurt || hurt->has_gone())
        return;
    if (attacker && attacker->has_gone())
        attacker = nullptr;
    // A negative amount, which adds hit points, isn't scaled. With a reduction of 0.25, 20 points
    // from another NPC become 15.
    if (amount > 0 && as_npc(attacker))
        amount *= 1 - npc_get_damage_reduction_from_npcs(hurt->npc_id);
    hurt->hp -= amount;
    if (hurt->hp <= 0 && attacker && (as_npc(attacker) || object_is_player(*attacker)))
        hurt->id_of_the_killer = attacker;
    if (amount > 0)
        mods_perform_event_about(victim, "npc_damaged", victim, amount, hurt->hp, field_value(handle<>(attacker)));
}

void lose_standing_with(faction_id faction) { faction_add_rep(faction, factions::player, faction_get_rep_hit(faction)); }

void npc_delete(instance_id doomed)
{
    if (npc* const actor = as_npc(find_instance(doomed))) {
        actor->delete_npc = true;
        destroy(doomed);
    }
}

void npc_delete(kind_id kind)
{
    for (const instance& doomed : each(kind))
        npc_delete(doomed.id());
}
