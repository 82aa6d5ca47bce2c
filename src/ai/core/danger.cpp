/*
 * Settles which danger an NPC must answer now, and runs its escape. ai_compat_step first writes
 * the mode and the feared grenade into the NPC's danger_record, and the functions of the action
 * work from that record. Enter copies both into an escape_plan in the action's slot; update ends
 * the action once the two disagree, so that a new danger gets a new plan. The search for a place
 * can be put off and taken up again in a later update, and then the NPC moves until it arrives,
 * fails or runs out of time. After a failure, exit sets the time before which no new try begins.
 */
#include "ai/core/danger.h"

#include "ai/behaviours/actions_in_common.h"
#include "ai/core/barks.h"
#include "ai/core/execution.h"
#include "ai/spatial/claims.h"
#include "ai/spatial/places.h"
#include "combat/weapons/grenade.h"
#include "environment/weather/emission.h"
#include "world/families.h"
#include "worldgen/raid_map.h"

using namespace ai;

namespace {

constexpr int directions = 8, rings = 4;  // of the places tried for an escape
// Counted from the start of the action, so the search and any wait for a retry use up part of it.
constexpr double escape_seconds = 3;

// Lives in the action's slot between updates. The mode and hazard are what the plan was made for,
// and the cursor counts the candidates already drawn, so a search that was put off goes on where
// it stopped.
struct escape_plan {
    danger_mode mode = danger_mode::none;
    handle<> hazard;
    point origin;
    int cursor = 0;
    std::optional<point> pending = {};  // waits for its path search
    std::optional<point> too_far = {};  // the first good place that can't be reached before the blast
    std::optional<point> destination = {};
};

const grenade* as_grenade(const instance* object) { return dynamic_cast<const grenade*>(object); }
bool is_placed(const grenade& charge) { return charge.throw_type == grenade_throw_no_move; }

// An NPC notices a mine only until it is armed, and only right beside its feet.
bool notices_charge(const npc& self, const grenade& charge)
{
    constexpr double margin = 4;
    const rectangle body = self.bounding_box();
    const rectangle around = body.grown(margin);
    return charge.fuse_time_now < charge.fuse_time && around.overlaps(charge.bounding_box());
}

// People know where a grenade of their own side will land, and don't run from it as it leaves the hand.
point place_to_fear(const npc& self, const grenade& live)
{
    if (live.faction != self.faction)
        return live.position();
    const double heading = live.distance_travelled > 0 ? direction({}, {live.hspd, live.vspd}) : live.throw_direction;
    // With a detonation point of 200 and 150 travelled, the feared place lies 50 ahead. Past that
    // point the remainder would be negative and lead backwards, so it is held at zero.
    return live.position() + step_towards(heading, std::max(0.0, live.detonation_point - live.distance_travelled));
}

// A null object, or one that is no grenade, fails the cast and is no danger. The distance is
// measured to the feared place, but the clear line goes to where the grenade is now.
bool ai_compat_grenade_danger(const npc& self, const instance* object)
{
    constexpr double margin = 8;
    const grenade* const live = as_grenade(object);
    return live && live->detonation_type != grenade_detonation_smoke && live->radius_min_damage > 0
        && (!is_placed(*live) || notices_charge(self, *live))
        && distance(self.position(), place_to_fear(self, *live)) <= live->radius_min_damage + margin
        && ai_spatial_clear_line(self.position(), live->position());
}

bool emission_threatens(const npc& self)
{
    return emission().is_emission_now && emission().state_emission_now > emission_state_calm && raid_map()
        && self.y() < raid_map_height();
}

void let_blindness_pass(npc& self)
{
    // With a maximum of 3 the third call ends the blindness. A maximum of 0 counts as 1, so the
    // first call ends it.
    if (self.grenade_flash && ++self.grenade_flash_timer >= std::max(1.0, self.grenade_flash_timer_max)) {
        self.grenade_flash = false;
        self.grenade_flash_timer = 0;
    }
}

// True when an NPC has come near a grenade again that it had fled from. It then waits for the blast, or it would turn round at
// the edge of the danger in every frame.
bool waits_for_blast(const danger_record& danger)
{
    const grenade* const live = as_grenade(danger.grenade.active());
    return live && danger.grenade == danger.fled && live->fuse_time_now < live->fuse_time;
}

void look_for_grenades(const npc& self, danger_record& danger)
{
    constexpr int most_looks = 8;
    // A grenade that is no danger any more is remembered as fled from. If the loop below finds it
    // dangerous again, both handles name it, and waits_for_blast holds on to it until its fuse
    // runs out.
    if (danger.grenade.active() && !waits_for_blast(danger) && !ai_compat_grenade_danger(self, danger.grenade.active()))
        danger.fled = std::exchange(danger.grenade, nullptr);
    const int all = count(family::grenade_parent);
    // The cursor carries on in the next step, so 20 grenades are gone through in three. With none
    // in the world the loop doesn't run, and the remainder by zero is never taken.
    for (int look = 0; look < std::min(most_looks, all); ++look) {
        const instance* const seen = nth(family::grenade_parent, danger.grenade_cursor % all);
        danger.grenade_cursor = (danger.grenade_cursor + 1) % all;
        const instance* const known = danger.grenade.active();
        if (ai_compat_grenade_danger(self, seen)
            && (!known || distance(self.position(), seen->position()) < distance(self.position(), known->position())))
            danger.grenade = seen;
    }
}

bool ai_compat_escape_safe(const npc& self, point place, const grenade& live)
{
    // Wider than the margin in ai_compat_grenade_danger. With a damage radius of 100 the danger
    // reaches to 108 and safety begins at 112, so an NPC that has just arrived isn't in danger
    // again at the next small shift.
    constexpr double margin = 12;
    const point blast = place_to_fear(self, live);
    if (distance(place, blast) >= live.radius_min_damage + margin)
        return true;
    return !ai_spatial_clear_line(place, blast) && !ai_spatial_clear_line(place, live.position());  // it may bounce off a wall
}

// Places lie on rings around the NPC. The first of each ring is straight away from the blast.
point escape_candidate(const npc& self, point origin, const grenade* live, int index)
{
    constexpr double to_shelter = 48, shortest_dash = 32, beyond_the_blast = 20, between_rings = 16;
    const point blast = live ? place_to_fear(self, *live) : origin;
    const double away = live ? direction(blast, origin) : 0;
    // With a radius of 100 and the NPC 60 from the blast, the first ring is at 60. The place
    // straight behind the NPC is then 120 from the blast, beyond the 112 that
    // ai_compat_escape_safe asks for.
    const double first_ring =
        live ? std::max(shortest_dash, live->radius_min_damage + beyond_the_blast - distance(origin, blast)) : to_shelter;
    // Index 10 is the third direction of the second ring: 10 % 8 * 360 / 8 turns by 90 degrees,
    // and 10 / 8, a whole-number division, adds one step of 16.
    return origin + step_towards(away + index % directions * 360.0 / directions, first_ring + index / directions * between_rings);
}

bool leads_away(const execution_record& e, const path& way, const grenade& live)
{
    constexpr double slack = 4;
    const point blast = place_to_fear(e.npc, live);
    return ai_human_speed(e) > 0 && ai_spatial_keeps_away(way, blast, distance(e.npc.position(), blast) - slack);
}

bool outruns(const execution_record& e, const path& way, const grenade& live)
{
    constexpr double spare_frames = 2;
    // With a fuse of 60 frames, 20 of them gone, and a speed of 3, the way may be (60 - 20 - 2) *
    // 3 = 114 long. A placed charge sets no such limit.
    return is_placed(live) || way.length() <= (live.fuse_time - live.fuse_time_now - spare_frames) * ai_human_speed(e);
}

// Looks for a place to flee to. When none can be reached before the blast, the NPC still runs towards the first good one.
path_answer ai_compat_escape_query(execution_record& e, escape_plan& plan, const grenade* live)
{
    // A pending place is still dealt with after the last candidate has been drawn.
    while (plan.pending || plan.cursor < directions * rings) {
        if (!plan.pending) {
            if (!ai_world_take_candidate(e))
                return path_answer::deferred;
            const point place = escape_candidate(e.npc, plan.origin, live, plan.cursor++);
            if (!ai_world_position_valid(e, place) || (live && !ai_compat_escape_safe(e.npc, place, *live)))
                continue;
            plan.pending = place;
        }
        const path_answer answer = ai_world_path(e, e.spatial.probe, e.npc.position(), *plan.pending);
        // The place stays pending, so the next call asks for its path again instead of drawing
        // another candidate.
        if (answer == path_answer::deferred)
            return answer;
        const std::optional<point> tried = std::exchange(plan.pending, std::nullopt);
        if (answer != path_answer::found || (live && !leads_away(e, e.spatial.probe, *live)))
            continue;
        if (!live || outruns(e, e.spatial.probe, *live)) {
            plan.destination = tried;
            return answer;
        }
        if (!plan.too_far)
            plan.too_far = tried;
    }
    plan.destination = plan.too_far;
    return plan.destination ? path_answer::found : path_answer::no_result;
}

bool waits_in_safety(const execution_record& e)
{
    // waits_for_blast has already found the grenade, so the cast can't give null here.
    return waits_for_blast(e.compat) && ai_compat_escape_safe(e.npc, e.npc.position(), *as_grenade(e.compat.grenade.active()));
}

bt_status end_attempt(danger_record& danger, bt_status status, std::string_view reason)
{
    danger.last_reason = reason;
    return status;
}

// Ends an escape. In an emission there is no second try after it.
bt_status end_for_good(danger_record& danger, bt_status status, std::string_view reason)
{
    danger.emission_moved |= danger.mode == danger_mode::emission;
    return end_attempt(danger, status, reason);
}

bt_status escape(execution_record& e, bt_slot& slot, escape_plan& plan)
{
    constexpr double arrive_px = 1;
    danger_record& danger = e.compat;
    if (e.now - slot.started_at >= escape_seconds)
        return end_for_good(danger, bt_status::failure, "escape_deadline");
    const grenade* const live = danger.mode == danger_mode::grenade ? as_grenade(danger.grenade.active()) : nullptr;
    if (!plan.destination) {
        ai_commands_stop(e, slot.token);
        const path_answer answer = ai_compat_escape_query(e, plan, live);
        if (answer == path_answer::no_result)
            return end_for_good(danger, bt_status::failure, "no_escape");
        // Started at 10, with a retry at 10.5 and the time now 10.8, the search has taken 0.3
        // seconds.
        const double searched = e.now - std::max(slot.started_at, danger.retry_at);  // the wait for a retry doesn't count
        if (answer == path_answer::deferred)
            return searched < e.config().queries.max_defer_seconds
                ? bt_status::running
                : end_attempt(danger, bt_status::failure, "escape_deferred_timeout");
    }
    // Tested again before each move, as the grenade may have moved since the place was chosen.
    // This isn't an end for good, so a later try can search anew.
    if (live && !ai_compat_escape_safe(e.npc, *plan.destination, *live))
        return end_attempt(danger, bt_status::failure, "hazard_moved");
    switch (ai_commands_move(e, slot.token, *plan.destination, ai_human_speed(e), arrive_px)) {
    case path_status::arrived: return end_for_good(danger, bt_status::success, "escape_arrived");
    case path_status::failed: return end_attempt(danger, bt_status::failure, "escape_blocked");
    default: return bt_status::running;
    }
}

}

