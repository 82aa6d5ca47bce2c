/*
 * Decides whether a hit makes an NPC break off and run, and carries out that run. Scheduling
 * judges the hit and leaves a pending reaction in `e.bridge.hit`, with a ready time, an expiry and
 * the threat. The step drops it or lets it through when it is due, and enter turns it from pending
 * into active and copies the threat into the slot. The update then looks for cover, or failing
 * that for a retreat, and runs there. Until exit clears the active flag, further hits add pressure
 * but schedule nothing.
 */
#include "ai/behaviours/fighting/hit_reaction.h"

#include "ai/behaviours/actions_in_common.h"
#include "ai/behaviours/tactics/combat_memory.h"
#include "ai/behaviours/tactics/pressure.h"
#include "ai/core/barks.h"
#include "ai/core/execution.h"
#include "ai/spatial/claims.h"
#include "ai/spatial/places.h"

namespace {

using ai::action_phase;

struct hit_scratch {
    bool avoid_threat_aim = false;  // it was surprised, and runs without looking back
};

// True when the NPC did not expect this hit. The sound of the shot and the passing bullet come before the hit, and already make
// the shooter the contact. That counts as a warning only if the shooter is the one whom the NPC saw last.
bool is_caught_unawares(const ai::execution_record& e, handle<> shooter)
{
    constexpr double flight_seconds = 1;
    const ai::contact_source source = e.knowledge.source;
    // A near miss by this shooter 0.3 seconds ago belongs to the same attack and is no warning by
    // itself; one 2 seconds ago is.
    const bool by_this_shot = (source == ai::contact_source::legacy_shot || source == ai::contact_source::near_miss)
        && e.knowledge.target == shooter && ai_human_contact_age(e) <= flight_seconds;
    return !e.knowledge.valid || (by_this_shot && e.perception.last_direct_target != shooter);
}

bool calls_for_reaction(const ai::execution_record& e, const ai::hostile_event& event)
{
    const auto& config = e.config().hit_reaction;
    // Without the directional rules surprise alone decides, and neither angle nor cooldown plays a
    // part.
    if (!config.directional_enabled)
        return is_caught_unawares(e, event.target);
    if (e.now < e.bridge.hit.cooldown_until)
        return false;
    // An NPC that can shoot back at once stays in the fight: with a fire angle of 60 degrees, a
    // hit from 40 degrees within weapon range causes no reaction.
    const bool can_answer =
        event.hit_angle <= config.fire_angle_degrees && event.hit_distance <= e.combat.weapon_range && ai_human_can_shoot(e);
    const bool from_far_behind = event.hit_angle >= config.rear_angle_degrees && event.hit_distance >= config.far_distance_px;
    // Training helps only against an expected hit, and not against one from far behind.
    const bool keeps_its_nerve =
        !is_caught_unawares(e, event.target) && e.config().training >= ai::training_tier::skilled && !from_far_behind;
    return !can_answer && !keeps_its_nerve;
}

// The tiers are tested from the highest down, because a veteran would pass the test for skilled as
// well.
double draw_delay(ai::execution_record& e)
{
    const auto& config = e.config().hit_reaction;
    if (e.config().training >= ai::training_tier::veteran)
        return ai_random_range(e.rng, config.master_min_seconds, config.master_max_seconds);
    if (e.config().training >= ai::training_tier::skilled)
        return ai_random_range(e.rng, config.skilled_min_seconds, config.skilled_max_seconds);
    return ai_random_range(e.rng, config.rookie_min_seconds, config.rookie_max_seconds);
}

// True when the NPC is behind a wall, or already on its way to safety.
bool is_safe_from(const ai::execution_record& e, point threat)
{
    const ai::action action = e.running();
    if (action == ai::action::danger || action == ai::action::withdraw)
        return true;
    // An NPC on the move is judged by where it is going, not by where it stands. Cover must hide
    // the goal from the threat; for a reload that has not begun, it is enough that the goal is no
    // nearer to the threat than the NPC is now.
    if (const ai::action_data* const data = e.running_data(); data && e.commands.moving) {
        const bool takes_cover = action == ai::action::position && data->tactic == ai::tactic::cover;
        const bool ducks_back = action == ai::action::peek && data->phase == action_phase::returning;
        if (takes_cover || ducks_back)
            return !ai_spatial_clear_line(e.commands.goal, threat);
        if (action == ai::action::reload && data->phase != action_phase::reload)
            return distance(e.commands.goal, threat) >= ai_human_distance(e, threat);
    }
    return ai_human_in_cover(e) && !ai_spatial_clear_line(e.npc.position(), threat);
}

}

