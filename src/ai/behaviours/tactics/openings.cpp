/*
 * Turns a moment in which the player is blinded, reloading or healing into a push.
 * ai_human_opportunity_notice decides by chance whether the NPC reacts, and stores a cue with a
 * time window. The can_push tests then compare that window, the distance and the NPC's own state.
 * On entry the cue moves out of the shared adaptation record into the running action, and
 * ai_human_push_step watches until the opening closes. The three kinds share this code through
 * `opening`, which picks their settings and their fields.
 */
#include "ai/behaviours/tactics/openings.h"

#include "ai/behaviours/actions_in_common.h"
#include "ai/behaviours/moving/adaptation.h"
#include "ai/behaviours/moving/position.h"
#include "ai/behaviours/searching/pursuit.h"
#include "ai/behaviours/tactics/hunter.h"
#include "ai/behaviours/tactics/pressure.h"
#include "ai/core/execution.h"

namespace {

using ai::adaptation_kind;

// The profile has a group of settings for each of the three pushes, with the same
// members, and the NPC's record has a cue and a time for each.
struct opening {
    bool enabled;
    double direct_chance, report_teamwork_min, guaranteed_teamwork;
    double reaction_seconds, opportunity_seconds, cooldown_seconds;
    double min_target_distance_px, range_ratio;
    // Pointers to members: applied to an adaptation record, they reach the cue and the time of
    // this kind, for reading and for writing.
    std::optional<ai::opening_cue> ai::adaptation_record::*cue;
    double ai::adaptation_record::*seen_until;
};

opening opening_of(const ai::execution_record& e, adaptation_kind kind)
{
    using record = ai::adaptation_record;
    const auto of = [](const auto& group, auto cue, auto seen_until) {
        return opening{group.enabled, group.direct_chance, group.report_teamwork_min, group.guaranteed_teamwork,
            group.reaction_seconds, group.opportunity_seconds, group.cooldown_seconds, group.min_target_distance_px,
            group.range_ratio, cue, seen_until};
    };
    if (kind == adaptation_kind::flash_push)
        return of(e.config().flash_push, &record::flash_cue, &record::flash_seen_until);
    if (kind == adaptation_kind::heal_push)
        return of(e.config().heal_push, &record::heal_cue, &record::heal_seen_until);
    // A kind that is neither flash nor heal is treated as a reload.
    return of(e.config().reload_push, &record::reload_cue, &record::reload_seen_until);
}

// Training changes the reaction to what the NPC notices itself; a reported opening takes the plain
// time of the profile.
double reaction_seconds(const ai::execution_record& e, const opening& rules, bool reported)
{
    const auto& response = e.config().opportunity_response;
    if (reported || !response.enabled)
        return rules.reaction_seconds;
    return rules.reaction_seconds * mix(1, response.reaction_scale, ai::tier_chance(response, e.config().training));
}

bool can_push(ai::execution_record& e, adaptation_kind kind)
{
    const opening rules = opening_of(e, kind);
    const auto& cue = e.combat.adaptation.*rules.cue;
    // push_enter empties the cue, so a running push has none. Without this test the push would
    // fail its own condition right after it began.
    const bool under_way = e.combat.adaptation.active == kind;
    const bool flash = kind == adaptation_kind::flash_push;
    if (!cue && !under_way)
        return false;
    // Comes before the early return for a running push, so being hurt or pinned down also ends a
    // hunter's push that has started, unless it is a flash push.
    if ((!flash && ai_hunter_enabled(e) && ai_hunter_risk_bad(e)) || !ai_human_adapt_ready(e, kind))
        return false;
    if (under_way)
        return true;
    // The window includes ready_at and excludes `until`.
    if (e.now < cue->ready_at || e.now >= cue->until || cue->target != e.knowledge.target || !ai_human_can_shoot(e))
        return false;

    const double gap = ai_human_distance(e, cue->place);
    // The lower bound is exclusive because ai_human_push_step stops and shoots at that very
    // distance. With a minimum of 60 px the reach is 62, so a gap of 62 is refused and 63 is
    // accepted.
    if (flash)
        return gap > ai_human_flash_reach(e) && gap <= e.config().flash_push.max_target_distance_px;
    // The upper limit follows the weapon: a range of 400 px and a ratio of 0.8 allow 320 px. A
    // flash push returned above, and asks for neither low pressure nor the team's consent.
    return gap >= rules.min_target_distance_px && gap <= e.combat.weapon_range * rules.range_ratio && !ai_human_pressure_high(e)
        && !ai_human_pursuit_refused(e) && ai_team_can_push(e);
}

void push_enter(ai::execution_record& e, ai::bt_slot& slot, adaptation_kind kind)
{
    ai_human_adapt_enter(e, slot, kind);
    ai::action_data& data = data_of(slot);
    auto& own = data.own<ai::adaptation_move>();
    auto& cue = e.combat.adaptation.*opening_of(e, kind).cue;
    // The cue is tested again, as it may have expired or the target may have changed since the
    // choice. The action is then marked to be skipped.
    if (!cue || cue->target != e.knowledge.target || cue->until <= e.now) {
        own.skip = true;
        return;
    }
    data.threat = {.valid = true, .target = cue->target, .place = cue->place};
    // The action may end sooner than planned but not outlast the opening. The cue is read here and
    // in the line above because the exchange below empties it.
    data.until = std::min(data.until, cue->until);
    own.cue = std::exchange(cue, std::nullopt);
    // The team's push is begun last, after the pursuit is known to be allowed, so a refused
    // pursuit does not claim it.
    if (kind != adaptation_kind::flash_push)
        own.skip = !ai_human_pursuit_allowed(e) || !ai_team_begin_push(e, slot.token);
    if (!own.skip)
        ai_human_push_callout(e);
}

// True when the NPC knows that the opening is over: from the hunter's intel, by ear or by eye. For a hunter that is hurt or
// pinned down, an opening other than a flash is over, too.
bool has_closed(ai::execution_record& e, adaptation_kind kind, const ai::opening_cue& cue)
{
    const ai::perception_record& senses = e.perception;
    // As long as the player is out of sight, the NPC cannot tell that the flash has worn off, and
    // the opening stays open.
    if (kind == adaptation_kind::flash_push)
        return e.knowledge.visible && !(senses.flash && senses.flash->active);

    const bool heals = kind == adaptation_kind::heal_push;
    if (ai_hunter_enabled(e)) {
        const ai::hunter_intel& intel = e.combat.hunter;
        // Intel counts against the opening when its sample is newer than the cue. With a cue from
        // frame 500, a sample from frame 490 may simply show the time before the reload.
        const bool goes_on = heals ? intel.medicine != nullptr : intel.reloading;
        if (ai_hunter_risk_bad(e) || (ai_hunter_intel_fresh(e) && intel.sample_frame > cue.frame && !goes_on))
            return true;
    }
    // Hearing can close an opening that was itself heard, and needs a later sample of the same
    // target.
    const bool heard_since = cue.heard && senses.hearing.action_target == cue.target && senses.hearing.sampled_frame > cue.frame;
    if (heard_since && senses.hearing.action != (heals ? ai::target_action::heal : ai::target_action::reload))
        return true;
    // Seeing the player without the action closes the opening, whichever way it was noticed.
    return e.knowledge.visible && !(heals ? senses.heal_seen : senses.reload_seen);
}

}

