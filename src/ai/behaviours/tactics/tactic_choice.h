#pragma once
// Chooses what an NPC does next against its contact. A list of special cases comes first; when none applies, the tactics are
// weighed and one is drawn.

#include "ai/tree/behaviour_tree.h"

namespace ai {
struct execution_record;
}

bool ai_human_contact_fresh(const ai::execution_record& e);  // in sight, or seen a moment ago by the NPC or a mate
bool ai_human_can_combat(ai::execution_record& e);           // brings the pressure and the memory of the fight up to date

// "choose_tactic": writes `combat.tactic`, and ends in its first update.
ai::bt_status ai_human_choose_tactic(ai::execution_record& e, ai::bt_slot& slot);
