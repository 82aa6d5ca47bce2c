/*
 * Fires a few shots, moves back to a better distance and settles there for a moment. The phases
 * are fire, retreat and settle, and `data.until` is the time limit of whichever one is running, so
 * each change of phase sets it anew. Target and weapon are noted on entering, and the action ends
 * as soon as either changes. The exit turns the result into a pause, which
 * `ai_human_can_shoot_retreat` checks before the next attempt.
 */
#include "ai/behaviours/fighting/shoot_retreat.h"

#include "ai/behaviours/actions_in_common.h"
#include "ai/behaviours/daily_life/scene_posts.h"
#include "ai/core/execution.h"
#include "ai/spatial/claims.h"

namespace {

using ai::action_phase;

struct shoot_retreat_scratch {
    handle<> target;
    item_id weapon;
    int shots = 0;
    bool failed = false;
};

// The action still ends with success, so that the other tactics stay open; only its own pause is longer.
ai::bt_status give_up(ai::action_data& data)
{
    data.own<shoot_retreat_scratch>().failed = true;
    return ai::bt_status::success;
}

// Starts the move only if the enemy noted on entering is still known well enough and there is
// distance to gain: with 500 px preferred and a least gain of 100 px, an enemy at 400 px or more
// is far enough.
bool begin_retreat(ai::execution_record& e, ai::bt_slot& slot)
{
    ai::action_data& data = data_of(slot);
    const auto& config = e.config().shoot_retreat;
    const ai::contact& focus = ai_contact_focus(e);
    if (!focus.valid || focus.target != data.own<shoot_retreat_scratch>().target
        || ai_human_contact_age(e) > config.memory_seconds)
        return false;
    if (ai_human_distance(e, focus.place) >= config.preferred_distance_px - config.distance_gain_px)
        return false;

    const auto& pursuit = e.config().pursuit;
    data.threat = threat_at(focus);
    // The move must not outlast the NPC's knowledge of the enemy: it ends with its own time or
    // with the time for losing and searching the contact, whichever comes first.
    data.until =
        std::min(e.now + config.move_seconds, e.knowledge.observed_at + pursuit.lost_contact_seconds + pursuit.search_seconds);
    // Zero means that no search limit is set, and taking it as a time would end the move at once.
    if (e.perception.search_until > 0)
        data.until = std::min(data.until, e.perception.search_until);
    data.phase = action_phase::retreat;
    return true;
}

// An enemy inside the minimum distance ends the firing at once, and the NPC may then retreat
// without a single shot. Otherwise it goes on until the shots are fired, the time is up or the
// enemy is out of sight, and then needs at least one shot to retreat.
ai::bt_status fire(ai::execution_record& e, ai::bt_slot& slot)
{
    ai::action_data& data = data_of(slot);
    const auto& config = e.config().shoot_retreat;
    int& shots = data.own<shoot_retreat_scratch>().shots;
    ai_commands_stop(e, slot.token);
    const bool close = e.knowledge.visible && ai_human_distance(e, e.knowledge.place) < config.min_distance_px;
    if (!close && e.knowledge.visible && e.now < data.until && shots < config.shots) {
        ai_commands_aim(e, slot.token, e.knowledge.place);
        if (ai_commands_fire(e, slot.token))
            ++shots;
        // The last shot falls through, so the retreat begins in the same step.
        if (shots < config.shots)
            return ai::bt_status::running;
    }
    return (close || shots > 0) && begin_retreat(e, slot) ? ai::bt_status::running : ai::bt_status::success;
}

ai::bt_status retreat(ai::execution_record& e, ai::bt_slot& slot)
{
    ai::action_data& data = data_of(slot);
    const auto& config = e.config().shoot_retreat;
    if (!data.result) {
        if (ai_human_take_place(e, slot, ai::query_kind::shoot_retreat) == ai::query_status::deferred)
            return ai::bt_status::running;
        // A place that can't be reached in the time left is refused before the first step: 3 s of
        // travel with 2 s to go gives up here, not halfway.
        if (!data.result || ai_commands_travel_seconds(e, *data.result, config.sprint) > data.until - e.now)
            return give_up(data);
    }
    const ai::place_status place = ai_spatial_progress(e, slot, *data.result);
    if (place != ai::place_status::valid)
        return place == ai::place_status::waiting ? ai::bt_status::running : give_up(data);

    const ai::path_status move = ai_human_go_to_place(e, slot, config.sprint);
    if (move == ai::path_status::failed)
        return give_up(data);
    // The claim is dropped on arrival, as settling needs no place. The settling time can only
    // shorten what is left of the move's limit, never extend it.
    if (move == ai::path_status::arrived) {
        ai_commands_stop(e, slot.token);
        ai_spatial_release(e);
        data.phase = action_phase::settle;
        data.until = std::min(data.until, e.now + config.settle_seconds);
    }
    return ai::bt_status::running;
}

}

bool ai_human_can_shoot_retreat(const ai::execution_record& e)
{
    return e.config().shoot_retreat.enabled && e.knowledge.valid && e.knowledge.visible && ai_human_can_shoot(e)
        && !e.npc.grenade_flash && !e.combat.peek_return && !ai_scene_assignments_force_shoot(e)
        && e.now >= e.combat.shoot_retreat_until;
}

void ai_human_shoot_retreat_enter(ai::execution_record& e, ai::bt_slot& slot)
{
    ai_human_action_enter(e, slot);
    ai::action_data& data = data_of(slot);
    // Holds from here to the exit, which must clear it however the action ends.
    e.combat.committed = true;
    data.own<shoot_retreat_scratch>() = {.target = e.knowledge.target, .weapon = e.npc.arma_now};
    data.phase = action_phase::fire;
    data.until = e.now + e.config().shoot_retreat.burst_seconds;
}

ai::bt_status ai_human_shoot_retreat_update(ai::execution_record& e, ai::bt_slot& slot)
{
    ai::action_data& data = data_of(slot);
    const auto& own = data.own<shoot_retreat_scratch>();
    if (!e.config().shoot_retreat.enabled || !ai_human_contact_is(e, own.target) || e.npc.arma_now != own.weapon
        || e.npc.grenade_flash)
        return ai::bt_status::success;
    if (data.phase == action_phase::fire)
        return fire(e, slot);
    // The fire phase is handled above because its time limit leads on to the retreat. Here,
    // running out of time is a failure on the way but the normal end of settling.
    if (e.now >= data.until)
        return data.phase == action_phase::retreat ? give_up(data) : ai::bt_status::success;
    // Aims at the place noted when the retreat began, not at the enemy's newest position.
    ai_commands_aim(e, slot.token, data.threat.place);
    if (data.phase == action_phase::retreat)
        return retreat(e, slot);
    ai_commands_stop(e, slot.token);
    return ai::bt_status::running;
}

void ai_human_shoot_retreat_exit(ai::execution_record& e, ai::bt_slot& slot, ai::bt_reason reason)
{
    const auto& config = e.config().shoot_retreat;
    // An interruption counts as a failure as well, so it brings the retry pause and not the normal
    // cooldown.
    const bool failed = data_of(slot).own<shoot_retreat_scratch>().failed || reason != ai::reasons::success;
    e.combat.committed = false;
    e.combat.shoot_retreat_until = e.now + (failed ? config.retry_seconds : config.cooldown_seconds);
    ai_spatial_release(e);
    ai_human_action_exit(e, slot, reason);
}
