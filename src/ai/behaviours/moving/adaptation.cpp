/*
 * Carries a move of one kind from its readiness test to its cooldown. Enter folds the profile
 * group for the kind into one common shape, keeps it in the slot's `adaptation_move` and marks the
 * kind active. Updates then look for a place, walk there and watch for whatever should end or
 * replace the walk. Exit measures how far the person got from the start, and sets cooldowns, pause
 * and memory by that. The slot holds what belongs to the running move, while `e.combat` holds what
 * outlasts it, so an entered move must also be exited to free the active kind.
 */
#include "ai/behaviours/moving/adaptation.h"

#include "ai/behaviours/actions_in_common.h"
#include "ai/behaviours/daily_life/scene_posts.h"
#include "ai/behaviours/moving/relocation.h"
#include "ai/behaviours/moving/scatter.h"
#include "ai/behaviours/searching/pursuit.h"
#include "ai/behaviours/tactics/combat_memory.h"
#include "ai/behaviours/tactics/openings.h"
#include "ai/core/execution.h"
#include "ai/spatial/claims.h"
#include "ai/spatial/places.h"
#include "ai/spatial/query.h"

namespace {

using ai::adaptation_kind;

// A move that ends 10 px from its start has stirred but not moved: it imposes the pause, yet gets
// only `unmoved_cooldown_seconds` and uses up no memory.
constexpr double moved_from_px = 16, stirred_from_px = 8;
constexpr double push_margin_seconds = 0.1;

// `sprint` is passed on its own because some kinds fix it to false instead of reading it from
// their group.
template <typename Group> ai::adaptation_settings settings_of(const Group& group, ai::query_kind place, bool sprint)
{
    return {place, group.enabled, sprint, group.move_seconds, group.cooldown_seconds, group.pause_seconds};
}

ai::adaptation_settings settings_of(const ai::profile_config& config, adaptation_kind kind)
{
    using place = ai::query_kind;
    switch (kind) {
    case adaptation_kind::reload_push: return settings_of(config.reload_push, place::reload_push, false);
    case adaptation_kind::heal_push: return settings_of(config.heal_push, place::heal_push, false);
    case adaptation_kind::flash_push: return settings_of(config.flash_push, place::flash_push, config.flash_push.sprint);
    case adaptation_kind::peek_reposition: return settings_of(config.peek_reposition, place::peek_reposition, false);
    case adaptation_kind::flank: return settings_of(config.flank, place::flank, config.flank.sprint);
    // The cooldown is zero because scatter keeps none: enter skips it, and exit schedules the
    // repeat instead.
    case adaptation_kind::scatter:
        return {place::scatter, config.scatter.enabled, config.scatter.sprint, config.scatter.move_seconds, 0,
            config.scatter.pause_seconds};
    case adaptation_kind::relocation: return settings_of(config.relocation, place::relocation, config.relocation.sprint);
    // Always sprints, and leaves `pause_seconds` at zero; exit imposes no pause after this kind
    // either.
    case adaptation_kind::suppression:
        return {place::hit_cover, config.suppression.enabled, true, config.suppression.move_seconds,
            config.suppression.cooldown_seconds};
    case adaptation_kind::none: break;
    }
    return {};
}

// The kinds that aim at the contact focus, watch for a close aim, and end when a contact unseen at
// the start comes into sight.
bool goes_round(adaptation_kind kind) { return kind == adaptation_kind::flank || kind == adaptation_kind::relocation; }

// A push whose contact is out of sight aims at the place of its cue. Once the contact is seen, the
// known place takes over.
point aim_point(const ai::execution_record& e, const ai::adaptation_move& own)
{
    if (goes_round(own.kind))
        return ai_contact_focus(e).place;
    return own.cue && !e.knowledge.visible ? own.cue->place : e.knowledge.place;
}

// Called once a place was found. False for a push that would arrive after the opening, or the time for the move, is over.
bool set_out(ai::execution_record& e, ai::action_data& data, const ai::adaptation_move& own)
{
    // Without a cue there is no opening to miss, so the deadline from enter is replaced by one
    // that suits the route found.
    if (!own.cue) {
        data.until = e.now + ai_commands_travel_seconds(e, *data.result, own.config.sprint, own.config.move_seconds);
        return true;
    }
    // A push keeps its deadline and must fit into it. With 0.8 s left, an estimate of 0.9 s is
    // refused and one of 0.8 s just passes. The walk speed is tested as well, so a person who
    // cannot walk is refused whatever the estimate says.
    const double travel = ai_commands_travel_seconds(e, *data.result, ai_human_push_runs(e, own.kind), 0, push_margin_seconds);
    return ai_commands_walk_speed(e) > 0 && travel <= data.until - e.now;
}

ai::bt_status arrive(ai::execution_record& e, ai::action_data& data, ai::adaptation_move& own)
{
    // The place reached counts as cover only if the line to the threat is blocked. A clear line
    // also drops the cover remembered earlier, which this person has left.
    if (ai_spatial_clear_line(e.npc.position(), data.threat.place))
        e.combat.cover.reset();
    else
        e.combat.cover = data.result->place;
    if (own.kind != adaptation_kind::relocation)
        return ai::bt_status::success;
    // A relocation goes on running after its arrival. `until` has to move along with
    // `settle_until`, since `ai_human_adapt_move` tests it first and could otherwise cut the pause
    // short.
    own.settled = true;
    own.settle_until = e.now + own.config.pause_seconds;
    data.until = own.settle_until;
    return ai::bt_status::running;
}

ai::bt_status walk(ai::execution_record& e, ai::bt_slot& slot, ai::adaptation_move& own)
{
    ai::action_data& data = data_of(slot);
    // The place is looked for until there is a result, then kept. A deferred query is asked again
    // on the next update, still under the deadline from enter.
    if (!data.result) {
        if (ai_human_take_place(e, slot, own.config.place) == ai::query_status::deferred)
            return ai::bt_status::running;
        if (!data.result && own.kind == adaptation_kind::relocation)
            e.combat.decision_reason = "no_useful_cover";
        if (!data.result || !set_out(e, data, own))
            return ai::bt_status::success;
    }
    const ai::place_status place = ai_spatial_progress(e, slot, *data.result);
    if (place != ai::place_status::valid)
        return place == ai::place_status::waiting ? ai::bt_status::running : ai::bt_status::success;
    // Comes after the test of the place, so a relocation also gives up its pause when the place
    // stops being valid.
    if (own.settled) {
        ai_commands_stop(e, slot.token);
        ai_commands_fire(e, slot.token);
        return e.now >= own.settle_until ? ai::bt_status::success : ai::bt_status::running;
    }

    // A push takes its gait from the same call that `set_out` used for the estimate, so that the
    // travel time holds for the actual walk.
    const ai::path_status move = ai_human_go_to_place(e, slot, own.cue ? ai_human_push_runs(e, own.kind) : own.config.sprint);
    if (e.knowledge.visible)
        ai_commands_fire(e, slot.token);
    if (move == ai::path_status::arrived)
        return arrive(e, data, own);
    return move == ai::path_status::failed ? ai::bt_status::success : ai::bt_status::running;
}

}

