/*
 * Moves a person under fire in two phases: a walk to a place that suits the tactic, then a stand
 * during which the firing goes on. The weight functions rate both tactics from the facts of the
 * situation. Enter fixes tactic, direction and timings in the slot, `move_on` advances the walk,
 * and exit turns the outcome into a pause and a cooldown. `e.combat.committed` stays set from
 * enter to exit, so each entered move needs its exit.
 */
#include "ai/behaviours/moving/combat_move.h"

#include "ai/behaviours/actions_in_common.h"
#include "ai/core/execution.h"
#include "ai/spatial/claims.h"

namespace {

using ai::action_phase;
using ai::spacing_direction;

constexpr double unseen_seconds = 0.2;  // the move ends when the contact has been out of sight for so long
// Applies to spacing alone, by the length of the route; a strafe is walked at any length.
constexpr double run_from_px = 48;

struct move_timing {
    double move_seconds = 0, pause_seconds = 0, cooldown_seconds = 0;
};

// A strafe keeps the defaults of `kind` and `permit`, and does not look at `direction`.
struct combat_move_scratch {
    move_timing timing;
    spacing_direction direction = spacing_direction::comfortable;
    ai::query_kind kind = ai::query_kind::strafe;
    point origin;
    bool permit = true;  // false when it would close in without a lease
    bool run = false;
    std::optional<double> lost_at;
};

template <typename Group> move_timing timing_of(const Group& group)
{
    return {group.move_seconds, group.pause_seconds, group.cooldown_seconds};
}

// True when the distance suits the weapon again. This leaves out `hysteresis_px`, by
// which the distance must be wrong before a move begins.
bool is_back_in_band(const ai::execution_record& e, spacing_direction direction)
{
    const auto& spacing = e.config().spacing;
    const double gap = ai_human_distance(e, e.knowledge.place);
    if (direction == spacing_direction::close_in)
        return gap <= e.combat.weapon_range * spacing.far_ratio;
    // `comfortable` counts as back at once, so a spacing move entered inside the band goes
    // straight to its pause.
    return direction == spacing_direction::comfortable || gap >= e.combat.weapon_range * spacing.near_ratio;
}

// `waiting` is kept apart from `under_way` because the caller then returns without firing. `done`
// and `given_up` both end the walk, but only `done` earns the pause.
enum class progress { under_way, waiting, done, given_up };

progress move_on(ai::execution_record& e, ai::bt_slot& slot)
{
    ai::action_data& data = data_of(slot);
    auto& own = data.own<combat_move_scratch>();
    const bool spaces = data.tactic == ai::tactic::spacing;
    // Tested before the permit and the deadline, so a distance that has come right by itself still
    // counts as done.
    if (spaces && is_back_in_band(e, own.direction))
        return progress::done;
    if (!own.permit || e.now >= data.until)
        return progress::given_up;
    // Until a place is found, the deadline from enter limits the search. After that it is set anew
    // from the travel time, for which `run` must be known first.
    if (!data.result) {
        if (ai_human_take_place(e, slot, own.kind) == ai::query_status::deferred)
            return progress::under_way;
        if (!data.result)
            return progress::given_up;
        own.run = spaces && data.result->route_length >= run_from_px;
        data.until = e.now + ai_commands_travel_seconds(e, *data.result, own.run, own.timing.move_seconds);
    }
    const ai::place_status place = ai_spatial_progress(e, slot, *data.result);
    if (place != ai::place_status::valid)
        return place == ai::place_status::waiting ? progress::waiting : progress::given_up;
    switch (ai_human_go_to_place(e, slot, own.run)) {
    case ai::path_status::arrived: return progress::done;
    case ai::path_status::failed: return progress::given_up;
    default: return progress::under_way;
    }
}

}

// The slack widens the band on both sides, so small shifts start no move. With a range of 200,
// ratios of 0.4 and 0.8 and a slack of 20, a person backs off below 60 and closes in beyond 180.
// `is_back_in_band` ends those moves at 80 and 160.
ai::spacing_direction ai_human_spacing_direction(const ai::execution_record& e, double distance)
{
    const auto& spacing = e.config().spacing;
    if (distance > e.combat.weapon_range * spacing.far_ratio + spacing.hysteresis_px)
        return spacing_direction::close_in;
    if (distance < e.combat.weapon_range * spacing.near_ratio - spacing.hysteresis_px)
        return spacing_direction::back_off;
    return spacing_direction::comfortable;
}

