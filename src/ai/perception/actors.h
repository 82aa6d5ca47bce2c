#pragma once
// These read the state of a target, which may be a player or an NPC.

#include "npc/actors/npc.h"
#include "player/player.h"
#include "world/families.h"

namespace ai {

// Null for anything else.
inline const player* player_of(const instance* object)
{
    return object && object->is_a(family::player_parent) ? static_cast<const player*>(object) : nullptr;
}

inline bool is_dead_actor(const instance& actor)
{
    if (const npc* const other = as_npc(&actor))
        return other->hp <= 0;
    const player* const person = player_of(&actor);
    return person && person->hp <= 0;
}

inline bool is_reloading_actor(const instance& actor)
{
    if (const npc* const other = as_npc(&actor))
        return other->reloading;
    const player* const person = player_of(&actor);
    return person && person->reloading;
}

}