// Serves both to start a move and to let it go on. The active kind passes before settings, pause
// and cooldown are looked at, because enter has already set a cooldown that would refuse the
// running move.
bool ai_human_adapt_ready(const ai::execution_record& e, ai::adaptation_kind kind)
{
    const ai::combat_record& combat = e.combat;
    // These two may break into a committed pursuit; the other kinds have to wait for it.
    const bool urgent = kind == adaptation_kind::suppression || kind == adaptation_kind::flash_push;
    if (!e.knowledge.valid || (!urgent && ai_human_pursuit_committed(e)))
        return false;
    if (ai_scene_assignments_force_shoot(e) || ai_human_withdrawing(e) || combat.peek_return)
        return false;
    if (combat.adaptation.active == kind)
        return true;
    if (!settings_of(e.config(), kind).enabled)
        return false;
    // A flash push also ignores the pause, its cooldown and another active kind. Suppression does
    // not: it is spared the pursuit test alone.
    return kind == adaptation_kind::flash_push
        || (ai_human_ready(e) && combat.adaptation.active == adaptation_kind::none && e.now >= combat.movement_until
            && e.now >= combat.adaptation_cooldowns[kind]);
}

// Leaves the active kind and the cooldowns as they are, so a reset in the middle of a move neither
// frees the kind nor lets it start again early.
void ai_human_adapt_reset(ai::execution_record& e)
{
    ai::adaptation_record& adaptation = e.combat.adaptation;
    adaptation.reload_cue.reset();
    adaptation.heal_cue.reset();
    adaptation.flash_cue.reset();
    adaptation.peek_failures = 0;
    adaptation.peek_target = nullptr;
    adaptation.miss_count = 0;
    adaptation.miss_threat.reset();
    e.combat.angle_failed = false;
    e.combat.memory.reset();
    e.combat.approach.reset();
    e.combat.maneuver.reset();
}

