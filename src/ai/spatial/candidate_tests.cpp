/*
 * Decides which candidate places and which ways to them serve a spatial request.
 * `ai_spatial_candidate_valid` applies the tests common to all kinds and then hands a `trial` to
 * `serves`, which picks the test for the kind of query. `ai_spatial_path_valid` later judges the
 * way by its length and by how it exposes the NPC. The request is mostly read, but an interception
 * also writes the point to watch into it.
 */
#include "ai/spatial/kinds.h"

#include "ai/behaviours/moving/defense.h"
#include "ai/behaviours/searching/investigation.h"
#include "ai/behaviours/tactics/combat_memory.h"
#include "ai/core/execution.h"
#include "ai/spatial/places.h"
#include "ai/spatial/refinement.h"

namespace {

using ai::query_kind;

constexpr double rounding = 0.01;  // a candidate laid at exactly the least move must not fail by a rounding error

// One candidate under test. The tests compare distances first, as lines of sight cost more.
struct trial {
    // Both are references, so a trial must not outlive the call that made it.
    ai::execution_record& execution;
    ai::spatial_request& request;
    point place;

    const ai::profile_config& config = *request.config;
    // Members are initialised in the order of their declaration: `gain` reads `to_threat`, so it
    // must stay below it.
    double to_threat = distance(place, request.threat);
    // Positive is farther away. If the NPC is 300 px from the threat, a place at 340 px gains 40
    // and one at 260 px gains -40.
    double gain = to_threat - distance(request.origin, request.threat);  // how much farther from the threat than the NPC is
    double travel = distance(request.origin, place);

