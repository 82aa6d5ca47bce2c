/*
 * Searches the surroundings of a lost player by walking from viewpoint to viewpoint and looking
 * into one pocket from each. The plan in `e.investigation` outlives the action: the exit saves
 * threat, place and deadline in it, and the next entry copies them into the slot and claims the
 * place again. In each step the update first tests whether to end, pause or drop the viewpoint,
 * then finds, approaches and inspects. `next_viewpoint` is the common way from one viewpoint to
 * the next and clears the state of the last. The whole search is bounded by
 * `e.perception.search_until`, which a resumed plan doesn't extend.
 */
#include "ai/behaviours/searching/investigation.h"

#include "ai/behaviours/actions_in_common.h"
#include "ai/behaviours/searching/pursuit.h"
#include "ai/core/execution.h"
#include "ai/spatial/claims.h"
#include "ai/spatial/places.h"
#include "engine/graphics/draw.h"
#include "world/families.h"

using ai::bt_status;
using ai::investigation_phase;
using ai::place_status;

namespace {

// The list is short, so the oldest failure is forgotten first and its viewpoint may be offered
// again.
constexpr std::size_t most_failed_viewpoints = 8;
constexpr double viewpoint_spacing_px = 16, worth_running_px = 48, looking_degrees = 15;

enum class viewpoint_end { done, failed };  // a failed one is not offered again

// The serial is compared too, so a tracking update counts as news even if the place is the same.
bool is_news(const ai::threat_point& fresh, const ai::threat_point& old)
{
    return fresh.revision != old.revision || fresh.place != old.place || fresh.tracking_serial != old.tracking_serial;
}

// Clears all that belongs to the current viewpoint and sets when the next query may run. The plan
// itself and its target remain.
void next_viewpoint(ai::execution_record& e, ai::bt_slot& slot, viewpoint_end end, std::string_view reason, double pause = 0)
{
    ai::action_data& data = data_of(slot);
    ai::investigation_plan& plan = *e.investigation.plan;
    // Without a result there is no place to remember, as when the query found nothing.
    if (end == viewpoint_end::failed && data.result) {
        if (plan.failed.size() >= most_failed_viewpoints)
            plan.failed.erase(plan.failed.begin());
        plan.failed.push_back(data.result->place);
    }
    ai_commands_stop(e, slot.token);
    ai_spatial_release(e);
    // An NPC that pauses gives up its part in the team. The update asks for a push again before it
    // goes on.
    if (pause > 0)
        ai_team_release(e);

    plan.reclaim = false;
    plan.look_started = -1;
    plan.retry_at = e.now + pause;
    data.result.reset();
    data.busy_since = -1;
    // The time to move counts from the end of the pause: after a pause of 3 s and with 5 s to
    // move, the deadline is 8 s from now.
    data.until = plan.retry_at + e.config().investigation.move_seconds;
    // The old threat is kept when nothing is new, and with it `open_pockets`, which tells which
    // kind of pocket comes next.
    if (const ai::threat_point fresh = ai_movement_snapshot(e); is_news(fresh, data.threat))
        data.threat = fresh;
    data.tracking_correction.reset();

    e.investigation.goal.reset();
    e.investigation.phase = pause > 0 ? investigation_phase::watch : investigation_phase::query;
    e.investigation.reason = reason;
}

// Gives up the viewpoint. One on which somebody else stands doesn't count as failed, as it may be free later.
void leave_viewpoint(ai::execution_record& e, ai::bt_slot& slot, place_status status, std::string_view reason_when_blocked)
{
    if (status == place_status::busy)
        next_viewpoint(e, slot, viewpoint_end::done, "destination_busy");
    else
        next_viewpoint(e, slot, viewpoint_end::failed, reason_when_blocked);
}

// Setting the deadline to 0 matters: the next entry starts a full search time only if it finds no
// deadline.
void drop_plan(ai::execution_record& e)
{
    e.investigation.plan.reset();
    e.perception.search_until = 0;
}

// The exit gave the place up, so a resumed plan must claim it again before walking on. True means
// that it did.
bool reclaim_viewpoint(ai::execution_record& e, ai::bt_slot& slot)
{
    ai::spatial_result& result = *data_of(slot).result;
    result.expires = e.now + e.config().queries.retry_seconds;
    if (ai_spatial_claim(e, result, slot.token)) {
        e.investigation.plan->reclaim = false;
        return true;
    }
    // While the status is waiting, the claim is tried again in the next step. Any other status
    // gives the viewpoint up.
    if (const place_status status = ai_spatial_progress(e, slot, result); status != place_status::waiting)
        leave_viewpoint(e, slot, status, "resume_blocked");
    return false;
}

// True once there is a viewpoint to walk to. Hidden pockets are tried first, and right after them those in plain view. When
// neither has one, the NPC pauses.
bool find_viewpoint(ai::execution_record& e, ai::bt_slot& slot)
{
    ai::action_data& data = data_of(slot);
    const auto& rules = e.config().investigation;
    e.investigation.phase = investigation_phase::query;
    if (ai_human_take_place(e, slot, ai::query_kind::investigate) == ai::query_status::deferred)
        return false;
    if (!data.result) {
        // Read before `next_viewpoint`, which may replace the threat and this flag with it.
        const bool open = data.threat.open_pockets;
        // The first failure has no pause, so the pockets in plain view follow at once. The second
        // one pauses and switches back to the hidden ones.
        next_viewpoint(e, slot, viewpoint_end::failed, "no_reachable_pocket", open ? rules.retry_seconds : 0);
        data.threat.open_pockets = !open;
        return false;
    }

    ai::investigation_plan& plan = *e.investigation.plan;
    const ai::spatial_result& answer = *data.result;
    // The NPC runs on routes of 48 px or more, and on shorter ones only if the plan asks for a
    // sprint.
    plan.run = plan.sprint || answer.route_length >= worth_running_px;
    const double travel = ai_commands_travel_seconds(e, answer, plan.run, rules.move_seconds);
    // The look has to fit in as well, because the update tests this deadline before it. Travel of
    // 3 s and a look of 1 s give 4 s, or less if the search ends sooner.
    data.until = std::min(e.perception.search_until, e.now + travel + rules.inspect_seconds);
    e.investigation.goal = answer;
    e.investigation.phase = investigation_phase::move;
    e.investigation.reason = "committed_viewpoint";
    return true;
}

// True once the NPC stands on the viewpoint.
bool approach_viewpoint(ai::execution_record& e, ai::bt_slot& slot)
{
    ai::action_data& data = data_of(slot);
    const ai::investigation_plan& plan = *e.investigation.plan;
    const auto& rules = e.config().investigation;
    // The place is corrected only before the look begins; moving on during it would waste the time
    // already spent.
    if (plan.look_started < 0
        && ai_spatial_tracking_correct(
            e, slot, ai::query_kind::investigate, plan.run, rules.move_seconds, rules.inspect_seconds)) {
        e.investigation.goal = data.result;
        e.investigation.reason = "tracking_correction";
    }

    // Taken after the correction, which may have changed the result.
    const ai::spatial_result& result = *data.result;
    const place_status status = ai_spatial_progress(e, slot, result);
    if (status == place_status::waiting) {
        e.investigation.reason = "passing_ally";
        return false;
    }
    if (status != place_status::valid) {
        leave_viewpoint(e, slot, status, "destination_blocked");
        return false;
    }

    // A contact in sight goes before the pocket, even though the sight isn't yet good enough to
    // end the search.
    ai_commands_aim(e, slot.token, e.knowledge.visible ? e.knowledge.place : result.watch);
    const ai::path_status way = ai_human_go_to_place(e, slot, plan.run, 4);
    if (way == ai::path_status::failed)
        next_viewpoint(e, slot, viewpoint_end::failed, "path_failed");
    return way == ai::path_status::arrived;
}

// The look counts only if the weapon stays on the pocket for the whole of `inspect_seconds`.
// Success is returned just when the target is in sight; a finished look leads to the next
// viewpoint instead.
bt_status look_into_pocket(ai::execution_record& e, ai::bt_slot& slot)
{
    ai::investigation_record& investigation = e.investigation;
    ai::investigation_plan& plan = *investigation.plan;
    // From here on, new plans start without the sprint of the first inspection, until a reset.
    investigation.first_pending = false;
    investigation.phase = investigation_phase::look;
    plan.sprint = false;
    ai_commands_stop(e, slot.token);
    if (e.knowledge.visible) {
        drop_plan(e);
        investigation.reason = "target_located";
        return bt_status::success;
    }

    const point pocket = data_of(slot).result->watch;
    if (std::abs(angle_difference(e.npc.weapon_pointing_direction, direction(e.npc.position(), pocket))) > looking_degrees) {
        // Turning away by more than 15 degrees discards the time so far, so two short glances
        // don't add up to one look.
        plan.look_started = -1;
        return bt_status::running;
    }
    if (plan.look_started < 0)
        plan.look_started = e.now;
    if (e.now - plan.look_started < e.config().investigation.inspect_seconds)
        return bt_status::running;

    // The look may find the target, alive or dead, and either can end the plan.
    const bool recorded = ai_investigation_check(e, pocket);
    // This must come before `plan` is used again, since the reference is void once the plan is
    // gone.
    if (e.knowledge.visible || !investigation.plan)
        return bt_status::running;
    ++plan.inspections;
    // A look that wasn't recorded marks the viewpoint as failed; otherwise the same one could be
    // chosen straight away.
    if (recorded)
        next_viewpoint(e, slot, viewpoint_end::done, "inspected");
    else
        next_viewpoint(e, slot, viewpoint_end::failed, "inspection_blocked");
    return bt_status::running;
}

// The plan must exist, belong to the current contact and lie within the search time. Callers may
// use the plan when this is true.
bool plan_holds(const ai::execution_record& e)
{
    const std::optional<ai::investigation_plan>& plan = e.investigation.plan;
    return plan && ai_human_contact_is(e, plan->target) && e.now < e.perception.search_until;
}

}

