#pragma once
// An NPC's loot tier says how rich it is. It is the chest type of the body that it will leave, such as "bandit_skilled_high".

#include "core/value.h"

class npc;

key ai_loot_tier_get(npc& who);                 // drawn once, where its definition has several
bool ai_loot_tier_bump(npc& who);               // one level richer, if there is such a type
std::string_view ai_loot_tier_word(key chest);  // "skilled"; empty without one
