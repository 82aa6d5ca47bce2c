#pragma once
// "shoot": stand and fire one burst.

#include "ai/behaviours/tactics/situation.h"
#include "ai/tree/behaviour_tree.h"

double ai_human_shoot_weight(const ai::execution_record& e, const ai::situation& facts);
double ai_human_burst_seconds(const ai::execution_record& e);  // the reaction time included

ai::bt_status ai_human_shoot(ai::execution_record& e, ai::bt_slot& slot);
