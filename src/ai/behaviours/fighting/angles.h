#pragma once
// Out of sight of its contact an NPC either watches the last known point, or looks for a spot nearby from which it sees the
// contact again. When that doesn't help, `combat.angle_failed` is set; the actions themselves never fail.

#include "ai/behaviours/tactics/situation.h"
#include "ai/tree/behaviour_tree.h"

double ai_human_angle_weight(const ai::execution_record& e, const ai::situation& facts);
double ai_human_hold_angle_weight(const ai::execution_record& e, const ai::situation& facts);

// "hold_angle", which begins with the common enter.
ai::bt_status ai_human_hold_angle(ai::execution_record& e, ai::bt_slot& slot);
void ai_human_hold_angle_exit(ai::execution_record& e, ai::bt_slot& slot, ai::bt_reason reason);

// "find_angle" and "relocation": a local search that may grow into a relocation, or a relocation from the start.
void ai_human_gain_angle_enter(ai::execution_record& e, ai::bt_slot& slot);
ai::bt_status ai_human_gain_angle(ai::execution_record& e, ai::bt_slot& slot);
void ai_human_gain_angle_exit(ai::execution_record& e, ai::bt_slot& slot, ai::bt_reason reason);

// "panic" goes on with the update and the exit of the hit reaction.
void ai_human_panic_enter(ai::execution_record& e, ai::bt_slot& slot);
