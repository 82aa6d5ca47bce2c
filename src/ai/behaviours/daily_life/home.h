#pragma once
// An NPC's home, and its duty: something that it has to do for others.

#include "core/geometry.h"

namespace ai {

struct execution_record;

enum class home_reason {
    spawn,
    leash,
    route_leg,  // a long walk may lead anywhere
    order,      // and so may a hunt
    settled,    // round the place where such a walk has ended
};

// Idle routines and the travel of groups leave an NPC alone unless it is free.
enum class duty { free, loots_a_body, warns, ordered_hunt };

}

// The only writer of `assignment`, the circle that bounds every goal and path. A leashed NPC keeps its leash whatever is asked.
void set_home(ai::execution_record& e, point centre, double radius, ai::home_reason why);

void ai_home_create(ai::execution_record& e);                      // round the spawn point
void ai_home_widen(ai::execution_record& e, ai::home_reason why);  // over the whole room
void ai_home_settle(ai::execution_record& e);                      // of the usual size, round where the NPC stands
double ai_home_radius(const ai::execution_record& e);              // the usual size

bool ai_is_free(const ai::execution_record& e);  // of duties
