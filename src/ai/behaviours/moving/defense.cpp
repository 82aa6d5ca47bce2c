/*
 * Judges how exposed a person without support is, and carries out the retreat that may follow.
 * `ai_human_defense_step` keeps the judgement in `e.combat.defense`, and the context, recovery and
 * weight functions read it from there. Since a reading soon grows too old, the step has to be
 * called again and again for the context to hold. Enter, move and exit then use the slot to find a
 * place, run there and settle, with `e.combat.committed` set in between.
 */
#include "ai/behaviours/moving/defense.h"

#include "ai/behaviours/actions_in_common.h"
#include "ai/behaviours/searching/pursuit.h"
#include "ai/core/execution.h"
#include "ai/spatial/claims.h"
#include "ai/spatial/places.h"

using ai::action_phase;
using ai::bt_status;
using ai::defense_mode;

namespace {

// A reading outlasts the interval, so a probe that is put off does not drop the context at once.
// Taken at 4.0 s, it may be renewed from 4.1 s and holds until 4.25 s.
constexpr double probe_seconds = 0.1, probe_lasts_seconds = 0.25;

// A weight of zero switches off the whole judgement, not just the choice of the tactic.
bool is_enabled(const ai::execution_record& e)
{
    return e.config().defensive_reposition.enabled && e.config().defensive_reposition.weight > 0;
}

double boldness(const ai::execution_record& e) { return (e.traits().aggression + e.traits().risk_tolerance) / 2; }

// An old sighting still counts while hearing is active. A search that is over makes the contact
// stale in any case.
bool contact_is_stale(const ai::execution_record& e)
{
    const bool is_old = !e.knowledge.visible && ai_human_contact_age(e) > e.config().defensive_reposition.memory_seconds;
    return (is_old && !ai_hearing_active(e)) || ai_perception_search_over(e);
}

// Asked before the present spot is stored as cover: somebody on the move, committed or returning
// from a peek would overwrite the cover with a spot in passing.
bool stands_freely(const ai::execution_record& e) { return !e.commands.moving && !e.combat.committed && !e.combat.peek_return; }

// Leaves `unsupported_at` to the caller. Some reasons must restart that count, while the grace
// time and a stale contact must let it run on.
void stand_down(ai::defense_record& defense, std::string_view reason)
{
    defense.mode = defense_mode::none;
    defense.reason = reason;
}

// Only `retreat` and `cover` give the tactic a weight. A close contact leads to a fight just when
// it is seen and nothing protects the person; if either is missing, the answer is retreat.
defense_mode mode_for(bool close, bool visible, bool is_protected)
{
    if (close)
        return visible && !is_protected ? defense_mode::fight : defense_mode::retreat;
    return !visible && !is_protected ? defense_mode::cover : defense_mode::watch;
}

// A nearer threat is too near.
double ai_human_defense_close_px(const ai::execution_record& e)
{
    constexpr double least_px = 16;
    const auto& rules = e.config().defensive_reposition;
    // Boldness shifts the factor between 1.1 and 0.9. With a factor of 1, a range of 200, a ratio
    // of 0.5 and a slack of 10, closer than 90 px is too near. The lower limit keeps a short range
    // or a large slack from bringing this to zero or below.
    return std::max(least_px, e.combat.weapon_range * rules.close_ratio * mix(1.1, 0.9, boldness(e)) - rules.distance_slack_px);
}

void probe(ai::execution_record& e)
{
    // Indexed by `defense_mode`, so the names must stand in the order of the enum. The assertion
    // checks their number only; a reordered enum would compile and report wrong reasons.
    constexpr std::string_view mode_names[] = {"none", "watch", "fight", "retreat", "cover"};
    static_assert(std::size(mode_names) == std::size_t(defense_mode::count));
    ai::defense_record& defense = e.combat.defense;
    const point here = e.npc.position(), threat = ai_contact_focus(e).place;
    defense.next_probe = e.now + probe_seconds;
    defense.checked_at = e.now;
    defense.close = distance(here, threat) < ai_human_defense_close_px(e);
    defense.is_protected = ai_human_defense_protected(e, here, threat);
    defense.mode = mode_for(defense.close, e.knowledge.visible, defense.is_protected);
    defense.reason = mode_names[static_cast<int>(defense.mode)];
    if (defense.is_protected && stands_freely(e))
        e.combat.cover = here;
}

// Called at entry and again at exit, so the full cooldown counts from the end of the move.
void start_cooldown(ai::execution_record& e)
{
    e.combat.cooldowns[ai::tactic::defensive_reposition] = e.now + e.config().defensive_reposition.cooldown_seconds;
}

// Returns the status that ends this step, or none once there is a place to walk to.
std::optional<bt_status> find_fall_back(ai::execution_record& e, ai::bt_slot& slot)
{
    ai::action_data& data = data_of(slot);
    // The person stands still while the query is deferred, and on the update that finds a place
    // the walk begins at once.
    ai_commands_stop(e, slot.token);
    if (ai_human_take_place(e, slot, ai::query_kind::defensive_reposition) == ai::query_status::deferred)
        return bt_status::running;
    if (!data.result) {
        e.combat.defense.reason = "no_safe_retreat";
        return bt_status::success;
    }
    data.phase = action_phase::move;
    data.until = e.now + ai_commands_travel_seconds(e, *data.result, true, e.config().defensive_reposition.move_seconds);
    return std::nullopt;
}

bt_status fall_back(ai::execution_record& e, ai::bt_slot& slot)
{
    ai::action_data& data = data_of(slot);
    const ai::spatial_result& result = *data.result;
    const ai::place_status place = ai_spatial_progress(e, slot, result);
    if (place == ai::place_status::waiting)
        return bt_status::running;
    // A person who was protected at entry gives up once the line to the threat opens. One who was
    // exposed from the start has no protection to lose and runs on.
    if (place != ai::place_status::valid
        || (data.threat.is_protected && ai_spatial_clear_line(e.npc.position(), data.threat.place)))
        return bt_status::success;

    const ai::path_status way = ai_human_go_to_place(e, slot, true, 4);
    ai_commands_fire(e, slot.token);
    // Arrival does not end the action: the new phase and deadline make `ai_human_defense_move`
    // hold the person here until the settling time is over.
    if (way == ai::path_status::arrived) {
        e.combat.cover = result.place;
        ai_commands_stop(e, slot.token);
        data.phase = action_phase::settle;
        data.until = e.now + e.config().defensive_reposition.settle_seconds;
    }
    return way == ai::path_status::failed ? bt_status::success : bt_status::running;
}

}

