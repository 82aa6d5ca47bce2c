/*
 * Scores a flank for the tactic choice and begins it. The weight is 0 unless the contact was
 * sighted recently, stands within a band of distances and the team allows a push. Entry sets up
 * the adaptation record first, because the skip flag that tells whether the flank goes ahead lives
 * there.
 */
#include "ai/behaviours/moving/flank.h"

#include "ai/behaviours/actions_in_common.h"
#include "ai/behaviours/moving/adaptation.h"
#include "ai/behaviours/moving/relocation.h"
#include "ai/behaviours/searching/pursuit.h"
#include "ai/behaviours/tactics/pressure.h"
#include "ai/behaviours/tactics/tactic_choice.h"
#include "ai/core/barks.h"
#include "ai/core/execution.h"

namespace {

bool ai_human_can_flank(ai::execution_record& e)
{
    if (!ai_human_adapt_ready(e, ai::adaptation_kind::flank))
        return false;
    // A flank under way stays eligible, so the tests below can't cancel it when the NPC's own
    // movement takes it out of the distance band.
    if (e.combat.adaptation.active == ai::adaptation_kind::flank)
        return true;
    const auto& config = e.config().flank;
    if (ai_human_pressure_high(e) || ai_human_pursuit_refused(e) || config.chance * e.traits().aggression <= 0)
        return false;
    const double gap = ai_human_distance(e, e.knowledge.place);
    return ai_human_contact_sighted(e, config.memory_seconds) && gap >= config.min_target_distance_px
        && gap <= config.max_target_distance_px && (ai_human_contact_fresh(e) || e.now < e.combat.lost_contact.search_at)
        && ai_team_can_push(e);
}

}

double ai_human_flank_weight(ai::execution_record& e, const ai::situation& facts)
{
    const auto& config = e.config();
    if (config.relocation.route_enabled || !ai_human_can_flank(e))
        return 0;
    return config.engagement.flank_weight * config.flank.chance * facts.aggression;
}

void ai_human_flank_enter(ai::execution_record& e, ai::bt_slot& slot)
{
    ai_human_adapt_enter(e, slot, ai::adaptation_kind::flank);
    auto& own = data_of(slot).own<ai::adaptation_move>();
    // The team is asked for the push only when pursuit is allowed, so a refused flank takes no
    // lease.
    own.skip = !ai_human_pursuit_allowed(e) || !ai_team_begin_push(e, slot.token);
    if (!own.skip && e.config().relocation.route_enabled)
        ai_human_route_enter(e, slot);  // which may skip it too
    if (!own.skip)
        ai_compat_callout(e.npc, "flank");
}
