/*
 * Each function passes "home" to `NOT_BUILT` and leaves the record alone; the radius is zero, and
 * no NPC counts as free.
 */
#include "ai/behaviours/home.h"

#include "core/log.h"

void set_home(ai::execution_record&, point, double, ai::home_reason) { NOT_BUILT("home"); }

void ai_home_create(ai::execution_record&) { NOT_BUILT("home"); }

void ai_home_widen(ai::execution_record&, ai::home_reason) { NOT_BUILT("home"); }

void ai_home_settle(ai::execution_record&) { NOT_BUILT("home"); }

double ai_home_radius(const ai::execution_record&)
{
    NOT_BUILT("home");
    return {};
}

bool ai_is_free(const ai::execution_record&)
{
    NOT_BUILT("home");
    return {};
}