// Only an obstacle near the person counts. With a probe of 40 px and a threat 300 px away, a wall
// at 30 px protects and one at 100 px does not. `min` keeps the probe from reaching beyond a
// nearer threat.
bool ai_human_defense_protected(const ai::execution_record& e, point place, point threat)
{
    const double length = std::min(e.config().defensive_reposition.cover_probe_px, distance(place, threat));
    return !ai_spatial_clear_line(place, place + step_towards(direction(place, threat), length));
}

void ai_human_recognize_cover(ai::execution_record& e)
{
    // The candidate is taken after the plain tests and before the line is probed, so none is spent
    // on a person who could not store cover anyway.
    if (e.knowledge.valid && !e.knowledge.visible && stands_freely(e) && ai_world_take_candidate(e)
        && ai_human_defense_protected(e, e.npc.position(), ai_contact_focus(e).place))
        e.combat.cover = e.npc.position();
}

// The gates stand in order, and each that closes leaves a mode of `none` with its reason. Between
// two probes the last mode stays in force.
void ai_human_defense_step(ai::execution_record& e)
{
    ai::defense_record& defense = e.combat.defense;
    if (!is_enabled(e) || !e.knowledge.valid || e.npc.grenade_flash || ai_scene_assignments_force_shoot(e)) {
        defense.unsupported_at = -1;
        return stand_down(defense, "unavailable");
    }
    // `exchange` stores the new target while comparing it with the old one. The mode must go as
    // well, or a judgement about the former contact would pass for one about the new.
    if (std::exchange(defense.target, e.knowledge.target) != e.knowledge.target) {
        defense.unsupported_at = -1;
        defense.next_probe = 0;
        defense.mode = defense_mode::none;
    }
    if (ai_team_combat_ally(e)) {
        defense.unsupported_at = -1;
        return stand_down(defense, "supported");
    }
    // A negative time means that the count is not running. With a grace of 2 s, a person left
    // alone at 10 s is judged from 12 s on, and an ally who turns up meanwhile starts it over.
    if (defense.unsupported_at < 0)
        defense.unsupported_at = e.now;
    if (e.now - defense.unsupported_at < e.config().defensive_reposition.unsupported_seconds)
        return stand_down(defense, "support_grace");
    if (contact_is_stale(e))
        return stand_down(defense, "stale_contact");
    if (e.now >= defense.next_probe && ai_world_take_candidate(e))
        probe(e);
}