// With `keep_action` the slot still holds the data of the action before, so the fields that this
// move relies on are all set here.
void ai_human_adapt_enter(ai::execution_record& e, ai::bt_slot& slot, ai::adaptation_kind kind, bool keep_action)
{
    if (!keep_action)
        ai_human_action_enter(e, slot);
    ai::action_data& data = data_of(slot);
    const ai::contact& source = kind == adaptation_kind::flank ? ai_contact_focus(e) : e.knowledge;
    const ai::adaptation_settings config = settings_of(e.config(), kind);
    // Overwrites the whole scratch, `cue` and `skip` included. A caller that wants either must set
    // it after this call.
    data.own<ai::adaptation_move>() = {
        .kind = kind, .config = config, .origin = e.npc.position(), .started_visible = source.visible};
    data.threat = threat_at(source);
    data.until = e.now + config.move_seconds;
    // `walk` takes any result for its own place, so one left by the former action would send the
    // person to the wrong spot.
    data.result.reset();
    data.route_mode = false;
    data.close_aim_watch = goes_round(kind);
    data.fighting = false;

    e.combat.adaptation.active = kind;
    // Starts the cooldown at entry; exit writes it anew, counted from the end of the move.
    if (kind != adaptation_kind::scatter)
        e.combat.adaptation_cooldowns[kind] = e.now + config.cooldown_seconds;
}

// The order of the tests decides who controls the person. Reasons to end come first, then route
// mode, then a fight at close range, then the step of the push, and only what is left over aims
// and walks.
ai::bt_status ai_human_adapt_move(ai::execution_record& e, ai::bt_slot& slot)
{
    ai::action_data& data = data_of(slot);
    auto& own = data.own<ai::adaptation_move>();
    if (own.skip || !ai_human_contact_is(e, data.threat.target) || e.now >= data.until || !ai_human_can_shoot(e))
        return ai::bt_status::success;
    if (data.route_mode)
        return ai_human_route_move(e, slot);
    // `fighting` is tested first, so a fight under way goes on even when nobody aims at this
    // person any more.
    if (data.close_aim_watch && (data.fighting || ai_perception_close_aimed_at(e))) {
        if (!data.fighting)
            ai_human_relocation_fight_enter(e, slot, "close_player_aiming");
        return ai_human_relocation_fight(e, slot);
    }
    if (own.cue)
        if (const auto status = ai_human_push_step(e, slot.token, own.kind, *own.cue))
            return *status;
    // A move that began with the contact in sight is not ended by seeing it.
    if (goes_round(own.kind) && !own.started_visible && e.knowledge.visible)
        return ai::bt_status::success;

    ai_commands_aim(e, slot.token, aim_point(e, own));
    return walk(e, slot, own);
}

void ai_human_adapt_exit(ai::execution_record& e, ai::bt_slot& slot, ai::bt_reason reason)
{
    ai::action_data& data = data_of(slot);
    ai::combat_record& combat = e.combat;
    const auto& own = data.own<ai::adaptation_move>();
    // Measured from the starting point, not along the path, so a person who came back to the start
    // has not moved.
    const double way = ai_human_distance(e, own.origin);
    const bool moved = way >= moved_from_px;
    const auto cool_down = [&](adaptation_kind kind) {
        combat.adaptation_cooldowns[kind] =
            e.now + (moved ? settings_of(e.config(), kind).cooldown_seconds : ai::unmoved_cooldown_seconds);
    };

    if (moved && (goes_round(own.kind) || own.kind == adaptation_kind::scatter) && ai_human_contact_is(e, data.threat.target))
        ai_spatial_approach_remember(e, data.threat, true);
    combat.adaptation.active = adaptation_kind::none;
    if (own.kind == adaptation_kind::scatter)
        ai_human_scatter_schedule_repeat(e);
    else
        cool_down(own.kind);

    if (moved && (own.kind == adaptation_kind::relocation || data.route_mode))
        if (ai::combat_memory* const memory = ai_human_memory(e)) {
            memory->consumed_at = e.now;
            ai_human_memory_retire(e, own.origin, e.now);
        }
    // `max` keeps a longer pause that already stands. A settled relocation has had its pause:
    // arriving at 10 s with 2 s to wait, it sets 12 s here, not 14 s on leaving at 12 s.
    if (own.kind != adaptation_kind::suppression && !own.skip && way >= stirred_from_px) {
        const bool has_paused = own.kind == adaptation_kind::relocation && own.settled;
        combat.movement_until = std::max(combat.movement_until, has_paused ? own.settle_until : e.now + own.config.pause_seconds);
    }
    // A route serves flank and relocation alike, so both kinds cool down, whichever of them began
    // the move.
    if (data.route_mode) {
        ai_team_relocation_finish(e, slot.token, moved);
        cool_down(adaptation_kind::flank);
        cool_down(adaptation_kind::relocation);
    }
    ai_human_give_up_place(e);
    ai_human_action_exit(e, slot, reason);
}
