/*
 * Scores a relocation and, when routes are enabled, leads the NPC along one to a new angle on its
 * contact. The weight needs a reason first, then passes tests of readiness, distance and room
 * before its factors are multiplied. A route goes through phases kept in the slot: it is planned,
 * walked with one claimed waypoint at a time, and ended by a look at the contact. Danger in the
 * first two phases turns it into a fight, from which the route isn't resumed. Success here means
 * only that the move is over, since a route that can't be found or walked reports it too.
 */
#include "ai/behaviours/moving/relocation.h"

#include "ai/behaviours/actions_in_common.h"
#include "ai/behaviours/fighting/peek.h"
#include "ai/behaviours/fighting/shoot.h"
#include "ai/behaviours/moving/adaptation.h"
#include "ai/behaviours/searching/pursuit.h"
#include "ai/behaviours/tactics/hunter.h"
#include "ai/core/barks.h"
#include "ai/core/execution.h"
#include "ai/spatial/claims.h"
#include "ai/spatial/places.h"
#include "engine/graphics/draw.h"
#include "engine/text/text_layout.h"

using ai::bt_status;
using ai::relocation_reason;
using ai::route_phase;

namespace {

struct route_walk {
    bool checked = false;  // the path of this leg has passed its test
    point look;            // where the contact was when the NPC arrived
};

struct burst_clock {
    std::optional<double> ready_at;  // when the weapon first came into line
};

// Returns how many of eight rays round the NPC meet a wall. It returns 0 when there is no new probe, and the last one is too
// old or was made elsewhere.
int cover_around(ai::execution_record& e, ai::combat_memory& memory, bool may_probe)
{
    constexpr int rays = 8;
    const auto& rules = e.config().relocation;
    const point here = e.npc.position();
    const bool moved = distance(here, memory.probe.place) >= rules.min_move_px;
    const double age = e.now - memory.probe.at;
    // The world's permission is asked for last, only when a probe is due. With `probe_seconds` at
    // 1, a count made here is reused for 1 second, then renewed if that is possible, and still
    // trusted until it is 2 seconds old.
    if (!may_probe || (!moved && age < rules.probe_seconds) || !ai_world_take_candidate(e))
        return moved || age > 2 * rules.probe_seconds ? 0 : memory.cover_count;
    memory.cover_count = 0;
    // The rays go out 45 degrees apart, and each one without a clear line adds 1.
    for (int ray = 0; ray < rays; ++ray)
        memory.cover_count += !ai_spatial_clear_line(here, here + step_towards(ray * 360.0 / rays, rules.probe_radius_px));
    memory.probe = {here, e.now};
    return memory.cover_count;
}

// While the contact is out of sight, the flank rules can allow a route from nearer by, down to
// their own limit.
bool has_room_for_a_route(const ai::execution_record& e, double away)
{
    const auto& flanking = e.config().flank_opportunity;
    return away > e.config().relocation.route_close_px
        || (flanking.enabled && flanking.angle_route_enabled && !e.knowledge.visible && away > flanking.angle_close_px);
}

// The plan and the walk both take their speed from here, so the times in the plan suit the gait.
// Changing it for one alone would break that.
double route_speed(const ai::execution_record& e, ai::action_data& data)
{
    return data.own<ai::adaptation_move>().config.sprint ? ai_human_speed(e) : ai_commands_walk_speed(e);
}

// Returns why the NPC has to stop on its route and fight, or an empty text when it needn't.
std::string_view danger_on_route(const ai::execution_record& e)
{
    if (ai_perception_close_aimed_at(e))
        return "close_player_aiming";
    // This is the distance that has_room_for_a_route asks for, so a contact that shows itself
    // inside it ends the walk.
    if (e.knowledge.visible && ai_human_distance(e, e.knowledge.place) <= e.config().relocation.route_close_px)
        return "route_close_danger";
    return ai_perception_aimed_at(e) ? "visible_player_aiming" : "";
}

// This function and the next return the status that ends this step, or none when the NPC can walk on.
std::optional<bt_status> plan_route(ai::execution_record& e, ai::action_data& data)
{
    constexpr double grace_seconds = 0.15;
    const ai::query_status answer = ai_spatial_route_query(e, *data.route_plan);
    if (answer == ai::query_status::deferred)
        return bt_status::running;
    if (answer != ai::query_status::found) {
        e.combat.decision_reason = "no_useful_route";
        return bt_status::success;
    }
    data.route_phase = route_phase::run;
    // A plan of at most 4 seconds that is found at time 10 gives a deadline of 14.15.
    data.until = e.now + data.route_plan->max_seconds + grace_seconds;
    return std::nullopt;
}

std::optional<bt_status> claim_leg(ai::execution_record& e, ai::bt_slot& slot)
{
    ai::action_data& data = data_of(slot);
    route_walk& walk = data.own<route_walk>();
    ai::spatial_result& waypoint = data.route_plan->results[data.route_leg];
    // The waypoint was found when the route was planned, perhaps several legs ago, so it gets a
    // new expiry just before it is claimed.
    waypoint.expires = e.now + e.config().queries.retry_seconds;
    // While the place is only waiting, the result stays empty and the next step tries the claim
    // again. Any other refusal ends the relocation.
    if (!ai_spatial_claim(e, waypoint, slot.token))
        return ai_spatial_progress(e, slot, waypoint) == ai::place_status::waiting ? bt_status::running : bt_status::success;
    data.result = waypoint;
    walk.checked = false;
    return std::nullopt;
}

// Gives the claim back before anything else, so the NPC holds one waypoint at most. With three
// waypoints, the first two arrivals empty the result, which makes the next step claim the
// following leg. The third starts the look.
void reach_waypoint(ai::execution_record& e, ai::action_data& data)
{
    route_walk& walk = data.own<route_walk>();
    ai_spatial_release(e);
    if (++data.route_leg < data.route_plan->results.size())
        return data.result.reset();
    ai::adaptation_move& move = data.own<ai::adaptation_move>();
    // Fixed at arrival. The NPC keeps aiming there for the pause, unless the contact comes into
    // sight.
    walk.look = ai_contact_focus(e).place;
    data.route_phase = route_phase::look;
    data.until = e.now + move.config.pause_seconds;
    move.settled = true;
    move.settle_until = data.until;
    // The cover remembered from before the route doesn't belong to the place where the NPC stands
    // now.
    e.combat.cover.reset();
    e.combat.decision_reason = "route_complete";
}

bt_status walk_leg(ai::execution_record& e, ai::bt_slot& slot)
{
    constexpr double longest_detour_px = 8;
    ai::action_data& data = data_of(slot);
    const ai::place_status place = ai_spatial_progress(e, slot, *data.result);
    if (place != ai::place_status::valid)
        return place == ai::place_status::waiting ? bt_status::running : bt_status::success;

    const ai::path_status way = ai_commands_move(e, slot.token, data.result->place, route_speed(e, data), 2);
    // Comes after the move command, which is what starts the path. The exchange lets the test run
    // once a leg, on the first step that has a path.
    if (e.commands.path_started && !std::exchange(data.own<route_walk>().checked, true)) {
        const path& taken = e.npc.path_to_target;
        // The path really taken can differ from the planned one, so it is held against the plan's
        // request again. For a leg planned at 200 px, 208 px still pass and 209 px end the
        // relocation.
        if (!ai_spatial_route_safe(e, taken, data.route_plan->request)
            || taken.length() > data.result->route_length + longest_detour_px)
            return bt_status::success;
    }
    if (way == ai::path_status::arrived)
        reach_waypoint(e, data);
    return way == ai::path_status::failed ? bt_status::success : bt_status::running;
}

}