// The target is compared too, so a reading does not carry over to a contact that changed since the
// last step.
bool ai_human_defense_context(const ai::execution_record& e)
{
    const ai::defense_record& defense = e.combat.defense;
    return is_enabled(e) && ai_human_contact_is(e, defense.target) && defense.mode != defense_mode::none
        && e.now - defense.checked_at <= probe_lasts_seconds && !contact_is_stale(e);
}

bool ai_human_defense_recovery(const ai::execution_record& e)
{
    if (!ai_human_defense_context(e))
        return false;
    const bool may_fall_back = e.now >= e.combat.cooldowns[ai::tactic::defensive_reposition];
    // A far contact matters here only when pursuit is refused. Watching needs no cooldown because
    // it sends nobody anywhere, while cover and retreat do.
    switch (e.combat.defense.mode) {
    case defense_mode::watch: return ai_human_pursuit_refused(e);
    case defense_mode::cover: return ai_human_pursuit_refused(e) && may_fall_back;
    case defense_mode::retreat: return may_fall_back;
    default: return false;
    }
}

double ai_human_defense_weight(const ai::execution_record& e, const ai::situation& facts)
{
    const ai::defense_mode mode = e.combat.defense.mode;
    if (!facts.defensive || !facts.may_move || (mode != ai::defense_mode::retreat && mode != ai::defense_mode::cover))
        return 0;
    // The factor goes from 1.5 towards 0.5 as boldness grows, so cautious people fall back more
    // readily.
    return e.config().defensive_reposition.weight * mix(1.5, 0.5, boldness(e));
}

void ai_human_defense_enter(ai::execution_record& e, ai::bt_slot& slot)
{
    ai_human_action_enter(e, slot);
    ai::action_data& data = data_of(slot);
    const auto& rules = e.config().defensive_reposition;
    e.combat.committed = true;
    data.threat = threat_at(ai_contact_focus(e));
    // Only a close threat demands a gain in distance; going for cover alone asks for none.
    data.threat.gain_px = e.combat.defense.close ? rules.min_gain_px : 0;
    data.threat.is_protected = ai_human_defense_protected(e, e.npc.position(), data.threat.place);
    data.phase = action_phase::query;
    data.until = e.now + rules.move_seconds;
    start_cooldown(e);
}

bt_status ai_human_defense_move(ai::execution_record& e, ai::bt_slot& slot)
{
    const ai::action_data& data = data_of(slot);
    // One deadline serves all phases. It limits the search first, then the run, then the settling,
    // each of which sets it for the next.
    if (!ai_human_contact_is(e, data.threat.target) || e.now >= data.until)
        return bt_status::success;
    ai_commands_aim(e, slot.token, ai_contact_focus(e).place);

    // Judged against the place known now, not the one noted at entry. Exposure overrides every
    // phase: the person stops, fires and ends the move, so that another action can take over.
    const bool is_exposed = e.knowledge.visible && !ai_human_defense_protected(e, e.npc.position(), e.knowledge.place);
    if (is_exposed || data.phase == action_phase::settle) {
        ai_commands_stop(e, slot.token);
        ai_commands_fire(e, slot.token);
        if (!is_exposed)
            return bt_status::running;
        e.combat.defense.reason = "exposed_fight_back";
        return bt_status::success;
    }
    if (const std::optional<bt_status> status = data.result ? std::nullopt : find_fall_back(e, slot))
        return *status;
    return fall_back(e, slot);
}

void ai_human_defense_exit(ai::execution_record& e, ai::bt_slot& slot, ai::bt_reason reason)
{
    const ai::action_data& data = data_of(slot);
    e.combat.committed = false;
    start_cooldown(e);
    // Only a person who arrived owes the settling time; in the other phases `until` is a mere
    // deadline.
    if (data.phase == action_phase::settle)
        e.combat.movement_until = std::max(e.combat.movement_until, data.until);
    ai_spatial_release(e);
    ai_human_action_exit(e, slot, reason);
}
