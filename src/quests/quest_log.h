#pragma once
// The log as the PDA shows it: the held quests, numbered from 0 without the free places.

#include "quests/quest_state.h"

int quest_log_get_count();
class_quest_state* quest_log_entry(int entry);  // null past the end; below 0 the first

// True for daily quests, and for those that can't be finished any more: the giver is dead, an item that he lent is lost, or the
// quest is unknown. A player who accepts the quest again gets the item again.
bool quest_may_be_removed(const class_quest_state& slot);
void quest_log_remove(int entry);  // a refusal is told to the player
