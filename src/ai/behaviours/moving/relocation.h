#pragma once
// The tactic "relocation": leave the spot that the enemy knows, for a hidden one to the side or by a route round the enemy.

#include "ai/behaviours/tactics/combat_memory.h"
#include "ai/tree/behaviour_tree.h"

// Both begin a memory of the fight when the contact is a new one. The weight also counts the cover around the NPC anew now and
// then; without `probe` it only tells whether a relocation would apply, and casts no ray.
ai::relocation_reason ai_human_relocation_reason(ai::execution_record& e);
double ai_human_relocation_weight(ai::execution_record& e, bool probe = true);

// With `keep_action` a running action turns into a relocation.
void ai_human_relocation_enter(ai::execution_record& e, ai::bt_slot& slot, bool keep_action = false);

// A relocation or a flank as a route of two or three legs. The move never fails.
void ai_human_route_enter(ai::execution_record& e, ai::bt_slot& slot);
ai::bt_status ai_human_route_move(ai::execution_record& e, ai::bt_slot& slot);
void ai_human_route_draw(const ai::bt_slot& slot);

// Caught on the way, the NPC stands and fires one burst.
void ai_human_relocation_fight_enter(ai::execution_record& e, ai::bt_slot& slot, std::string_view reason);
ai::bt_status ai_human_relocation_fight(ai::execution_record& e, ai::bt_slot& slot);
