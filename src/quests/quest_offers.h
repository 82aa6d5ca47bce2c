#pragma once
// What the givers of quests offer. Each has a list of quest ids, as long as its speaker has places, with "" in the free ones. An
// offer stays there until the quest is turned in. The lists travel with the inventory: on a raid they are a copy.

#include "core/value.h"

#include <string_view>

struct speaker_def;

// A copy of the stored list. A giver without one gets the first offers of its speaker.
ref<array> quest_offers_load(std::string_view npc_id, const speaker_def& speaker);

bool quest_has_offers(std::string_view npc_id);  // in the stored list, whatever the speaker of today gives

void quest_assign_new(std::string_view npc_id, std::string_view quest_id);      // into the first free place, if there is one
void quest_withdraw_offer(std::string_view npc_id, std::string_view quest_id);  // on a raid also from the slot's own list

// Offers what follows the quests that were turned in. Daily quests come back only with a restock.
void quest_line_update(bool restock = false);

void quest_complete(std::string_view quest_id);  // the bookkeeping of a turn-in
