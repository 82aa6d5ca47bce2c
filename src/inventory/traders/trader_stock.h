#pragma once
// The goods of a trader: a list of stacks, each with its `page` and its cells on that page's grid. The trader and the slot hold
// the same list, not copies of it.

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

// Draws a new stock. With `single_page` all goods lie on the first page; `scaled` makes their amounts depend on the
// difficulty and on a skill there, too.
ref<array> trader_unpack_to_loot_array(key trader, bool single_page, bool scaled, random_source& dice = game_random());
void loot_set_from_trader(const loot& stack, double min_level, key page);
void trader_arrange_stock(array& stock);  // finds new places on every page, and drops stacks without room

// Takes the stock from the slot, or draws a new one and stores it. The random trader always gets a new one.
void trader_load_stock(const trading_partner& trader, bool single_page);
void trader_store_stock(const trading_partner& trader);

// A stack that is sold out leaves the stock, and what is put back returns to its old cells.
double trader_inventory_subtract(array& stock, const loot& stack, double quantity);  // returns how much was taken
void trader_inventory_add(array& stock, const loot& stack, double quantity);
