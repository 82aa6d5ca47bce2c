#pragma once
// Names for the rank and file.

#include "npc/data/npc_fields.h"

#include <map>
#include <string>

// The definition's name in the player's language, with "{bandit}", "{english}" and "{Watcher}" filled in.
std::string npc_generate_name(npc_key id);

// For a change of the language: the words of generated names as they are spelled now, each with its row in the language tables;
// and such a name with its words of `before` spelled anew.
using name_spellings = std::map<std::string, std::string>;
name_spellings npc_name_spellings();
std::string npc_respell_name(std::string_view name, const name_spellings& before);

std::string generation_name(bool surname);
std::string generation_name_eng(bool surname);
std::string generation_name_watcher();  // six digits
