#pragma once
// The services of the barman and the doctor for the local player. Each tells him the result in a message. Without a
// player, prices are 0.

#include <string>

double npc_dialogue_get_food_price();
double npc_dialogue_get_drink_price();
double npc_dialogue_get_heal_hp_price();
double npc_dialogue_get_heal_wound_price();
double npc_dialogue_get_heal_rad_price();
double npc_dialogue_get_repair_price();         // for the worn armour, also when its class is too high for a repair
std::string npc_dialogue_get_repair_refusal();  // a language key that says why not; empty when it can be repaired

void npc_dialogue_feed();
void npc_dialogue_drink();
void npc_dialogue_heal_hp();
void npc_dialogue_heal_wound();
void npc_dialogue_heal_rad();
void npc_dialogue_repair();

// Gives free equipment to a poor player, if the difficulty takes the player's things when he dies. He gets it only once until
// his next death. The barman answers with a speech text, so the dialogue closes.
void npc_dialogue_free_equipment();
bool free_kit_is_due();  // whether he still has the right to it, rich or poor
void set_free_kit_due(bool due);

void dialogue_logic_give_prologue_letter_to_barman();
