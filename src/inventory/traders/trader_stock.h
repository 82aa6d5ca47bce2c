#pragma once
// What a trader has for sale: a list of stacks, each with its `page` and its cells on that page's grid. The slot holds the very
// list that the trader does.

#include "core/random.h"
#include "inventory/traders/trader_counter.h"
#include "items/loot.h"
#include "quests/factions.h"

#include <string>

// A trader as a deal sees it; `counter` is null for an instance that is gone or of another sort.
struct trading_partner {
    trader_counter* counter = nullptr;
    key trader_id = {}, npc_id = {};
    faction_id faction = {};

    explicit operator bool() const { return counter; }
};
trading_partner trading_partner_of(instance_id who);

std::string trader_section(key npc_id);  // of the database "general", with the keys "items" and "money"

// A fresh stock.
ref<array> trader_unpack_to_loot_array(key trader, bool single_page, bool scaled, random_source& dice = game_random());
void loot_set_from_trader(const loot& stack, double min_level, key page);
void trader_arrange_stock(array& stock);  // anew on every page; what finds no room goes

// From the slot, or fresh and stored. The random trader's is always fresh.
void trader_load_stock(const trading_partner& trader, bool single_page);
void trader_store_stock(const trading_partner& trader);

// A stack that is sold out leaves the stock, and what is put back returns to its old cells.
double trader_inventory_subtract(array& stock, const loot& stack, double quantity);  // how much there was to take
void trader_inventory_add(array& stock, const loot& stack, double quantity);
