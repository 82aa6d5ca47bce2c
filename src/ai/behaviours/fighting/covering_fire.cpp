/*
 * Fires a short burst at or around the last known place of a contact, on behalf of a teammate.
 * Enter freezes the contact, its place and the end time in `e.combat.covering`; each update then
 * tests whether the burst is over, looks for an aim point, aims, and fires once the preparation
 * time has passed. Exit drops the record and starts the cooldown that the entry test reads. Update
 * uses the record without testing for it, so enter has to come first.
 */
#include "ai/behaviours/fighting/covering_fire.h"

#include "ai/behaviours/actions_in_common.h"
#include "ai/behaviours/daily_life/scene_posts.h"
#include "ai/behaviours/tactics/openings.h"
#include "ai/behaviours/tactics/pressure.h"
#include "ai/core/barks.h"
#include "ai/core/execution.h"
#include "ai/spatial/places.h"

namespace {

constexpr int aim_candidates = 9;  // the known place, and eight around it
constexpr double nearest_aim_px = 48, farthest_aim_ratio = 1.3;

// The contact must still be the one stored on entry, because the aim point was derived from its
// place. Ammunition stops at the reserve: with a reserve of 5, the burst ends when 5 rounds are
// left.
bool burst_is_over(ai::execution_record& e, const ai::covering_record& role)
{
    const auto& config = e.config().covering_fire;
    return e.now >= role.until || !ai_team_needs_cover(e, role.ally) || e.knowledge.target != role.threat.target
        || e.npc.reloading || e.npc.grenade_flash || e.npc.ammo_now <= config.reserve_rounds || role.shots >= config.max_shots
        || ai_human_pressure_high(e) || ai_human_opening_ready(e);
}

// Tries aim points for as long as the frame's budget lasts. The NPC announces
// covering fire only when there is something to fire at.
void look_for_aim_point(ai::execution_record& e, ai::covering_record& role)
{
    // The candidate number is kept in the record, so a search that runs out of budget goes on with
    // the next point in a later frame. It is tested before the budget, so a finished search takes
    // nothing from it.
    while (!role.point && role.candidate < aim_candidates && ai_world_take_candidate(e)) {
        const int number = role.candidate++;
        ai::sighting aim = role.threat;
        // Numbers 1 to 8 go round the known place in steps of 45 degrees, so number 3 lies at 90
        // degrees.
        if (number > 0)
            aim.place = aim.place + step_towards((number - 1) * 45, e.config().covering_fire.opening_radius_px);
        const double gap = ai_human_distance(e, aim.place);
        if (gap >= nearest_aim_px && gap <= e.combat.weapon_range * farthest_aim_ratio
            && ai_spatial_clear_line(e.npc.position(), aim.place)) {
            role.point = aim;
            ai_compat_callout(e.npc, "covering_fire");
        }
    }
}

}

bool ai_human_can_covering(ai::execution_record& e)
{
    const auto& config = e.config().covering_fire;
    if (!config.enabled || !e.knowledge.valid || !ai_commands_camera_step(e)
        || !ai_human_contact_sighted(e, config.memory_seconds))
        return false;
    if (e.traits().teamwork < config.teamwork_min || e.npc.reloading || e.npc.grenade_flash || e.npc.ammo_now < config.min_rounds)
        return false;
    return !ai_human_pressure_high(e) && e.now >= e.combat.covering_until && !ai_scene_assignments_force_shoot(e)
        && ai_team_cover_recipient(e);
}

void ai_human_covering_enter(ai::execution_record& e, ai::bt_slot& slot)
{
    ai_human_action_enter(e, slot);
    const auto& config = e.config().covering_fire;
    const ai::execution_record* const recipient = ai_team_cover_recipient(e);
    ai::covering_record& role = e.combat.covering.emplace();
    if (recipient)
        role.ally = recipient->npc;
    role.threat = {e.knowledge.target, e.knowledge.place, e.knowledge.observed_at};
    // The memory can cut the burst short: with a memory of 5 seconds and a contact observed 4
    // seconds ago, 1 second is left even if a burst may last 3.
    role.until = std::min(e.now + config.burst_seconds, e.knowledge.observed_at + config.memory_seconds);
    role.token = slot.token;
    ai_commands_stop(e, slot.token);
}

ai::bt_status ai_human_covering_update(ai::execution_record& e, ai::bt_slot& slot)
{
    ai::covering_record& role = *e.combat.covering;
    if (burst_is_over(e, role))
        return ai::bt_status::success;
    ai_commands_stop(e, slot.token);
    look_for_aim_point(e, role);
    // When the ninth candidate has failed too, the action ends, and reports success although
    // nothing was fired.
    if (!role.point)
        return role.candidate < aim_candidates ? ai::bt_status::running : ai::bt_status::success;

    ai_commands_aim(e, slot.token, role.point->place);
    // Counted from the start of the action, so the time spent on the search is part of the
    // preparation.
    if (e.now - slot.started_at < e.config().firing.expected_prepare_seconds)
        return ai::bt_status::running;
    if (!e.knowledge.visible)
        ai_commands_cover_fire(e, slot.token);  // which counts its shots itself
    else if (ai_commands_cover_lane(e, e.knowledge.place) && ai_commands_fire(e, slot.token))
        ++role.shots;
    return ai::bt_status::running;
}

void ai_human_covering_exit(ai::execution_record& e, ai::bt_slot& slot, ai::bt_reason reason)
{
    e.combat.covering.reset();
    e.combat.covering_until = e.now + e.config().covering_fire.cooldown_seconds;
    ai_human_action_exit(e, slot, reason);
}
