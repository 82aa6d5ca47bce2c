#include "game_ui/inventory/trade_screen.h"

#include "core/log.h"
#include "ui/state.h"

deal_value ui_trader_calculate_deal_value()
{
    NOT_BUILT("trading");
    return {};
}

void ui_trading_close()
{
    NOT_BUILT("trading");
    uiGetData().set("trader_target", value());
}
