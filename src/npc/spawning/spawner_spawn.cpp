/*
 * Tests for the raid before the chance, so that outside a raid nothing is drawn from the game's
 * generator.
 */
#include "npc/spawning/spawner_spawn.h"

#include "core/random.h"
#include "world/location.h"

void spawner_spawn(const instance& spawner, double percent, kind_id kind)
{
    if (is_in_raid() && game_random().chance(percent))
        create(kind, spawner.x(), spawner.y(), 0);
}
