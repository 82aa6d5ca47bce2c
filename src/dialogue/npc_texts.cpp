/*
 * Answers a text number with one shared definition, or null for negative numbers.
 */
#include "dialogue/npc_texts.h"

#include "core/log.h"

const npc_text_def* npc_text(int id)
{
    NOT_BUILT("what people say");
    static constexpr npc_text_def any{.id = 0, .manner = {0.8, 110}, .lines = "npc.text.mmm"};
    return id >= 0 ? &any : nullptr;
}
