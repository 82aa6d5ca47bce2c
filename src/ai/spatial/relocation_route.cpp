/*
 * Plans a route round a threat leg by leg and spreads the work over as many calls as the frame's
 * budgets demand. A plan starts as deferred, and each query resumes the search until it has found
 * a route or given up; that answer then stays. The search lays out the points of one attempt,
 * tests each leg with a path search and goes on to the next attempt when a leg fails. Arcs come
 * first, and a shorter angle route can take their place once. The cursor, the leg and the flag for
 * a tested point live in the plan, so an interrupted attempt goes on where it stopped.
 */
#include "ai/spatial/relocation_route.h"

#include "ai/behaviours/moving/prepared_approach.h"
#include "ai/behaviours/tactics/combat_memory.h"
#include "ai/core/execution.h"
#include "ai/spatial/places.h"

namespace {

using ai::query_status;
using ai::route_plan;

constexpr int attempts = 12;  // in pairs, one to each side, each pair shorter and tighter than the one before

// Speed is in px a frame, so 3 px a frame for 2 seconds gives 6 px times the frames in a second.
double way_in(const route_plan& plan, double seconds) { return plan.speed * frames_a_second * seconds; }
int side_of_attempt(const route_plan& plan) { return plan.cursor % 2 == 0 ? plan.request.side : -plan.request.side; }

// Empty points are the sign by which the search knows that it must lay out this attempt.
void begin_attempt(route_plan& plan, int number)
{
    plan.cursor = number;
    plan.points.clear();
    plan.results.clear();
    plan.leg = 0;
    plan.checked = false;
    plan.length = 0;
}

// Switches from arcs to a shorter route: a sidestep, and then a point beside or behind the threat. This can be done once; false
// when it can't.
bool ai_spatial_route_angle(ai::execution_record& execution, route_plan& plan)
{
    ai::spatial_request& request = plan.request;
    const auto& config = request.config->flank_opportunity;
    if (request.angle_route || !config.enabled || !config.angle_route_enabled)
        return false;
    // Set before anything else, as it makes a second switch impossible and so keeps the loop in
    // the search finite.
    request.angle_route = true;
    // The push is asked for last, so it is not begun when pursuit is not expressly allowed or the
    // magazine is not ready.
    request.angle_allow_close = execution.combat.pursuit_allowed == true && ai_human_magazine_ready(execution)
        && ai_team_begin_push(execution, request.token);
    plan.max_seconds = config.angle_max_seconds;
    // The cursor goes back to 0, so the angle route gets all twelve attempts, however many arcs
    // were tried.
    begin_attempt(plan, 0);
    return true;
}

// Fills `plan.points`, or leaves it empty when the arc would lie too far out.
void lay_out_arc(route_plan& plan)
{
    const ai::spatial_request& request = plan.request;
    const auto& config = request.config->relocation;
    // The cursor is halved as an integer, so attempts 0 and 1 have tightness 0, 2 and 3 have 0.2,
    // and 10 and 11 have 1.
    const double to_threat = threat_distance(request), tightness = plan.cursor / 2 / 5.0;
    const double way = way_in(plan, mix(plan.seconds, config.route_min_seconds, tightness));
    // An arc as long as the way, at the present distance, spans this many degrees: 600 px at 400
    // px is 1.5 radians, about 86 degrees. The floor of 64 keeps the division sound when the NPC
    // stands almost on the threat.
    const double natural_angle = way / std::max(64.0, to_threat) / degrees_to_radians;
    const double widest = std::min(std::max(natural_angle, config.route_min_angle), config.route_max_angle);
    const double angle = mix(widest, config.route_min_angle, tightness);
    const int legs = std::min(static_cast<int>(config.route_max_waypoints), angle >= 100 ? 3 : 2);

    // At this radius the chords of the arc add up to the way.
    const double radius = std::max(to_threat + 16, way / (2 * legs * std::sin(angle / (2 * legs) * degrees_to_radians)));
    // With a way of 1200 px at 400 px and an angle capped at 120 degrees, three legs need a radius
    // of about 585 px. That is over 528, so the points stay empty and the attempt fails.
    if (radius > to_threat + 128)
        return;
    // The bearing is seen from the threat, so adding to it moves a point round the threat. With 90
    // degrees and two legs the points lie at 45 and 90 degrees to the chosen side.
    const double start = direction(request.threat, request.origin);
    for (int leg = 1; leg <= legs; ++leg)
        plan.points.push_back(request.threat + step_towards(start + side_of_attempt(plan) * angle * leg / legs, radius));
}

// Attempts 0 to 5 go through the three turns at full size, and 6 to 11 repeat them with a shorter
// sidestep and a smaller radius. Attempt 9, for example, has variant 4: 135 degrees, tight, to the
// second side. At 400 px its radius is 320, unless the close limit plus 8 is more.
void lay_out_angle_route(route_plan& plan)
{
    constexpr double turns[] = {90, 135, 180};
    const ai::spatial_request& request = plan.request;
    const auto& config = request.config->flank_opportunity;
    const int variant = plan.cursor / 2, side = side_of_attempt(plan);
    const bool tight = variant >= 3;
    const double start = direction(request.threat, request.origin);
    const double radius = std::max(config.angle_close_px + 8, threat_distance(request) * (tight ? 0.8 : 1));
    // The first point lies at a right angle to the line between NPC and threat, and the second is
    // measured from the threat.
    plan.points = {request.origin + step_towards(start + side * 90, config.angle_distance_px * (tight ? 0.75 : 1)),
        request.threat + step_towards(start + side * turns[variant % 3], radius)};
}

// Applies to the last point alone. The distance is a straight line from the origin, so a long way
// that ends near its start is refused, as is an end without a clear line to the threat.
bool is_worth_the_walk(const ai::spatial_request& request, point end)
{
    const double least_move =
        request.angle_route ? request.config->flank_opportunity.angle_min_move_px : request.config->relocation.route_min_move_px;
    return distance(request.origin, end) >= least_move && ai_spatial_clear_line(end, request.threat);
}

// Tests the legs of the attempt under way, from the one at which the last call stopped.
query_status walk_attempt(ai::execution_record& execution, route_plan& plan)
{
    const ai::spatial_request& request = plan.request;
    path& probe = execution.spatial.probe;
    while (plan.leg < plan.points.size()) {
        const point end = plan.points[plan.leg];
        if (!plan.checked) {
            // A deferral here leaves the leg unchecked, so the next call asks for the same
            // candidate again.
            if (!ai_world_take_candidate(execution))
                return query_status::deferred;
            const bool is_last = plan.leg + 1 == plan.points.size();
            if (!ai_spatial_free(execution, end) || ai_human_memory_avoid(execution, end)
                || (is_last && !is_worth_the_walk(request, end)))
                return query_status::no_result;
            // Remembered so that a path search put off to a later frame does not cost this point a
            // second candidate.
            plan.checked = true;
        }
        // Each leg starts at the end of the one before, not where the NPC stands now.
        const auto way = ai_world_path(execution, probe, plan.leg == 0 ? request.origin : plan.points[plan.leg - 1], end);
        if (way == ai::path_answer::deferred)
            return query_status::deferred;
        // The limit holds for all legs together, so a short last leg can still fail after long
        // ones.
        if (way != ai::path_answer::found || !ai_spatial_route_safe(execution, probe, request)
            || plan.length + probe.length() > way_in(plan, plan.max_seconds))
            return query_status::no_result;
        plan.length += probe.length();
        // This must come before the next path search, because the result takes its route length
        // from the probe.
        plan.results.push_back(ai_spatial_found(execution, request, end));
        plan.checked = false;
        ++plan.leg;
    }
    // An attempt without points skips the loop and ends here as a failure. The least length binds
    // arcs only, as an angle route is meant to be short.
    const bool too_short = !request.angle_route && plan.length < way_in(plan, request.config->relocation.route_min_seconds);
    return plan.points.empty() || too_short ? query_status::no_result : query_status::found;
}

// Returns deferred with the attempt intact, or a final answer. It gives up when the action no
// longer holds the commands, the time is up or the speed is not positive, since then no way would
// have a length.
query_status search(ai::execution_record& execution, route_plan& plan)
{
    const ai::spatial_request& request = plan.request;
    const double elapsed = execution.now - request.started, deadline = request.config->queries.max_defer_seconds;
    if (!ai_commands_active(execution, request.token) || elapsed >= deadline || plan.speed <= 0)
        return query_status::no_result;
    // An unseen threat this close leaves no room for an arc. Once the switch is made, later calls
    // change nothing here.
    if (!execution.knowledge.visible && threat_distance(request) <= request.config->relocation.route_close_px)
        ai_spatial_route_angle(execution, plan);

    // When the arcs run out, the switch resets the cursor and the loop goes on. When the angle
    // attempts run out too, the switch returns false and the loop ends.
    while (plan.cursor < attempts || ai_spatial_route_angle(execution, plan)) {
        if (plan.points.empty()) {
            // Half of the time is kept for the angle route. The switch waits until an attempt has
            // no points, so it does not drop one that is half tested.
            if (elapsed >= deadline / 2)
                ai_spatial_route_angle(execution, plan);
            if (request.angle_route)
                lay_out_angle_route(plan);
            else
                lay_out_arc(plan);
        }
        const query_status status = walk_attempt(execution, plan);
        if (status != query_status::no_result)
            return status;
        begin_attempt(plan, plan.cursor + 1);
    }
    return query_status::no_result;
}

}

