#pragma once
// Quests in a dialogue: the offers of the NPC, accepting and turning in. Functions without arguments act on the choice that the
// screen has stored in uiGetData(): `npc_instance`, `npc_quest_index` and, for a turn-in, `reward_item` or `reward_only_cash`.

#include "quests/quest_state.h"

class npc;

int npc_dialogue_get_quest_count(instance_id giver);                  // the places of the giver's list, with the free ones
std::string npc_dialogue_get_quest_id(instance_id giver, int index);  // empty for a free place

// The place of the log that holds this offer from this giver; null when there is none.
const class_quest_state* npc_dialogue_find_slot(instance_id giver, int index);

const class_quest_state* npc_dialogue_current_slot();  // the place of the log that holds the chosen quest, whoever gave it
bool npc_dialogue_get_quest_state_current_is_active();
bool npc_dialogue_get_quest_state_current_is_completed();

// When one of these refuses, it tells the player why and changes nothing.
void npc_dialogue_quest_accept();
void npc_dialogue_quest_turn_in();

// Called when a giver's offers have changed. If they are on the screen, they are shown
// anew, so that the player accepts the quest that he sees.
void npc_dialogue_offers_changed(const npc& giver);

void npc_dialogue_forget_reward();
