#pragma once
// What an NPC has to offer. Both come from the slot, and are made and stored when the slot has none.

class npc;

void npc_load_quest_offers(npc& self);  // into `quest_array`
void npc_load_trader_stock(npc& self);  // into `loot_array` and `money_trader`
