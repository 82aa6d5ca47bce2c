#pragma once
// An NPC's home, and its duty: a task that its idle routines must not interrupt.

#include "core/geometry.h"

namespace ai {

struct execution_record;

enum class home_reason {
    spawn,
    leash,
    route_leg,  // the whole room, as a long walk may lead anywhere
    order,      // the whole room, as a hunt may lead anywhere, too
    settled,    // round the place where such a walk has ended
};

// Idle routines begin only when an NPC is free.
enum class duty { free, loots_a_body, warns, ordered_hunt };

}

void ai_home_create(ai::execution_record& e);                      // round the spawn point
void ai_home_widen(ai::execution_record& e, ai::home_reason why);  // over the whole room
void ai_home_settle(ai::execution_record& e);                      // of the usual size, round where the NPC stands
double ai_home_radius(const ai::execution_record& e);              // the usual size

bool ai_is_free(const ai::execution_record& e);  // true when it has no duty
