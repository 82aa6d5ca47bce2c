/*
 * Weighs places and ways against each other; lower scores and costs are better throughout. A
 * chosen place enters `ai_spatial_transfer_begin` with its direct way as the one to beat, and
 * `ai_spatial_transfer_query` then tries a detour by a point on either side. A detour has two
 * legs, whose sums stay in the transfer when a budget runs out between them. The approach anchor
 * is separate from this and lives in the combat record.
 */
#include "ai/spatial/refinement.h"

#include "ai/core/execution.h"
#include "ai/spatial/places.h"
#include "ai/spatial/query.h"

namespace {

double turn_between(double a, double b) { return std::abs(angle_difference(a, b)); }

point side_point(point from, point to, int side)
{
    // Half the distance, held between 24 and 64 px: places 100 px apart give 50, places 200 px
    // apart give 64.
    const double reach = std::clamp(distance(from, to) / 2, 24.0, 64.0);
    return (from + to) * 0.5 + step_towards(direction(from, to) + (side == 0 ? 90 : -90), reach);
}

void try_next_side(ai::spatial_transfer& transfer)
{
    // The sums must start at zero again, or the second side would carry the cost of the first.
    ++transfer.side;
    transfer.leg = 0;
    transfer.length = 0;
    transfer.cost = 0;
    transfer.via.reset();
}

// False when the detour has become unsafe or too long with this leg.
bool add_leg(ai::spatial_request& request, const path& leg)
{
    ai::spatial_transfer& transfer = *request.transfer;
    if (!ai_spatial_angle_path_safe(request, leg))
        return false;
    transfer.length += leg.length();
    transfer.cost += ai_spatial_path_cost(request, leg);
    // Checked after each leg, so a first leg that is too long spares the path for the second. A
    // direct way of 100 px allows 176.
    return transfer.length <= 1.6 * transfer.direct_length + 16;
}

void take_detour_if_cheaper(ai::spatial_transfer& transfer)
{
    // A detour must save more than 5 percent: against a cost of 200 it has to stay below 190. The
    // second side has to beat the first if that one was taken.
    if (transfer.cost >= 0.95 * transfer.best_cost)
        return;
    transfer.best.route_length = transfer.length;
    transfer.best.via = transfer.via;
    transfer.best_cost = transfer.cost;
}

}

double ai_spatial_path_cost(const ai::spatial_request& request, const path& way)
{
    constexpr double exposure_cost = 0.2, crowd_cost = 0.25, crowd_radius = 32;
    double cost = way.length();
    for (const double part : path_samples) {
        const point sample = way.position(part);
        // Each sample in the threat's sight adds a fifth of the length: two on a way of 100 px
        // make 140.
        if (ai_spatial_clear_line(sample, request.threat))
            cost += exposure_cost * way.length();
        if (request.neighbors)
            for (const ai::approach_neighbor& neighbor : *request.neighbors)
                cost += crowd_cost * std::max(0.0, crowd_radius - distance(neighbor.place, sample));
    }
    return cost;
}

bool ai_spatial_angle_path_safe(const ai::spatial_request& request, const path& way)
{
    if (request.kind != ai::query_kind::angle)
        return true;
    // Without `allow_close` the way may come at most 8 px nearer than the origin is. With it, 30
    // percent of the range counts, up to 48 px: a range of 100 gives 30.
    const double minimum =
        request.allow_close ? std::min(48.0, 0.3 * request.range) : distance(request.origin, request.threat) - 8;
    return ai_spatial_keeps_away(way, request.threat, minimum - 0.01);
}

double ai_spatial_option_score(const ai::spatial_request& request, const ai::spatial_result& result)
{
    const double turn = request.kind == ai::query_kind::angle
        ? turn_between(direction(request.threat, request.origin), direction(request.threat, result.place))
        : 0;
    // Turning round the threat makes up for a longer way, up to 90 degrees: 120 px with a turn of
    // 60 score 15.
    return 0.25 * (result.route_length - std::min(90.0, turn));
}