// The order is the priority. The hunter, maneuver and memory reasons come before the tests of the
// rules, so they can apply while the contact is visible or routes are switched off. The reasons
// after them need a hidden contact that was sighted lately.
relocation_reason ai_human_relocation_reason(ai::execution_record& e)
{
    const ai::combat_record& combat = e.combat;
    if (ai_hunter_intel_fresh(e) && combat.hunter.intent == ai::hunter_intent::relocate && e.now < combat.hunter.intent_until)
        return relocation_reason::hunter_change_angle;
    if (const relocation_reason reason = ai_human_maneuver_reason(e); reason != relocation_reason::none)
        return reason;
    if (const relocation_reason reason = ai_human_memory_reason(e); reason != relocation_reason::none)
        return reason;

    const auto& rules = e.config().relocation;
    const ai::knowledge_record& known = e.knowledge;
    if (!rules.enabled || !rules.route_enabled || !known.valid || known.visible
        || !ai_human_contact_sighted(e, rules.contact_seconds))
        return relocation_reason::none;
    if (ai_human_peeks_failed(e))
        return relocation_reason::failed_peek;
    if (combat.angle_failed)
        return relocation_reason::failed_local_angle;
    // A sighting counts only if it is newer than the time in `consumed_at`. Seen at 12 and
    // consumed at 10 gives a reason, but consumed at 12 gives none.
    return known.observed_at > ai_human_memory(e)->consumed_at ? relocation_reason::seek_new_angle : relocation_reason::none;
}