// The order of the tests matters. A flash has a fixed chance, and the NPC's own observation
// follows its training when opportunity_response is on. What remains depends on character: a
// report is ignored below the minimum teamwork, and is certain for an expert with enough of it.
double ai_human_opportunity_chance(const ai::execution_record& e, ai::adaptation_kind kind, bool reported)
{
    const opening rules = opening_of(e, kind);
    const auto& response = e.config().opportunity_response;
    const double teamwork = e.traits().teamwork;
    if (kind == adaptation_kind::flash_push)
        return rules.direct_chance;
    if (!reported && response.enabled)
        return rules.direct_chance * ai::tier_chance(response, e.config().training);
    if (reported && teamwork < rules.report_teamwork_min)
        return 0;
    if (e.config().training >= ai::training_tier::expert && teamwork >= rules.guaranteed_teamwork)
        return 1;
    // Squaring makes average team players hesitant: a teamwork of 0.6 gives a chance of 0.36.
    return reported ? teamwork * teamwork : rules.direct_chance * mix(0.5, 1, e.traits().aggression);
}

// `age` is how many seconds ago the opening began, and it is taken off both the reaction and the
// window. With a window of 3 s, a reaction of 0.8 s and an age of 0.5 s, a notice at time 10 gives
// ready_at 10.3 and `until` 12.5.
bool ai_human_opportunity_notice(ai::execution_record& e, ai::adaptation_kind kind, handle<> target, point place, double age,
    bool reported, double window_cap, bool heard)
{
    const opening rules = opening_of(e, kind);
    const double window = std::min(rules.opportunity_seconds, window_cap);
    const double reaction = reaction_seconds(e, rules, reported);
    double& seen_until = e.combat.adaptation.*rules.seen_until;
    // An opening that would be over before the NPC has reacted is dropped here, without starting
    // the cooldown.
    if (!rules.enabled || age < 0 || age > e.now || window - age <= reaction)
        return false;
    // A new flash is considered even during the cooldown.
    if (kind != adaptation_kind::flash_push && e.now < seen_until)
        return false;
    // An NPC with a valid contact takes openings of that target; without one, any hostile target
    // will do.
    if (!ai_perception_hostile(e.npc, target) || (e.knowledge.valid && e.knowledge.target != target))
        return false;

    // This is set before the chance is drawn, so that a second report of the same opening gives no second chance.
    seen_until = e.now + rules.cooldown_seconds;
    if (!ai_random_chance(e.rng, ai_human_opportunity_chance(e, kind, reported)))
        return false;
    // Replaces a cue of the same kind that still waits. The frame is dated back by the age, so
    // that has_closed can tell which samples came after the opening began.
    e.combat.adaptation.*rules.cue = {
        .target = target,
        .place = place,
        .ready_at = e.now + std::max(0.0, reaction - age),
        .until = e.now + window - age,
        .reported = reported,
        .heard = heard,
        .frame = static_cast<int>(nearest_whole(ai_world_frame() - age * frames_a_second)),
    };
    return true;
}

