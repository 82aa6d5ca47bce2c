/*
 * Both functions only invoke NOT_BUILT; the reason then comes back value-initialised.
 */
#include "ai/behaviours/maneuver.h"

#include "core/log.h"

void ai_human_maneuver_choose(ai::execution_record&) { NOT_BUILT("maneuver"); }

ai::relocation_reason ai_human_maneuver_reason(ai::execution_record&)
{
    NOT_BUILT("maneuver");
    return {};
}