double ai_human_relocation_weight(ai::execution_record& e, bool probe)
{
    const auto& rules = e.config().relocation;
    const auto& flanking = e.config().flank_opportunity;
    const std::optional<ai::maneuver_record>& maneuver = e.combat.maneuver;
    if (!rules.enabled || (!e.knowledge.visible && e.investigation.engaged))
        return 0;
    const relocation_reason reason = ai_human_relocation_reason(e);
    // With the flank rules enabled, a maneuver can also hold the relocation back until its
    // `wait_frame` is reached.
    if (reason == relocation_reason::none || !ai_human_adapt_ready(e, ai::adaptation_kind::relocation) || !ai_human_can_shoot(e)
        || (flanking.enabled && maneuver && ai_world_frame() < maneuver->wait_frame))
        return 0;
    const double away = ai_human_distance(e, e.knowledge.place);
    // With a range of 400, a far ratio of 0.8 and 100 px added, a contact beyond 420 px is too far
    // away.
    if (away > e.combat.weapon_range * e.config().spacing.far_ratio + rules.distance_px)
        return 0;
    ai::combat_memory& memory = *ai_human_memory(e);
    const int cover = cover_around(e, memory, probe);
    // With routes the room for one decides, and the lack of walls is no bar. Without them there
    // has to be at least one wall nearby.
    if (rules.route_enabled ? !has_room_for_a_route(e, away) : cover == 0)
        return 0;

    // Three blocked rays of the eight already earn the full cover multiplier. One ray brings the
    // factor a third of the way from 1 to it.
    double weight = rules.weight * e.traits().reposition_preference * mix(1, rules.cover_multiplier, std::min(1.0, cover / 3.0));
    if (memory.peeks >= 2)
        weight *= rules.repeat_peek_multiplier;
    if (reason == relocation_reason::seek_new_angle)
        weight *= rules.lost_sight_multiplier;
    if (reason == relocation_reason::failed_local_angle || reason == relocation_reason::failed_peek)
        weight *= rules.failed_angle_multiplier;
    const bool opportunity = ai_human_maneuver_reason(e) != relocation_reason::none;
    // A maneuver with a bonus of 0.5 raises the base multiplier by half. It also spares the NPC
    // the factor for an exposed move below.
    if (flanking.enabled)
        weight *= flanking.base_multiplier * (opportunity ? 1 + maneuver->bonus : 1);
    return e.knowledge.visible && !opportunity ? weight * rules.exposed_multiplier : weight;
}

void ai_human_relocation_enter(ai::execution_record& e, ai::bt_slot& slot, bool keep_action)
{
    if (e.combat.scatter.repeating)
        e.combat.scatter.pending = false;
    // Has to come first: the route entry reads the speed from the record that this fills, and may
    // set its `skip`.
    ai_human_adapt_enter(e, slot, ai::adaptation_kind::relocation, keep_action);
    ai_human_pursuit_allowed(e);  // decides `combat.pursuit_allowed`; when it is false, the searches bring the NPC no nearer
    if (e.config().relocation.route_enabled)
        ai_human_route_enter(e, slot);
    // Checked after the route entry, so a relocation that the team refused isn't called out.
    if (!data_of(slot).own<ai::adaptation_move>().skip)
        ai_compat_callout(e.npc, "relocate");
}

void ai_human_route_enter(ai::execution_record& e, ai::bt_slot& slot)
{
    ai::action_data& data = data_of(slot);
    // The threat is a snapshot. The plan is made against it, and the NPC aims at it while it walks
    // and the contact stays hidden.
    data.threat = ai_movement_snapshot(e);
    data.route_mode = true;
    data.route_phase = route_phase::plan;
    // Both failures are used up by this relocation. If they stayed, they would give
    // ai_human_relocation_reason a cause for another one right away.
    e.combat.angle_failed = false;
    e.combat.adaptation.peek_failures = 0;
    data.route_plan = ai_spatial_route_create(e, slot.token, data.threat, route_speed(e, data));
    // One relocation in the team can hold up another. The refusal is noted as `skip`, which the
    // caller reads after this returns.
    if (!ai_team_relocation_begin(e, slot.token)) {
        data.own<ai::adaptation_move>().skip = true;
        e.combat.decision_reason = "ally_relocating";
    }
    data.until = e.now + e.config().queries.max_defer_seconds;
}

