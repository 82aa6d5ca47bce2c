/*
 * Checks how durability, attachments, difficulty multipliers and item categories combine into the
 * prices of the traders.
 */
#include "inventory/pockets.h"

#include "inventory/prices.h"
#include "items/item_getters.h"

#include <doctest/doctest.h>

TEST_CASE_FIXTURE(pockets, "what traders pay and ask")
{
    difficulty_set("trade_sell_mult", 0.25);
    difficulty_set("trade_price_weapon", 2);
    const loot gun = class_loot("ak_74", 2);
    gun.set_durability(50);
    // At durability 50 the gun counts half, so what exceeds bare / 2 is the value of its
    // attachments.
    const double bare = item_get_value("ak_74"), mounted = loot_get_value_per_unit(gun) - bare / 2;
    CHECK(mounted > 0);
    // The weapon multiplier of 2 cancels the wear, but leaves the attachments alone.
    CHECK(loot_get_value_per_unit_diff_multiplier(gun) == doctest::Approx(bare * 2 / 2 + mounted));
    CHECK(loot_get_value_sell(gun) == doctest::Approx(2 * (bare / 2 + mounted) / 4));

    const loot money = class_loot("roubles", 100);
    CHECK(loot_get_value_sell(money) == doctest::Approx(100 * item_get_value("roubles")));
    // Backpacks sell for a further fifth: 0.25 * 0.2 is 5 percent of their value.
    for (const key id : gamedata("item").ids)
        if (item_fits_category(id, "backpack"))
            CHECK(loot_get_value_sell(class_loot(id, 1)) == doctest::Approx(item_get_value(id) * 0.25 * 0.2));
    difficulty_set("trade_sell_mult", 0);
    CHECK(loot_get_value_sell(gun) == 0);
    // Money ignores the selling multiplier, even at zero.
    CHECK(loot_get_value_sell(money) == 100 * item_get_value("roubles"));
}
