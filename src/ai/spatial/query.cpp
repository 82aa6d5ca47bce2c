/*
 * Runs a search that may last several frames and keeps its state in the execution record's
 * request. `query` goes on with that request or replaces it, and `search_run` then does as much as
 * the budgets allow. Candidates are tested and a path is sought to each that passes; a direct
 * answer ends at the first good one, while the other modes go on to weigh detours. A finished
 * answer, also a failure, stays in the request and is returned again until the request is
 * replaced.
 */
#include "ai/spatial/query.h"

#include "ai/core/execution.h"
#include "ai/spatial/claims.h"
#include "ai/spatial/kinds.h"
#include "ai/spatial/places.h"
#include "ai/spatial/refinement.h"

namespace {

using ai::answer_mode;
using ai::query_status;
using ai::spatial_result;

constexpr double longest_drift = 8;  // px that the NPC may move before its search begins anew
constexpr double already_there = 4;  // px of way
constexpr std::size_t pool_size = 5;

// Does the work of one call. All that must outlast the frame is in the request.
class search_run {
public:
    search_run(ai::execution_record& execution, ai::spatial_request& request)
        : execution_(execution), request_(request), rules_(rules_of(request.kind)), limit_(ai_spatial_candidate_limit(request))
    {
    }

    spatial_result answer()
    {
        if (request_.result)
            return *request_.result;
        // Comes before further work, so a late search ends with the best it has. The 1e-9 absorbs
        // rounding in the difference of times.
        if (execution_.now - request_.started >= request_.config->queries.max_defer_seconds - 1e-9)
            return finish_available();
        if (request_.transfer)
            return refine();
        // Fetched once per request, and only for the modes that compare the cost of ways.
        if (rules_.answer != answer_mode::direct && !request_.neighbors)
            request_.neighbors = ai_team_approach_neighbors(execution_);
        if (request_.kind == ai::query_kind::peek && ai_spatial_clear_line(request_.origin, request_.threat))
            return fail("origin_not_cover");
        if (is_ranked() && !request_.ranked_ready && !rank())
            return deferred("candidate_budget");
        return try_candidates();
    }

private:
    bool is_ranked() const { return request_.approach_bearing.has_value(); }

    spatial_result deferred(std::string_view budget) const { return {request_, query_status::deferred, budget}; }
    spatial_result finish(const spatial_result& result) { return request_.result.emplace(result); }
    spatial_result fail(std::string_view reason) { return finish({request_, query_status::no_result, reason}); }

    spatial_result finish_available()
    {
        // With neither a detour under way nor an option in the pool there is nothing to return.
        // Both the deadline and the normal end of `refine` come through here.
        if (!request_.transfer && request_.options.empty())
            return fail("query_deadline");
        spatial_result best = request_.transfer ? request_.transfer->best : ai_spatial_choose_option(execution_, request_);
        best.expires = execution_.now + request_.config->queries.retry_seconds;
        return finish(best);
    }

    spatial_result refine()
    {
        const std::optional<std::string_view> spent_budget = ai_spatial_transfer_query(execution_, request_);
        return spent_budget ? deferred(*spent_budget) : finish_available();
    }

    spatial_result refine(const spatial_result& chosen)
    {
        ai_spatial_transfer_begin(request_, chosen);
        return refine();
    }

    // Returns the next candidate, or nothing when it fails its tests. The caller has already taken it from the budget.
    std::optional<point> generate()
    {
        // The cursor moves before the test because `ai_spatial_candidate_valid` judges the
        // candidate just behind it.
        const point place = rules_.candidate(request_, request_.cursor++);
        return ai_spatial_candidate_valid(execution_, request_, place) ? std::optional(place) : std::nullopt;
    }

    // False when the budget ran out before all candidates were tested.
    bool rank()
    {
        while (request_.cursor < limit_) {
            // When the budget is spent the cursor hasn't moved, so the next call resumes with the
            // same candidate.
            if (!ai_world_take_candidate(execution_))
                return false;
            if (const std::optional<point> place = generate())
                request_.ranked.push_back({.place = *place, .watch = request_.watch, .order = request_.cursor});
        }
        // Asked for only now, when all candidates are tested, as the tests may have taken several
        // frames and the neighbours move.
        const std::vector<ai::approach_neighbor> neighbors = ai_team_approach_neighbors(execution_);
        for (ai::ranked_candidate& entry : request_.ranked)
            entry.score = ai_spatial_approach_score(request_, neighbors, entry.place);
        // Lowest score first. The order breaks ties, since std::ranges::sort isn't stable.
        std::ranges::sort(
            request_.ranked, {}, [](const ai::ranked_candidate& entry) { return std::pair(entry.score, entry.order); });
        request_.ranked_ready = true;
        return true;
    }

