#pragma once
// Hunter mode, a switch of the profile. A hunter reads the player's condition, even through walls, and plans by it: it recovers
// when hurt, presses the weak, cuts off who flees, and changes its angle after an exchange of fire.

namespace ai {
struct execution_record;
}

bool ai_hunter_enabled(const ai::execution_record& e);
bool ai_hunter_sprint_reload(const ai::execution_record& e);  // it may run while it reloads
bool ai_hunter_intel_fresh(const ai::execution_record& e);
bool ai_hunter_risk_bad(ai::execution_record& e);  // it is hurt or pinned down

void ai_hunter_forget_distant_peeks(ai::execution_record& e);  // the count starts anew at another spot
void ai_hunter_step(ai::execution_record& e);                  // samples the player now and then
bool ai_hunter_choose(ai::execution_record& e);                // true when it has set `combat.tactic`
