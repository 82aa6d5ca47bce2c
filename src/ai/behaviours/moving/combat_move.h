#pragma once
// "combat_move" carries out two tactics under fire: "strafe" steps across the line of fire, "spacing" closes in or backs off
// until the distance suits the weapon.

#include "ai/behaviours/tactics/situation.h"
#include "ai/tree/behaviour_tree.h"

ai::spacing_direction ai_human_spacing_direction(const ai::execution_record& e, double distance);
double ai_human_strafe_weight(const ai::execution_record& e, const ai::situation& facts);
double ai_human_spacing_weight(const ai::execution_record& e, const ai::situation& facts);

void ai_human_combat_move_enter(ai::execution_record& e, ai::bt_slot& slot);
ai::bt_status ai_human_combat_move(ai::execution_record& e, ai::bt_slot& slot);
void ai_human_combat_move_exit(ai::execution_record& e, ai::bt_slot& slot, ai::bt_reason reason);
