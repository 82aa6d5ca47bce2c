#pragma once
// The trader's side of an inventory screen. Goods are laid out on "buy inventory" and "sell inventory"; a deal or the closing of
// the screen settles them.

#include "inventory/traders/trader_stock.h"

bool ui_is_trading();
trading_partner ui_trading_partner();

void ui_trader_populate(instance_id trader, key page);
bool ui_trader_page_has_item(key page);

struct deal_value {
    double player_sale_value = 0, trader_sale_value = 0, net_value_for_player = 0, net_value_for_trader = 0;
};
deal_value ui_trader_calculate_deal_value();  // in whole roubles

bool ui_trader_do_deal();  // all of it, or nothing and a message
void ui_trading_close();   // what is laid out for a deal goes back; nothing when no trade is open
