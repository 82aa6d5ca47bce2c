#pragma once
// "route": the long walk along the waypoints of an NPC's `lista_path`. An NPC that is awake walks by commands, a sleeping one
// in small hops. Its home and its slot in the roster are moved along with it.

#include "ai/tree/behaviour_tree.h"
#include "core/geometry.h"

#include <optional>
#include <string_view>

class npc;

namespace ai {

struct execution_record;

struct route_goal {
    int index = 0;  // in `lista_path`
    point place;
    friend bool operator==(const route_goal&, const route_goal&) = default;
};

struct route_record {
    bool active = false;     // the action runs
    bool authored = false;   // the NPC is on a route
    bool suspended = false;  // the NPC sleeps
    int failures = 0;        // in a row, on this leg
    double retry_at = 0;
    int offscreen_retry_frame = 0;
    int goal_index = -1;
    std::optional<route_goal> leg = {};  // the one that the action walks
    double deadline = 0;                 // of that leg
    std::string_view last_reason = "initial";
    int waypoints_reached = 0;
    double offscreen_distance = 0;
};

constexpr double most_px_off_screen = 256;  // in one turn of a roster slot, for all walkers

}

void ai_routes_create(ai::execution_record& e);
bool ai_routes_sync(ai::execution_record& e);  // true when the roster's slot was written
void ai_routes_suspend(ai::execution_record& e);
void ai_routes_resume(ai::execution_record& e);

bool ai_routes_pending(ai::execution_record& e);
void ai_routes_enter(ai::execution_record& e, ai::bt_slot& slot);
ai::bt_status ai_routes_update(ai::execution_record& e, ai::bt_slot& slot);
void ai_routes_exit(ai::execution_record& e, ai::bt_slot& slot, ai::bt_reason reason);

bool ai_routes_drive(const npc& who);  // true when the tree drives it, awake or asleep
// Walks a sleeping NPC up to `way` px.
void ai_routes_offscreen(ai::execution_record& e, int roster_index, double way);
