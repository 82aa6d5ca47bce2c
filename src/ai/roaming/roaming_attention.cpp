/*
 * Shares the sight of an aiming player within a group, and tells whether an NPC is leaving and how
 * fast it travels. A report stores the player and an expiry step in the group, where a query by
 * another member finds them until that step.
 */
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
    // At the expiry step itself the answer is already null, as it is for an NPC without a group.
    return group && ai_roaming_state().step_count < group->aiming_player_until_step ? group->aiming_player.active() : nullptr;
}

bool ai_roaming_npc_is_leaving(const npc& who)
{
    const ai::roaming_room_state* const state = ai_roaming_existing_state();
    // living() is null for a member who is gone, so such a departure matches nobody.
    const auto is_its_own = [&](const ai::roaming_departure& departure) { return departure.member->living() == &who; };
    return state && std::ranges::any_of(state->departing, is_its_own);
}

double ai_roaming_route_speed(const npc& who, double speed)
{
    return who.roaming_travel_speed > 0 ? who.roaming_travel_speed : speed;
}