bt_status ai_human_route_move(ai::execution_record& e, ai::bt_slot& slot)
{
    ai::action_data& data = data_of(slot);
    // Danger is looked for on every step of the planning and the walk, but not during the look,
    // when the NPC already stands still and fires. The fight phase starts in this same step and
    // isn't left again here.
    if (data.route_phase == route_phase::plan || data.route_phase == route_phase::run)
        if (const std::string_view danger = danger_on_route(e); !danger.empty()) {
            data.route_phase = route_phase::fight;
            ai_human_relocation_fight_enter(e, slot, danger);
        }
    if (data.route_phase == route_phase::fight)
        return ai_human_relocation_fight(e, slot);

    const bool has_arrived = data.route_phase == route_phase::look;
    const point unseen = has_arrived ? data.own<route_walk>().look : data.threat.place;
    ai_commands_aim(e, slot.token, e.knowledge.visible ? e.knowledge.place : unseen);
    if (has_arrived) {
        ai_commands_stop(e, slot.token);
        ai_commands_fire(e, slot.token);
        return e.now >= data.until ? bt_status::success : bt_status::running;
    }
    // An empty status means go on, so a plan that is found can be followed by the first claim and
    // the first stretch of the walk within one step.
    if (const std::optional<bt_status> status = data.route_phase == route_phase::plan ? plan_route(e, data) : std::nullopt)
        return *status;
    // A result in the slot means that this leg is claimed already, so only the start of a leg asks
    // for one.
    if (const std::optional<bt_status> status = data.result ? std::nullopt : claim_leg(e, slot))
        return *status;
    return walk_leg(e, slot);
}

void ai_human_relocation_fight_enter(ai::execution_record& e, ai::bt_slot& slot, std::string_view reason)
{
    ai::action_data& data = data_of(slot);
    data.fighting = true;
    data.until = e.now + e.config().firing.burst_max_seconds;
    e.combat.decision_reason = reason;
    e.combat.cover.reset();
    e.combat.angle_failed = false;
    ai_commands_stop(e, slot.token);
    // The NPC stops short of its waypoint, so its hold on the place is dropped and others aren't
    // kept out.
    ai_human_give_up_place(e);
}

bt_status ai_human_relocation_fight(ai::execution_record& e, ai::bt_slot& slot)
{
    ai_commands_stop(e, slot.token);
    // Losing sight of the contact ends the fight at once, however much of the burst is left.
    if (!e.knowledge.visible)
        return bt_status::success;
    std::optional<double>& ready_at = data_of(slot).own<burst_clock>().ready_at;
    // The clock starts when the aim first comes into line and isn't reset if the aim is lost
    // later. Turning therefore doesn't use up the burst: in line at time 5 with a burst of 0.8
    // seconds, the fight ends at 5.8.
    if (ai_commands_aim(e, slot.token, e.knowledge.place) && !ready_at)
        ready_at = e.now;
    ai_commands_fire(e, slot.token);
    return ready_at && e.now - *ready_at >= ai_human_burst_seconds(e) ? bt_status::success : bt_status::running;
}

void ai_human_route_draw(const ai::bt_slot& slot)
{
    const ai::action_data& data = data_of(slot);
    constexpr colour walked = rgb(128, 128, 128), ahead = rgb(0, 255, 255), of_threat = rgb(255, 255, 0);
    constexpr double mark_px = 5;
    // Until the query has found a route, the plan has no legs worth drawing.
    if (!data.route_plan || data.route_phase == route_phase::plan)
        return;
    const ai::route_plan& plan = *data.route_plan;
    const draw_scope scope;
    drawing().alpha = 0.5;
    // The line starts where the NPC stood when the route was requested, not where it is now.
    point from = plan.request.origin;
    for (std::size_t leg = 0; leg < plan.points.size(); ++leg) {
        const point to = plan.points[leg];
        // The leg being walked counts as ahead. With `route_leg` at 1, only the first line is
        // grey.
        drawing().colour = leg < data.route_leg ? walked : ahead;
        draw_line(from, to);
        draw_circle(to, mark_px, true);
        draw_text(to + point{mark_px, 0}, std::to_string(leg + 1));
        from = to;
    }
    // The cross marks the threat that the route was planned against, which may have moved since.
    const point threat = plan.request.threat;
    drawing().colour = of_threat;
    draw_line(threat - point{mark_px, 0}, threat + point{mark_px, 0});
    draw_line(threat - point{0, mark_px}, threat + point{0, mark_px});
}