void ai_compat_step(execution_record& e)
{
    danger_record& danger = e.compat;
    // A second call in the same step must change nothing, or the blindness would pass too fast.
    if (std::exchange(danger.last_step, e.step) == e.step)
        return;
    let_blindness_pass(e.npc);
    const bool exposed = emission_threatens(e.npc);
    // Once the NPC is out of the emission the flag is cleared, and the next emission allows a new
    // dash.
    danger.emission_moved &= exposed;
    look_for_grenades(e.npc, danger);
    if (e.npc.grenade_flash)
        danger.mode = danger_mode::flash;
    else if (danger.grenade.active())
        danger.mode = danger_mode::grenade;
    else
        danger.mode = exposed ? danger_mode::emission : danger_mode::none;
}

bool ai_compat_danger(const execution_record& e) { return e.compat.mode != danger_mode::none; }

void ai_compat_danger_enter(execution_record& e, bt_slot& slot)
{
    ai_human_action_enter(e, slot);
    ai_spatial_release(e);
    e.combat.cover.reset();
    e.combat.peek_return = false;
    e.combat.committed = false;
    // The whole plan is replaced, so no cursor or destination of an earlier escape is left. The
    // origin is fixed here, and the rings are laid round it for the entire search.
    data_of(slot).own<escape_plan>() = {.mode = e.compat.mode, .hazard = e.compat.grenade, .origin = e.npc.position()};
    ai_commands_stop(e, slot.token);
    if (e.compat.mode == danger_mode::flash)
        ai_compat_callout(e.npc, "flash");
    if (e.compat.mode == danger_mode::grenade)
        ai_compat_callout(e.npc, "danger");
}

