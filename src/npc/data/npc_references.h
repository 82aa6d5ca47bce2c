#pragma once
// What a definition names in other tables: items, sprites, its body, speaker and trader. Our own data is checked before it
// ships. A mod may name a thing first and create it later, or never, so these are checked when the NPC is due.

#include "npc/data/npc_fields.h"

#include <string>

// What is wrong with the first broken one, such as 'its weapon "x" does not exist'; empty when all is well.
std::string npc_broken_reference(npc_key id);

// The field's value or pool. A broken one is reported as a mod's mistake, and something harmless stands in for it.
value npc_sound_value(npc_key id, npc_field field);

void mods_check_npc_ai_profiles();  // reports every NPC whose own "ai" block names a profile that there is not
