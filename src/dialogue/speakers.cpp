#include "dialogue/speakers.h"

#include "core/log.h"

bool npc_dialogue_has_content(const npc&)
{
    NOT_BUILT("talks");
    return false;
}

void lista_text() { NOT_BUILT("talks"); }
void lista_npc_text() { NOT_BUILT("talks"); }