bt_status ai_compat_danger_update(execution_record& e, bt_slot& slot)
{
    const danger_record& danger = e.compat;
    escape_plan& plan = data_of(slot).own<escape_plan>();
    if (danger.mode == danger_mode::none)
        return bt_status::success;
    // The grenades are compared only in grenade mode, because look_for_grenades may change the
    // handle while the NPC is blinded.
    const bool is_another = danger.mode != plan.mode || (danger.mode == danger_mode::grenade && danger.grenade != plan.hazard);
    const bool stands = danger.mode == danger_mode::flash || (danger.mode == danger_mode::emission && danger.emission_moved)
        || e.now < danger.retry_at || waits_in_safety(e);
    if (!is_another && !stands)
        return escape(e, slot, plan);
    // Another danger ends the action even when the NPC would otherwise stand still.
    ai_commands_stop(e, slot.token);
    return is_another ? bt_status::success : bt_status::running;
}

void ai_compat_danger_exit(execution_record& e, bt_slot& slot, bt_reason reason)
{
    // Update stands still until this time, so a search that failed isn't repeated in the very next
    // step.
    if (reason == reasons::failure || reason == reasons::timeout)
        e.compat.retry_at = e.now + e.config().queries.retry_seconds;
    ai_human_action_exit(e, slot, reason);
}
