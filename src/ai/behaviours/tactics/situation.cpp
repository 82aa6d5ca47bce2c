/*
 * Gathers into one plain record the facts on which the weights of a single choice rest. Sight and
 * range are taken from e.knowledge, while hearing, clue, distance and spacing come from the focus
 * contact.
 */
#include "ai/behaviours/tactics/situation.h"

#include "ai/behaviours/actions_in_common.h"
#include "ai/behaviours/moving/combat_move.h"
#include "ai/behaviours/moving/defense.h"
#include "ai/behaviours/searching/pursuit.h"
#include "ai/behaviours/tactics/pressure.h"
#include "ai/core/execution.h"

ai::situation ai_human_situation(ai::execution_record& e, bool off_screen)
{
    const ai::contact& focus = ai_contact_focus(e);
    ai::situation facts;
    facts.visible = e.knowledge.visible;
    facts.off_screen = off_screen;
    facts.outranged = facts.visible && !ai_commands_in_effective_range(e, e.knowledge.place);
    facts.heard = ai_hearing_source(focus);
    facts.focus_is_clue = focus.is_clue();
    facts.distance = ai_human_distance(e, focus.place);
    facts.spacing = ai_human_spacing_direction(e, facts.distance);

    facts.in_cover = ai_human_in_cover(e);
    facts.may_move = e.now >= e.combat.movement_until;
    // Pursuit is asked first, as that call can also settle whether the NPC pursues at all. An
    // outranged NPC may approach even under high pressure.
    facts.may_approach = ai_human_pursuit_allowed(e) && (facts.outranged || !ai_human_pressure_high(e));
    facts.defensive = ai_human_defense_context(e);

    facts.vulnerability = ai_perception_vulnerability(e);
    facts.aggression = ai_human_aggression(e);
    facts.pressure = ai_human_pressure(e);
    return facts;
}
