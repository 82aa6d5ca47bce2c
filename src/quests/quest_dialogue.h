#pragma once
// Quests in a talk: what the partner offers, accepting and turning in. Functions without arguments act on what the screen has
// chosen: `npc_instance`, `npc_quest_index` and, for a turn-in, `reward_item` or `reward_only_cash`.

#include "quests/quest_state.h"

class npc;

int npc_dialogue_get_quest_count(instance_id giver);                  // places, the free ones too
std::string npc_dialogue_get_quest_id(instance_id giver, int index);  // empty for a free place

// The place of the log that holds this offer from this giver; null when there is none.
const class_quest_state* npc_dialogue_find_slot(instance_id giver, int index);

const class_quest_state* npc_dialogue_current_slot();  // from any giver
bool npc_dialogue_get_quest_state_current_is_active();
bool npc_dialogue_get_quest_state_current_is_completed();

// A refusal is told to the player and changes nothing.
void npc_dialogue_quest_accept();
void npc_dialogue_quest_turn_in();

// An open list shows them at once: the job on the screen must be the one that is accepted.
void npc_dialogue_offers_changed(const npc& giver);

void npc_dialogue_forget_reward();
