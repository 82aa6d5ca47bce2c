/*
 * Works out what traders can pay, and settles deals. The hub's shared purse lies in the database
 * "general", while on a raid the money sits in the trader's counter and is stored along with the
 * goods. A deal changes the player's money, then the purse, then statistics and reputation.
 */
#include "inventory/traders/trader_money.h"

#include "foundation/difficulty.h"
#include "foundation/save_database.h"
#include "inventory/inventory_target.h"
#include "player/player.h"
#include "progression/skill_factors.h"
#include "progression/statistics.h"
#include "world/location.h"

namespace {

// At 0.0002 per rouble, a turnover of 5000 earns 1 point of reputation.
constexpr double shared_money = 50000, reputation_per_rouble = 0.0002;

}

double trader_full_shared_money()
{
    return shared_money * difficulty_get(difficulty::trade_trader_money) * sk_k(sk::trader_have_more_money);
}

// As long as the slot has no amount, the full one stands in; reading doesn't store it.
double trader_money_all() { return db_read_ext("general", "traders", "money").number(trader_full_shared_money()); }

double trader_get_purse(const trading_partner& trader)
{
    if (is_in_hub())
        return trader_money_all();
    return trader ? trader.counter->money_trader : 0;
}

void trader_transfer_money(const trading_partner& trader, double sale_total, double purchase_total)
{
    player* const customer = local_player();
    if (!customer)
        return;
    sale_total = std::max(sale_total, 0.0);
    purchase_total = std::max(purchase_total, 0.0);
    // Positive when the player pays. A sale of 300 against a purchase of 1000 moves 700 from
    // player to purse; the reverse moves 700 back.
    const double net = purchase_total - sale_total;

    // The player's money goes first: no write of the slot may hold the goods of a deal without their price.
    customer->player_money -= net;
    db_write_ext(inventory_target_db(), "stats", "money", customer->player_money);
    if (!trader || is_in_hub()) {
        db_write_ext("general", "traders", "money", trader_money_all() + net);
    } else {
        trader.counter->money_trader += net;
        trader_store_stock(trader);
    }
    stat_add_value("tot_money", sale_total);
    // Reputation counts the turnover, not the net: 300 and 1000 give 1300 * 0.0002 = 0.26.
    if (const trading_partner thankful = trader ? trader : trading_partner_of(speaker_nearest()))
        faction_add_rep(factions::player, thankful.faction, reputation_per_rouble * (sale_total + purchase_total));
}
