#include "ai/core/ai_world.h"

#include "core/log.h"

void ai_hearing_emit(const instance&, bool) { NOT_BUILT("people who hear footsteps"); }

bool ai_roaming_claim_on_interact(const instance&, const instance&)
{
    NOT_BUILT("claims on bodies");
    return false;
}

void ai_world_begin_step() { NOT_BUILT("people who think"); }
void ai_human_before_cull(const rectangle&, bool) { NOT_BUILT("people who think"); }
void ai_roaming_step(point) { NOT_BUILT("roaming groups"); }

std::string ai_roaming_debug_text()
{
    NOT_BUILT("roaming groups");
    return {};
}

bool ai_roaming_body_is_marked(instance_id)
{
    NOT_BUILT("roaming groups");
    return false;
}

bool ai_roaming_body_needs_warning(instance_id)
{
    NOT_BUILT("roaming groups");
    return false;
}
