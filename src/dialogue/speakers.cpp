#include "dialogue/speakers.h"

#include "core/log.h"

void lista_text() { NOT_BUILT("talks"); }
void lista_npc_text() { NOT_BUILT("talks"); }
