/*
 * Runs one peek as a chain of phases kept in the slot: query, wait, out, exposed and returning.
 * Entering decides whether this peek fires or only looks and how long it may last; each update
 * then builds a `peek_step`, which may pass through several phases in one step. Once it is
 * returning, nothing leads back to the other phases. `peek_return` stays set in the combat record
 * from enter to exit, and other code reads it to leave a peek alone. The exit counts the peeks
 * that meant to fire and got no shot, and too many against one target put pressure on the NPC to
 * relocate.
 */
#include "ai/behaviours/fighting/peek.h"

#include "ai/behaviours/actions_in_common.h"
#include "ai/behaviours/moving/position.h"
#include "ai/behaviours/tactics/combat_memory.h"
#include "ai/behaviours/tactics/hunter.h"
#include "ai/behaviours/tactics/openings.h"
#include "ai/core/execution.h"
#include "ai/spatial/claims.h"

namespace {

using ai::action_phase;

constexpr double turning_seconds = 2 * ai::step_seconds;  // lost between stepping out and stepping back
constexpr double quick_spare_seconds = 0.15;
// The distance part of the reaction time grows up to this distance and is the same beyond it: 90
// px counts as 0.5, and 180 px or more as 1.
constexpr double slowest_reflex_px = 180;

// Lives in the slot's action data, because `peek_step` is built anew in each update and keeps
// nothing itself.
struct peek_scratch {
    double exposure_seconds = 0;  // all the time that it may spend out of cover
    // Set when the NPC leaves the wait, so the walk out already counts as exposure.
    double exposed_at = 0;
    int shots = 0;
    // Starts the clock of the burst. It stays empty until a shot has really been fired.
    std::optional<double> first_shot_at;

    // The time of a hunter's quick peek starts when it sees something, or stands outside its cover.
    bool quick = false;
    // The hard limit of a quick peek, which holds even when the NPC never gets to see anything.
    double quick_deadline = 0;
    std::optional<double> visible_until;

    // The first is settled on entering and holds for the whole peek; the second allows no more
    // than one prefire window in it.
    bool hunter_prefire = false, prefire_started = false;
    ai::sighting prefire_point;

    void count_shot(double now)
    {
        // `value_or` keeps the time of the earliest shot, so later shots don't prolong the burst.
        first_shot_at = first_shot_at.value_or(now);
        ++shots;
    }
};

bool untrained(const ai::execution_record& e) { return e.config().training < ai::training_tier::skilled; }

// Estimates the time from seeing the enemy to the first shot. It takes the larger of the two angle
// terms, as the angle isn't known before the NPC steps out, and so leans to the slow side.
double reaction_seconds(const ai::execution_record& e)
{
    const npc& self = e.npc;
    const double far = std::min(1.0, ai_human_distance(e, e.knowledge.place) / slowest_reflex_px);
    const double frames = self.reflexes_minimum + mix(self.reflexes_distance_min, self.reflexes_distance_max, far)
        + std::max(self.reflexes_angle_min, self.reflexes_angle_max);
    return std::max(0.0, frames) / frames_a_second;
}

// A feint gets a plain random time. A peek that fires gets at least its reaction time and some
// extra, then a random addition, but `fire_max_seconds` caps the sum even if the reaction alone
// would take longer.
double draw_exposure(ai::execution_record& e, bool fire)
{
    const auto& config = e.config().peek;
    if (!fire)
        return ai_random_range(e.rng, config.feint_min_seconds, config.feint_max_seconds);
    const double needed = std::max(config.fire_min_seconds, reaction_seconds(e) + config.reaction_extra_seconds);
    return std::min(config.fire_max_seconds, needed + ai_random_range(e.rng, 0, config.variation_seconds));
}

// A phase answers with a status to end the step, and with none to let the next phase go on in it.
using phase_result = std::optional<ai::bt_status>;

// Works for a single update. Its references point into the slot and the record, so it must not
// outlive them.
struct peek_step {
    ai::execution_record& e;
    ai::bt_slot& slot;
    ai::action_data& data = data_of(slot);
    peek_scratch& own = data.own<peek_scratch>();
    const ai::tuning::peek_tuning& config = e.config().peek;

