#pragma once
// Ways of bringing NPCs, and other things, into a room.

#include "engine/world/instance.h"

// With that chance in percent, one instance where the spawner stands. Outside a raid nothing is drawn and nothing comes.
void spawner_spawn(const instance& spawner, double percent, kind_id kind);
void spawner_spawn_group(const instance& spawner, double percent, kind_id kind, int amount);  // all of them, or none

// Each up to `spread` px from the place, on both axes. People whose tier the raid draws come only in a raid.
void spawn_scattered(kind_id kind, point place, int amount, int spread = 0);

// With `chase` they go for the player.
void encounter_create_obj(point place, kind_id kind, int amount, bool chase);
void npc_spawn_near_player(kind_id kind, int amount = 1, bool chase = false);  // just out of view, on free ground

void create_scientist_near_anomaly(point field, int radius);  // three of them, just outside so many cells
