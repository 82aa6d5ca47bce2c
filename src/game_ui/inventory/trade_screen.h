#pragma once
// The trader's side of an inventory screen.

struct deal_value {
    double player_sale_value = 0, trader_sale_value = 0, net_value_for_player = 0, net_value_for_trader = 0;
};
deal_value ui_trader_calculate_deal_value();

void ui_trading_close();  // what is laid out for a deal goes back; nothing when no trade is open
