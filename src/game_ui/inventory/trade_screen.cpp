/*
 * Runs a trade from the first look at the shelves to the deal or the closing of the screen. The
 * shared UI data holds the trader and the open page, and a trade counts as open while the trader
 * is set there. Populating sets both and fills the shelves. A deal is checked as a whole first,
 * then goods, money and stock change in that order. Closing gives laid-out goods back to their
 * owners and stores the stock.
 */
#include "game_ui/inventory/trade_screen.h"

#include "dialogue/prologue.h"
#include "engine/audio/audio.h"
#include "foundation/save_database.h"
#include "foundation/save_files.h"
#include "game_ui/inventory/grid.h"
#include "game_ui/inventory/item_elements.h"
#include "game_ui/inventory/screen.h"
#include "game_ui/inventory/trader_button.h"
#include "game_ui/message_box.h"
#include "inventory/inventory.h"
#include "inventory/inventory_target.h"
#include "inventory/placements.h"
#include "inventory/traders/trader_data.h"
#include "inventory/traders/trader_money.h"
#include "items/loot_grid.h"
#include "mods/mod_events.h"
#include "mods/mod_reports.h"
#include "player/vitals.h"
#include "progression/achievements.h"
#include "progression/statistics.h"
#include "ui/building.h"
#include "ui/state.h"
#include "world/location.h"

#include <cmath>

namespace {

// The trader's buttons read "trader_page" from the shared data by the same text, so a new name
// must be changed there as well.
const key trader_target("trader_target"), trader_page("trader_page");

// Plain values instead of the stack itself, because the stacks are cleared or merged before the
// mods hear of the deal.
struct receipt {
    item_id item;
    double quantity;
};

class_ui_inventory* grid_named(key name)
{
    uiClassRoot* const screen = ui_inventory_root();
    return screen ? dynamic_cast<class_ui_inventory*>(screen->Find(name)) : nullptr;
}

// Returns a copy of the list, so that the caller may destroy the elements while it goes through them.
std::vector<ui_element> elements_in(key name)
{
    const class_ui_inventory* const grid = grid_named(name);
    return grid ? grid->children() : std::vector<ui_element>{};
}

// Rounds down, but tolerates the rounding error of a sum that should be a whole number.
double whole_roubles(double sum) { return std::floor(sum + 1e-6); }

// True when the player's grid has free cells for every stack to be bought. Stacks that would be merged need them as well.
bool purchases_fit()
{
    class_loot_grid cells(inventory_columns, inventory_rows);
    PlaceFromInventoryUI(cells, uiFind(ui_inventory_root(), placement::grid));
    return TryPlaceFromInventoryUI(cells, uiFind(ui_inventory_root(), placement::buy));
}

// True when a container that isn't empty is laid out for sale. Traders pay only for the container, so its content would be lost
// to the player.
bool sells_a_filled_box()
{
    return std::ranges::any_of(
        elements_in(placement::sell), [](const ui_element& element) { return ui_element_loot(*element).container_amount() > 0; });
}

// Returns the first reason that applies, or null when the deal can go ahead. Only the difference
// between the two sides must be covered: for a sale of 300 and a purchase of 500, the player's net
// is -200, so he needs 200 roubles and the trader needs none.
const char* reason_to_refuse(const trading_partner& trader, const deal_value& deal)
{
    if (sells_a_filled_box())
        return "item.scrap.empty_first";
    if (player_money() + deal.net_value_for_player < 0)
        return "Not enough roubles";
    if (trader_get_purse(trader) + deal.net_value_for_trader < 0)
        return "Trader does not have enough roubles";
    return purchases_fit() ? nullptr : "Not enough inventory space!";
}

std::vector<receipt> receipts_of(key grid)
{
    std::vector<receipt> receipts;
    for (const ui_element& element : elements_in(grid))
        if (const loot stack = ui_element_loot(*element); stack.quantity() > 0)
            receipts.push_back({stack.item(), stack.quantity()});
    return receipts;
}

// Puts a stack into the player's grid, or aside when there is no room. Mods get no event for this.
void hand_to_player(uiClassCommon& element)
{
    const loot stack = ui_element_loot(element);
    // The stack is fetched before this, since the element can't be asked for it afterwards. It
    // then gets a new element in the player's grid.
    element.Destroy();
    stack.set_placement(placement::grid);
    if (ui_inventory_add_loot(stack, placement::grid))
        return;
    // The copy is made before the quantity is set to 0, or there would be nothing left to set
    // aside. Emptying the original keeps the same goods from existing twice.
    const loot rest = loot_duplicate(stack);
    stack.set_quantity(0);
    inventory_set_aside(rest);
    ui_inventory_changed();
}

void exchange_goods()
{
    // Sold stacks are cleared instead of being moved to the shelves. Both loops go through copies
    // of the child lists, because destroying an element changes the grid.
    for (const ui_element& element : elements_in(placement::sell)) {
        loot_clear(ui_element_loot(*element));
        element->Destroy();
    }
    for (const ui_element& element : elements_in(placement::buy))
        hand_to_player(*element);
    ui_inventory_changed();
}

void tell_mods(key trader_id, const std::vector<receipt>& bought, const std::vector<receipt>& sold)
{
    for (const receipt& goods : bought)
        mods_inventory_transfer(goods.item, goods.quantity, placement::buy, placement::grid);
    for (const receipt& goods : sold)
        mods_inventory_transfer(goods.item, goods.quantity, placement::sell, placement::buy);
    mods_perform_event("trade_completed");
    for (const receipt& goods : bought)
        mods_perform_event("item_bought", goods.item, goods.quantity, trader_id);
    for (const receipt& goods : sold)
        mods_perform_event("item_sold", goods.item, goods.quantity, trader_id);
}

}