// The distance plays no part, so strafe and spacing can both have a weight at the same moment.
double ai_human_strafe_weight(const ai::execution_record& e, const ai::situation& facts)
{
    const auto& strafe = e.config().strafe;
    return facts.visible && facts.may_move && !facts.in_cover && strafe.enabled ? strafe.weight * e.traits().reposition_preference
                                                                                : 0;
}

// Aggression splits the weight between the two directions: with a weight of 10 and an aggression
// of 0.7, closing in gets 7 and backing off 3. Only closing in also needs leave to approach and a
// team that can push.
double ai_human_spacing_weight(const ai::execution_record& e, const ai::situation& facts)
{
    const auto& spacing = e.config().spacing;
    if (!facts.visible || !facts.may_move || facts.in_cover || !spacing.enabled)
        return 0;
    if (facts.spacing == spacing_direction::back_off)
        return spacing.weight * (1 - facts.aggression);
    if (facts.spacing == spacing_direction::close_in && facts.may_approach && ai_team_can_push(e))
        return spacing.weight * facts.aggression;
    return 0;
}

void ai_human_combat_move_enter(ai::execution_record& e, ai::bt_slot& slot)
{
    ai_human_action_enter(e, slot);
    ai::action_data& data = data_of(slot);
    auto& own = data.own<combat_move_scratch>();
    data.tactic = e.combat.tactic;
    data.threat = threat_at(e.knowledge);
    data.phase = action_phase::move;
    own.origin = e.npc.position();
    // Measured once and kept for the whole move, so a contact who crosses the band midway does not
    // turn the person round.
    own.direction = ai_human_spacing_direction(e, ai_human_distance(e, e.knowledge.place));
    if (data.tactic == ai::tactic::strafe)
        own.timing = timing_of(e.config().strafe);
    else {
        const bool closes_in = own.direction == spacing_direction::close_in;
        own.timing = timing_of(e.config().spacing);
        own.kind = closes_in ? ai::query_kind::space_in : ai::query_kind::space_out;
        // The team is asked for a push only when closing in. A refusal does not stop enter; the
        // first step gives up instead, unless the distance is right by then.
        own.permit = !closes_in || ai_team_begin_push(e, slot.token);
    }
    data.until = e.now + own.timing.move_seconds;
    e.combat.committed = true;
}

ai::bt_status ai_human_combat_move(ai::execution_record& e, ai::bt_slot& slot)
{
    ai::action_data& data = data_of(slot);
    auto& own = data.own<combat_move_scratch>();
    if (!ai_human_contact_is(e, data.threat.target) || e.npc.ammo_now <= 0)
        return ai::bt_status::success;
    // Any glimpse starts the count again. Lost at 5.0 s and not seen since, the contact ends the
    // move at the first update from 5.2 s on.
    if (e.knowledge.visible)
        own.lost_at.reset();
    else if (!own.lost_at)
        own.lost_at = e.now;
    else if (e.now - *own.lost_at >= unseen_seconds)
        return ai::bt_status::success;
    ai_commands_aim(e, slot.token, e.knowledge.place);

    if (data.phase == action_phase::move) {
        const progress moved = move_on(e, slot);
        if (moved == progress::waiting)
            return ai::bt_status::running;
        // After giving up, `until` is the present moment, so this same update still stops and
        // fires once, then ends the move.
        if (moved != progress::under_way) {
            ai_human_give_up_place(e);
            data.phase = action_phase::settle;
            data.until = e.now + (moved == progress::done ? own.timing.pause_seconds : 0);
        }
    }
    // Read after the phase may have changed, so the person stops in the very update in which the
    // walk ends.
    const bool settles = data.phase == action_phase::settle;
    if (settles)
        ai_commands_stop(e, slot.token);
    ai_commands_fire(e, slot.token);
    return settles && e.now >= data.until ? ai::bt_status::success : ai::bt_status::running;
}

void ai_human_combat_move_exit(ai::execution_record& e, ai::bt_slot& slot, ai::bt_reason reason)
{
    constexpr double moved_from_px = 8;
    ai::action_data& data = data_of(slot);
    const auto& own = data.own<combat_move_scratch>();
    e.combat.committed = false;
    // Only in this phase is `until` the end of a pause. During the walk it is a travel deadline,
    // which must not hold back later moves. A pause that was interrupted still counts to its end.
    if (data.phase == action_phase::settle)
        e.combat.movement_until = std::max(e.combat.movement_until, data.until);
    const bool moved = ai_human_distance(e, own.origin) >= moved_from_px;
    e.combat.cooldowns[data.tactic] = e.now + (moved ? own.timing.cooldown_seconds : ai::unmoved_cooldown_seconds);
    ai_human_give_up_place(e);
    ai_human_action_exit(e, slot, reason);
}
