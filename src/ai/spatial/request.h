#pragma once
// The question and the answer of a position search.

#include "ai/perception/contact.h"
#include "ai/tree/behaviour_tree.h"
#include "engine/space/paths.h"
#include "items/item_id.h"

#include <vector>

class npc;

namespace ai {

struct execution_record;
struct profile_config;

enum class query_kind : std::uint8_t {
    cover,
    cover_move,
    hit_cover,
    peek,
    push,
    reposition,
    reload_cover,
    retreat,
    flee,
    shoot_retreat,
    relocation,
    defensive_reposition,
    angle,
    investigate,
    search,
    scatter,
    advance,
    strafe,
    space_in,
    space_out,
    interception,
    flank,
    peek_reposition,
    reload_push,
    heal_push,
    flash_push,
    relocation_route,  // of the legs of a route; no query can ask for it
    count
};
std::string_view name_of(query_kind kind);

enum class query_status : std::uint8_t { found, deferred, no_result, count };
std::string_view name_of(query_status status);

constexpr double default_separation = 16;  // px between the places of two NPCs

// What a search hands on to its answer. The answer is good only while the same action runs with the same weapon and assignment
// and, unless the threat is fixed, while the knowledge has the same revision.
struct spatial_terms {
    query_kind kind = query_kind::cover;
    bt_token token = no_token;  // of the action that asked
    int revision = 0;
    bool fixed_threat = false;  // the threat was a copy or a clue, not the live knowledge
    item_id weapon = no_item;
    point assignment;
    double assignment_radius = 0;
    point threat;
    point watch;  // where to look from the place
};

struct spatial_result : spatial_terms {
    query_status status = query_status::no_result;
    std::string_view reason;
    point place = {};
    point cover = {};  // where the NPC returns to: for a peek its origin, else the place
    handle<npc> owner = {};
    handle<> target = {};
    double separation = default_separation;
    double route_length = 0, travel_cost = 0;
    double expires = 0;             // it can't be claimed after this time
    std::optional<point> via = {};  // a safer way leads through here
    bool via_done = false;

    bool found() const { return status == query_status::found; }
    bool deferred() const { return status == query_status::deferred; }
};

// A team-mate that closes in on the same target.
struct approach_neighbor {
    point place = {};
    std::optional<point> goal;  // its claim
};

// The side from which an NPC first came at its target, and to which it keeps.
struct approach_anchor {
    handle<> target = {};
    point place = {};
    double bearing = 0, expires = 0;
};

struct spatial_option {
    spatial_result result;
    double score = 0;  // lower is better
};

struct ranked_candidate {
    point place, watch;
    double score = 0;
    int order = 0;
};

// The search for a better way to a chosen place, through a point to one side and then the other.
struct spatial_transfer {
    spatial_result best;
    double direct_length = 0, best_cost = 0;
    int side = 0, leg = 0;
    double length = 0, cost = 0;    // of the legs so far
    std::optional<point> via = {};  // of this side, once it has passed its test
};

struct spatial_request : spatial_terms {
    const profile_config* config = nullptr;  // of the NPC that asks
    point origin;
    double started = 0;
    double range = 0;  // of the weapon
    double aggression = 0;
    int side = 1;                    // or -1: which side is tried first
    bool moving_correction = false;  // it stays good while the NPC walks on

    // These are copied from the threat point.
    double search_direction = 0;
    bool open_pockets = false, allow_close = false, is_protected = false;
    double gain_px = 0;
    std::optional<double> keep_bearing;

    // Each of these serves only one or two kinds of search.
    double search_offset = 0, angle_offset = 0, hit_cover_distance = 0;
    bool scatter_repeat = false;
    point ally;
    std::optional<double> approach_bearing;  // with it, all candidates are ranked before the first path is searched
    bool angle_route = false, angle_allow_close = false;

    // How far the search has come.
    int cursor = 0;                  // the next candidate
    std::optional<point> candidate;  // has passed its tests and waits for a path search
    std::optional<std::vector<approach_neighbor>> neighbors;
    std::vector<ranked_candidate> ranked;
    bool ranked_ready = false;
    std::size_t ranked_cursor = 0;
    std::vector<spatial_option> options;
    std::optional<spatial_transfer> transfer;
    std::optional<spatial_result> result;  // the final answer
};

using claim_key = std::uint32_t;  // a cell of 16 px

struct spatial_record {
    path probe;  // the last path that a search found
    std::optional<spatial_request> request;
    std::optional<ai::claim_key> claim_key;
};

// A search for a new goal that runs while the NPC still walks to the old one.
struct tracking_correction {
    threat_point threat;
    std::optional<spatial_request> request = {};
    std::optional<spatial_result> result = {};
    double until = 0;
    int clue_revision = 0;  // of the tracking clue that it follows
    point goal;             // the old goal
};

}

ai::spatial_request ai_spatial_request(ai::execution_record& execution, ai::query_kind kind, ai::bt_token token,
    const ai::threat_point& threat, bool fixed_threat = true);
inline double threat_distance(const ai::spatial_request& request) { return distance(request.origin, request.threat); }
int ai_spatial_draw_side(ai::execution_record& execution);
bool ai_spatial_terms_hold(
    const ai::execution_record& execution, const ai::spatial_terms& terms);  // weapon and home are the same
// Returns the answer for a place to which `execution.spatial.probe` leads.
ai::spatial_result ai_spatial_found(const ai::execution_record& execution, const ai::spatial_request& request, point place);
