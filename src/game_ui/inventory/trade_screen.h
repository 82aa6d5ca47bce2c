#pragma once
// The trader's side of an inventory screen. The player lays out goods in the grids "buy inventory" and "sell inventory". Then
// he either makes the deal, or closes the screen, which puts all of them back.

#include "inventory/traders/trader_stock.h"

bool ui_is_trading();
trading_partner ui_trading_partner();

void ui_trader_populate(instance_id trader, key page);
bool ui_trader_page_has_item(key page);

struct deal_value {
    double player_sale_value = 0, trader_sale_value = 0, net_value_for_player = 0, net_value_for_trader = 0;
};
deal_value ui_trader_calculate_deal_value();  // in whole roubles

bool ui_trader_do_deal();  // false when the deal isn't possible; then it changes nothing and tells the player why
void ui_trading_close();   // puts back all goods that are laid out; does nothing when no trade is open
