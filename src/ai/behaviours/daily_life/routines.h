#pragma once
// "routine": what people do at their post when nobody is about. They look round, go to a dead friend, make room for each other,
// drink, smoke, eat, play the guitar or stroll.

#include "ai/tree/behaviour_tree.h"
#include "engine/world/instance.h"

#include <optional>
#include <string_view>
#include <vector>

class activity_arms;
enum class npc_line : int;

namespace ai {

struct execution_record;

enum class routine_kind { idle, patrol, investigate_body, separate, campfire, drink, smoke, eat, scientist_working, count };
std::string_view label_of(routine_kind kind);  // for the developers' overlay

struct routine_record {
    bool active = false;
    bt_token token{};
    routine_kind kind = routine_kind::idle;
    handle<> arms = {};
    double deadline = 0;
    std::optional<point> destination = {};
    double arrived = -1;    // when it first got there
    handle<> subject = {};  // the body or the barrel

    double next_leisure = 5;
    int corpse_cursor = 0;
    std::vector<instance_id> seen_corpses = {};
    std::size_t seen_cursor = 0;

    double scan_next = 0, scan_until = 0;
    int scan_count = 0;
    double scan_home = 0, scan_direction = 0;
};

}

void ai_routines_create(ai::execution_record& e);
void ai_routines_cancel(ai::execution_record& e);

bool ai_routines_ready(const ai::execution_record& e);
void ai_routines_enter(ai::execution_record& e, ai::bt_slot& slot);
ai::bt_status ai_routines_update(ai::execution_record& e, ai::bt_slot& slot);
void ai_routines_exit(ai::execution_record& e, ai::bt_slot& slot, ai::bt_reason reason);

bool ai_routines_animation_step(activity_arms& arms);  // false for arms of the older AI

// Shared with the scene posts and the routes.
void ai_routines_scan(ai::execution_record& e, ai::bt_token token, double home_direction);
bool ai_routines_line_is_clear(point from, point to);  // by the boxes of solids
bool ai_routines_visible(const ai::execution_record& e, const instance* what, double max_distance);
bool ai_routines_text(ai::execution_record& e, npc_line line);  // false when it may not speak, or speaks already
bool ai_routines_start_arms(ai::execution_record& e, ai::routine_kind kind, ai::bt_token token);
