/*
 * Answers the calls about roaming groups with neutral values after a NOT_BUILT notice: no body is
 * claimed, marked or in need of a warning, and the debug text is empty. Only the loot tier depends
 * on its argument, as it is looked up by the NPC's id.
 */
#include "ai/core/ai_signals.h"

#include "ai/core/ai_human.h"
#include "ai/core/ai_world.h"
#include "core/log.h"
#include "npc/actors/npc.h"

void ai_roaming_noise_add(point) { NOT_BUILT("gunshots that roaming groups hear"); }

bool ai_roaming_claim_on_interact(const instance&, const instance&)
{
    NOT_BUILT("claims on bodies");
    return false;
}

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

key ai_loot_tier_get(const npc& self)
{
    NOT_BUILT("loot tiers of roaming groups");
    return npc_get_chest_dropped(self.npc_id);
}

void ai_roaming_body_dropped(instance&, instance_id) { NOT_BUILT("roaming groups"); }
