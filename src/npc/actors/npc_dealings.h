#pragma once
// Load the quests and the goods that an NPC offers. They stand in the save slot; if there are none yet, they are drawn and
// stored.

class npc;

void npc_load_quest_offers(npc& self);  // into `quest_array`
void npc_load_trader_stock(npc& self);  // into `loot_array` and `money_trader`
