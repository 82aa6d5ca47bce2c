#pragma once
// What traders can pay. Those of the hub share one purse, which the slot holds; on a raid each has its own.

#include "inventory/traders/trader_stock.h"

double trader_full_shared_money();  // after a restock
double trader_money_all();          // the shared purse now
double trader_get_purse(const trading_partner& trader);

// Settles a deal, with the statistic and the reputation that it brings. Services name no trader: they are paid into the shared
// purse, and the NPC of the dialogue thinks the better of the player.
void trader_transfer_money(const trading_partner& trader, double sale_total, double purchase_total);
