/*
 * Searches for a lost contact until `search_until`, then makes the NPC forget it. On entry the NPC
 * is set either to stand and aim or to visit places one by one. A visiting NPC takes a place,
 * walks there, gives it up, looks towards the threat for a while and then takes the next. The
 * absence of `data.result` is what marks the need for a new place.
 */
#include "ai/behaviours/searching/search.h"

#include "ai/behaviours/actions_in_common.h"
#include "ai/behaviours/searching/investigation.h"
#include "ai/behaviours/searching/pursuit.h"
#include "ai/core/barks.h"
#include "ai/core/execution.h"
#include "ai/spatial/claims.h"

namespace {

struct search_scratch {
    bool stationary = false;  // the NPC only waits and aims
    int revision = 0;         // of the knowledge that the search goes by
    double look_until = 0;
    point look;
};

void stand_and_aim(ai::execution_record& e, ai::bt_token token, point place)
{
    ai_commands_stop(e, token);
    ai_commands_aim(e, token, place);
}

void go_by_present_knowledge(const ai::execution_record& e, ai::action_data& data)
{
    data.threat = ai_movement_snapshot(e);
    data.own<search_scratch>().revision = e.knowledge.revision;
}

void visit_next_place(ai::execution_record& e, ai::bt_slot& slot)
{
    ai::action_data& data = data_of(slot);
    auto& own = data.own<search_scratch>();
    const auto& config = e.config();
    if (!data.result) {
        // Fresh news is taken up only between two places. A walk that has begun still goes to the
        // place chosen by the older knowledge.
        if (own.revision != e.knowledge.revision)  // it was shot at, or heard the target shoot
            go_by_present_knowledge(e, data);
        if (ai_human_take_place(e, slot, ai::query_kind::search) == ai::query_status::no_result) {
            // Without a result the NPC looks round for retry_seconds before it asks again, instead
            // of asking at each update.
            ai_spatial_release(e);
            own.look_until = e.now + config.queries.retry_seconds;
        }
        if (!data.result)
            return;
    }

    // A place that fails the validation counts as a failed walk, and so runs through the same
    // clean-up below.
    ai::path_status move = ai::path_status::failed;
    if (ai_spatial_validate(e, *data.result)) {
        ai_commands_aim(e, slot.token, data.result->place);
        move = ai_commands_move(e, slot.token, data.result->place, ai_commands_walk_speed(e));
    }
    if (ai_human_status_of(move) == ai::bt_status::running)
        return;
    ai_commands_stop(e, slot.token);
    ai_spatial_release(e);
    // Without this reset the next update would walk to the same place again, though its claim has
    // been released.
    data.result.reset();
    // The aim followed the destination during the walk; now it returns to the threat.
    own.look = data.threat.place;
    if (move == ai::path_status::arrived)
        own.look_until = e.now + ai_random_range(e.rng, config.search.pause_min_seconds, config.search.pause_max_seconds);
    else
        own.look_until = e.now + config.queries.retry_seconds;
}

}

// While an investigation is committed, the tree's branch for fights stays closed, even when the investigation is interrupted.
// This branch has to take it up again, or an NPC with the enemy in sight would walk home.
bool ai_human_can_search(const ai::execution_record& e)
{
    return ai_human_ready(e) && !ai_human_withdrawing(e) && e.knowledge.valid
        && (!e.knowledge.visible || ai_investigation_committed(e));
}

void ai_human_search_enter(ai::execution_record& e, ai::bt_slot& slot)
{
    ai_human_action_enter(e, slot);
    ai::action_data& data = data_of(slot);
    // A search that is entered again keeps its old end, so interruptions don't lengthen it.
    if (e.perception.search_until <= 0)
        e.perception.search_until = e.now + e.config().pursuit.search_seconds;
    data.until = e.perception.search_until;

    auto& own = data.own<search_scratch>();
    // The order matters: the push is requested last, so an NPC that stands for another reason
    // never begins one. The call that may draw the pursuit is likewise skipped when investigation
    // is enabled.
    own.stationary = ai_investigation_enabled_for(e) || !ai_human_pursuit_allowed(e) || !e.combat.lost_contact.chase_allowed
        || !ai_team_begin_push(e, slot.token);
    go_by_present_knowledge(e, data);
    own.look = data.threat.place;
    ai_compat_callout(e.npc, "search");
}

ai::bt_status ai_human_search(ai::execution_record& e, ai::bt_slot& slot)
{
    ai::action_data& data = data_of(slot);
    if (e.knowledge.visible)
        return ai::bt_status::success;
    // The end is read again at each update, since ai_human_lost_contact_step may move it after
    // fresh news.
    data.until = e.perception.search_until;
    if (!e.knowledge.valid || ai_bt_due(e.now, data.until)) {
        ai_perception_forget(e, ai::forget_reason::search_complete);
        return ai::bt_status::success;
    }

    const auto& own = data.own<search_scratch>();
    // Investigation is tested here too, so enabling it during the search stops the visits.
    // Disabling it doesn't start them, as `stationary` stays as it was set on entry.
    if (own.stationary || ai_investigation_enabled_for(e))
        stand_and_aim(e, slot.token, ai_contact_focus(e).place);
    else if (e.now < own.look_until)
        stand_and_aim(e, slot.token, own.look);
    else
        visit_next_place(e, slot);
    return ai::bt_status::running;
}

void ai_human_search_exit(ai::execution_record& e, ai::bt_slot& slot, ai::bt_reason reason)
{
    // The place is given up however the action ends, be it by success or by an interruption.
    ai_human_give_up_place(e);
    ai_human_action_exit(e, slot, reason);
}
