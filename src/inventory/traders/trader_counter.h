#pragma once

#include "core/value.h"

// The part of an NPC or of a figure of the hub that trades.
struct trader_counter {
    ref<array> loot_array;    // the stock; none for one who doesn't trade
    double money_trader = 0;  // counts on a raid; see trader_get_purse
};
