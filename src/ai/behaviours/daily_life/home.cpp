/*
 * Sets `assignment`, the centre and radius of an NPC's home, always through set_home(), where a
 * leash overrides whatever centre, radius and reason the caller passed.
 */
#include "ai/behaviours/daily_life/home.h"

#include "ai/core/execution.h"
#include "engine/world/rooms.h"

namespace {

// Nothing else writes `assignment`, because an NPC with a leash must always keep the home that the leash gives it.
void set_home(ai::execution_record& e, point centre, double radius, ai::home_reason why)
{
    if (e.npc.leash_to_spawn)
        e.assignment = {e.npc.original, ai_home_radius(e), ai::home_reason::leash};
    else
        e.assignment = {centre, radius, why};
}

}

double ai_home_radius(const ai::execution_record& e)
{
    const double reach = e.config().pursuit.max_distance_px;
    // With a reach of 900 px and a leash of 300 the home is 300 px wide each way; without a leash
    // it is 900.
    return e.npc.leash_to_spawn ? std::min(reach, e.npc.leash_radius) : reach;
}

void ai_home_create(ai::execution_record& e) { set_home(e, e.npc.original, ai_home_radius(e), ai::home_reason::spawn); }

void ai_home_widen(ai::execution_record& e, ai::home_reason why)
{
    // The room's diagonal covers the whole room even from a corner: 3000 by 4000 px gives a radius
    // of 5000.
    set_home(e, e.npc.position(), std::hypot(room_width(), room_height()), why);
}

void ai_home_settle(ai::execution_record& e) { set_home(e, e.npc.position(), ai_home_radius(e), ai::home_reason::settled); }

bool ai_is_free(const ai::execution_record& e) { return e.duty == ai::duty::free; }
