#pragma once
// Puts instances to sleep and wakes them. A sleeping instance has no handlers, timers, motion, animation or drawing, and
// only queries that ask for sleepers too find it. Barriers are still found by all geometry queries: otherwise sight and bullets
// would pass through walls outside the active area. All of this holds from the next line on, but a handler that is running goes
// on to its end.

#include "engine/world/instance.h"

void sleep_all();  // the caller included
void wake_all();
// Puts instances to sleep whose bounding box lies wholly outside the area; without a mask their position counts. The right and
// bottom edges don't belong to the area.
void sleep_outside(const rectangle& area, const instance* except = nullptr);
void wake_inside(const rectangle& area);  // wakes exactly those that sleep_outside would leave awake
void sleep(instance_id id);
void wake(instance_id id);
void sleep_kind(kind_id kind);  // descendants included
void wake_kind(kind_id kind);
