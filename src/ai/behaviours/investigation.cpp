/*
 * Answers investigation calls with neutral values: every function here invokes NOT_BUILT and does
 * nothing else to its arguments. After that the yes-or-no questions come back false, the places
 * come back as value-initialised points, and the phase name is an empty view. No state is kept
 * between calls, so their order does not matter.
 */
#include "ai/behaviours/investigation.h"

#include "core/log.h"

std::string_view ai::name_of(investigation_phase)
{
    NOT_BUILT("investigation");
    return {};
}

void ai_investigation_reset(ai::execution_record&) { NOT_BUILT("investigation"); }

bool ai_investigation_player(const ai::execution_record&)
{
    NOT_BUILT("investigation");
    return {};
}

bool ai_investigation_enabled_for(const ai::execution_record&)
{
    NOT_BUILT("investigation");
    return {};
}

bool ai_investigation_fire_opportunity(const ai::execution_record&)
{
    NOT_BUILT("investigation");
    return {};
}

bool ai_investigation_committed(const ai::execution_record&)
{
    NOT_BUILT("investigation");
    return {};
}

point ai_investigation_pocket(point, double, double, int)
{
    NOT_BUILT("investigation");
    return {};
}

point ai_investigation_candidate(ai::spatial_request&, int)
{
    NOT_BUILT("investigation");
    return {};
}

bool ai_investigation_candidate_valid(const ai::execution_record&, const ai::spatial_request&, point)
{
    NOT_BUILT("investigation");
    return {};
}

bool ai_investigation_ready(ai::execution_record&)
{
    NOT_BUILT("investigation");
    return {};
}

void ai_investigation_enter(ai::bt_context&, ai::bt_slot&) { NOT_BUILT("investigation"); }

// Names `success` outright where the others return `{}`, so the result does not hang on which
// status has the value zero.
ai::bt_status ai_investigation_update(ai::bt_context&, ai::bt_slot&)
{
    NOT_BUILT("investigation");
    return ai::bt_status::success;
}

void ai_investigation_exit(ai::bt_context&, ai::bt_slot&, ai::bt_reason) { NOT_BUILT("investigation"); }

void ai_investigation_draw(const ai::execution_record&) { NOT_BUILT("investigation"); }
