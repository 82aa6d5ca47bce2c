// The functions that the trade screen calls, and the one with which a talk opens it.

#include "world/screen_call.h"

#include "core/lifetime.h"
#include "game_ui/inventory/trade_screen.h"
#include "inventory/traders/trader_data.h"
#include "inventory/traders/trader_money.h"
#include "player/interact/screen_actions.h"
#include "ui/state.h"

namespace {

// Only remembers the index for the screen. Setting it neither checks it nor changes the goods on
// show; that takes change_page.
run_state<int> Ui_TraderPage_Selected;
void set_page_index(int index) { *Ui_TraderPage_Selected = index; }
int page_index() { return *Ui_TraderPage_Selected; }

// Needs "trader_target" in the state of the screen to hold the trader's instance. The page comes
// as an alias, independent of the index above.
void change_page(key page) { ui_trader_populate(uiGetData().get("trader_target").instance(), page); }
// Asks for the partner anew on each call. In the hub the answer is the shared purse, whoever the
// partner is.
double money_of_partner() { return trader_get_purse(ui_trading_partner()); }

// Copies the numbers into fields that the screen can read by name. The record is a snapshot: after
// a change to the deal the screen has to call again.
ref<record> deal_as_record()
{
    const deal_value deal = ui_trader_calculate_deal_value();
    const auto fields = make_ref<record>();
    fields->set("net_value_for_player", deal.net_value_for_player);
    fields->set("net_value_for_trader", deal.net_value_for_trader);
    fields->set("player_sale_value", deal.player_sale_value);
    fields->set("trader_sale_value", deal.trader_sale_value);
    return fields;
}

// The string is the name by which the screen calls a function, so it can't change without the
// screen, while the function behind it can be renamed freely.
constexpr ui_exposed_function rows[] = {
    {"TraderPagesGetCount", call<trader_pages_get_count>},
    {"TraderPagesGetAlias", call<trader_pages_get_alias>},
    {"TraderPagesGetTitle", call<trader_pages_get_title>},
    {"TraderPagesGetImage", call<trader_pages_get_image>},
    {"TraderPagesGetSprite", call<trader_pages_get_sprite>},
    {"TraderGetMoney", call<money_of_partner>},
    {"UiTraderPagesHasItem", call<ui_trader_page_has_item>},
    {"InventoryTraderOpen", call<player_action_open_trader>},
    {"InventoryTraderChangePage", call<change_page>},
    {"InventoryTraderSetPageIndex", call<set_page_index>},
    {"InventoryTraderGetPageIndex", call<page_index>},
    {"InventoryTraderCalculateDealValue", call<deal_as_record>},
    {"InventoryTraderDoDeal", call<ui_trader_do_deal>},
};

}

function_table trading_functions() { return rows; }