void ai_human_hit_schedule(ai::execution_record& e, const ai::hostile_event& event, double age)
{
    // Pressure counts for each hit, including those that cause no reaction, so it comes before the
    // returns below.
    ai_human_pressure_add(e, event, age, true);
    if (ai_human_contact_is(e, event.target))
        ai_human_memory_pressure(e, ai::relocation_reason::position_under_fire, age);

    ai::hit_record& hit = e.bridge.hit;
    if (hit.pending || hit.active)
        return;
    hit.surprised = false;
    if (!calls_for_reaction(e, event))
        return;
    const auto& config = e.config().hit_reaction;
    if (config.directional_enabled) {
        // Here surprise means only that the hit came from outside the fire angle. The cooldown
        // runs from now, even if the step later drops the reaction.
        hit.surprised = event.hit_angle > config.fire_angle_degrees;
        hit.cooldown_until = e.now + config.cooldown_seconds;
    }
    hit.pending = true;
    // The time that has already passed since the event is taken off the delay: 0.5 seconds with an
    // event 0.2 seconds old leaves 0.3, and an older event than the delay makes the reaction ready
    // now.
    hit.ready_at = e.now + std::max(0.0, draw_delay(e) - age);
    hit.expires = e.now + config.pending_seconds;
    hit.threat = {.valid = true, .target = event.target, .place = event.place};
}

bool ai_human_hit_due(const ai::execution_record& e)
{
    const ai::hit_record& hit = e.bridge.hit;
    return hit.active || (hit.pending && ai_bt_due(e.now, hit.ready_at));
}

// True only when a pending reaction should start now; one that is already running is not reported
// again. A reaction that has expired, lost its hostile target or become needless is dropped for
// good.
bool ai_human_hit_step(ai::execution_record& e)
{
    ai::hit_record& hit = e.bridge.hit;
    if (hit.active || !ai_human_hit_due(e))
        return false;
    if (e.now >= hit.expires || !ai_perception_hostile(e.npc, hit.threat.target) || is_safe_from(e, hit.threat.place))
        hit.pending = false;
    return hit.pending;
}

void ai_human_hit_enter(ai::execution_record& e, ai::bt_slot& slot)
{
    ai_human_action_enter(e, slot);
    ai::action_data& data = data_of(slot);
    ai::hit_record& hit = e.bridge.hit;
    hit.pending = false;
    hit.active = true;
    e.combat.scatter.panic = false;
    e.combat.scatter.pending = false;
    e.combat.blocked_until = 0;
    data.threat = hit.threat;
    data.phase = action_phase::hit_cover;
    data.until = e.now + e.config().hit_reaction.active_seconds;
    data.own<hit_scratch>().avoid_threat_aim = hit.surprised;
    ai_compat_callout(e.npc, "hit");
}

ai::bt_status ai_human_hit_update(ai::execution_record& e, ai::bt_slot& slot)
{
    ai::action_data& data = data_of(slot);
    if (e.now >= data.until || !ai_perception_hostile(e.npc, data.threat.target))
        return ai::bt_status::success;
    if (data.own<hit_scratch>().avoid_threat_aim)
        e.commands.aim = false;
    else
        ai_commands_aim(e, slot.token, data.threat.place);

    // Read before the phase changes below, so the return there still knows which search has
    // failed. A failed search for cover runs on into a retreat at the next update; a failed
    // retreat ends the action.
    const bool to_cover = data.phase == action_phase::hit_cover;
    if (!data.result) {
        if (ai_human_take_place(e, slot, to_cover ? ai::query_kind::hit_cover : ai::query_kind::retreat)
            == ai::query_status::deferred)
            return ai::bt_status::running;
        if (!data.result) {
            ai_spatial_release(e);
            data.phase = action_phase::retreat;
            return to_cover ? ai::bt_status::running : ai::bt_status::success;
        }
        // The limit is set anew from the way to the place, so that the time spent searching does
        // not shorten the run.
        if (const auto& config = e.config().hit_reaction; config.directional_enabled)
            data.until = e.now + ai_commands_travel_seconds(e, *data.result, true, config.active_seconds);
    }
    if (!ai_spatial_validate(e, *data.result))
        return ai::bt_status::success;

    const ai::path_status move = ai_commands_move(e, slot.token, data.result->place, ai_human_speed(e), 2);
    // Only a place found as cover is remembered as such; a retreat promises distance, not
    // protection.
    if (move == ai::path_status::arrived && to_cover)
        e.combat.cover = data.result->place;
    // A path that fails also ends the reaction as success, which leaves the NPC free to choose
    // again.
    return ai_human_status_of(move) == ai::bt_status::running ? ai::bt_status::running : ai::bt_status::success;
}

void ai_human_hit_exit(ai::execution_record& e, ai::bt_slot& slot, ai::bt_reason reason)
{
    e.bridge.hit.active = false;
    ai_spatial_release(e);
    ai_human_action_exit(e, slot, reason);
}