std::string_view ai::name_of(investigation_phase phase)
{
    constexpr std::string_view names[] = {"idle", "query", "move", "watch", "look"};
    // Catches a phase without a name, but not a wrong order: the names must stand in the order of
    // the enum.
    static_assert(std::size(names) == std::size_t(investigation_phase::count));
    return names[static_cast<int>(phase)];
}

// Forgets plan, checked places and cooldown, and allows the first sprint and the chase again. The
// search deadline is not touched here.
void ai_investigation_reset(ai::execution_record& e)
{
    ai::investigation_record& investigation = e.investigation;
    investigation.plan.reset();
    investigation.checked.clear();
    investigation.next_try = 0;
    investigation.engaged = false;
    investigation.first_pending = true;
}

bool ai_investigation_player(const ai::execution_record& e)
{
    const instance* const target = e.knowledge.valid ? e.knowledge.target.active() : nullptr;
    return target && target->is_a(family::player_parent);
}

bool ai_investigation_enabled_for(const ai::execution_record& e)
{
    return e.config().investigation.enabled && ai_investigation_player(e);
}

// A glimpse isn't worth ending the search for. Being close or aimed at counts at once; otherwise
// the target must have been visible for 12 steps and be within the far limit of the weapon.
bool ai_investigation_fire_opportunity(const ai::execution_record& e)
{
    constexpr int steady_sight_steps = 12;
    if (!e.knowledge.valid || !e.knowledge.visible)
        return false;
    const double away = ai_human_distance(e, e.knowledge.place);
    return away <= e.config().relocation.route_close_px || ai_perception_aimed_at(e)
        || (e.perception.visible_steps >= steady_sight_steps && away <= e.combat.weapon_range * e.config().spacing.far_ratio);
}

