/*
 * Each function here invokes NOT_BUILT with the label "routes" and changes nothing in the NPC's
 * record. The sync and pending queries answer false, and the update returns success at once, so an
 * entered route ends on its first update.
 */
#include "ai/behaviours/routes.h"

#include "core/log.h"

void ai_routes_create(ai::execution_record&) { NOT_BUILT("routes"); }

bool ai_routes_sync(ai::execution_record&)
{
    NOT_BUILT("routes");
    return {};
}

void ai_routes_suspend(ai::execution_record&) { NOT_BUILT("routes"); }

void ai_routes_resume(ai::execution_record&) { NOT_BUILT("routes"); }

bool ai_routes_pending(ai::execution_record&)
{
    NOT_BUILT("routes");
    return {};
}

void ai_routes_enter(ai::bt_context&, ai::bt_slot&) { NOT_BUILT("routes"); }

ai::bt_status ai_routes_update(ai::bt_context&, ai::bt_slot&)
{
    NOT_BUILT("routes");
    return ai::bt_status::success;
}

void ai_routes_exit(ai::bt_context&, ai::bt_slot&, ai::bt_reason) { NOT_BUILT("routes"); }

void ai_routes_offscreen(ai::execution_record&, int, double) { NOT_BUILT("routes"); }
