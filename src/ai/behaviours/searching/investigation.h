#pragma once
// "investigate": an NPC that has lost the player picks a pocket near the last known place, walks to a viewpoint beside it, looks
// in, and goes on to the next, until the player is found or the search window closes.

#include "ai/behaviours/searching/checked_areas.h"
#include "ai/spatial/request.h"
#include "ai/tree/behaviour_tree.h"

#include <optional>
#include <string_view>
#include <vector>

namespace ai {

enum class investigation_phase { idle, query, move, watch, look, count };
std::string_view name_of(investigation_phase phase);

// The plan outlives the action, so that an interrupted inspection is resumed.
struct investigation_plan {
    bool allowed = false;  // true when the NPC may pursue this contact
    handle<> target = {};
    std::vector<point> failed = {};  // viewpoints, the oldest first
    double look_started = -1;
    double retry_at = 0;
    bool sprint = false;   // the NPC runs to the plan's first viewpoint
    bool run = false;      // the NPC runs to the present viewpoint
    bool reclaim = false;  // the viewpoint must be claimed again
    int inspections = 0;

    // While the action runs, its slot has these. They are kept here between two activations.
    threat_point threat = {};
    std::optional<spatial_result> result = {};
    double until = 0;
};

struct investigation_record {
    bool active = false;        // the action runs
    bool engaged = false;       // it has begun for this contact, and takes the place of the plain chase
    bool first_pending = true;  // no viewpoint has been reached yet
    double next_try = 0;
    std::vector<checked_area> checked;  // the oldest first
    std::optional<spatial_result> goal;
    std::optional<investigation_plan> plan;
    investigation_phase phase = investigation_phase::idle;
    std::string_view reason = "idle";
};

}

void ai_investigation_reset(ai::execution_record& e);
bool ai_investigation_player(const ai::execution_record& e);  // true when the contact is a player
bool ai_investigation_enabled_for(const ai::execution_record& e);
// True when the target is in sight and worth a fight now.
bool ai_investigation_fire_opportunity(const ai::execution_record& e);
bool ai_investigation_committed(const ai::execution_record& e);

// The pockets lie on three rings of six round the threat; each has eight viewpoints on the NPC's side.
constexpr int investigation_pockets = 18, investigation_viewpoints = 8;
point ai_investigation_pocket(point threat, double search_direction, double radius, int number);
point ai_investigation_candidate(ai::spatial_request& request, int index);  // the viewpoint; sets the request's `watch`
bool ai_investigation_candidate_valid(const ai::execution_record& e, const ai::spatial_request& request, point viewpoint);

bool ai_investigation_ready(const ai::execution_record& e);
void ai_investigation_enter(ai::execution_record& e, ai::bt_slot& slot);
ai::bt_status ai_investigation_update(ai::execution_record& e, ai::bt_slot& slot);
void ai_investigation_exit(ai::execution_record& e, ai::bt_slot& slot, ai::bt_reason reason);

void ai_investigation_draw(const ai::execution_record& e);
