/*
 * Defines the cover assessment functions, which report NOT_BUILT("cover assessment"). The current
 * result is then a null pointer and the name an empty view.
 */
#include "ai/behaviours/cover_assessment.h"

#include "core/log.h"

std::string_view ai::name_of(cover_kind)
{
    NOT_BUILT("cover assessment");
    return {};
}

void ai_cover_step(ai::execution_record&) { NOT_BUILT("cover assessment"); }

const ai::cover_result* ai_cover_current(const ai::execution_record&)
{
    NOT_BUILT("cover assessment");
    return {};
}

void ai_cover_draw(const ai::execution_record&) { NOT_BUILT("cover assessment"); }
