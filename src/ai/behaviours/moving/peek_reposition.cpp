/*
 * Lets an NPC whose peeks have failed look for another spot, and resets the state that led to this
 * when the move begins.
 */
#include "ai/behaviours/moving/peek_reposition.h"

#include "ai/behaviours/fighting/peek.h"
#include "ai/behaviours/moving/adaptation.h"
#include "ai/behaviours/searching/pursuit.h"
#include "ai/core/execution.h"

bool ai_human_can_peek_reposition(const ai::execution_record& e)
{
    constexpr auto kind = ai::adaptation_kind::peek_reposition;
    // An active move stays eligible by its kind, because entering it sets the failure count to 0.
    return ai_human_adapt_ready(e, kind) && (e.combat.adaptation.active == kind || ai_human_peeks_failed(e));
}

void ai_human_peek_reposition_enter(ai::execution_record& e, ai::bt_slot& slot)
{
    ai_human_adapt_enter(e, slot, ai::adaptation_kind::peek_reposition);
    e.combat.adaptation.peek_failures = 0;
    ai_human_pursuit_allowed(e);  // decides `combat.pursuit_allowed`, which the position search reads
}
