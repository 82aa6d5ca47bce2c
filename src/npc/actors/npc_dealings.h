#pragma once
// Load the quests and the goods that an NPC offers from the save slot. If it has none yet, they are drawn and stored there.

class npc;

void npc_load_quest_offers(npc& self);  // into `quest_array`
void npc_load_trader_stock(npc& self);  // into `loot_array` and `money_trader`