    bool sees_threat() const { return ai_spatial_clear_line(place, request.threat); }
    bool straight_ahead() const { return ai_spatial_corridor(request.origin, place); }
    // A fifth of the range, but at most 32 px: 20 px for a range of 100, and 32 px from a range of
    // 160 upwards.
    bool out_of_arms_reach() const { return to_threat >= std::min(32.0, 0.2 * request.range); }
    // Up to 8 px nearer to the threat doesn't count as pursuit, so small sidesteps remain
    // possible.
    bool pursues_unbidden() const { return execution.combat.pursuit_allowed == false && gain < -8; }
    // Half the full distance, but at least 24 px: a full distance of 100 asks for 50, one of 40
    // asks for 24.
    bool goes_far_enough(double full_distance) const { return travel >= std::max(24.0, 0.5 * full_distance); }
    // The move itself is 32 to 96 px long, and at least 24 px of it must lead away from the
    // threat, which rules out a move that is mostly sideways.
    bool steps_back() const { return travel >= 32 - rounding && travel <= 96 + rounding && gain >= 24; }
};

// True when a step to one side would bring the threat into sight.
bool has_peek_opening(const trial& t, double step)
{
    // The side steps are at right angles to the line to the threat. Each must end on a valid
    // position and be open to walk before its line of sight counts, so a gap behind a wall is no
    // opening.
    const double bearing = direction(t.place, t.request.threat);
    for (const int side : {-1, 1}) {
        const point beside = t.place + step_towards(bearing + 90 * side, step);
        if (ai_world_position_valid(t.execution, beside) && ai_spatial_corridor(t.place, beside)
            && ai_spatial_clear_line(beside, t.request.threat))
            return true;
    }
    return false;
}

bool serves_flight(const trial& t, double least_gain)
{
    // While the cursor is within the first `retreat_fan_size` candidates, a place must also be
    // hidden. After that the distance gained is enough, so an NPC in the open can still flee.
    const bool second_pass = t.request.cursor > retreat_fan_size;
    return t.gain >= least_gain && (second_pass || !t.sees_threat());
}

bool serves_relocation(const trial& t)
{
    const auto& config = t.config.relocation;
    if (t.travel < config.min_move_px - rounding || !t.out_of_arms_reach() || t.pursues_unbidden() || t.sees_threat())
        return false;
    // Being hidden isn't enough: something must block the view within `cover_probe_px` of the
    // place, so a wall far off doesn't count as cover. The probe stops at the threat if that is
    // nearer than its full length.
    const point in_front =
        t.place + step_towards(direction(t.place, t.request.threat), std::min(t.to_threat, config.cover_probe_px));
    return !ai_spatial_clear_line(t.place, in_front) && has_peek_opening(t, config.cover_probe_px);
}

bool serves_defence(const trial& t)
{
    if (t.gain < t.request.gain_px || t.travel < t.config.defensive_reposition.min_move_px - rounding || t.sees_threat())
        return false;
    // For a request with `is_protected` the protection of the place isn't tested here.
    // `ai_spatial_path_valid` asks instead that the whole way to it stays hidden.
    return t.request.is_protected || ai_human_defense_protected(t.execution, t.place, t.request.threat);
}

bool serves_angle(const trial& t)
{
    // `allow_close` lifts only the limit on coming nearer. The least distance still holds: 30 px
    // for a range of 100, and 48 px from a range of 160 upwards.
    return (t.request.allow_close || t.gain >= -8) && t.to_threat >= std::min(48.0, 0.3 * t.request.range) && t.travel >= 16
        && t.sees_threat();
}

bool serves_scatter(const trial& t)
{
    // The place must be at least 16 px farther from the ally than the NPC is, and at least 32 px
    // in all. From an ally 40 px away that asks for 56, from one 10 px away for 32.
    return t.gain >= -1 && distance(t.place, t.request.ally) >= std::max(32.0, distance(t.request.origin, t.request.ally) + 16);
}

bool serves_push_on_opening(const trial& t, double full_distance, double min_target_distance)
{
    // A push must bring the NPC at least 24 px nearer, yet may end at no less than half of
    // `min_target_distance`: 60 px when that is 120.
    return t.goes_far_enough(full_distance) && t.gain <= -24 && t.to_threat >= 0.5 * min_target_distance;
}

bool serves_flank(const trial& t)
{
    const auto& config = t.config.flank;
    return t.goes_far_enough(config.distance_px) && t.to_threat >= 0.5 * config.min_target_distance_px && t.sees_threat();
}

bool serves_peek_reposition(const trial& t)
{
    constexpr double peek_step = 24;
    if (!t.goes_far_enough(t.config.peek_reposition.distance_px) || t.pursues_unbidden())
        return false;
    // A place in sight of the threat only has to be out of arm's reach. A hidden one must let the
    // NPC see the threat after one step of 24 px to a side.
    return t.sees_threat() ? t.out_of_arms_reach() : has_peek_opening(t, peek_step);
}

// True when the place has the threat's place in range and in sight, or else a point beside it where the threat may step out.
// That point becomes `watch`.
bool serves_interception(const trial& t)
{
    if (!t.straight_ahead())
        return false;
    const auto& config = t.config.interception;
    const double bearing = direction(t.place, t.request.threat);
    // Side 0 is the threat's own place. It comes first, so a point beside it is watched only when
    // the threat itself is out of range or out of sight.
    for (const int side : {0, -1, 1}) {
        const point watch = t.request.threat + step_towards(bearing + 90, side * config.watch_offset_px);
        if (distance(t.place, watch) <= t.request.range * config.range_ratio && ai_spatial_clear_line(t.place, watch)) {
            t.request.watch = watch;
            return true;
        }
    }
    return false;
}

bool serves_spacing(const trial& t)
{
    const auto& config = t.config.spacing;
    // Moving in has a floor and moving out a ceiling. With a range of 400, a `near_ratio` of 0.5
    // and a `min_gain_px` of 40, an NPC at 300 px may move in to 250, but not to 190, which is
    // below 200.
    const bool improves = t.request.kind == query_kind::space_in
        ? -t.gain >= config.min_gain_px && t.to_threat >= t.request.range * config.near_ratio
        : t.gain >= config.min_gain_px && t.to_threat <= t.request.range * config.far_ratio;
    return improves && t.sees_threat() && t.straight_ahead();
}

bool serves(const trial& t)
{
    using enum query_kind;
    const ai::profile_config& config = t.config;
    switch (t.request.kind) {
    case cover:
    case hit_cover: return !t.sees_threat();
    case cover_move: return t.travel >= 32 && !t.sees_threat();
    case peek:
    case strafe: return t.sees_threat() && t.straight_ahead();
    case push: return t.gain <= -12 && t.out_of_arms_reach() && t.sees_threat();
    case reposition: return t.out_of_arms_reach() && t.to_threat <= t.request.range && t.travel >= 12 && t.sees_threat();
    case reload_cover: return t.steps_back() && !t.sees_threat();
    case retreat: return t.steps_back();
    case flee: return serves_flight(t, config.abandonment.distance_gain_px);
    case shoot_retreat: return serves_flight(t, config.shoot_retreat.distance_gain_px);
    case relocation: return serves_relocation(t);
    case defensive_reposition: return serves_defence(t);
    case angle: return serves_angle(t);
    case investigate: return ai_investigation_candidate_valid(t.execution, t.request, t.place);
    case search: return t.travel >= 24 && !ai_investigation_checked(t.execution, t.place);
    case scatter: return serves_scatter(t);
    case advance: return t.gain <= -8;
    case space_in:
    case space_out: return serves_spacing(t);
    case interception: return serves_interception(t);
    case flank: return serves_flank(t);
    case peek_reposition: return serves_peek_reposition(t);
    case reload_push: return serves_push_on_opening(t, config.reload_push.distance_px, config.reload_push.min_target_distance_px);
    case heal_push: return serves_push_on_opening(t, config.heal_push.distance_px, config.heal_push.min_target_distance_px);
    // The 2 px of tolerance let a place pass that was laid at the least distance but came out
    // slightly nearer: with a minimum of 100, 98 still passes.
    case flash_push: return t.travel >= 4 && t.gain <= -4 && t.to_threat >= config.flash_push.min_target_distance_px - 2;
    // No place ever serves these two; they fall through to the refusal below.
    case relocation_route:
    case count: break;
    }
    return false;
}

// The limits exceed the intended move to leave room for detours, yet refuse a place that is near
// in a straight line but far on foot. They are in px and compared with the length of the whole
// way.
double longest_way(const ai::spatial_request& request)
{
    using enum query_kind;
    const ai::profile_config& config = *request.config;
    const double to_threat = distance(request.origin, request.threat);
    switch (request.kind) {
    case cover:
    case cover_move: return 256;
    case hit_cover: return std::max(128.0, 2 * request.hit_cover_distance);
    case peek: return config.peek.max_path_px;
    case reload_cover:
    case retreat: return 128;
    case flee: return 2 * config.abandonment.distance_px;
    case shoot_retreat: return 2 * config.shoot_retreat.distance_px;
    case relocation: return 1.5 * config.relocation.distance_px;
    case defensive_reposition: return 1.5 * config.defensive_reposition.max_move_px;
    case angle: return 2.5 * config.engagement.angle_distance_px;
    case investigate:
        // Uses the larger of the two distances, so a far threat stays reachable. With a trigger
        // distance of 300, a threat 500 px away and a pocket radius of 80, the limit is 660.
        return std::max(config.investigation.trigger_distance_px, to_threat) + 2 * config.investigation.pocket_radius_px;
    case search: return to_threat + 2 * config.search.radius_max_px;
    case scatter: return 1.5 * config.scatter.distance_px;
    case advance: return 2 * config.pursuit.advance_distance_px + 2 * config.pursuit.spread_px;
    case strafe: return 1.25 * config.strafe.distance_px;
    case space_in:
    case space_out: return 1.25 * config.spacing.max_move_px;
    case interception: return 1.5 * config.interception.move_px;
    case flank: return 1.5 * config.flank.distance_px;
    case peek_reposition: return 1.5 * config.peek_reposition.distance_px;
    case reload_push: return 1.5 * config.reload_push.distance_px;
    case heal_push: return 1.5 * config.heal_push.distance_px;
    case flash_push: return 1.5 * config.flash_push.distance_px;
    case push:
    case reposition:
    case relocation_route:
    case count: break;
    }
    // No length is greater than this, so these kinds have no limit.
    return HUGE_VAL;
}

// True when the way never leads more than `slack` px towards the threat. It starts where
// the NPC is now, which may not be the origin any more.
bool leads_away(const ai::spatial_request& request, const path& way, double slack)
{
    // With the origin 200 px from the threat and a slack of 16, no part may come nearer than 184.
    // The stretch from the origin to the start of the way is tested separately, as the way doesn't
    // include it.
    const double minimum = distance(request.origin, request.threat) - slack;
    return distance(closest_on_segment(request.threat, request.origin, way.at(0)), request.threat) >= minimum
        && ai_spatial_keeps_away(way, request.threat, minimum);
}

bool stays_hidden(const ai::spatial_request& request, const path& way)
{
    return std::ranges::none_of(
        path_samples, [&](double part) { return ai_spatial_clear_line(way.position(part), request.threat); });
}

// True when the contact is in sight and sees the place. The threat of a search may be
// another enemy, or only a guess at where shots come from.
bool is_seen_by_contact(const ai::execution_record& execution, point place)
{
    return execution.knowledge.visible && ai_spatial_clear_line(place, execution.knowledge.place);
}

}

