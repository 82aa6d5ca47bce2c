/*
 * Builds the question of a position search and the answer to it. A request is a snapshot of the
 * NPC, its assignment, its weapon and the threat at the moment of asking, with random draws and
 * extras for the kinds that need them. The search then works on that copy. An answer carries the
 * shared terms of its request, so they can later be compared with the state of the NPC.
 */
#include "ai/spatial/request.h"

#include "ai/core/execution.h"
#include "ai/spatial/kinds.h"
#include "ai/spatial/query.h"

std::string_view ai::name_of(query_status status)
{
    // The names must stand in the order of the enum. The assertion compares only the number of
    // them, so a swap would go unnoticed.
    constexpr std::string_view names[] = {"FOUND", "DEFERRED", "NO_RESULT"};
    static_assert(std::size(names) == std::size_t(query_status::count));
    return names[static_cast<std::size_t>(status)];
}

// Draws from the NPC's random generator for some kinds, so an extra call changes its later draws.
ai::spatial_request ai_spatial_request(
    ai::execution_record& execution, ai::query_kind kind, ai::bt_token token, const ai::threat_point& threat, bool fixed_threat)
{
    using enum ai::query_kind;
    const npc& self = execution.npc;
    const ai::profile_config& config = execution.config();

    ai::spatial_request request;
    request.kind = kind;
    request.token = token;
    request.revision = threat.revision;
    request.fixed_threat = fixed_threat;
    request.weapon = self.arma_now;
    request.assignment = execution.assignment.place;
    request.assignment_radius = execution.assignment.radius;
    request.threat = threat.place;
    request.watch = threat.place;

    // Only a pointer is kept, so the profile must outlive the request.
    request.config = &config;
    request.origin = self.position();
    request.started = execution.now;
    request.range = execution.combat.weapon_range;
    request.aggression = execution.traits().aggression;
    request.search_direction = threat.escape_direction;
    request.open_pockets = threat.open_pockets;
    request.allow_close = threat.allow_close;
    request.is_protected = threat.is_protected;
    request.gain_px = threat.gain_px;
    request.keep_bearing = threat.keep_bearing;

    switch (kind) {
    // Drawn once and stored, so a search that is spread over several frames keeps the same offset.
    case search: request.search_offset = ai_profile_random(execution.rng); break;
    case angle: request.angle_offset = ai_profile_random(execution.rng) * 360; break;
    case hit_cover:
        request.hit_cover_distance = config.hit_reaction.directional_enabled ? config.hit_reaction.cover_distance_px : 96;
        break;
    case scatter: {
        const ai::execution_record* const ally = ai_team_nearby_ally(execution);
        // Without a team-mate nearby the NPC's own position stands in, so the field holds a real
        // place either way.
        request.ally = ally ? ally->npc.position() : request.origin;
        request.scatter_repeat = execution.combat.scatter.repeating;
        break;
    }
    case advance:
    case investigate:
        // Without an anchor the bearing stays empty, and the candidates are then not ranked ahead
        // of the path searches.
        if (const ai::approach_anchor* const anchor = ai_spatial_approach_remember(execution, threat))
            request.approach_bearing = anchor->bearing;
        break;
    default: break;
    }
    if (rules_of(kind).draws_side)
        request.side = ai_spatial_draw_side(execution);
    return request;
}

int ai_spatial_draw_side(ai::execution_record& execution) { return ai_profile_random(execution.rng) < 0.5 ? -1 : 1; }

// The places and radii are compared exactly, so the slightest move of the assignment ends the
// terms. Token and revision are left to the caller.
bool ai_spatial_terms_hold(const ai::execution_record& execution, const ai::spatial_terms& terms)
{
    return terms.weapon == execution.npc.arma_now && terms.assignment == execution.assignment.place
        && terms.assignment_radius == execution.assignment.radius;
}

// Call this while the probe still holds the path to the place; after another path search the route
// length would belong to a different way.
ai::spatial_result ai_spatial_found(const ai::execution_record& execution, const ai::spatial_request& request, point place)
{
    // Only the terms part of the request is copied into the result; the progress of the search
    // stays behind.
    ai::spatial_result result{request, ai::query_status::found, "reachable"};
    result.place = place;
    result.cover = request.kind == ai::query_kind::peek ? request.origin : place;
    result.owner = execution.npc;
    result.target = execution.knowledge.target;
    result.separation = ai_spatial_separation(request);
    result.route_length = execution.spatial.probe.length();
    // The time runs from now, not from the start of the search, so a long search does not shorten
    // the life of its answer.
    result.expires = execution.now + request.config->queries.retry_seconds;
    return result;
}