    bool has_candidates() const
    {
        // A candidate that still waits for its path counts too, or the last one would be lost on a
        // deferral.
        return request_.candidate || (is_ranked() ? request_.ranked_cursor < request_.ranked.size() : request_.cursor < limit_);
    }

    // Frames may have passed since a ranked candidate was tested, so somebody may have taken it.
    void take_ranked()
    {
        if (!request_.candidate) {
            const ai::ranked_candidate& entry = request_.ranked[request_.ranked_cursor++];
            request_.candidate = entry.place;
            // Tests of later candidates may have overwritten the request's watch point, so the one
            // that belongs to this place is put back.
            request_.watch = entry.watch;
        }
        if (!ai_spatial_free(execution_, *request_.candidate, ai_spatial_separation(request_)))
            request_.candidate.reset();
    }

    spatial_result try_candidates()
    {
        path& probe = execution_.spatial.probe;
        while (has_candidates()) {
            if (is_ranked()) {
                take_ranked();
            } else if (!request_.candidate) {
                if (!ai_world_take_candidate(execution_))
                    return deferred("candidate_budget");
                request_.candidate = generate();
            }
            if (!request_.candidate)
                continue;

            const point place = *request_.candidate;
            const auto way = ai_world_path(execution_, probe, execution_.npc.position(), place);
            // On a deferral the candidate stays in the request, and the next call asks for its
            // path without paying for a candidate again.
            if (way == ai::path_answer::deferred)
                return deferred("path_budget");
            request_.candidate.reset();
            if (way != ai::path_answer::found || !ai_spatial_path_valid(request_, probe))
                continue;

            spatial_result result = ai_spatial_found(execution_, request_, place);
            // A pooled search compares no further when the NPC is practically there.
            if (rules_.answer == answer_mode::direct
                || (rules_.answer == answer_mode::pooled && result.route_length <= already_there))
                return finish(result);
            result.travel_cost = ai_spatial_path_cost(request_, probe);
            if (rules_.answer == answer_mode::refined)
                return refine(result);
            request_.options.push_back({result, ai_spatial_option_score(request_, result)});
            if (request_.options.size() == pool_size)
                break;
        }
        // A pool that ran out of candidates before it reached five still gives an answer.
        return request_.options.empty() ? fail("candidates_exhausted") : refine(ai_spatial_choose_option(execution_, request_));
    }

    ai::execution_record& execution_;
    ai::spatial_request& request_;
    const ai::query_rules& rules_;
    const int limit_;
};

spatial_result query(
    ai::execution_record& execution, ai::query_kind kind, ai::bt_token token, const ai::threat_point& threat, bool fixed_threat)
{
    if (!ai_commands_active(execution, token) || !threat.valid)
        return {{}, query_status::no_result, "invalid_owner_or_memory"};
    if (kind == ai::query_kind::relocation_route)
        return {{}, query_status::no_result, "invalid_kind"};

    std::optional<ai::spatial_request>& request = execution.spatial.request;
    // A change of kind, token, threat revision or `fixed_threat`, terms that no longer hold, or a
    // drift beyond 8 px starts the search over and drops its progress. A moving correction is
    // exempt from the drift test, as its NPC walks while it searches.
    const bool goes_on = request && request->kind == kind && request->token == token && request->revision == threat.revision
        && request->fixed_threat == fixed_threat && ai_spatial_terms_hold(execution, *request)
        && (request->moving_correction || distance(execution.npc.position(), request->origin) <= longest_drift);
    if (!goes_on)
        request = ai_spatial_request(execution, kind, token, threat, fixed_threat);
    return search_run(execution, *request).answer();
}

}

spatial_result ai_spatial_query(ai::execution_record& execution, ai::query_kind kind, ai::bt_token token)
{
    return ai_spatial_query(execution, kind, token, ai_contact_focus(execution));
}

spatial_result ai_spatial_query(
    ai::execution_record& execution, ai::query_kind kind, ai::bt_token token, const ai::contact& focus)
{
    ai::threat_point threat = threat_at(focus);
    if (const ai::contact_clue* const clue = focus.clue())
        threat.escape_direction = clue->escape_direction;
    // Compares addresses, not contents: only the knowledge itself counts as not fixed, and a copy
    // of it would be a fixed threat.
    return query(execution, kind, token, threat, &focus != &execution.knowledge);
}

spatial_result ai_spatial_query(
    ai::execution_record& execution, ai::query_kind kind, ai::bt_token token, const ai::threat_point& threat)
{
    return query(execution, kind, token, threat, true);
}

void ai_spatial_destroy(ai::execution_record& execution)
{
    ai_spatial_release(execution);
    execution.spatial.probe = {};
}
