/*
 * Answers questions about an NPC's contact, weapon and position, and carries an action from taking
 * command to giving up its place. The place travels in the slot: ai_human_take_place() stores it
 * in `result`, and ai_human_go_to_place() and ai_human_near_enough_to_see() dereference that
 * result without a test, so they need a take that returned `found` first. The same slot token goes
 * with the query, the claim and the move commands.
 */
#include "ai/behaviours/actions_in_common.h"

#include "ai/core/execution.h"
#include "ai/spatial/claims.h"
#include "ai/spatial/places.h"
#include "ai/spatial/query.h"
#include "npc/weighted_ai/weighted_ai.h"

bool ai_human_ready(const ai::execution_record& e) { return e.now >= e.combat.blocked_until; }

double ai_human_speed(const ai::execution_record& e)
{
    const auto& hunter = e.config().hunter;
    return e.npc.spd_alerted() * (hunter.enabled ? hunter.sprint_multiplier : 1);
}

bool ai_human_in_cover(const ai::execution_record& e)
{
    return e.combat.cover && ai_human_distance(e, *e.combat.cover) <= ai::at_place_px;
}
bool ai_human_can_shoot(const ai::execution_record& e) { return !e.npc.reloading && e.npc.ammo_now > 0; }
bool ai_human_contact_is(const ai::execution_record& e, handle<> target)
{
    return e.knowledge.valid && e.knowledge.target == target;
}
double ai_human_contact_age(const ai::execution_record& e) { return e.now - e.knowledge.observed_at; }
double ai_human_distance(const ai::execution_record& e, point place) { return distance(e.npc.position(), place); }
bool ai_human_withdrawing(const ai::execution_record& e) { return e.now < e.withdrawal.until; }

// Looks at source and age but not at `knowledge.valid`, so a caller that needs a live contact must
// ask for that too.
bool ai_human_contact_sighted(const ai::execution_record& e, double within_seconds)
{
    const ai::contact_source source = e.knowledge.source;
    return (source == ai::contact_source::sight || source == ai::contact_source::ally_report)
        && ai_human_contact_age(e) <= within_seconds;
}

double ai_human_aim_error(const ai::execution_record& e)
{
    return std::abs(angle_difference(direction(e.npc.position(), e.knowledge.place), e.npc.weapon_pointing_direction));
}

void ai_human_action_enter(ai::execution_record& e, ai::bt_slot& slot)
{
    e.active = true;
    leave_weighted_ai(e.npc);
    ++e.enter_count;
    ai_commands_begin(e, slot.token);
}

// Failure and timeout alone start the retry delay that ai_human_ready() waits for. After any other
// reason `blocked_until` stays as it was, and the NPC may act again at once.
void ai_human_action_exit(ai::execution_record& e, ai::bt_slot& slot, ai::bt_reason reason)
{
    e.active = false;
    e.combat.engaging = false;
    ai_commands_release(e, slot.token);
    if (reason == ai::reasons::failure || reason == ai::reasons::timeout)
        e.combat.blocked_until = e.now + e.config().queries.retry_seconds;
}

ai::query_status ai_human_take_place(ai::execution_record& e, ai::bt_slot& slot, ai::query_kind kind)
{
    ai::action_data& data = data_of(slot);
    const ai::spatial_result answer = ai_spatial_query(e, kind, slot.token, data.threat);
    if (!answer.found())
        return answer.status;
    // When the claim is refused, `result` keeps what it held before, so go by the returned status
    // and not by whether `result` is set.
    if (!ai_spatial_claim(e, answer, slot.token))
        return ai::query_status::no_result;
    data.result = answer;
    return ai::query_status::found;
}

ai::path_status ai_human_go_to_place(ai::execution_record& e, ai::bt_slot& slot, bool sprint, double arrive_px)
{
    ai::spatial_result& place = *data_of(slot).result;
    return ai_commands_move_position(e, slot.token, place, ai_commands_transfer_speed(e, place, sprint), arrive_px);
}

double ai_human_near_enough_to_see(const ai::execution_record& e, ai::bt_slot& slot, double arrive_px)
{
    constexpr double on_the_spot_px = 0.01;
    const ai::spatial_result& place = *data_of(slot).result;
    // With an `arrive_px` of 20, an NPC 15 px from the place but behind a corner gets 0.01 and
    // walks on. Once the line to the threat is clear it gets 20 and may stop.
    const bool stops_short =
        ai_human_distance(e, place.place) <= arrive_px && !ai_spatial_clear_line(e.npc.position(), place.threat);
    return stops_short ? on_the_spot_px : arrive_px;
}

ai::bt_status ai_human_status_of(ai::path_status move)
{
    if (move == ai::path_status::arrived)
        return ai::bt_status::success;
    return move == ai::path_status::failed ? ai::bt_status::failure : ai::bt_status::running;
}

void ai_human_give_up_place(ai::execution_record& e)
{
    ai_spatial_release(e);
    ai_team_release(e);
}
