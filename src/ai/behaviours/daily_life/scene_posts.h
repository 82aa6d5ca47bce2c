#pragma once
// "scene_assignment": the few people who have a part to play at their post, in place of the idle routines.

#include "ai/tree/behaviour_tree.h"
#include "core/geometry.h"

namespace ai {

struct execution_record;

enum class scene_kind { none, scientist_idle, scientist_working, crimson_gate, swamp_guard };

struct scene_record {
    scene_kind kind = scene_kind::none;
    bool holds_the_line = false;  // the swamp's soldier
    bool active = false, welcomed = false;
    double next_look = 0, next_text = 0;
    point look = {};
};

}

void ai_scene_assignments_create(ai::execution_record& e);
// True while the NPC stands and shoots, and starts no manoeuvre.
bool ai_scene_assignments_force_shoot(const ai::execution_record& e);

bool ai_scene_assignments_ready(const ai::execution_record& e);
void ai_scene_assignments_enter(ai::execution_record& e, ai::bt_slot& slot);
ai::bt_status ai_scene_assignments_update(ai::execution_record& e, ai::bt_slot& slot);
void ai_scene_assignments_exit(ai::execution_record& e, ai::bt_slot& slot, ai::bt_reason reason);