bool ui_is_trading() { return uiGetData().get(trader_target).instance().id != 0; }
trading_partner ui_trading_partner() { return trading_partner_of(uiGetData().get(trader_target).instance()); }

void ui_trader_populate(instance_id trader, key page)
{
    class_ui_inventory* const shelves = grid_named(placement::other_side);
    const trading_partner partner = trading_partner_of(trader);
    if (!shelves || !partner)
        return;
    record& shared = uiGetData();
    shared.set("loot_name", trader_pages_get_title(page));
    // The trader and the page must be set before the loop below. It offers the whole stock to
    // show_in_stock, which skips a stack when no trade is open or when the stack belongs to
    // another page.
    shared.set(trader_target, trader);
    shared.set(trader_page, value(page));
    shelves->ChildrenClear();
    if (const ref<array> stock = partner.counter->loot_array)
        for (const value& entry : stock->items)
            class_ui_loot_trader::show_in_stock(stock, loot(entry));
}

bool ui_trader_page_has_item(key page)
{
    // Looks through the stock itself and not the elements, so it also answers for pages that
    // aren't open.
    const trading_partner trader = ui_trading_partner();
    const auto is_there = [&](const value& entry) { return entry["page"].text() == page.view(); };
    return trader && trader.counter->loot_array && std::ranges::any_of(trader.counter->loot_array->items, is_there);
}

deal_value ui_trader_calculate_deal_value()
{
    const class_ui_inventory* const offered = grid_named(placement::sell);
    const class_ui_inventory* const wanted = grid_named(placement::buy);
    // Each side is rounded down before the subtraction, so the two net values are whole and exact
    // opposites. A sale of 120.7 and a purchase of 50.2 give 120 and 50, and nets of 70 and -70. A
    // missing grid counts as 0.
    const double sale = offered ? whole_roubles(offered->GetLootValueSell()) : 0;
    const double purchase = wanted ? whole_roubles(wanted->GetLootValueDiffMultiplier()) : 0;
    return {sale, purchase, sale - purchase, purchase - sale};
}

bool ui_trader_do_deal()
{
    const trading_partner trader = ui_trading_partner();
    if (!trader || !ui_inventory_root()) {
        trace("Warning! Trader ", uiGetData().get(trader_target), " doesn't exist");
        return false;
    }
    const deal_value deal = ui_trader_calculate_deal_value();
    if (const char* const reason = reason_to_refuse(trader, deal)) {
        draw_text_with_box(reason);
        return false;
    }

    // Noted now, because exchange_goods empties both grids. The deal's value was worked out above
    // for the same reason.
    const std::vector<receipt> bought = receipts_of(placement::buy), sold = receipts_of(placement::sell);
    exchange_goods();
    stat_increment("tot_trades");
    steam_stat_increment("tradescompleted");
    trader_transfer_money(trader, deal.player_sale_value, deal.trader_sale_value);
    trader_store_stock(ui_trading_partner());
    if (is_in_hub())
        db_force_save_soft("general");
    // An even swap, in which no side pays a difference, makes no sound.
    if (deal.net_value_for_player != 0)
        play_sound(sound_by_name("snd_deal"), 9);
    prologue_note_deal();
    // Comes last, so that a mod's handler finds goods, money and stock already settled.
    tell_mods(trader.trader_id, bought, sold);
    return true;
}

void ui_trading_close()
{
    if (!ui_is_trading())
        return;
    const instance_id trader = uiGetData().get(trader_target).instance();
    // Cleared before any goods go back. From here on ui_is_trading is false, so put_back returns
    // goods to the stock without making new buttons on the shelves, and a second call of this
    // function does nothing. The trader's id was read first because the stock is stored under it
    // at the end.
    uiGetData().set(trader_target, value());
    uiGetData().set(trader_page, value(trader_pages_default_alias()));
    for (const ui_element& element : elements_in(placement::sell))
        hand_to_player(*element);
    for (const ui_element& element : elements_in(placement::buy))
        if (auto* const purchase = dynamic_cast<class_ui_loot_trader*>(element.get()))
            purchase->put_back();
    // Without vitals, the stored money is left as it was.
    if (player_get_vitals())
        db_write_ext(inventory_target_db(), "stats", "money", player_money());
    // Must follow put_back, so that the stored stock contains the returned goods.
    trader_store_stock(trading_partner_of(trader));
    if (is_in_hub())
        db_force_save_soft("general");
}
