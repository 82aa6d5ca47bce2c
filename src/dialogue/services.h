#pragma once
// What the barman and the doctor do for the local player. Each says how it went; without a player prices are 0.

#include <string>

double npc_dialogue_get_food_price();
double npc_dialogue_get_drink_price();
double npc_dialogue_get_heal_hp_price();
double npc_dialogue_get_heal_wound_price();
double npc_dialogue_get_heal_rad_price();
double npc_dialogue_get_repair_price();         // of the worn armour, whatever its class
std::string npc_dialogue_get_repair_refusal();  // why it can't be repaired, as a key of the texts; empty when it can

void npc_dialogue_feed();
void npc_dialogue_drink();
void npc_dialogue_heal_hp();
void npc_dialogue_heal_wound();
void npc_dialogue_heal_rad();
void npc_dialogue_repair();

// For the poor, where death takes one's things, once in a life. When the barman answers aloud, the dialogue closes.
void npc_dialogue_free_equipment();

void dialogue_logic_give_prologue_letter_to_barman();