    // Needs a found place and a speed above zero. Speed is in pixels a frame, hence the factor: 60
    // px at 2 px a frame are 30 frames, divided by `frames_a_second`.
    double way_seconds(double speed) const { return data.result->route_length / (speed * frames_a_second); }
    double speed_out() const { return own.hunter_prefire ? ai_commands_walk_speed(e) : ai_human_speed(e); }

    void turn_back()
    {
        data.phase = action_phase::returning;
        ai_commands_stop(e, slot.token);
    }

    // A place in plain view is no cover any more. If the NPC kept it as its cover, it
    // would go on peeking there and not look for a better one.
    ai::bt_status fail_in_cover()
    {
        if (e.knowledge.visible)
            e.combat.cover.reset();
        return ai::bt_status::failure;
    }

    // A deferred query leaves the phase as it is, so the next step asks again. A hunter waits half
    // as long and an untrained NPC 1.4 times: 2 seconds become 1 or 2.8. Being a hunter counts
    // first when both are true.
    phase_result find_spot()
    {
        if (ai_human_take_place(e, slot, ai::query_kind::peek) == ai::query_status::deferred)
            return ai::bt_status::running;
        if (!data.result)
            return fail_in_cover();
        double wait = mix(config.wait_min_seconds, config.wait_max_seconds, e.traits().patience);
        if (ai_hunter_enabled(e))
            wait *= 0.5;
        else if (untrained(e))
            wait *= 1.4;
        data.phase = action_phase::wait;
        data.until = e.now + wait;
        return std::nullopt;
    }

    phase_result wait_in_cover()
    {
        // With `peek_return` set, no opening counts as ready until the peek is over. Here the
        // NPC has not left its cover yet, so one may end the peek.
        e.combat.peek_return = false;
        const bool opening = ai_human_opening_ready(e);
        e.combat.peek_return = true;
        if (opening)
            return ai::bt_status::success;

        ai_commands_stop(e, slot.token);
        const ai::place_status cover = ai_spatial_progress(e, slot, *data.result, true);
        // A claim that is still waiting costs only time, while any other state but valid ends the
        // peek.
        if (cover != ai::place_status::valid)
            return cover == ai::place_status::waiting ? ai::bt_status::running : fail_in_cover();
        if (e.now < data.until)
            return ai::bt_status::running;

        // Both speeds are divisors in `way_seconds`, so this check has to come before the calls
        // below.
        if (ai_human_speed(e) <= 0 || speed_out() <= 0)
            return ai::bt_status::failure;
        // A quick peek adds the walk out to its time: with 0.4 s of walking and 0.5 s of exposure
        // the deadline is 0.4 + 0.5 + 0.15 = 1.05 s from now. A normal peek must fit the way out,
        // the way back and the turn into its exposure, or it isn't begun at all.
        if (own.quick)
            own.quick_deadline = e.now + way_seconds(speed_out()) + own.exposure_seconds + quick_spare_seconds;
        else if (2 * way_seconds(ai_human_speed(e)) + turning_seconds > own.exposure_seconds)
            return ai::bt_status::failure;
        data.phase = action_phase::out;
        own.exposed_at = e.now;
        return std::nullopt;
    }

    // A normal peek turns back early enough to be in cover when its time ends, always reckoning
    // with the full way back: with 1.5 s of exposure and 0.4 s for the way back and the turn, it
    // turns after 1.1 s. A quick one watches two limits instead, the deadline and the time since
    // it first saw something.
    bool time_is_up()
    {
        if (!own.quick) {
            const double speed = ai_human_speed(e);
            // Without any speed there is no way to reckon with, so half a second stands in for it.
            const double way_back = speed > 0 ? way_seconds(speed) + turning_seconds : 0.5;
            return e.now - own.exposed_at + way_back >= own.exposure_seconds;
        }
        // Set once and never moved, so losing sight of the enemy and finding it again buys no more
        // time.
        if (!own.visible_until && (e.knowledge.visible || data.phase == action_phase::exposed))
            own.visible_until = e.now + own.exposure_seconds;
        return e.now >= own.quick_deadline || (own.visible_until && e.now >= *own.visible_until);
    }

