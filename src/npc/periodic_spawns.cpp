/*
 * Answers each call with the NOT_BUILT notice and creates nothing.
 */
#include "npc/periodic_spawns.h"

#include "core/log.h"

void periodic_spawns() { NOT_BUILT("periodic spawns"); }
