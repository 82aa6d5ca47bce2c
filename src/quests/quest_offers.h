#pragma once
// What the givers of quests offer. Each has a list of quest ids, as long as its speaker has places, with "" in the free ones. An
// offer stays there until the quest is turned in. The lists travel with the inventory: on a raid they are a copy.

#include "core/value.h"

#include <string_view>

struct speaker_def;

// A copy of the stored list, or the first offers of the speaker when nothing is stored yet.
ref<array> quest_offers(std::string_view npc_id, const speaker_def& speaker);

// Fits the stored list to the quests and the speaker of today: quests that can't be taken any more leave it, and the speaker's
// own take what is free. Quests under way that their giver no longer offers go over to this one when it offers them.
void quest_offers_mend(std::string_view npc_id, const speaker_def& speaker);

bool quest_has_offers(std::string_view npc_id);  // in the stored list, whatever the speaker of today gives

void quest_assign_new(std::string_view npc_id, std::string_view quest_id);      // into the first free place, if there is one
void quest_withdraw_offer(std::string_view npc_id, std::string_view quest_id);  // on a raid also from the slot's own list

// Offers what follows the quests that were turned in. Daily quests come back only with a restock.
void quest_line_update(bool restock = false);

void quest_complete(std::string_view quest_id);  // the bookkeeping of a turn-in
