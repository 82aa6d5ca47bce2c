/*
 * Answers each call with the NOT_BUILT notice and creates no scientists.
 */
#include "npc/spawning/scientists.h"

#include "core/log.h"

void create_scientist_near_anomaly(point, int) { NOT_BUILT("scientists who study an anomaly"); }