// Only draws the side and the wanted duration; no path is searched until the first query.
route_plan ai_spatial_route_create(
    ai::execution_record& execution, ai::bt_token token, const ai::threat_point& threat, double speed)
{
    const auto& config = execution.config().relocation;
    route_plan plan{.request = ai_spatial_request(execution, ai::query_kind::relocation_route, token, threat), .speed = speed};
    plan.request.side = ai_spatial_draw_side(execution);
    plan.seconds = mix(config.route_min_seconds, config.route_max_seconds, ai_profile_random(execution.rng));
    plan.max_seconds = config.route_max_seconds;
    return plan;
}

// A final status is returned again without a new search, so calling on after the end is harmless
// to the plan.
query_status ai_spatial_route_query(ai::execution_record& execution, route_plan& plan)
{
    if (plan.status == query_status::deferred)
        plan.status = search(execution, plan);
    return plan.status;
}

// At 400 px an arc may come as near as 260 px, or the configured limit if that is more. An angle
// route must keep 392 px unless it may go close, and then only the configured limit counts. Where
// pursuit is forbidden, 392 px is the least for both.
bool ai_spatial_route_safe(const ai::execution_record& execution, const path& way, const ai::spatial_request& request)
{
    const double to_threat = threat_distance(request), no_nearer = to_threat - 8;
    double minimum = request.angle_route
        ? std::max(request.config->flank_opportunity.angle_close_px, request.angle_allow_close ? 0 : no_nearer)
        : std::max(request.config->relocation.route_close_px, 0.65 * to_threat);
    if (execution.combat.pursuit_allowed == false)
        minimum = std::max(minimum, no_nearer);
    // The small slack keeps rounding from refusing a path that runs exactly at the limit.
    return ai_spatial_keeps_away(way, request.threat, minimum - 0.01);
}
