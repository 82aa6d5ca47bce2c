#include "ai/roaming/roaming_attention.h"

#include "npc/actors/npc.h"

void ai_roaming_group_report_aiming_player(const npc&, const instance&) { NOT_BUILT("roaming groups"); }

const instance* ai_roaming_group_aiming_player(const npc&)
{
    NOT_BUILT("roaming groups");
    return nullptr;
}

double ai_roaming_route_speed(const npc& who, double speed)
{
    return who.roaming_travel_speed > 0 ? who.roaming_travel_speed : speed;
}