// A plan stays committed while the target is visible but offers no good shot, so brief sight
// doesn't break off the walk.
bool ai_investigation_committed(const ai::execution_record& e) { return plan_holds(e) && !ai_investigation_fire_opportunity(e); }

// Six directions make a ring and three rings fill the radius. Number 8 has offset -45 on ring 2,
// so a radius of 90 puts it 60 px from the threat. Numbers above 17 would lie outside.
point ai_investigation_pocket(point threat, double search_direction, double radius, int number)
{
    constexpr double offsets[] = {0, 45, -45, 90, -90, 180};
    const int ring = 1 + number / 6;
    return threat + step_towards(search_direction + offsets[number % 6], radius * ring / 3);
}

// Turns one running index into a pocket and a viewpoint for it. It also writes the pocket to
// `request.watch`, which the validity test reads, so both must be called for the same index in
// this order.
point ai_investigation_candidate(ai::spatial_request& request, int index)
{
    constexpr double sides[] = {45, -45, 90, -90};
    const auto& rules = request.config->investigation;
    request.watch = ai_investigation_pocket(
        request.threat, request.search_direction, rules.pocket_radius_px, index / investigation_viewpoints);
    // Every four viewpoints form a ring. If there were 8 for each pocket, index 13 would mean
    // pocket 1 and remainder 5, thus ring 2 at the full radius, on the side of -45 degrees.
    const int ring = 1 + index % investigation_viewpoints / 4;
    // The sides are measured from the line between pocket and NPC, so the viewpoints lie on the
    // NPC's side or level with the pocket, not behind it.
    return request.watch
        + step_towards(direction(request.watch, request.origin) + sides[index % 4], rules.viewpoint_radius_px * ring / 2);
}