    bool must_turn_back()
    {
        // `time_is_up` comes first because it also starts the visible time of a quick peek, which
        // a short circuit would skip.
        return time_is_up() || !e.knowledge.valid || e.npc.ammo_now <= 0 || !ai_spatial_validate(e, *data.result);
    }

    // A hunter fires at the last sighting from the cover's edge on, before it can see anything.
    void prefire()
    {
        const auto& tuning = e.config().hunter;
        ai::hunter_intel& hunter = e.combat.hunter;
        const point edge = data.result->place;
        if (!hunter.prefire) {
            // A window opens only once in a peek, only near the edge and only while the sighting
            // is fresh. When the window has been cleared, `prefire_started` keeps a second one
            // from opening.
            const bool stale = e.now - own.prefire_point.observed_at > tuning.prefire_memory_seconds;
            if (own.prefire_started || stale || ai_human_distance(e, edge) > tuning.prefire_distance_px)
                return;
            own.prefire_started = true;
            hunter.prefire = {
                .token = slot.token, .until = e.now + tuning.prefire_seconds, .edge = edge, .point = own.prefire_point};
            // This cooldown is kept in the combat record and outlasts the peek;
            // `ai_human_peek_enter` reads it before it allows the next prefire.
            hunter.prefire_until = e.now + tuning.prefire_cooldown_seconds;
        }
        if (ai_commands_prefire(e, slot.token))
            own.count_shot(e.now);
    }

    // On arrival `run` goes straight on to `look_and_fire` in the same step, and after a failed
    // move straight to `step_back`.
    void step_out()
    {
        const double arrive_px = ai_human_near_enough_to_see(e, slot, 1);
        const ai::path_status move = ai_commands_move(e, slot.token, data.result->place, speed_out(), arrive_px);
        if (own.hunter_prefire)
            prefire();
        if (move == ai::path_status::arrived)
            data.phase = action_phase::exposed;
        else if (move == ai::path_status::failed)
            turn_back();
    }

    // Fires only once the aim is on the target. A feint never shoots: it stays and looks until it
    // can't fire or `must_turn_back` says so.
    void look_and_fire()
    {
        ai_commands_stop(e, slot.token);
        if (ai_commands_aim(e, slot.token, ai_contact_focus(e).place)) {
            if (own.hunter_prefire)
                prefire();
            else if (!ai_perception_can_fire(e))
                turn_back();
            else if (data.fire && ai_commands_fire(e, slot.token))
                own.count_shot(e.now);
        }
        // Shots fired on the way out count too, so a prefire may use up the burst before the NPC
        // stands in the open.
        if (own.first_shot_at && (own.shots >= config.shots || e.now - *own.first_shot_at >= config.burst_seconds))
            turn_back();
    }

    // The last phase, and the one that gives the peek its result: success on reaching cover,
    // failure when the claim is lost or the way is blocked.
    ai::bt_status step_back()
    {
        // A window left open would outlast the turn, and prefiring belongs to the way out.
        e.combat.hunter.prefire.reset();
        if (e.commands.last_fire_step == e.step)
            return ai::bt_status::running;  // in the step of a shot it could only walk back
        const ai::place_status cover = ai_spatial_progress(e, slot, *data.result, true);
        if (cover == ai::place_status::waiting)
            return ai::bt_status::running;
        ai::bt_status status = ai::bt_status::failure;
        if (cover == ai::place_status::valid)
            status = ai_human_status_of(ai_commands_move(e, slot.token, data.result->cover, ai_human_speed(e), 1));
        // Cover that can't be reached again is forgotten, so that the next choice doesn't build on
        // it.
        if (status == ai::bt_status::failure)
            e.combat.cover.reset();
        return status;
    }

    // The order of the checks follows the order of the phases, so a phase that finishes early
    // hands over within the step. The query and the wait return by themselves while they last.
    ai::bt_status run()
    {
        if (data.phase == action_phase::query)
            if (const phase_result status = find_spot())
                return *status;
        if (data.phase == action_phase::wait)
            if (const phase_result status = wait_in_cover())
                return *status;
        // Only the phases out, exposed and returning get here, so the limits start to apply when
        // the NPC leaves its cover, and they are checked before it moves or fires.
        if (data.phase != action_phase::returning && must_turn_back())
            turn_back();
        if (data.phase == action_phase::out)
            step_out();
        if (data.phase == action_phase::exposed)
            look_and_fire();
        return data.phase == action_phase::returning ? step_back() : ai::bt_status::running;
    }
};

}

