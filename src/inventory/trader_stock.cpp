/*
 * Answers questions about traders with zero or an empty list, after passing the subject concerned
 * to NOT_BUILT.
 */
#include "inventory/trader_stock.h"

#include "core/log.h"

double trader_get_money(key)
{
    NOT_BUILT("the money of traders");
    return 0;
}

ref<array> trader_unpack_to_loot_array(key, bool, bool)
{
    NOT_BUILT("the stock of traders");
    return make_ref<array>();
}

double trader_money_all()
{
    NOT_BUILT("the money of traders");
    return 0;
}

void gamedata_trader_calculate_shared_money() { NOT_BUILT("the money of traders"); }
