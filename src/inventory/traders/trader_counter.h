#pragma once

#include "core/value.h"

// The stock and money of somebody who trades: an NPC, or a figure of the hub.
struct trader_counter {
    ref<array> loot_array;    // the stock; none for one who doesn't trade
    double money_trader = 0;  // counts on a raid; see trader_get_purse
};
