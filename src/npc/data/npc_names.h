#pragma once
// Random names for NPCs whose definition doesn't give a name of their own.

#include "npc/data/npc_fields.h"

#include <map>
#include <string>

// Returns the definition's name in the player's language, with random names for "{bandit}", "{english}" and "{Watcher}".
std::string npc_generate_name(npc_key id);

// These two carry random names over into another language, which may have other letters. npc_name_spellings(), called before
// the change, returns all words of such names as they are spelled then, each with its key in the language tables. Called after
// it, npc_respell_name() returns a name with each of its words in the new spelling.
using name_spellings = std::map<std::string, std::string>;
name_spellings npc_name_spellings();
std::string npc_respell_name(std::string_view name, const name_spellings& before);

std::string generation_name(bool surname);
std::string generation_name_eng(bool surname);
std::string generation_name_watcher();  // a number of six digits
