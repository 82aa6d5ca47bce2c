/*
 * Turns a search kind and a running index into a place to try. The search calls the kind's
 * function from the table of rules with an index that rises from zero to the limit, so the order
 * within a pattern decides which places are tried first. Shared helpers lay rings, fans, arcs and
 * spokes around the request's origin or its threat, and small functions feed them with distances
 * from the profile. The patterns here keep no state of their own, so a search can stop after a
 * candidate and resume in a later frame.
 */
#include "ai/spatial/kinds.h"

#include "ai/behaviours/searching/investigation.h"
#include "ai/profile/profile.h"

#include <iterator>

namespace {

using ai::query_kind;
using ai::spatial_request;

double towards_threat(const spatial_request& request) { return direction(request.origin, request.threat); }

// Returns the point at that distance from the NPC, `turn` degrees off its line to the threat.
point off_the_line(const spatial_request& request, double turn, double radius)
{
    return request.origin + step_towards(towards_threat(request) + turn, radius);
}

// Rings of eight around the NPC, the first point of each straight at the threat or straight away from it.
constexpr int ring_size = 8;
constexpr double ring_step = 16, peek_ring_step = 8, ahead = 0, behind = 180;

point on_rings(const spatial_request& request, int index, double step, double first)
{
    // Goes round in steps of 45 degrees, then one `step` farther out. With index 10, step 16 and
    // `first` 180, the ring is the second and the turn 180 + 2 * 45, so the place lies 32 px away.
    return off_the_line(request, first + index % ring_size * 45, (1 + index / ring_size) * step);
}

point rings_ahead(spatial_request& request, int index) { return on_rings(request, index, ring_step, ahead); }
point rings_behind(spatial_request& request, int index) { return on_rings(request, index, ring_step, behind); }
// Tries the place where the NPC stands before the rings, so the limit of this kind is one more
// than twelve full rings: 1 + 96.
point cover_rings(spatial_request& request, int index) { return index == 0 ? request.origin : rings_behind(request, index - 1); }
point outer_rings(spatial_request& request, int index) { return rings_behind(request, index + 2 * ring_size); }
// The limit of 48 makes six rings, so with a sixth of the distance as the step the last one lies
// at the full distance. A change of either needs a change of the other.
point hit_rings(spatial_request& request, int index) { return on_rings(request, index, request.hit_cover_distance / 6, behind); }
point peek_rings(spatial_request& request, int index) { return on_rings(request, index, peek_ring_step, ahead); }

point watch_rings(spatial_request& request, int index)
{
    return index == 0 ? request.origin : on_rings(request, index - 1, request.config->interception.move_px / 3, ahead);
}

// Four arcs behind the NPC, the farthest first.
point on_retreat_fan(const spatial_request& request, int index, double farthest, double nearest, double cap)
{
    constexpr double turns[] = {0, 30, -30, 60, -60, 85, -85};
    // Wraps, so that index 28 gives the place of index 0 again; the limits of 56 in the table are
    // two rounds of this.
    const int place = index % retreat_fan_size;
    // `place / 7` is a whole number from 0 to 3 and only then becomes a share. With 120 and 60 px
    // as farthest and nearest, index 9 has the turn -30 and the share 1/3, so 100 px.
    return off_the_line(request, behind + turns[place % 7], std::min(cap, mix(farthest, nearest, place / 7 / 3.0)));
}

point flee_fan(spatial_request& request, int index)
{
    const auto& config = request.config->abandonment;
    return on_retreat_fan(request, index, config.distance_px, config.min_move_px, HUGE_VAL);
}

point shoot_retreat_fan(spatial_request& request, int index)
{
    const auto& config = request.config->shoot_retreat;
    // What is lacking to the preferred distance, but at least the least move. With 200 px
    // preferred, 150 to the threat and a least move of 30 this is 50, and arcs at 120, 90, 60 and
    // 30 px become 50, 50, 50 and 30.
    const double needed = std::max(config.min_move_px, config.preferred_distance_px - threat_distance(request));
    return on_retreat_fan(request, index, config.distance_px, config.min_move_px, needed);
}

point side_arcs(spatial_request& request, int index)
{
    constexpr double turns[] = {90, -90, 70, -70, 110, -110, 135, -135};
    const auto& config = request.config->relocation;
    // Nearest arc first, unlike a retreat. The sign of `side` decides which of each pair of turns
    // comes first.
    return off_the_line(request, turns[index % 8] * request.side, mix(config.min_move_px, config.distance_px, index / 8 / 2.0));
}

point back_arcs(spatial_request& request, int index)
{
    constexpr double turns[] = {180, 150, -150, 120, -120, 90, -90, 180};
    const auto& config = request.config->defensive_reposition;
    return off_the_line(request, turns[index % 8], mix(config.min_move_px, config.max_move_px, index / 8 / 2.0));
}

point viewpoints(spatial_request& request, int index) { return ai_investigation_candidate(request, index); }

// Around the last known place, in the direction that the target took.
point search_cone(spatial_request& request, int index)
{
    const auto& config = request.config->search;
    // Spreads six directions evenly over the cone, shifted by the offset; the remainder brings
    // those beyond one edge back in at the other. With offset 0.25, index 5 gives 1.083, then
    // 0.083, then -0.417, which is -37.5 degrees in a cone of 90. The offset mustn't be negative,
    // as fmod keeps the sign.
    const double across = std::fmod(request.search_offset + index % 6 / 6.0, 1) - 0.5;
    const double radius = mix(config.radius_min_px, config.radius_max_px, index / 6 / 2.0);
    return request.threat + step_towards(request.search_direction + across * config.cone_degrees, radius);
}

point away_from_ally(spatial_request& request, int index)
{
    constexpr double turns[] = {90, -90, 110, -110, 130, -130};
    const auto& config = request.config->scatter;
    const point left = step_towards(towards_threat(request) + 90, 1), to_ally = request.ally - request.origin;
    // A dot product with a unit vector square to the line to the threat: how many px the ally
    // stands to that side, negative for the other. The NPC goes the opposite way, and within 1 px
    // of the line the request's own side decides.
    const double ally_to_the_left = to_ally.x * left.x + to_ally.y * left.y;
    const double side = std::abs(ally_to_the_left) > 1 ? -std::copysign(1.0, ally_to_the_left) : request.side;
    // A repeat has six candidates: two turns at 0.5, 0.75 and 1 of the distance, nearest first. An
    // opening has 18: six turns at 1, 0.8 and 0.6, farthest first.
    if (request.scatter_repeat)
        return off_the_line(request, turns[index % 2] * side, config.distance_px * (0.5 + 0.25 * (index / 2)));
    return off_the_line(request, turns[index % 6] * side, config.opening_distance_px * (1 - 0.2 * (index / 6)));
}

// Three arcs around the threat, on the side from which the NPC came.
point on_approach_arcs(const spatial_request& request, int index, double stop, double forward)
{
    constexpr int steps_aside[] = {0, 1, -1, 2, -2};
    const double radius = std::max(stop, threat_distance(request) - forward * (1 - 0.25 * (index / 5)));
    // The angle at which neighbouring places lie about `spacing_px` apart: 40 px at a radius of
    // 160 is atan(0.25), some 14 degrees. The limit of 35 degrees keeps the arc from wrapping
    // round a near threat.
    const double step =
        std::min(35.0, std::atan(request.config->approach.spacing_px / std::max(24.0, radius)) / degrees_to_radians);
    return request.threat + step_towards(*request.approach_bearing + steps_aside[index % 5] * step * request.side, radius);
}

point steps_forward(spatial_request& request, int index)
{
    constexpr int arc_points = 15, after_the_arcs[] = {0, 1, 4}, steps_aside[] = {1, -1, 2, -2, 0, 3};
    const auto& config = request.config->pursuit;
    const double stop = config.stop_distance_px * mix(1.5, 0.75, request.aggression);
    const double stride = config.advance_distance_px * mix(0.75, 1.25, request.aggression);
    // Zero when the NPC is already within `stop`, so it doesn't step backwards. With 150 px to the
    // threat, a stop of 80 and a stride of 100, the step is 70.
    const double forward = std::min(stride, std::max(0.0, threat_distance(request) - stop));
    if (request.approach_bearing) {
        if (index < arc_points)
            return on_approach_arcs(request, index, stop, forward);
        // The last three of the 18 candidates fall back on the straight pattern: index 17 becomes
        // 4, the full step with none aside.
        index = after_the_arcs[index - arc_points];
    }
    const double aside = steps_aside[index % 6] * request.side * config.spread_px;
    return off_the_line(request, ahead, forward * (1 - 0.25 * (index / 6))) + step_towards(towards_threat(request) + 90, aside);
}

// Six directions at half, three quarters and all of a distance.
using six_turns = double[6];
constexpr six_turns flank_turns = {70, -70, 90, -90, 110, -110}, push_turns = {0, 20, -20, 40, -40, 60};

point on_spokes(const spatial_request& request, int index, const six_turns& turns, double length, double cap = HUGE_VAL)
{
    // The 18 candidates use the shares 0.5, 0.75 and 1. Index 8 of `flank_turns` is 90 degrees,
    // times the side, at three quarters of the length.
    return off_the_line(request, turns[index % 6] * request.side, std::min(cap, length * (0.5 + 0.25 * (index / 6))));
}

point flank_spokes(spatial_request& request, int index)
{
    return on_spokes(request, index, flank_turns, request.config->flank.distance_px);
}

point peek_spokes(spatial_request& request, int index)
{
    return on_spokes(request, index, flank_turns, request.config->peek_reposition.distance_px);
}

point reload_spokes(spatial_request& request, int index)
{
    return on_spokes(request, index, push_turns, request.config->reload_push.distance_px);
}

point heal_spokes(spatial_request& request, int index)
{
    return on_spokes(request, index, push_turns, request.config->heal_push.distance_px);
}

point flash_spokes(spatial_request& request, int index)
{
    const auto& config = request.config->flash_push;
    // Caps a push at the room left before the least distance, but not below 4 px, so the step
    // never becomes zero or turns backwards.
    const double room = std::max(4.0, threat_distance(request) - config.min_target_distance_px);
    return on_spokes(request, index, push_turns, config.distance_px, room);
}

point all_around(spatial_request& request, int index)
{
    // Six rings of 16 for the limit of 96, from a quarter of the distance to the whole of it.
    const double radius = request.config->engagement.angle_distance_px * (0.25 + 0.15 * (index / 16));
    return request.origin + step_towards(request.angle_offset + index % 16 * 22.5, radius);
}

point sidesteps(spatial_request& request, int index)
{
    constexpr double turns[] = {90, -90, 75, -75, 105, -105};
    return off_the_line(request, turns[index % 6] * request.side, request.config->strafe.distance_px);
}

// The first ring goes as far as is needed, the third no farther than the least move.
point spacing_rings(spatial_request& request, int index)
{
    constexpr double turns[] = {0, 30, -30, 60, -60, 90, -90, 180};
    const auto& config = request.config->spacing;
    const bool inwards = request.kind == query_kind::space_in;
    // What is too much or too little in the distance to the threat. With a range of 200, a
    // `far_ratio` of 1.2 and 300 px to the threat, an NPC that closes in needs 60 px.
    const double needed = inwards ? threat_distance(request) - request.range * config.far_ratio
                                  : request.range * config.near_ratio - threat_distance(request);
    const double farthest = std::min(std::max(needed, config.min_move_px), config.max_move_px);
    return off_the_line(
        request, turns[index % 8] + (inwards ? ahead : behind), mix(farthest, config.min_move_px, index / 8 / 2.0));
}

using enum ai::answer_mode;
constexpr bool yes = true, no = false;

// In the order of query_kind.
// clang-format off
constexpr ai::query_rules rules[] = {
    // name                  limit  candidates         answer   hidden  side  patches
    {"cover",                   97, cover_rings,       pooled,  yes,    no,   no},
    {"cover_move",              96, outer_rings,       pooled,  yes,    no,   no},
    {"hit_cover",               48, hit_rings,         direct,  yes,    no,   no},
    {"peek",                     0, peek_rings,        direct,  no,     no,   no},
    {"push",                    97, rings_ahead,       direct,  no,     no,   no},
    {"reposition",              97, rings_ahead,       direct,  no,     no,   no},
    {"reload_cover",            48, rings_behind,      direct,  yes,    no,   no},
    {"retreat",                 48, rings_behind,      direct,  no,     no,   no},
    {"flee",                    56, flee_fan,          direct,  no,     no,   no},
    {"shoot_retreat",           56, shoot_retreat_fan, direct,  no,     no,   no},
    {"relocation",              24, side_arcs,         direct,  yes,    yes,  yes},
    {"defensive_reposition",    24, back_arcs,         direct,  yes,    no,   no},
    {"angle",                   96, all_around,        pooled,  no,     yes,  yes},
    {"investigate",            144, viewpoints,        refined, no,     no,   no},
    {"search",                  18, search_cone,       direct,  no,     no,   no},
    {"scatter",                 18, away_from_ally,    direct,  no,     no,   no},
    {"advance",                 18, steps_forward,     refined, no,     yes,  no},
    {"strafe",                   6, sidesteps,         direct,  no,     yes,  no},
    {"space_in",                24, spacing_rings,     direct,  no,     no,   no},
    {"space_out",               24, spacing_rings,     direct,  no,     no,   no},
    {"interception",            25, watch_rings,       direct,  no,     no,   no},
    {"flank",                   18, flank_spokes,      direct,  no,     yes,  yes},
    {"peek_reposition",         18, peek_spokes,       direct,  no,     yes,  yes},
    {"reload_push",             18, reload_spokes,     direct,  no,     no,   no},
    {"heal_push",               18, heal_spokes,       direct,  no,     no,   no},
    {"flash_push",              18, flash_spokes,      direct,  no,     no,   no},
    {"relocation_route",         0, nullptr,           direct,  no,     no,   no},
};
// clang-format on
static_assert(std::size(rules) == std::size_t(query_kind::count));

}

// Uses the kind as an index, so a new kind needs its row at the same place as in the enum; the
// static_assert compares only the number of rows.
const ai::query_rules& ai::rules_of(query_kind kind) { return rules[static_cast<std::size_t>(kind)]; }
std::string_view ai::name_of(query_kind kind) { return rules_of(kind).name; }

int ai_spatial_candidate_limit(const spatial_request& request)
{
    constexpr int repeated_scatter = 6;
    // Whole rings only: 60 px / 8 is 7.5, cut to 7, so 56 candidates. Below 8 px there are none,
    // and the search finds nothing.
    if (request.kind == query_kind::peek)
        return ring_size * static_cast<int>(request.config->peek.distance_px / peek_ring_step);
    return request.scatter_repeat ? repeated_scatter : rules_of(request.kind).limit;
}

double ai_spatial_separation(const spatial_request& request)
{
    switch (request.kind) {
    case query_kind::scatter: return 2 * ai::default_separation;
    case query_kind::advance: return request.config->pursuit.separation_px;
    default: return ai::default_separation;
    }
}
