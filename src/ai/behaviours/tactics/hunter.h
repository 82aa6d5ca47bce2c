#pragma once
// Hunter mode, a switch of the profile. A hunter knows the player's condition, even through walls, and plans by it. It recovers
// when it is hurt itself, closes in on a weak player, cuts off one who flees, and changes its angle after an exchange of fire.

namespace ai {
struct execution_record;
}

bool ai_hunter_enabled(const ai::execution_record& e);
bool ai_hunter_sprint_reload(const ai::execution_record& e);  // true when it may run while it reloads
bool ai_hunter_intel_fresh(const ai::execution_record& e);
bool ai_hunter_risk_bad(ai::execution_record& e);  // true when it is hurt or pinned down

void ai_hunter_forget_distant_peeks(ai::execution_record& e);  // counts peeks from 0 again when the NPC is at another spot
void ai_hunter_step(ai::execution_record& e);                  // samples the player now and then
bool ai_hunter_choose(ai::execution_record& e);                // true when it has set `combat.tactic`