double ai_human_peek_weight(const ai::execution_record& e, const ai::situation& facts)
{
    return facts.in_cover && e.config().capabilities.peek_cycle ? e.config().tactics.peek_weight : 0;
}

// The count belongs to one target; against another one it says nothing, however high it is.
bool ai_human_peeks_failed(const ai::execution_record& e)
{
    const ai::adaptation_record& adaptation = e.combat.adaptation;
    return adaptation.peek_target == e.knowledge.target && adaptation.peek_failures >= e.config().peek_reposition.failed_attempts;
}

// Whether to fire is drawn before the exposure, because `draw_exposure` depends on it. Being
// untrained cuts the chance to three quarters, for instance from 0.8 to 0.6.
void ai_human_peek_enter(ai::execution_record& e, ai::bt_slot& slot)
{
    ai_human_position_enter(e, slot);
    ai::action_data& data = data_of(slot);
    auto& own = data.own<peek_scratch>();
    const auto& hunting = e.config().hunter;
    data.tactic = ai::tactic::peek;
    data.phase = action_phase::query;
    e.combat.peek_return = true;
    data.fire = ai_random_chance(e.rng, e.config().peek.fire_chance * (untrained(e) ? 0.75 : 1));
    own.exposure_seconds = draw_exposure(e, data.fire);
    if (!hunting.enabled)
        return;

    ai::hunter_intel& hunter = e.combat.hunter;
    ai_hunter_forget_distant_peeks(e);
    ++hunter.cover_peeks;
    hunter.peek_place = e.npc.position();
    own.prefire_point = {e.perception.last_direct_target, e.perception.last_direct, e.perception.last_direct_at};
    // Prefiring needs a peek that fires, an expired cooldown and a recent direct sighting of the
    // present target, not of an earlier one.
    own.hunter_prefire = data.fire && e.now >= hunter.prefire_until && own.prefire_point.target == e.knowledge.target
        && e.now - own.prefire_point.observed_at <= hunting.prefire_memory_seconds;
    // A hunter is quick when it feints or prefires, and then the exposure drawn above is replaced.
    // If it means to fire but can't prefire, it peeks at the normal pace.
    own.quick = !data.fire || own.hunter_prefire;
    if (own.quick)
        own.exposure_seconds = ai_random_range(e.rng, hunting.peek_min_seconds, hunting.peek_max_seconds);
}

ai::bt_status ai_human_peek(ai::execution_record& e, ai::bt_slot& slot)
{
    // Counts from the start of the action, so the search and the wait in cover use up this time as
    // well.
    if (e.now - slot.started_at >= e.config().peek.deadline_seconds)
        return ai::bt_status::failure;
    if (const ai::contact& focus = ai_contact_focus(e); focus.valid)
        ai_commands_aim(e, slot.token, focus.place);
    return peek_step{e, slot}.run();
}

void ai_human_peek_exit(ai::execution_record& e, ai::bt_slot& slot, ai::bt_reason reason)
{
    ai::action_data& data = data_of(slot);
    ai::adaptation_record& adaptation = e.combat.adaptation;
    const bool fired = data.own<peek_scratch>().shots > 0;
    const bool ran_its_course =
        reason == ai::reasons::success || reason == ai::reasons::failure || reason == ai::reasons::timeout;
    // A shot or a new target starts the count again. This has to happen before `peek_target` is
    // overwritten below.
    if (fired || adaptation.peek_target != e.knowledge.target)
        adaptation.peek_failures = 0;
    adaptation.peek_target = e.knowledge.target;
    // A feint was not meant to fire, and a peek that was interrupted proves nothing about the
    // spot, so neither adds to the count. With two allowed attempts, the second dry peek in a row
    // against one target brings on the pressure.
    if (!fired && data.fire && ran_its_course) {
        ++adaptation.peek_failures;
        if (ai_human_peeks_failed(e))
            ai_human_memory_pressure(e, ai::relocation_reason::failed_peek);
    }
    e.combat.hunter.prefire.reset();
    e.combat.peek_return = false;
    ai_human_position_exit(e, slot, reason);
}
