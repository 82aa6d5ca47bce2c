#pragma once
// Functions that create NPCs, and other things, in a room.

#include "engine/world/instance.h"

// Creates an instance where the spawner stands, with a chance of so many percent. Outside a raid it does nothing.
void spawner_spawn(const instance& spawner, double percent, kind_id kind);
void spawner_spawn_group(const instance& spawner, double percent, kind_id kind, int amount);  // all of them, or none

// Creates instances, each up to `spread` px from the place on both axes. People whose tier the raid draws come only in a raid.
void spawn_scattered(kind_id kind, point place, int amount, int spread = 0);

// Create NPCs, which go for the player when `chase` is set.
void encounter_create_obj(point place, kind_id kind, int amount, bool chase);
void npc_spawn_near_player(kind_id kind, int amount = 1, bool chase = false);  // just out of view, on free ground

void create_scientist_near_anomaly(point field, int radius);  // creates three, just outside an anomaly of that radius in cells