bool ai_spatial_candidate_valid(ai::execution_record& execution, ai::spatial_request& request, point place)
{
    if (!ai_spatial_free(execution, place, ai_spatial_separation(request)))
        return false;
    // Keeps the NPC on its side of the threat. Seen from there, with a bearing of 10 to keep, a
    // place at 95 is 85 off and passes, while one at 110 is 100 off and fails.
    if (request.keep_bearing && std::abs(angle_difference(direction(request.threat, place), *request.keep_bearing)) > 90)
        return false;
    if (rules_of(request.kind).avoids_patches && ai_human_memory_avoid(execution, place))
        return false;
    // `ai_spatial_claim` refuses cover into which the contact looks. If the search
    // returned such a place, it would have been for nothing.
    return serves({execution, request, place}) && !(rules_of(request.kind).hidden && is_seen_by_contact(execution, place));
}

bool ai_spatial_path_valid(const ai::spatial_request& request, const path& way)
{
    // Comes first, as comparing a length is cheaper than following the way with lines of sight.
    if (way.length() > longest_way(request))
        return false;
    switch (request.kind) {
    // A flight tolerates 16 px towards the threat and a shooting retreat only 8. Neither goes
    // through the test that the default applies.
    case query_kind::flee: return leads_away(request, way, 16);
    case query_kind::shoot_retreat: return leads_away(request, way, 8);
    case query_kind::defensive_reposition: return !request.is_protected || stays_hidden(request, way);
    default: return ai_spatial_angle_path_safe(request, way);
    }
}