bool ai_investigation_candidate_valid(const ai::execution_record& e, const ai::spatial_request& request, point viewpoint)
{
    const auto is_near = [&](point failed) { return distance(failed, viewpoint) < viewpoint_spacing_px; };
    if (e.investigation.plan && std::ranges::any_of(e.investigation.plan->failed, is_near))
        return false;
    const point pocket = request.watch;
    // A viewpoint next to where the NPC stands gains nothing. The pocket must be hidden from there
    // unless open ones are allowed, must not have been checked, and must be visible from the
    // viewpoint.
    return !is_near(request.origin) && ai_world_position_valid(e, pocket)
        && (request.open_pockets || !ai_spatial_clear_line(request.origin, pocket)) && !ai_investigation_checked(e, pocket)
        && ai_spatial_clear_line(viewpoint, pocket);
}

bool ai_investigation_ready(const ai::execution_record& e)
{
    if (!ai_human_ready(e) || ai_human_withdrawing(e))
        return false;
    // A committed plan skips the tests below, so neither sight of the target nor the cooldown
    // interrupts it.
    if (ai_investigation_committed(e))
        return true;
    const ai::lost_contact_record& lost = e.combat.lost_contact;
    if (!ai_investigation_enabled_for(e) || e.knowledge.visible || !lost.chase_allowed || ai_human_pursuit_refused(e))
        return false;
    // Times and team push decide only about the start. An active investigation waits for its push
    // in the update.
    return e.investigation.active
        || (e.now >= e.investigation.next_try && e.now >= lost.hold_until && !ai_perception_search_over(e)
            && ai_team_can_push(e));
}

void ai_investigation_enter(ai::execution_record& e, ai::bt_slot& slot)
{
    ai_human_action_enter(e, slot);
    ai::investigation_record& investigation = e.investigation;
    const auto& rules = e.config().investigation;
    double& search_until = e.perception.search_until;
    const handle<> target = ai_contact_focus(e).target;
    // A plan for another target or from an expired search is replaced, not resumed.
    const bool resumes = investigation.plan && investigation.plan->target == target && e.now < search_until;
    if (!resumes) {
        investigation.plan = {.target = target,
            .retry_at = e.now,
            .sprint = investigation.first_pending && rules.first_inspection_sprint,
            .threat = ai_movement_snapshot(e),
            .until = e.now + rules.move_seconds};
        // The search time starts no earlier than `search_at`: now 10, `search_at` 14 and 20 s of
        // search give 34. A new plan within the same search keeps the old deadline.
        if (search_until <= 0)
            search_until = std::max(e.now, e.combat.lost_contact.search_at) + e.config().pursuit.search_seconds;
    }

    ai::investigation_plan& plan = *investigation.plan;
    // Asked anew on resuming too, as the permission may have changed while something else ran.
    plan.allowed = ai_human_pursuit_allowed(e);
    plan.reclaim = plan.result.has_value();
    plan.look_started = -1;
    ai::action_data& data = data_of(slot);
    data.threat = plan.threat;
    data.result = plan.result;
    data.until = plan.until;
    if (plan.reclaim) {
        // The saved result holds the token of the earlier run, while the claim must belong to this
        // one.
        data.result->token = slot.token;
        // The lower bound avoids a division by 0 for an NPC without speed. A straight 200 px at
        // 100 px a second add 2 s to the time to move.
        const double travel = ai_human_distance(e, data.result->place) / std::max(0.1, ai_human_speed(e) * frames_a_second);
        data.until = std::min(search_until, e.now + rules.move_seconds + travel);
    }

    investigation.active = true;
    // Stays set once pursuit was allowed, and thereby keeps the plain chase from starting.
    investigation.engaged = investigation.engaged || plan.allowed;
    investigation.goal = data.result;
    investigation.phase = data.result ? investigation_phase::move : investigation_phase::query;
    investigation.reason = resumes ? "resume_inspection" : "pursue_hidden_area";
}

