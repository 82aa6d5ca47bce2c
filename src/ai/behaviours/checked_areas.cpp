/*
 * Defines the checked area functions, which report NOT_BUILT("checked areas"). The three questions
 * then answer false, and sharing copies nothing between the two records.
 */
#include "ai/behaviours/checked_areas.h"

#include "core/log.h"

bool ai_investigation_fresh(const ai::execution_record&, const ai::checked_area&)
{
    NOT_BUILT("checked areas");
    return {};
}

bool ai_investigation_checked(const ai::execution_record&, point)
{
    NOT_BUILT("checked areas");
    return {};
}

bool ai_investigation_check(ai::execution_record&, point)
{
    NOT_BUILT("checked areas");
    return {};
}

void ai_investigation_share(const ai::execution_record&, ai::execution_record&) { NOT_BUILT("checked areas"); }
