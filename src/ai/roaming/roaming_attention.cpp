#include "ai/roaming/roaming_attention.h"

#include "ai/roaming/state.h"
#include "npc/actors/npc.h"

void ai_roaming_group_report_aiming_player(const npc& member, const instance& player)
{
    if (ai::roaming_group* const group = ai_roaming_group_of(member)) {
        group->aiming_player = player;
        group->aiming_player_until_step = ai_roaming_state().in_seconds(1);
    }
}

const instance* ai_roaming_group_aiming_player(const npc& member)
{
    const ai::roaming_group* const group = ai_roaming_group_of(member);
    return group && ai_roaming_state().step_count < group->aiming_player_until_step ? group->aiming_player.active() : nullptr;
}

double ai_roaming_route_speed(const npc& who, double speed)
{
    return who.roaming_travel_speed > 0 ? who.roaming_travel_speed : speed;
}
