#pragma once
// The log as the PDA shows it: the held quests, numbered from 0 without the free places.

#include "quests/quest_state.h"

int quest_log_get_count();
class_quest_state* quest_log_entry(int entry);  // null past the end; below 0 the first

// Daily quests may be abandoned, and those that can't be done any more: the giver is dead, what he lent is lost, or the quest is
// unknown. He lends it again with the same quest.
bool quest_may_be_removed(const class_quest_state& slot);
void quest_log_remove(int entry);  // a refusal is told to the player
