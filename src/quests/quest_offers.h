#pragma once
// The offers of the quest givers. Each giver has a list of quest ids with as many places as its speaker
// has, and with "" in the free ones. An offer stays there until the quest is turned in. The lists are
// stored beside the inventory, so a raid works on a copy.

#include "core/value.h"

#include <string_view>

struct speaker_def;

// A copy of the stored list, or the first offers of the speaker when nothing is stored yet.
ref<array> quest_offers(std::string_view npc_id, const speaker_def& speaker);

// Adapts the stored list to the present quests and speaker, which mods may have changed. Quests that can't be taken any more
// leave the list, and the speaker's own quests fill its free places. Quests of the log that their giver no longer offers are
// assigned to this giver if he offers them.
void quest_offers_mend(std::string_view npc_id, const speaker_def& speaker);

bool quest_has_offers(std::string_view npc_id);  // in the stored list alone, without the first offers of the speaker

void quest_assign_new(std::string_view npc_id, std::string_view quest_id);      // into the first free place, if there is one
void quest_withdraw_offer(std::string_view npc_id, std::string_view quest_id);  // on a raid also from the slot's own list

// Offers what follows the quests that were turned in. Daily quests come back only with a restock.
void quest_line_update(bool restock = false);

void quest_complete(std::string_view quest_id);  // marks it as turned in, and tells statistics, achievements and mods
