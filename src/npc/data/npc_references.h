#pragma once
// Checks the things from other tables that an NPC definition names: items, sprites, the speaker, the trader, and the kind of
// container that its body becomes. The game's own data is checked before a release. A mod may name a thing first and create it
// later, or never, so the check is made when an NPC is about to be created.

#include "npc/data/npc_fields.h"

#include <string>

// Returns what is wrong with the first thing that doesn't exist, such as 'its weapon "x" does not exist'; empty when all exist.
std::string npc_broken_reference(npc_key id);

// Returns the field's value or pool. If it names something that doesn't exist, this reports a mod's mistake and returns a
// harmless value instead.
value npc_sound_value(npc_key id, npc_field field);

void mods_check_npc_ai_profiles();  // reports every NPC whose own "ai" block names a profile that doesn't exist
