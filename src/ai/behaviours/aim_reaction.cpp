/*
 * Defines the aim reaction functions with bodies that report NOT_BUILT("aim reaction") and, after
 * that, return a value-initialised result or, for the update, `success`.
 */
#include "ai/behaviours/aim_reaction.h"

#include "core/log.h"

relation ai_routines_player_relation(const npc&, const instance&)
{
    NOT_BUILT("aim reaction");
    return {};
}

bool ai_aim_reaction_refresh(ai::execution_record&)
{
    NOT_BUILT("aim reaction");
    return {};
}

bool ai_aim_reaction_ready(ai::execution_record&)
{
    NOT_BUILT("aim reaction");
    return {};
}

ai::bt_status ai_aim_reaction_update(ai::bt_context&, ai::bt_slot&)
{
    NOT_BUILT("aim reaction");
    return ai::bt_status::success;
}
