#pragma once
// The money with which traders pay. Those of the hub share one purse, which the slot holds; on a raid each has its own.

#include "inventory/traders/trader_stock.h"

double trader_full_shared_money();  // the shared purse after a restock
double trader_money_all();          // the shared purse now
double trader_get_purse(const trading_partner& trader);

// Pays for a deal, and adds to the statistics and to the player's reputation with the trader's faction. For a service, `trader`
// is empty. Its price goes into the shared purse, and the reputation is that with the NPC who speaks.
void trader_transfer_money(const trading_partner& trader, double sale_total, double purchase_total);
