/*
 * Defines the combat memory functions, which report NOT_BUILT("combat memory") and store nothing
 * in the execution record. The lookups then return value-initialised results.
 */
#include "ai/behaviours/combat_memory.h"

#include "core/log.h"

std::string_view ai::name_of(relocation_reason)
{
    NOT_BUILT("combat memory");
    return {};
}

// The result is a null pointer here, so test it before use.
ai::combat_memory* ai_human_memory(ai::execution_record&)
{
    NOT_BUILT("combat memory");
    return {};
}

void ai_human_memory_sight(ai::execution_record&, point, bool) { NOT_BUILT("combat memory"); }

void ai_human_memory_shot(ai::execution_record&) { NOT_BUILT("combat memory"); }

void ai_human_memory_retire(ai::execution_record&, point, double) { NOT_BUILT("combat memory"); }

void ai_human_memory_pressure(ai::execution_record&, ai::relocation_reason, double) { NOT_BUILT("combat memory"); }

// The answer is false, so no point is ruled out.
bool ai_human_memory_avoid(ai::execution_record&, point)
{
    NOT_BUILT("combat memory");
    return {};
}

ai::relocation_reason ai_human_memory_reason(ai::execution_record&)
{
    NOT_BUILT("combat memory");
    return {};
}
