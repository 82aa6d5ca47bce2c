#pragma once
// "flank": swing round a contact that was seen lately. It goes on as an adaptation move.

#include "ai/behaviours/tactics/situation.h"
#include "ai/tree/behaviour_tree.h"

// Brings the pressure up to date, which counts against a flank.
double ai_human_flank_weight(ai::execution_record& e, const ai::situation& facts);

void ai_human_flank_enter(ai::execution_record& e, ai::bt_slot& slot);