bt_status ai_investigation_update(ai::execution_record& e, ai::bt_slot& slot)
{
    ai::investigation_record& investigation = e.investigation;
    const ai::action_data& data = data_of(slot);
    // The exit discards a plan without permission, so this success doesn't lead to an immediate
    // restart.
    if (!investigation.plan || !investigation.plan->allowed || !ai_human_contact_is(e, investigation.plan->target))
        return bt_status::success;
    if (ai_investigation_fire_opportunity(e)) {
        investigation.reason = "useful_sight";
        return bt_status::success;
    }
    // When time is up, an unseen contact is forgotten altogether. One in sight loses only the
    // plan, as the NPC still needs its knowledge of it.
    if (e.now >= e.perception.search_until) {
        if (e.knowledge.visible)
            drop_plan(e);
        else
            ai_perception_forget(e, ai::forget_reason::investigation_complete);
        return bt_status::success;
    }

    // Must precede the deadline test and the query, so that nothing but aiming happens during a
    // pause.
    if (e.now < investigation.plan->retry_at) {
        ai_commands_aim(e, slot.token, data.threat.place);
        return bt_status::running;
    }
    if (e.now >= data.until) {
        next_viewpoint(e, slot, viewpoint_end::failed, "travel_timeout");
        return bt_status::running;
    }
    // Needed at the start and after each pause, which released the team. Without a push the NPC
    // stands still and tries again in the next step.
    if (e.team.push_slot < 0 && !ai_team_begin_push(e, slot.token)) {
        ai_commands_stop(e, slot.token);
        investigation.reason = "waiting_for_ally";
        return bt_status::running;
    }
    if (investigation.plan->reclaim && !reclaim_viewpoint(e, slot))
        return bt_status::running;
    if (!data.result && !find_viewpoint(e, slot))
        return bt_status::running;
    return approach_viewpoint(e, slot) ? look_into_pocket(e, slot) : bt_status::running;
}

void ai_investigation_exit(ai::execution_record& e, ai::bt_slot& slot, ai::bt_reason reason)
{
    ai::investigation_record& investigation = e.investigation;
    investigation.active = false;
    investigation.goal.reset();
    investigation.phase = investigation_phase::idle;

    // A plan is not kept when the NPC may not pursue the contact. Otherwise the action would start and end again in every step
    // until the search is over.
    const bool may_resume = reason == ai::reasons::preempted || reason == ai::reasons::guard_failed
        || reason == ai::reasons::success || reason == "sight_reacquired";
    if (may_resume && plan_holds(e) && investigation.plan->allowed) {
        const ai::action_data& data = data_of(slot);
        // The slot holds the current state while the action runs, so it is copied back for the
        // next entry. This has to happen before the place is given up below.
        investigation.plan->threat = data.threat;
        investigation.plan->result = data.result;
        investigation.plan->until = data.until;
        // The plan may go on at once, whereas a discarded one must wait for `retry_seconds`.
        investigation.next_try = e.now;
    } else {
        investigation.plan.reset();
        investigation.next_try = e.now + e.config().investigation.retry_seconds;
    }
    ai_human_give_up_place(e);
    ai_human_action_exit(e, slot, reason);
}

void ai_investigation_draw(const ai::execution_record& e)
{
    constexpr colour of_goal = rgb(255, 200, 60), of_own = rgb(90, 220, 90), of_shared = rgb(90, 190, 255);
    const draw_scope scope;
    // There is a goal only while a viewpoint is chosen. The large circle marks the pocket and the
    // smaller one the place to stand.
    if (const std::optional<ai::spatial_result>& goal = e.investigation.goal) {
        drawing().colour = of_goal;
        draw_circle(goal->watch, 7, true);
        draw_circle(goal->place, 4, true);
        draw_line(goal->place, goal->watch);
    }
    for (const ai::checked_area& area : e.investigation.checked) {
        // Stale looks stay in the list until newer ones push them out, so they are left out here.
        if (!ai_investigation_fresh(e, area))
            continue;
        drawing().colour = area.shared ? of_shared : of_own;
        draw_circle(area.place, 3, true);
    }
}
