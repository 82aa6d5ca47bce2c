/*
 * Each function here invokes NOT_BUILT with the label "scene posts" and reads none of its
 * arguments. No NPC is ready for a post or forced to shoot, and the update returns success at
 * once.
 */
#include "ai/behaviours/scene_posts.h"

#include "core/log.h"

void ai_scene_assignments_create(ai::execution_record&) { NOT_BUILT("scene posts"); }

bool ai_scene_assignments_force_shoot(const ai::execution_record&)
{
    NOT_BUILT("scene posts");
    return {};
}

bool ai_scene_assignments_ready(ai::execution_record&)
{
    NOT_BUILT("scene posts");
    return {};
}

void ai_scene_assignments_enter(ai::bt_context&, ai::bt_slot&) { NOT_BUILT("scene posts"); }

ai::bt_status ai_scene_assignments_update(ai::bt_context&, ai::bt_slot&)
{
    NOT_BUILT("scene posts");
    return ai::bt_status::success;
}

void ai_scene_assignments_exit(ai::bt_context&, ai::bt_slot&, ai::bt_reason) { NOT_BUILT("scene posts"); }
