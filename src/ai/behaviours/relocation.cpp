/*
 * Each function here invokes NOT_BUILT with the label "relocation" and reads none of its
 * arguments. The reason is the enum's zero value and the weight is 0. Both updates, the route move
 * and the fight, return success on their first call, so neither keeps an action running.
 */
#include "ai/behaviours/relocation.h"

#include "core/log.h"

ai::relocation_reason ai_human_relocation_reason(ai::execution_record&)
{
    NOT_BUILT("relocation");
    return {};
}

double ai_human_relocation_weight(ai::execution_record&, bool)
{
    NOT_BUILT("relocation");
    return {};
}

void ai_human_relocation_enter(ai::bt_context&, ai::bt_slot&, bool) { NOT_BUILT("relocation"); }

void ai_human_route_enter(ai::bt_context&, ai::bt_slot&) { NOT_BUILT("relocation"); }

ai::bt_status ai_human_route_move(ai::bt_context&, ai::bt_slot&)
{
    NOT_BUILT("relocation");
    return ai::bt_status::success;
}

void ai_human_route_draw(const ai::bt_slot&) { NOT_BUILT("relocation"); }

void ai_human_relocation_fight_enter(ai::bt_context&, ai::bt_slot&, std::string_view) { NOT_BUILT("relocation"); }

ai::bt_status ai_human_relocation_fight(ai::bt_context&, ai::bt_slot&)
{
    NOT_BUILT("relocation");
    return ai::bt_status::success;
}
