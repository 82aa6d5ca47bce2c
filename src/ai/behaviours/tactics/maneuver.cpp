/*
 * Judges whether this is a good moment to go round the player and how much weight that adds to a
 * relocation. ai_human_maneuver_choose gathers the signs once in a step and leaves reason, ally
 * and bonus in `combat.maneuver`. ai_human_maneuver_reason reads that record later and tests the
 * reason against the present state, since the cause may have ended in between. The signs are an
 * ally under the player's aim, an ally's covering fire, and a contact that has stalled.
 */
#include "ai/behaviours/tactics/maneuver.h"

#include "ai/behaviours/actions_in_common.h"
#include "ai/core/execution.h"

using ai::relocation_reason;

namespace {

// Measured from the last place of progress, so small steps add up: 10 px and then 7 px the same
// way make 17 and count as a move.
constexpr double real_move_px = 16;

struct cue {
    relocation_reason reason = relocation_reason::none;
    handle<npc> ally;
    double lasted = 0;  // seconds
    double bonus = 0;
};

bool contact_is_recent(const ai::execution_record& e) { return ai_human_contact_age(e) <= e.config().relocation.contact_seconds; }

// The player's aim at an ally wins over covering fire when both are there. `lasted` tells how long
// the sign has been going on, and is later held against the reaction time.
cue find_cue(const ai::execution_record& e)
{
    const auto& rules = e.config().flank_opportunity;
    if (ai_perception_aimed_at_ally(e)) {
        const ai::aim_cue& aim = *e.perception.aim_ally;
        return {relocation_reason::player_focused_on_ally, aim.ally, e.now - aim.since, rules.distracted_bonus};
    }
    if (const std::optional<ai::fire_note> fire = ai_team_covering_fire(e))
        return {relocation_reason::ally_covering_fire, fire->npc, std::max(0.0, ai_world_age(fire->since_frame)),
            rules.ally_fire_bonus};
    return {};
}

// Asks the mate's own record instead of the note found earlier, so a mate who has changed target,
// been blinded or stopped firing no longer counts.
bool still_covers(const ai::execution_record& e, handle<npc> who)
{
    const ai::execution_record* const mate = ai_team_execution(who);
    if (!mate || !ai_team_members(e, *mate) || !ai_team_same_target(e, *mate))
        return false;
    const std::optional<ai::fire_note>& fired = mate->team.fired;
    return ai_human_can_shoot(*mate) && !mate->npc.grenade_flash && fired && fired->target == e.knowledge.target
        && ai_world_age(fired->frame) <= e.config().flank_opportunity.ally_fire_seconds;
}

}

void ai_human_maneuver_choose(ai::execution_record& e)
{
    const auto& rules = e.config().flank_opportunity;
    const ai::knowledge_record& known = e.knowledge;
    if (!rules.enabled || !e.config().relocation.enabled || !e.config().relocation.route_enabled || !known.valid)
        return e.combat.maneuver.reset();

    const ai::combat_memory& memory = *ai_human_memory(e);
    const point here = e.npc.position();
    // A new target starts the stall clock at zero, from the place where the NPC stands now.
    if (!e.combat.maneuver || e.combat.maneuver->target != known.target)
        e.combat.maneuver = {.target = known.target, .progress_at = e.now, .place = here};
    ai::maneuver_record& maneuver = *e.combat.maneuver;
    // A second call in the same step keeps the first result. A record that was just created has
    // chosen_step -1 and passes.
    if (std::exchange(maneuver.chosen_step, e.step) == e.step)
        return;
    maneuver.reason = relocation_reason::none;
    maneuver.bonus = 0;

    const bool fresh = contact_is_recent(e);
    // A contact that is too old also restarts the clock, so time without news does not count as a
    // stall.
    if (known.visible || !fresh || distance(here, maneuver.place) >= real_move_px) {
        maneuver.progress_at = e.now;
        maneuver.place = here;
    }
    const double scale = tier_scale(rules, e.config().training);
    // A higher scale shortens the wait, and the floor limits how long it can get. With
    // stall_seconds 4, a scale of 2 gives 2 s, while 0.25 is raised to 0.5 and gives 8 s.
    maneuver.stalled = fresh && !known.visible && e.now - maneuver.progress_at >= rules.stall_seconds / std::max(0.5, scale);
    maneuver.wait_frame = ai_team_relocation_wait_frame(e);

    const cue found = fresh ? find_cue(e) : cue{};
    maneuver.ally = found.ally;
    if (found.reason != relocation_reason::none && found.lasted >= rules.reaction_seconds / std::max(0.25, scale)) {
        // An NPC that sees the player and has itself fired lately gets its bonus multiplied by
        // shooter_multiplier.
        const bool is_the_shooter = known.visible && e.now - memory.shot.at <= rules.ally_fire_seconds;
        maneuver.reason = found.reason;
        maneuver.bonus = found.bonus * scale * (is_the_shooter ? rules.shooter_multiplier : 1);
    }
    // A stall takes over the reason but not a larger bonus: 0.3 from an ally against 0.2 for the
    // stall leaves 0.3.
    if (maneuver.stalled) {
        maneuver.reason = relocation_reason::stalled_contact;
        maneuver.bonus = std::max(maneuver.bonus, rules.stalled_bonus * scale);
    }
    maneuver.bonus = std::min(rules.max_bonus, maneuver.bonus);
    // Keeps the rule that a reason comes with a positive bonus. A scale of 0, for instance, ends
    // here.
    if (maneuver.bonus <= 0)
        maneuver.reason = relocation_reason::none;
}

relocation_reason ai_human_maneuver_reason(const ai::execution_record& e)
{
    const std::optional<ai::maneuver_record>& maneuver = e.combat.maneuver;
    if (!e.config().flank_opportunity.enabled || !e.config().relocation.route_enabled || !maneuver
        || !ai_human_contact_is(e, maneuver->target) || !contact_is_recent(e))
        return relocation_reason::none;

    bool holds = false;
    switch (maneuver->reason) {
    case relocation_reason::stalled_contact:
        // Uses the same 16 px as the choice, so the reason lapses with the move that would restart
        // the stall clock.
        holds = maneuver->stalled && !e.knowledge.visible && ai_human_distance(e, maneuver->place) < real_move_px;
        break;
    case relocation_reason::player_focused_on_ally: holds = ai_perception_aimed_at_ally(e); break;
    case relocation_reason::ally_covering_fire: holds = still_covers(e, maneuver->ally); break;
    default: break;
    }
    return holds ? maneuver->reason : relocation_reason::none;
}
