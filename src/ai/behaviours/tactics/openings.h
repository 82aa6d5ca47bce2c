#pragma once
// A target that reloads, heals or is blinded can't fight back. Sight, hearing, mates and the hunter's intel offer such
// openings; one that the NPC notices becomes a cue, and a cue leads to a push: "reload_push", "heal_push" or "flash_push".

#include "ai/behaviours/tactics/combat_record.h"
#include "ai/tree/behaviour_tree.h"

// Offers an opening to the NPC. True when it notices the opening, which then becomes the cue. `age` is in seconds; `window_cap`
// is how long the opening lasts at most from its beginning.
bool ai_human_opportunity_notice(ai::execution_record& e, ai::adaptation_kind kind, handle<> target, point place, double age,
    bool reported, double window_cap = 1000, bool heard = false);
bool ai_human_reload_notice(ai::execution_record& e, handle<> target, point place, double age, bool reported);
double ai_human_opportunity_chance(const ai::execution_record& e, ai::adaptation_kind kind, bool reported);

// These bring the pressure up to date, which counts against a push.
bool ai_human_can_reload_push(ai::execution_record& e);
bool ai_human_can_heal_push(ai::execution_record& e);
bool ai_human_can_flash_push(ai::execution_record& e);
bool ai_human_opening_ready(ai::execution_record& e);  // any of the three; actions that only wait end when it turns true

// The NPC shoots at a blinded target within so many px without going nearer.
double ai_human_flash_reach(const ai::execution_record& e);

// The update and the exit of these actions are those of the adaptation move.
void ai_human_reload_push_enter(ai::execution_record& e, ai::bt_slot& slot);
void ai_human_heal_push_enter(ai::execution_record& e, ai::bt_slot& slot);
void ai_human_flash_push_enter(ai::execution_record& e, ai::bt_slot& slot);

// A push adds these two to that move. `ai_human_push_step` is called before the walk. It
// returns a status when the NPC doesn't walk in this step.
std::optional<ai::bt_status> ai_human_push_step(
    ai::execution_record& e, ai::bt_token token, ai::adaptation_kind kind, const ai::opening_cue& cue);
bool ai_human_push_runs(const ai::execution_record& e, ai::adaptation_kind kind);
