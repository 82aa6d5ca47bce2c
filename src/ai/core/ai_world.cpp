#include "ai/core/ai_world.h"

#include "core/log.h"

void ai_world_begin_step() { NOT_BUILT("people who think"); }
void ai_human_before_cull(const rectangle&, bool) { NOT_BUILT("people who think"); }
void ai_roaming_step(point) { NOT_BUILT("roaming groups"); }