bool ai_human_reload_notice(ai::execution_record& e, handle<> target, point place, double age, bool reported)
{
    return ai_human_opportunity_notice(e, adaptation_kind::reload_push, target, place, age, reported);
}

bool ai_human_can_reload_push(ai::execution_record& e) { return can_push(e, adaptation_kind::reload_push); }
bool ai_human_can_heal_push(ai::execution_record& e) { return can_push(e, adaptation_kind::heal_push); }
bool ai_human_can_flash_push(ai::execution_record& e) { return can_push(e, adaptation_kind::flash_push); }

bool ai_human_opening_ready(ai::execution_record& e)
{
    return ai_human_can_flash_push(e) || ai_human_can_reload_push(e) || ai_human_can_heal_push(e);
}

double ai_human_flash_reach(const ai::execution_record& e)
{
    constexpr double arrival_px = 2;
    return e.config().flash_push.min_target_distance_px + arrival_px;
}

void ai_human_reload_push_enter(ai::execution_record& e, ai::bt_slot& slot) { push_enter(e, slot, adaptation_kind::reload_push); }
void ai_human_heal_push_enter(ai::execution_record& e, ai::bt_slot& slot) { push_enter(e, slot, adaptation_kind::heal_push); }
void ai_human_flash_push_enter(ai::execution_record& e, ai::bt_slot& slot) { push_enter(e, slot, adaptation_kind::flash_push); }

// A status settles this step, while an empty result says that nothing here ends or replaces the
// approach.
std::optional<ai::bt_status> ai_human_push_step(
    ai::execution_record& e, ai::bt_token token, ai::adaptation_kind kind, const ai::opening_cue& cue)
{
    if (has_closed(e, kind, cue))
        return ai::bt_status::success;
    if (!e.knowledge.visible)
        return std::nullopt;
    const double gap = ai_human_distance(e, e.knowledge.place);
    if (kind != adaptation_kind::flash_push) {
        // Half the starting minimum leaves room to move: with a minimum of 80 px, the push ends
        // once the gap is under 40.
        if (gap < opening_of(e, kind).min_target_distance_px / 2)
            return ai::bt_status::success;
    } else if (gap <= ai_human_flash_reach(e)) {
        // In reach of a blinded player the NPC stands and fires, and keeps running until
        // has_closed reports the end of the flash.
        ai_commands_stop(e, token);
        ai_commands_aim(e, token, e.knowledge.place);
        ai_commands_fire(e, token);
        return ai::bt_status::running;
    }
    return std::nullopt;
}

bool ai_human_push_runs(const ai::execution_record& e, ai::adaptation_kind kind)
{
    if (kind == adaptation_kind::flash_push)
        return e.config().flash_push.sprint;
    // For a reload or a heal, just a hunter runs, and it stops running as soon as it sees the
    // player.
    return ai_hunter_enabled(e) && !e.knowledge.visible;
}
