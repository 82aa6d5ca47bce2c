#pragma once
// Putting instances to sleep and waking them. A sleeping instance has no handlers, timers, motion, animation or drawing and
// is in no query; barriers alone keep answering geometry queries, else sight and bullets would pass walls beyond the active
// area. All of it counts from the next line on; a handler that runs finishes.

#include "engine/world/instance.h"

void sleep_all();  // the caller included
void wake_all();
// Whose bounding box lies wholly outside; without a mask the position counts. Two corner points, the far edges excluded.
void sleep_outside(const rectangle& area, const instance* except = nullptr);
void wake_inside(const rectangle& area);  // exactly the others
void sleep(instance_id id);
void wake(instance_id id);
void sleep_kind(kind_id kind);  // descendants included
void wake_kind(kind_id kind);