const ai::spatial_result& ai_spatial_choose_option(ai::execution_record& execution, const ai::spatial_request& request)
{
    constexpr double near_the_best = 24;
    // Needs at least one option, as an empty range has no minimum. Scores count a quarter of the
    // way, so the margin of 24 equals 96 px.
    const double worst = std::ranges::min(request.options, {}, &ai::spatial_option::score).score + near_the_best;
    const auto is_good = [&](const ai::spatial_option& option) { return option.score <= worst; };
    const auto count = static_cast<int>(std::ranges::count_if(request.options, is_good));
    // The number of good options to skip. With three of them and a random 0.5 it is 1, so the
    // second is taken; the minimum keeps a random 1 from skipping them all.
    int to_pass = std::min(count - 1, static_cast<int>(ai_profile_random(execution.rng) * count));
    return std::ranges::find_if(request.options, [&](const ai::spatial_option& option) {
        return is_good(option) && to_pass-- == 0;
    })->result;
}

double ai_spatial_approach_score(
    const ai::spatial_request& request, const std::vector<ai::approach_neighbor>& neighbors, point place)
{
    const auto& config = request.config->approach;
    const auto gap_to_way = [&](point other) { return distance(other, closest_on_segment(other, request.origin, place)); };
    double score = turn_between(direction(request.threat, place), *request.approach_bearing) / 90 * config.side_weight;
    for (const ai::approach_neighbor& neighbor : neighbors) {
        // A neighbour crowds the way by where it stands or where it is going, whichever is nearer;
        // without a goal its place counts for both.
        const double gap = std::min(gap_to_way(neighbor.place), gap_to_way(neighbor.goal.value_or(neighbor.place)));
        score += std::max(0.0, 1 - gap / config.spacing_px) * config.crowd_weight;
    }
    score += distance(request.origin, place) / 128 * 0.1;
    if (request.kind == ai::query_kind::advance)
        score += distance(place, request.threat) / 128 * 0.4;
    return score;
}

const ai::approach_anchor* ai_spatial_approach_remember(
    ai::execution_record& execution, const ai::threat_point& threat, bool reset)
{
    const auto& config = execution.config().approach;
    if (!config.enabled || !threat.valid || !execution.knowledge.valid)
        return nullptr;
    std::optional<ai::approach_anchor>& anchor = execution.combat.approach;
    if (reset || !anchor || anchor->target != execution.knowledge.target || execution.now >= anchor->expires
        || distance(threat.place, anchor->place) >= config.anchor_reset_px) {
        anchor = {.target = execution.knowledge.target,
            .place = threat.place,
            .bearing = direction(threat.place, execution.npc.position()),
            .expires = execution.now + config.memory_seconds};
    }
    return &*anchor;
}

void ai_spatial_transfer_begin(ai::spatial_request& request, const ai::spatial_result& result)
{
    request.transfer = {.best = result, .direct_length = result.route_length, .best_cost = result.travel_cost};
}

std::optional<std::string_view> ai_spatial_transfer_query(ai::execution_record& execution, ai::spatial_request& request)
{
    constexpr double shortest_worth_it = 48, last_moment = 0.05;
    ai::spatial_transfer& transfer = *request.transfer;
    // For a way under 48 px, or in the last 0.05 seconds before the deadline, no detour is tried
    // and the best so far stands.
    if (transfer.direct_length < shortest_worth_it
        || execution.now - request.started >= request.config->queries.max_defer_seconds - last_moment)
        return {};
    const point goal = transfer.best.place;
    path& probe = execution.spatial.probe;
    while (transfer.side < 2) {
        if (!transfer.via) {
            if (!ai_world_take_candidate(execution))
                return "candidate_budget";
            const point via = side_point(request.origin, goal, transfer.side);
            if (!ai_spatial_free(execution, via)) {
                try_next_side(transfer);
                continue;
            }
            // Kept in the request, so that a deferred path doesn't cost a second candidate.
            transfer.via = via;
        }
        const bool outward = transfer.leg == 0;
        const auto answer =
            ai_world_path(execution, probe, outward ? request.origin : *transfer.via, outward ? *transfer.via : goal);
        if (answer == ai::path_answer::deferred)
            return "path_budget";
        const bool usable = answer == ai::path_answer::found && add_leg(request, probe);
        // The first leg only reaches the side point; the detour is compared with the best when the
        // second leg has been added too.
        if (usable && outward) {
            transfer.leg = 1;
            continue;
        }
        if (usable)
            take_detour_if_cheaper(transfer);
        try_next_side(transfer);
    }
    return {};
}
