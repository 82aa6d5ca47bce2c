/*
 * Answers a search for prey with NOT_BUILT and a null target.
 */
#include "npc/legacy/monster_targets.h"

#include "core/log.h"

instance* find_target_for_mutant(npc&, double)
{
    NOT_BUILT("monsters that hunt");
    return nullptr;
}
